import { z } from 'zod';
import { filledText, jsonObject, trimmedText, uuid } from '@/contracts/primitives';

// The enterprise's own file servers, from which the knowledge base takes documents.

export const KnowledgeSourceProtocol = z.enum(['webdav', 'smb', 'sftp']);
export type KnowledgeSourceProtocol = z.infer<typeof KnowledgeSourceProtocol>;

export const KNOWLEDGE_SOURCE_PROTOCOL_LABELS: Record<KnowledgeSourceProtocol, string> = {
  webdav: 'WebDAV',
  smb: 'SMB / CIFS（Windows 共享）',
  sftp: 'SFTP',
};

export const KnowledgeSyncInterval = z.enum(['off', 'hourly', 'daily']);
export type KnowledgeSyncInterval = z.infer<typeof KnowledgeSyncInterval>;

export const KNOWLEDGE_SYNC_INTERVAL_LABELS: Record<KnowledgeSyncInterval, string> = {
  off: '不自动同步',
  hourly: '每小时同步',
  daily: '每天同步',
};

const fileFailures = z.array(z.object({ path: z.string(), reason: z.string() }));

/** What one sync run did; `truncated` when it stopped at the most files that one run takes. */
export const KnowledgeSyncResultDto = z.object({
  at: z.string(),
  created: z.int(),
  updated: z.int(),
  unchanged: z.int(),
  missing: z.int(),
  failed: z.int(),
  pending: z.int(),
  truncated: z.boolean(),
  error: z.string().nullable(),
  failures: fileFailures,
});
export type KnowledgeSyncResultDto = z.infer<typeof KnowledgeSyncResultDto>;

/** A folder kept in sync, and the directory that it feeds. */
export const KnowledgeSourceFolderDto = z.object({
  id: uuid(),
  remotePath: z.string(),
  directoryId: uuid(),
  directoryName: z.string(),
  lastSyncedAt: z.string().nullable(),
});
export type KnowledgeSourceFolderDto = z.infer<typeof KnowledgeSourceFolderDto>;

export const KnowledgeSourceDto = z.object({
  id: uuid(),
  name: z.string(),
  protocol: KnowledgeSourceProtocol,
  host: z.string(),
  /** The private network route to the host, where there is one. */
  routeLabel: z.string().nullable().default(null),
  port: z.int().nullable(),
  basePath: z.string(),
  username: z.string().nullable(),
  /** The secret itself never comes back. */
  hasSecret: z.boolean(),
  options: jsonObject,
  status: z.enum(['unknown', 'ok', 'error']),
  lastCheckedAt: z.string().nullable(),
  lastError: z.string().nullable(),
  createdAt: z.string(),
  syncInterval: KnowledgeSyncInterval.default('off'),
  syncing: z.boolean().default(false),
  lastSyncedAt: z.string().nullable().default(null),
  lastSyncResult: KnowledgeSyncResultDto.nullable().default(null),
  folders: z.array(KnowledgeSourceFolderDto).default([]),
});
export type KnowledgeSourceDto = z.infer<typeof KnowledgeSourceDto>;

export const KnowledgeSourceEntryDto = z.object({
  name: z.string(),
  path: z.string(),
  isDir: z.boolean(),
  size: z.number().nullable(),
  mtime: z.string().nullable(),
  imported: z.enum(['no', 'unchanged', 'changed']),
  supported: z.boolean(),
});
export type KnowledgeSourceEntryDto = z.infer<typeof KnowledgeSourceEntryDto>;

const sourceFields = {
  name: filledText(60, '请输入名称'),
  protocol: KnowledgeSourceProtocol,
  host: filledText(255, '请输入主机地址'),
  port: z.int().min(1).max(65535).nullish(),
  basePath: trimmedText(500),
  username: trimmedText(120).nullish(),
  /** A password or a private key, whose blanks count. */
  secret: z.string().max(10000).nullish(),
  syncInterval: KnowledgeSyncInterval.optional(),
  options: z.object({
    tls: z.boolean().optional(),
    tlsVerify: z.boolean().optional(),
    domain: z.string().max(120).optional(),
  }),
};

export const CreateKnowledgeSourceInput = z.object({
  ...sourceFields,
  basePath: sourceFields.basePath.default('/'),
  options: sourceFields.options.default({}),
});
export type CreateKnowledgeSourceInput = z.infer<typeof CreateKnowledgeSourceInput>;

// Made from the fields without defaults: `partial` would fill them in and overwrite what is stored.
export const UpdateKnowledgeSourceInput = z.object(sourceFields).partial();
export type UpdateKnowledgeSourceInput = z.infer<typeof UpdateKnowledgeSourceInput>;

export const BrowseKnowledgeSourceQuery = z.object({ path: z.string().max(1000).default('/') });
export type BrowseKnowledgeSourceQuery = z.infer<typeof BrowseKnowledgeSourceQuery>;

export const ImportFromKnowledgeSourceInput = z.object({
  directoryId: uuid(),
  entries: z
    .array(z.object({ path: z.string().max(1000), isDir: z.boolean() }))
    .min(1, '请选择要导入的文件')
    .max(200),
  /** Also files that haven't changed since their last import. */
  force: z.boolean().optional(),
  keepInSync: z.boolean().optional(),
});
export type ImportFromKnowledgeSourceInput = z.infer<typeof ImportFromKnowledgeSourceInput>;

export const KnowledgeImportResultDto = z.object({
  created: z.int(),
  updated: z.int(),
  skipped: z.int(),
  failed: fileFailures,
  truncated: z.boolean(),
});
export type KnowledgeImportResultDto = z.infer<typeof KnowledgeImportResultDto>;
