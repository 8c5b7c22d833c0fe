import { locateInChat, openMeetingFromSheet } from '@/features/work/openers.data';
import { t } from '@/i18n/locale';
import { ActionBar, Button } from '@/ui';
import type { SheetParams } from './sheet-params';

export const hasFooter = ({ type, message }: SheetParams): boolean => type === 'meeting' || message !== null;

/** The ways from the sheet to where there is more. */
export const SheetFooter = ({ type, id, message, from }: SheetParams) => (
  <ActionBar>
    {type === 'meeting' && (
      <Button variant="secondary" label={t('在会议页打开')} onPress={() => openMeetingFromSheet(id)} />
    )}
    {message && (
      <Button
        variant="secondary"
        label={t('在对话中定位')}
        onPress={() => locateInChat(message.conversationId, message.id, from)}
      />
    )}
  </ActionBar>
);
