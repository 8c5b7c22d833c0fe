import { lookupTable } from '@/contracts/lookup-table';
import type { RunEventDto } from '@/contracts/runs';
import { t } from '@/i18n/locale';
import { payloadOf, type StepPayload } from '../step-payload';

// What the desktop worker does on the person's own computer. It asks there, too, before it does something risky: the
// phone only shows it.

export const LOCAL_EVENT_TYPES: ReadonlySet<RunEventDto['type']> = new Set([
  'local.tool',
  'local.approval',
  'local.workspace',
]);

const DECISION_TEXT = lookupTable<string>({
  allow_once: '已允许一次',
  allow_session: '已允许（本会话）',
  allow_always: '已始终允许（此工作区）',
  deny: '已拒绝',
});

/** A decision that only a newer site knows is named by its own word. */
export const decisionText = (decision: string): string => t(DECISION_TEXT[decision] ?? decision);

/** The last part of a path of any system. */
export const baseName = (path: string): string => path.split(/[/\\]+/).findLast(Boolean) ?? path;

/** What each tool does with the files that it names, and what it does when it names none. */
const FILE_ACTIONS = lookupTable<[withFiles: string, without: string]>({
  fs_read: ['读取{files}', '读取文件'],
  fs_write: ['写入{files}', '写入文件'],
  fs_patch: ['修改{files}', '修改文件'],
  fs_move: ['移动{files}', '移动文件'],
  fs_delete: ['删除{files}', '删除文件'],
  workspace_export: ['发送文件{files}', '发送文件'],
  workspace_save: ['保存文件{files}', '保存文件'],
});
const ACTIONS = lookupTable<string>({
  fs_list: '查看文件夹',
  fs_glob: '查找文件',
  fs_grep: '搜索文件内容',
  process_poll: '查看后台任务',
  process_stop: '停止后台任务',
  show_more: '查看完整输出',
});
/** These say best in the worker's own words what they do. */
const DESCRIBED_ACTIONS = lookupTable<string>({ shell_exec: '运行命令', process_start: '在后台运行任务' });

function filesText({ files }: StepPayload): string {
  const names = files.map(({ path }) => baseName(path)).filter(Boolean);
  const [name = ''] = names;
  if (names.length < 2) return name && t('「{name}」', { name });
  return t('「{name}」等 {n} 个文件', { name, n: names.length });
}

function actionOf(payload: StepPayload): string {
  const { tool = '', summary } = payload;
  const action = ACTIONS[tool];
  if (action) return t(action);
  const fileAction = FILE_ACTIONS[tool];
  if (fileAction) {
    const files = filesText(payload);
    return files ? t(fileAction[0], { files }) : t(fileAction[1]);
  }
  const description = payload.description?.trim();
  if (description) return description;
  const described = DESCRIBED_ACTIONS[tool];
  return described ? t(described) : summary || t('处理文件');
}

export const localActionText = (payload: StepPayload, ongoing = false): string =>
  ongoing ? t('正在{action}', { action: actionOf(payload) }) : actionOf(payload);

/** A tool of the desktop worker begins; another event tells of its end. */
export function isLocalStartEvent(event: RunEventDto): boolean {
  if (event.type !== 'tool_call') return false;
  const { local, phase } = payloadOf(event);
  return local === true && phase === 'start';
}

/** What the desktop worker is doing; null when the event is none of its own. */
export function localActivityText(event: RunEventDto): string | null {
  if (event.type === 'local.workspace') return t('正在准备文件夹');
  const isTool = event.type === 'local.tool' || isLocalStartEvent(event);
  return isTool ? localActionText(payloadOf(event), true) : null;
}

export type LocalToolView = { text: string; failed: boolean; command: boolean };

export function localToolView(event: RunEventDto): LocalToolView {
  const payload = payloadOf(event);
  const denied = payload.decision === 'deny';
  const failed = denied || event.outcome === 'failed' || Boolean(payload.exitCode);
  const action = localActionText(payload);
  const text = denied ? t('未执行：{action}', { action }) : failed ? t('{action}（未成功）', { action }) : action;
  return { text, failed, command: payload.argv.length > 0 };
}

export const decisionOf = (event: RunEventDto): string => payloadOf(event).decision ?? 'pending';

const isPendingApproval = (event: RunEventDto): boolean =>
  event.type === 'local.approval' && decisionOf(event) === 'pending';

/** What waits for a decision on the computer. */
export function pendingApprovals(events: readonly RunEventDto[]): RunEventDto[] {
  const asked = events.filter(isPendingApproval);
  if (!asked.length) return asked;
  const decided = new Set(
    events
      .filter((event) => event.type === 'local.approval' && !isPendingApproval(event))
      .map((event) => payloadOf(event).requestId),
  );
  return asked.filter((event) => {
    const { requestId } = payloadOf(event);
    return Boolean(requestId) && !decided.has(requestId);
  });
}

/** Whether a later event tells more of the same approval. */
export const isSupersededApproval = (event: RunEventDto, events: readonly RunEventDto[]): boolean =>
  isPendingApproval(event) && !pendingApprovals(events).some(({ seq }) => seq === event.seq);
