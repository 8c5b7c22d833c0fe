import { useState } from 'react';
import type { ReassignOptionDto, ReassignRunInput, RunAlternativeDto } from '@/contracts/runs';
import { useOnePress } from '@/core/write/use-one-press';
import { writeAndTell } from '@/core/write/write';
import { t, tText } from '@/i18n/locale';
import { OptionSheet, toast } from '@/ui';
import { Chip, ChipRow, DoneChip } from '../chips';
import type { GlyphName } from '../glyph';
import { alternativeInput, alternativeKey, alternativeLabel } from '../reassignment';
import { useRunActions, useRunAlternatives } from '../run-writes.data';

type RunActionsProps = {
  runId: string;
  /** Nothing has been done yet, so that stopping takes the request back. */
  withdrawable: boolean;
  assistantName: string;
  canReassign?: boolean;
  /** Who is at work now: another worker means other alternatives. */
  worker?: string | null;
  /** Stops more than this one run. */
  onStop?: () => Promise<void>;
  onChanged?: () => Promise<void>;
};

const ALTERNATIVE_GLYPHS: Record<RunAlternativeDto['kind'], GlyphName> = {
  skill: 'sparkles',
  host: 'computer',
  worker: 'person',
};

/** Stops a run, or gives it to somebody else. */
export function RunActions(props: RunActionsProps) {
  const { runId, withdrawable, assistantName, canReassign = true, worker, onStop, onChanged } = props;
  const { stop, reassign, reassignOptions } = useRunActions(runId);
  const alternatives = useRunAlternatives(runId, worker ?? '', canReassign);
  const { busy, press } = useOnePress();
  /** Says how it ended; whatever else one does, the work goes on. */
  const [ended, setEnded] = useState<string | null>(null);

  const stopIt = () =>
    press(async () => {
      if (!(await writeAndTell((onStop ?? stop)()))) return;
      setEnded(withdrawable ? t('已撤回') : t('已停止'));
      void onChanged?.();
    });
  const give = (input: ReassignRunInput, to?: string) =>
    press(async () => {
      const done = input.digitalEmployeeId ? t('已改派') : t('已改用技能');
      if (await writeAndTell(reassign(input, to), { done })) void onChanged?.();
    });

  if (ended) {
    return (
      <ChipRow>
        <DoneChip label={ended} />
      </ChipRow>
    );
  }
  return (
    <ChipRow>
      <Chip label={withdrawable ? t('撤回') : t('停止')} disabled={busy} onPress={stopIt} />
      {canReassign && (
        <ReassignChip
          busy={busy}
          load={reassignOptions}
          onChoose={({ id, name }) => give({ digitalEmployeeId: id }, name)}
        />
      )}
      {alternatives.map((alternative) => (
        <Chip
          key={alternativeKey(alternative)}
          icon={ALTERNATIVE_GLYPHS[alternative.kind]}
          label={alternativeLabel(alternative, assistantName)}
          disabled={busy}
          onPress={() =>
            give(alternativeInput(alternative), alternative.kind === 'worker' ? alternative.name : undefined)
          }
        />
      ))}
    </ChipRow>
  );
}

type ReassignChipProps = {
  busy: boolean;
  load: () => Promise<ReassignOptionDto[]>;
  onChoose: (chosen: ReassignOptionDto) => void;
};

function ReassignChip({ busy, load, onChoose }: ReassignChipProps) {
  const [options, setOptions] = useState<ReassignOptionDto[] | null>(null);
  const [isOpen, setIsOpen] = useState(false);
  const open = async () => {
    const offered = options ?? (await writeAndTell(load()))?.answer;
    if (!offered) return;
    setOptions(offered);
    if (!offered.length) toast(t('暂无可改派的数字员工'));
    else setIsOpen(true);
  };
  return (
    <>
      <Chip label={t('换人')} disabled={busy} onPress={open} />
      <OptionSheet
        visible={isOpen}
        title={t('改派给谁？')}
        options={(options ?? []).map(({ id, name }) => ({ value: id, label: tText(name) }))}
        onSelect={(chosen) => onChoose(options!.find(({ id }) => id === chosen)!)}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}

/** Starts a run again that has failed. */
export function RetryChip({ runId, onChanged }: { runId: string; onChanged?: () => Promise<void> }) {
  const { retry } = useRunActions(runId);
  const { busy, press } = useOnePress();
  // Whoever shows the run takes this away once it goes on, and not when it has failed again.
  const again = async () => {
    if (await writeAndTell(retry())) await onChanged?.();
  };
  return (
    <ChipRow>
      <Chip icon="again" label={t('重试')} disabled={busy} onPress={() => press(again)} />
    </ChipRow>
  );
}
