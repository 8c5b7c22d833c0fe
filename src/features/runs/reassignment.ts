import { z } from 'zod';
import { listOf } from '@/contracts/list-of';
import { type ReassignRunInput, RunAlternativeDto } from '@/contracts/runs';
import { t, tText } from '@/i18n/locale';
import { workerName } from './run-texts';

const MOST = 3;

const Alternative = RunAlternativeDto.extend({
  digitalEmployeeId: z
    .string()
    .nullish()
    .transform((id) => id ?? null),
  pinnedSkillName: z
    .string()
    .nullish()
    .transform((name) => name ?? null),
}).refine(({ digitalEmployeeId, pinnedSkillName }) => digitalEmployeeId || pinnedSkillName);

/** The other ways to do a run that the site offers. */
export const Alternatives = listOf(Alternative)
  .transform((offered): RunAlternativeDto[] => offered.slice(0, MOST))
  .catch([]);

export function alternativeLabel({ kind, name }: RunAlternativeDto, assistantName: string): string {
  if (kind === 'skill') return t('改用「{name}」技能', { name: tText(name) });
  return kind === 'host' ? t('改在电脑上做') : t('换成 {name}', { name: workerName(name, assistantName) });
}

export const alternativeInput = ({ digitalEmployeeId, pinnedSkillName }: RunAlternativeDto): ReassignRunInput => ({
  ...(digitalEmployeeId && { digitalEmployeeId }),
  ...(pinnedSkillName && { pinnedSkillName }),
});

export const alternativeKey = ({ kind, digitalEmployeeId, pinnedSkillName }: RunAlternativeDto): string =>
  [kind, digitalEmployeeId, pinnedSkillName].join(':');
