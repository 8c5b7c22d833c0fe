import { MESSAGE_LIMITS } from '@/contracts/message-limits';
import { t } from '@/i18n/locale';

/** What follows the last dot, in lower case. */
export function extensionOf(name: string): string {
  const dot = name.lastIndexOf('.');
  return dot < 0 ? '' : name.slice(dot + 1).toLowerCase();
}

export const isImageFile = (name = '', mime?: string | null): boolean =>
  Boolean(mime?.startsWith('image/')) || /\.(png|jpe?g|gif|webp|bmp|svg|heic|heif)$/i.test(name);

/** Photos that most other devices can't show. */
export const isHeic = (name: string, mime?: string | null): boolean =>
  /^image\/hei[cf]/i.test(mime ?? '') || /\.hei[cf]$/i.test(name);

export const jpegName = (name: string): string => `${name.replace(/\.[^./]+$/, '')}.jpg`;

const KINDS: [label: string, extensions: string[]][] = [
  ['演示文稿', ['ppt', 'pptx', 'key', 'odp']],
  ['文档', ['doc', 'docx', 'pages', 'rtf', 'odt', 'wps']],
  ['表格', ['xls', 'xlsx', 'csv', 'tsv', 'numbers', 'ods']],
  ['文本文件', ['txt', 'md', 'markdown', 'json', 'log', 'yaml', 'yml', 'xml']],
  ['压缩包', ['zip', 'rar', '7z', 'tar', 'gz']],
  ['音频', ['mp3', 'wav', 'm4a', 'aac', 'flac', 'ogg']],
  ['视频', ['mp4', 'mov', 'avi', 'mkv', 'webm']],
];

export function fileKindLabel(name: string): string {
  const extension = extensionOf(name);
  if (extension === 'pdf') return 'PDF';
  const kind = KINDS.find(([, extensions]) => extensions.includes(extension));
  return t(kind?.[0] ?? '普通文件');
}

/** Stands in for a picture of the file; empty when the name has no ending as short as that. */
export const badgeText = (name: string): string => /^[a-z\d]{1,5}$/.exec(extensionOf(name))?.[0].toUpperCase() ?? '';

/** Empty when the size isn't known. Where there is little room, whole kilobytes do. */
export function formatSize(bytes: number | undefined, { wholeKb = false } = {}): string {
  if (bytes === undefined || !Number.isFinite(bytes) || bytes < 0) return '';
  if (bytes < 1024) return `${bytes} B`;
  return bytes < 1024 ** 2 ? `${(bytes / 1024).toFixed(wholeKb ? 0 : 1)} KB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}

export const tooManyFiles = (): string => t('一条消息最多 {n} 个附件', { n: MESSAGE_LIMITS.attachments });
