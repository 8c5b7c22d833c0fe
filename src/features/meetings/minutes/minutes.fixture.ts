import type { MinutesContent } from '@/contracts/meeting-records';

export const emptyMinutes = (): MinutesContent => ({
  summary: '',
  decisions: '',
  actionItems: '',
  risks: '',
  nextSteps: '',
  notes: '',
});
