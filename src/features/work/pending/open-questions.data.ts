import { usePendingItems } from './pending.data';

/** How many questions of collaboration spaces wait for the user's answer. */
export const useOpenQuestionCount = (): number =>
  usePendingItems().data?.filter(({ objectType }) => objectType === 'project_question').length ?? 0;
