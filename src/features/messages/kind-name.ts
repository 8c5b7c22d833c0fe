import { tOf } from '@/i18n/locale';

/**
 * What a thing is called when there is one of it, by the label of its kind: "Task". For the app itself the same word
 * names a tab, which holds many: "Tasks".
 */
export const kindName = (label: string): string => tOf('one', label);
