import type { FilePreviewDto } from '@/contracts/files';
import { pathId } from '@/core/http/client';
import { extensionOf, formatSize } from '@/features/messages/file-facts';
import { t } from '@/i18n/locale';
import { inOneLine } from '@/ui';

/** Where the site has a file: among its own, or with the approval that gives access to it. */
export const fileBase = (id: string, approvalId?: string): string =>
  `${approvalId ? `/approvals/${pathId(approvalId)}` : ''}/files/${pathId(id)}`;

export const fileKeys = {
  /** Holds links that last a minute: whoever asks drops the answer with its screen. */
  preview: (id: string, approvalId: string | undefined) => ['files', 'preview', id, approvalId ?? null] as const,
  library: (source: string, keyword: string) => ['files', 'library', source, keyword] as const,
  videoMeta: (id: string, viewerId: string | undefined) => ['files', 'video-meta', id, viewerId] as const,
};

/** What an app knows a file by. A name that only begins with a dot, such as ".env", tells it nothing. */
const typeOf = (name: string): string => extensionOf(name.slice(1));

export const isMarkdownName = (name: string): boolean => /\.(md|markdown)$/i.test(name);

const COPYABLE = ['png', 'jpg', 'jpeg', 'gif', 'webp', 'bmp', 'heic', 'heif'];
export const isCopyableImage = (name: string): boolean => COPYABLE.includes(typeOf(name));

/** What the preview's header says below the name. */
export function previewSubtitle(preview: Exclude<FilePreviewDto, { kind: 'deleted' }>): string {
  const facts = [formatSize(preview.size)];
  if (preview.kind === 'text' && preview.truncated) facts.push(t('预览已截断'));
  if (preview.kind === 'pdf' && preview.converted) facts.push(t('已转换为 PDF 预览，下载为原始文件'));
  if (preview.kind === 'html') facts.push(t('网页预览（沙箱内运行）'));
  return inOneLine(...facts);
}

const OFFICE = 'application/vnd.openxmlformats-officedocument';
const MIMES: Record<string, string> = {
  pdf: 'application/pdf',
  doc: 'application/msword',
  docx: `${OFFICE}.wordprocessingml.document`,
  xls: 'application/vnd.ms-excel',
  xlsx: `${OFFICE}.spreadsheetml.sheet`,
  ppt: 'application/vnd.ms-powerpoint',
  pptx: `${OFFICE}.presentationml.presentation`,
  txt: 'text/plain',
  log: 'text/plain',
  md: 'text/markdown',
  markdown: 'text/markdown',
  csv: 'text/csv',
  tsv: 'text/tab-separated-values',
  json: 'application/json',
  xml: 'application/xml',
  yml: 'text/yaml',
  yaml: 'text/yaml',
  html: 'text/html',
  htm: 'text/html',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  svg: 'image/svg+xml',
  bmp: 'image/bmp',
  heic: 'image/heic',
  zip: 'application/zip',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
};

/** The type by which other apps know what to do with a file. */
export const mimeFromName = (name: string): string => MIMES[typeOf(name)] ?? 'application/octet-stream';

/** The device's file system takes no longer names. */
const MOST_BYTES = 255;
const MOST_CHARACTERS = 120;
/** More than that after the last dot is a part of the name, as in "附件2.关于印发…的通知". */
const MOST_EXTENSION = 20;

const isShort = (name: string): boolean =>
  name.length <= MOST_CHARACTERS && new TextEncoder().encode(name).length <= MOST_BYTES;

/** A name under which the device can keep a file, whoever named it. */
export function safeFileName(name: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: no file's name may hold them
  const clean = name.replace(/[\\/:*?"<>|\u0000-\u001f]+/g, '_').replace(/^\.+/, '');
  const trimmed = clean.trim();
  // Dots alone lead to another folder.
  if (/^\.*$/.test(trimmed)) return 'file';
  if (isShort(trimmed)) return trimmed;
  const extension = typeOf(trimmed);
  const ending = extension && extension.length <= MOST_EXTENSION ? `.${extension}` : '';
  const stem = [...trimmed.slice(0, trimmed.length - ending.length)].slice(0, MOST_CHARACTERS);
  while (!isShort(stem.join('') + ending)) stem.pop();
  return stem.join('') + ending;
}
