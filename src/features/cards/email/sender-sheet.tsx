import { EMAIL_CARD_COPY } from '@/contracts/cards';
import { t } from '@/i18n/locale';
import { OptionSheet } from '@/ui';
import type { CardSheetProps } from '../card-sheets.data';
import { useSwitchSender } from './sender.data';

export function SenderSheet({ draft, visible, onClose }: CardSheetProps<'sender'>) {
  const switchTo = useSwitchSender(draft);
  const options = draft.emailSender?.choices.map(({ id, label, address }) => ({
    value: id,
    label: label ? t('{name}（{detail}）', { name: label, detail: address }) : address,
  }));
  return (
    <OptionSheet
      visible={visible}
      onClose={onClose}
      title={t(EMAIL_CARD_COPY.fromSwitch)}
      options={options ?? []}
      value={draft.emailSender?.accountId}
      onSelect={switchTo}
    />
  );
}
