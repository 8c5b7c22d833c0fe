import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { DraftDto } from '@/contracts/cards';
import { DraftEditView, draftEditable } from '@/contracts/drafts';
import { ErrorCodes } from '@/contracts/errors';
import { ApiError, api, errorMessage } from '@/core/http/client';
import { useOnePress } from '@/core/http/use-one-press';
import { cardKeys } from '@/features/work/cache-keys';
import { refreshWork } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { draftPath, useDraft } from '../cards.data';
import { settledLabel } from '../draft-state';
import { type DraftEditForm, formFromView, saveBody } from './draft-form';

type Edit = { view: DraftEditView; form: DraftEditForm };

const editOf = (view: DraftEditView): Edit => ({ view, form: formFromView(view) });

const hasCode = (error: unknown, code: string): error is ApiError => error instanceof ApiError && error.code === code;

/** The draft as it is by now, when a save was refused because of that. */
const latestIn = ({ details }: ApiError): DraftEditView | undefined =>
  DraftEditView.safeParse(Object(details).latest).data;

/** A draft in the hands of a person: loaded anew at each opening, and kept until it is saved or left. */
export function useDraftEdit(id: string, visible: boolean, onClose: () => void) {
  const client = useQueryClient();
  const [edit, setEdit] = useState<Edit | null>(null);
  const [message, setMessage] = useState<string | null>(null);
  const { busy, press } = useOnePress();

  const leave = (error: unknown, failed?: string) => {
    toast(errorMessage(error, failed), 'error');
    onClose();
  };
  const rereadDraft = () => void client.invalidateQueries({ queryKey: cardKeys.draft(id) });

  const isLoading = visible && edit === null;
  const onLoaded = useEffectEvent((answer: unknown) => setEdit(editOf(DraftEditView.parse(answer))));
  const onLoadFailed = useEffectEvent((error: unknown) => {
    if (hasCode(error, ErrorCodes.TERMINAL_STATE)) rereadDraft();
    leave(error);
  });
  useEffect(() => {
    if (!isLoading) return;
    const leaving = new AbortController();
    api
      .get(`${draftPath(id)}/edit`, { signal: leaving.signal })
      .then((answer) => onLoaded(answer))
      .catch((error) => leaving.signal.aborted || onLoadFailed(error));
    return () => leaving.abort();
  }, [id, isLoading]);

  useEndElsewhere(id, visible, onClose);

  const send = async ({ view, form }: Edit) => {
    setMessage(null);
    try {
      const answer = await api.put(`${draftPath(id)}/edit`, saveBody(form, view));
      const card = DraftDto.safeParse(Object(answer).card).data;
      if (card) client.setQueryData(cardKeys.draft(id), card);
      void refreshWork(client);
      toast(t('已保存'), 'success');
      onClose();
    } catch (error) {
      if (hasCode(error, ErrorCodes.TERMINAL_STATE)) {
        rereadDraft();
        return leave(error, t('保存失败'));
      }
      setMessage(errorMessage(error, t('保存失败')));
      if (!hasCode(error, ErrorCodes.REVISION_CONFLICT)) return;
      const latest = latestIn(error);
      setEdit(latest ? editOf(latest) : null);
      rereadDraft();
    }
  };

  return {
    edit,
    message,
    busy,
    hasChanges: edit !== null && JSON.stringify(edit.form) !== JSON.stringify(formFromView(edit.view)),
    patch: (change: Partial<DraftEditForm>) =>
      setEdit((last) => last && { ...last, form: { ...last.form, ...change } }),
    save: () => press(async () => edit && send(edit)),
  };
}

/** Leaves a draft that was decided on elsewhere, and says how. */
function useEndElsewhere(id: string, visible: boolean, onClose: () => void) {
  const { data: draft } = useDraft(id);
  const isOver = visible && draft !== undefined && !draftEditable(draft);
  const end = useEffectEvent(() => {
    const label = draft && settledLabel(draft);
    if (label) toast(t(label));
    onClose();
  });
  useEffect(() => {
    if (isOver) end();
  }, [isOver]);
}
