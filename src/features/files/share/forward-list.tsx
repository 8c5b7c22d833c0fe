import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { SheetError } from '@/core/form/sheet-error';
import { useSheetTask } from '@/core/form/sheet-task';
import { t } from '@/i18n/locale';
import { forwardFile, useSendTargets } from './sending.data';
import { TargetChoice } from './target-choice';
import type { SendTarget } from './targets';

type ForwardListProps = { fileId: string; name: string; onDone: () => void };

/** Hands a file to a colleague. */
export function ForwardList({ fileId, name, onDone }: ForwardListProps) {
  const client = useQueryClient();
  const [target, setTarget] = useState<SendTarget | null>(null);
  const { busy, error, run } = useSheetTask({ failed: t('转发失败'), onClose: onDone });
  const forward = () =>
    target?.kind === 'person' &&
    run(async () => {
      await forwardFile(client, fileId, target.employeeId);
      return { done: t('已转发给 {name}', { name: target.name }) };
    });
  return (
    <>
      <TargetChoice
        {...useSendTargets('person')}
        chosen={target}
        onPick={setTarget}
        placeholder={t('搜索成员')}
        nobody={t('无匹配结果')}
        verb={t('转发给')}
        summary={name}
        send={{ label: t('转发'), busy, onPress: forward }}
      />
      <SheetError error={error} />
    </>
  );
}
