export const isImageName = (name: string | undefined): boolean =>
  /\.(png|jpe?g|gif|webp|heic|bmp|svg)$/i.test(name ?? '');

/** Short enough to stand in for a picture of the file; empty when the name has no such ending. */
export const fileExtension = (name: string): string => /\.([a-z\d]{1,5})$/i.exec(name)?.[1]?.toUpperCase() ?? '';

export function formatFileSize(bytes: number | undefined): string {
  if (bytes === undefined || !Number.isFinite(bytes) || bytes < 0) return '';
  if (bytes < 1024) return `${bytes} B`;
  return bytes < 1024 ** 2 ? `${Math.round(bytes / 1024)} KB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}
