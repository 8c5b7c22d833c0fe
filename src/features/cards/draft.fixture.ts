import type { BusinessCardDto, DraftDto } from '@/contracts/cards';

/** A task that waits for its confirmation. */
export const draftOf = (given: Partial<DraftDto> = {}): DraftDto => ({
  id: 'd1',
  status: 'draft',
  operation: 'create',
  objectType: 'task',
  objectId: null,
  title: '写周报',
  fields: [],
  targetRevision: null,
  emailSender: null,
  ...given,
});

/** A meeting to which the reader is invited. */
export const cardOf = (given: Partial<BusinessCardDto> = {}): BusinessCardDto => ({
  draftId: null,
  objectType: 'meeting',
  objectId: 'm1',
  title: '周会',
  statusLabel: '待回复',
  statusTone: '',
  fields: [],
  actions: [{ key: 'accept_invitation', label: '接受邀请', tone: 'primary', needsInput: false }],
  revision: 3,
  needsMyAction: true,
  ...given,
});
