import type { DetailType } from '@/core/links/screens';
import { isDetailType } from '@/features/work/detail-types';

export type SheetParams = {
  type: DetailType;
  id: string;
  /** The message that showed the object. */
  message: { id: string; conversationId: string } | null;
  /** The conversation from which the sheet was opened. */
  from: string | undefined;
  focus: 'feedback' | undefined;
};

/** What a link may say is anything: null when it names no object that a sheet can show. */
export function sheetParams(given: Record<string, unknown>): SheetParams | null {
  const textOf = (name: string) => {
    const value = given[name];
    return typeof value === 'string' && value !== '' ? value : undefined;
  };
  const [type, id, m, c] = ['type', 'id', 'm', 'c'].map(textOf);
  if (!isDetailType(type) || !id) return null;
  return {
    type,
    id,
    message: m && c ? { id: m, conversationId: c } : null,
    from: textOf('from'),
    focus: given.focus === 'feedback' ? 'feedback' : undefined,
  };
}
