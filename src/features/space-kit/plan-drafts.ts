import type { ChatMessageDto } from '@/contracts/messages';
import type { ProjectPlanDraftStatus } from '@/contracts/spaces';
import type { PillTone } from '@/ui';

/** How a proposed plan stands. The labels are keys for `t`. */
export const DRAFT_STATUS: Record<ProjectPlanDraftStatus, { label: string; tone: PillTone }> = {
  draft: { label: '待采纳', tone: 'acceptance' },
  adopted: { label: '已采纳', tone: 'completed' },
  superseded: { label: '已被新计划替代', tone: 'cancelled' },
};

const isFilled = (value: unknown): value is string => typeof value === 'string' && value !== '';

/** The plan that the card of a message stands for; null when it stands for something else. */
export function planCardOf(content: ChatMessageDto['content']): { projectId: string; draftId: string } | null {
  const { objectType, objectId: draftId, projectId } = content;
  return objectType === 'project_plan' && isFilled(draftId) && isFilled(projectId) ? { projectId, draftId } : null;
}
