import { lookupTable } from '@/contracts/lookup-table';

const REJECTED = lookupTable<string>({ Decline: 'Reject', Declined: 'Rejected' });

/** An approval is rejected in English; what else Chinese refuses with the same word, such as a call, is declined. */
export const approvalWord = (shown: string): string => REJECTED[shown] ?? shown;
