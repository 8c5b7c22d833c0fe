/*
 * Defines what the knowledge base's console exchanges: the documents, their versions and
 * processing, the directories and who may search them, and the inputs that change these.
 * Processing is told twice, as a fine stage and as the coarser state that the stage belongs to,
 * with `stateOfStage` mapping one to the other. An upload begins with a name, size and type; its
 * key then goes into the input that creates an item or a version. The field rules are shared
 * between these inputs, so a changed limit reaches each of them.
 */
import { z } from 'zod';
import { KnowledgeNodeKind } from '@/contracts/citations';
import { filledText, integerFromQuery, jsonObject, trimmedText, uuid } from '@/contracts/primitives';
import { InitFileUploadInput } from '@/contracts/uploads';

/** Only published items are found; the others can be brought back. */
export const KnowledgeItemStatus = z.enum(['published', 'offline', 'deleted']);
export type KnowledgeItemStatus = z.infer<typeof KnowledgeItemStatus>;

/**
 * Keyed by the enum's type, as are the other label tables below: a value added to the enum doesn't
 * compile until it has a label.
 */
export const KNOWLEDGE_ITEM_STATUS_LABELS: Record<KnowledgeItemStatus, string> = {
  published: '已发布',
  offline: '已下线',
  deleted: '已删除',
};

/**
 * The coarse view of `KnowledgeStage`. The names parsing, ready and failed occur in both, but the
 * state parsing also covers the stages fetching and structuring.
 */
export const KnowledgeVersionState = z.enum(['parsing', 'indexing', 'ready', 'failed']);
export type KnowledgeVersionState = z.infer<typeof KnowledgeVersionState>;

export const KNOWLEDGE_VERSION_STATE_LABELS: Record<KnowledgeVersionState, string> = {
  parsing: '解析中',
  indexing: '索引中',
  ready: '可检索',
  failed: '处理失败',
};

/** The steps on the way to a searchable version. */
export const KnowledgeStage = z.enum([
  'fetching',
  'parsing',
  'structuring',
  'enriching',
  'embedding',
  'ready',
  'failed',
]);
export type KnowledgeStage = z.infer<typeof KnowledgeStage>;

export const KNOWLEDGE_STAGE_LABELS: Record<KnowledgeStage, string> = {
  fetching: '读取文件',
  parsing: '文档解析',
  structuring: '读取图表与构建结构',
  enriching: '生成摘要',
  embedding: '向量索引',
  ready: '完成',
  failed: '失败',
};

/**
 * Each value stands for a family of files, not one extension: an old .doc counts as docx and a
 * .csv as text.
 */
export const KnowledgeFormat = z.enum(['pdf', 'docx', 'xlsx', 'pptx', 'image', 'text', 'html', 'other']);
export type KnowledgeFormat = z.infer<typeof KnowledgeFormat>;

export const KNOWLEDGE_FORMAT_LABELS: Record<KnowledgeFormat, string> = {
  pdf: 'PDF',
  docx: 'DOCX',
  xlsx: 'XLSX',
  pptx: 'PPTX',
  image: '图片',
  text: '文本',
  html: '网页',
  other: '其他',
};

/** Where the text of a document's piece was taken from. */
export const KnowledgeOrigin = z.enum(['native', 'text_layer', 'ocr', 'vision', 'office']);
export type KnowledgeOrigin = z.infer<typeof KnowledgeOrigin>;

export const KnowledgeGrantScope = z.enum(['company', 'department', 'employee']);
export type KnowledgeGrantScope = z.infer<typeof KnowledgeGrantScope>;

/**
 * One filter covers two different fields: an item's status and its version's state. That works
 * only while the two enums share no value, so a new status must not be named like a state.
 */
export const KnowledgeItemFilter = z.enum(['all', ...KnowledgeItemStatus.options, ...KnowledgeVersionState.options]);
export type KnowledgeItemFilter = z.infer<typeof KnowledgeItemFilter>;

/**
 * Lower case and without the dot, so an extension has to be brought into that form before it is
 * compared.
 */
export const KNOWLEDGE_ACCEPTED_EXTENSIONS = [
  'pdf',
  'doc',
  'docx',
  'ppt',
  'pptx',
  'xls',
  'xlsx',
  'csv',
  'png',
  'jpg',
  'jpeg',
  'webp',
  'gif',
  'bmp',
  'txt',
  'md',
  'markdown',
  'html',
  'htm',
];
/**
 * 209,715,200 bytes. The message in `InitKnowledgeUploadInput` spells out 200 MB by hand and has
 * to change along with this.
 */
export const KNOWLEDGE_MAX_FILE_BYTES = 200 * 1024 * 1024;
export const KNOWLEDGE_MAX_PAGES = 1000;
export const KNOWLEDGE_PARSER_MAX_PAGES = 200;

/**
 * Directories come as a flat list of nodes that name their parent, not as nested children.
 */
export const KnowledgeDirectoryDto = z.object({
  id: uuid(),
  parentId: uuid().nullable(),
  name: z.string(),
  /** The parent's grants hold here too. */
  inheritGrants: z.boolean(),
  itemCount: z.int().optional(),
});
export type KnowledgeDirectoryDto = z.infer<typeof KnowledgeDirectoryDto>;

/** Who may search a directory. */
export const KnowledgeGrantDto = z.object({
  id: uuid(),
  scope: KnowledgeGrantScope,
  departmentId: uuid().nullable(),
  departmentName: z.string().nullable(),
  includeSubDepartments: z.boolean(),
  employeeId: uuid().nullable(),
  employeeName: z.string().nullable(),
  inherited: z.boolean(),
  directoryId: uuid(),
});
export type KnowledgeGrantDto = z.infer<typeof KnowledgeGrantDto>;

/**
 * Keeps the directory's own grants apart from the inherited ones, because
 * `SetKnowledgeGrantsInput` replaces only its own.
 */
export const KnowledgeDirectoryGrantsDto = z.object({
  directoryId: uuid(),
  inheritGrants: z.boolean(),
  own: z.array(KnowledgeGrantDto),
  inherited: z.array(KnowledgeGrantDto),
});
export type KnowledgeDirectoryGrantsDto = z.infer<typeof KnowledgeDirectoryGrantsDto>;

/**
 * `kind` decides which fields are required: only nas must name a source and a path. An unknown
 * kind is refused.
 */
export const KnowledgeItemSource = z.discriminatedUnion('kind', [
  z.object({ kind: z.literal('upload') }),
  z.object({ kind: z.literal('paste') }),
  z.object({ kind: z.literal('nas'), sourceId: uuid(), sourceName: z.string().optional(), path: z.string() }),
]);
export type KnowledgeItemSource = z.infer<typeof KnowledgeItemSource>;

/**
 * Id and name can each be null independently, so a name can be shown even where there is no id to
 * link to.
 */
const person = z.object({ id: uuid().nullable(), name: z.string().nullable() });

/** A document; `state`, `stage` and `error` are those of its current version. */
export const KnowledgeItemDto = z.object({
  id: uuid(),
  title: z.string(),
  directoryId: uuid(),
  directoryPath: z.string(),
  status: KnowledgeItemStatus,
  state: KnowledgeVersionState,
  stage: KnowledgeStage,
  error: z.string().nullable(),
  format: KnowledgeFormat,
  size: z.number(),
  summary: z.string().nullable(),
  pageCount: z.int().nullable(),
  currentVersionId: uuid().nullable(),
  versionNo: z.int().nullable(),
  source: KnowledgeItemSource,
  uploader: person,
  createdAt: z.string(),
  updatedAt: z.string(),
});
/**
 * `state` and `stage` can't be null although `currentVersionId` can, so they must be supplied even
 * for an item without a current version.
 */
export type KnowledgeItemDto = z.infer<typeof KnowledgeItemDto>;

export const KnowledgeVersionDto = z.object({
  id: uuid(),
  versionNo: z.int(),
  state: KnowledgeVersionState,
  stage: KnowledgeStage,
  error: z.string().nullable(),
  pageCount: z.int().nullable(),
  parserKey: z.string().nullable(),
  parserVersion: z.string().nullable(),
  fileName: z.string(),
  size: z.number(),
  isCurrent: z.boolean(),
  createdAt: z.string(),
  createdBy: person,
});
export type KnowledgeVersionDto = z.infer<typeof KnowledgeVersionDto>;

/** One line of the log of an item's processing. */
export const KnowledgeIngestEventDto = z.object({
  stage: KnowledgeStage,
  event: z.enum(['started', 'finished', 'retried', 'failed', 'note']),
  detail: jsonObject,
  createdAt: z.string(),
});
export type KnowledgeIngestEventDto = z.infer<typeof KnowledgeIngestEventDto>;

/**
 * Nodes carry a depth and a count of children instead of the children themselves.
 */
export const KnowledgeOutlineNodeDto = z.object({
  key: z.string(),
  kind: KnowledgeNodeKind,
  depth: z.int(),
  heading: z.string().nullable(),
  page: z.int().nullable(),
  tokenCount: z.int(),
  childCount: z.int(),
  summary: z.string().nullable(),
});
export type KnowledgeOutlineNodeDto = z.infer<typeof KnowledgeOutlineNodeDto>;

/**
 * Extends the list's item, so a detail can stand wherever a `KnowledgeItemDto` is expected.
 */
export const KnowledgeItemDetailDto = KnowledgeItemDto.extend({
  versions: z.array(KnowledgeVersionDto),
  events: z.array(KnowledgeIngestEventDto),
  outline: z.array(KnowledgeOutlineNodeDto),
  figureCount: z.int(),
  tableCount: z.int(),
  nodeCount: z.int(),
  fileUrl: z.string().nullable(),
});
export type KnowledgeItemDetailDto = z.infer<typeof KnowledgeItemDetailDto>;

/**
 * Shared by creating and renaming, so that a directory can't be renamed to something that creation
 * would refuse.
 */
const directoryName = filledText(40, '请输入目录名称', '目录名称不超过 40 字');

/**
 * Both null and a missing `parentId` are accepted.
 */
export const CreateKnowledgeDirectoryInput = z.object({ name: directoryName, parentId: uuid().nullish() });
export type CreateKnowledgeDirectoryInput = z.infer<typeof CreateKnowledgeDirectoryInput>;

export const RenameKnowledgeDirectoryInput = z.object({ name: directoryName });
export type RenameKnowledgeDirectoryInput = z.infer<typeof RenameKnowledgeDirectoryInput>;

/**
 * The scope decides which id is needed: department needs a department, employee an employee,
 * company neither. An id that the scope doesn't need is not refused, so go by `scope` when reading
 * a grant. The paths tie each message to its form field.
 */
export const KnowledgeGrantInput = z
  .object({
    scope: KnowledgeGrantScope,
    departmentId: uuid().nullish(),
    includeSubDepartments: z.boolean().optional(),
    employeeId: uuid().nullish(),
  })
  .refine(({ scope, departmentId }) => scope !== 'department' || departmentId, {
    path: ['departmentId'],
    error: '请选择部门',
  })
  .refine(({ scope, employeeId }) => scope !== 'employee' || employeeId, {
    path: ['employeeId'],
    error: '请选择员工',
  });
export type KnowledgeGrantInput = z.infer<typeof KnowledgeGrantInput>;

/** Replaces the grants that a directory holds itself. */
export const SetKnowledgeGrantsInput = z.object({
  inheritGrants: z.boolean(),
  grants: z.array(KnowledgeGrantInput).max(200),
});
/**
 * An empty `grants` list is valid; only more than 200 are refused.
 */
export type SetKnowledgeGrantsInput = z.infer<typeof SetKnowledgeGrantsInput>;

/**
 * Name and type follow the rules of general uploads. The size isn't taken over, since the
 * knowledge base sets its own limit.
 */
const { name: fileName, mime } = InitFileUploadInput.shape;
/**
 * A function, because the two steps of an upload differ only in the message. Without one, zod's
 * own text is used. An empty file fails, as 0 isn't positive.
 */
const fileSize = (tooLarge?: string) => z.int().positive().max(KNOWLEDGE_MAX_FILE_BYTES, tooLarge);

/** The first step of an upload; the answer's key names the file in the steps that follow. */
export const InitKnowledgeUploadInput = z.object({ name: fileName, size: fileSize('文件不能超过 200 MB'), mime });
export type InitKnowledgeUploadInput = z.infer<typeof InitKnowledgeUploadInput>;

/**
 * Name, size and type are sent again with the key and checked again, with the same limits as in
 * the first step.
 */
export const NewKnowledgeVersionInput = z.object({
  uploadKey: z.string().min(1),
  name: fileName,
  size: fileSize(),
  mime,
});
export type NewKnowledgeVersionInput = z.infer<typeof NewKnowledgeVersionInput>;

/**
 * Spreading `shape` copies the rules of the single fields only. A refinement added to
 * `NewKnowledgeVersionInput` as a whole would not apply here.
 */
export const CreateKnowledgeItemInput = z.object({
  directoryId: uuid(),
  ...NewKnowledgeVersionInput.shape,
  title: filledText(120).optional(),
});
export type CreateKnowledgeItemInput = z.infer<typeof CreateKnowledgeItemInput>;

export const MoveKnowledgeItemInput = z.object({
  directoryId: uuid(),
  /** More people may search the new directory, and the mover knows it. */
  confirmWiderAccess: z.boolean().optional(),
});
export type MoveKnowledgeItemInput = z.infer<typeof MoveKnowledgeItemInput>;

export const RollbackKnowledgeItemInput = z.object({ versionId: uuid() });
export type RollbackKnowledgeItemInput = z.infer<typeof RollbackKnowledgeItemInput>;

/**
 * Values may arrive as text from an address. `includeChildren` compares the text instead of
 * coercing it, because `Boolean('false')` is true; any text but 'true' and 'false' is refused. A
 * page size above 100 is refused too, not cut down.
 */
export const ListKnowledgeItemsQuery = z.object({
  directoryId: uuid().optional(),
  includeChildren: z
    .boolean()
    .or(z.enum(['true', 'false']).transform((text) => text === 'true'))
    .default(false),
  q: trimmedText(120).optional(),
  filter: KnowledgeItemFilter.default('all'),
  page: integerFromQuery().min(1).default(1),
  pageSize: integerFromQuery().min(1).max(100).default(20),
  sort: z.enum(['updatedAt', 'title', 'size', 'format', 'status', 'state', 'uploader']).default('updatedAt'),
  order: z.enum(['asc', 'desc']).default('desc'),
});
/**
 * The type after parsing: the fields with a default are always set, while `directoryId` and `q`
 * may be missing.
 */
export type ListKnowledgeItemsQuery = z.infer<typeof ListKnowledgeItemsQuery>;

export const KnowledgeItemPageDto = z.object({
  items: z.array(KnowledgeItemDto),
  total: z.int(),
  page: z.int(),
  pageSize: z.int(),
});
export type KnowledgeItemPageDto = z.infer<typeof KnowledgeItemPageDto>;

export const KnowledgeStatsDto = z.object({
  directories: z.int(),
  items: z.int(),
  ready: z.int(),
  processing: z.int(),
  failed: z.int(),
});
export type KnowledgeStatsDto = z.infer<typeof KnowledgeStatsDto>;

// Wider than what an upload accepts: files from a file source are told apart too.
const FORMAT_EXTENSIONS: Record<KnowledgeFormat, string[]> = {
  pdf: ['pdf'],
  docx: ['docx', 'doc'],
  xlsx: ['xlsx', 'xls'],
  pptx: ['pptx', 'ppt'],
  image: ['png', 'jpg', 'jpeg', 'webp', 'gif', 'bmp', 'jp2', 'tif', 'tiff'],
  text: ['txt', 'md', 'markdown', 'log', 'json', 'yaml', 'yml', 'csv'],
  html: ['html', 'htm'],
  other: [],
};

/**
 * Judges by the name alone, never by the content, and answers other for whatever it doesn't know.
 * 'backup.tar.gz' gives 'gz', which is in no list.
 */
export function knowledgeFormatOf(fileName: string): KnowledgeFormat {
  // `split` returns at least one part, so the fallback is there for the type of `at`. A name that
  // ends in a dot gives an empty extension.
  const extension = fileName.toLowerCase().split('.').at(-1) ?? '';
  // No extension stands in two lists, so the order of the formats doesn't matter; keep it so when
  // adding one. The list of other is empty, which leaves that format to the fallback.
  return KnowledgeFormat.options.find((format) => FORMAT_EXTENSIONS[format].includes(extension)) ?? 'other';
}

/**
 * Decides what state is shown while a stage runs: enriching, for example, already counts as
 * indexing. A new stage doesn't compile until it is placed here.
 */
const STAGE_STATES: Record<KnowledgeStage, KnowledgeVersionState> = {
  fetching: 'parsing',
  parsing: 'parsing',
  structuring: 'parsing',
  enriching: 'indexing',
  embedding: 'indexing',
  ready: 'ready',
  failed: 'failed',
};

/** The state that a stage belongs to; undefined for a stage that isn't known. */
export function stateOfStage(stage: string): KnowledgeVersionState | undefined {
  // Parsing comes before the lookup because a plain object also answers to inherited names:
  // 'constructor' would otherwise find a function. An unknown stage leaves `data` undefined
  // instead of throwing.
  const known = KnowledgeStage.safeParse(stage).data;
  return known && STAGE_STATES[known];
}
