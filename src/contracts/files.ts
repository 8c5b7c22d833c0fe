import { z } from 'zod';
import { count, detail, optionalText, text } from './detail';

/** A file of the user's library on the site. */
export const LibraryFileDto = z.object({
  id: z.string(),
  name: text,
  size: count,
  mime: optionalText,
  createdAt: text,
});
export type LibraryFileDto = z.infer<typeof LibraryFileDto>;

const file = { name: z.string(), size: z.number() };
const url = z.string();

/** What the site shows of a stored file. Its addresses hold for a minute or so. */
export const FilePreviewDto = z.union([
  z.discriminatedUnion('kind', [
    /** The file is gone, or the viewer may no longer see it. */
    z.object({ kind: z.literal('deleted') }),
    /** `truncated`: only the beginning was sent. */
    z.object({ kind: z.literal('text'), ...file, content: z.string(), truncated: z.boolean().catch(false) }),
    z.object({ kind: z.literal('image'), ...file, url, thumbnailUrl: detail(z.string()) }),
    /** `converted`: the site made the PDF of a file in another format. */
    z.object({ kind: z.literal('pdf'), ...file, url, converted: z.boolean().catch(false) }),
    z.object({ kind: z.literal('html'), ...file, url }),
  ]),
  // Whatever this app can't show can still be downloaded.
  z.object({ kind: z.string().transform(() => 'other' as const), ...file, mime: detail(z.string()) }),
]);
export type FilePreviewDto = z.infer<typeof FilePreviewDto>;

/** Where a file can be downloaded, for a minute or so. */
export const FileLink = z.object({ url: z.string().min(1) });

/** The same for a picture in its full size. */
export const PictureLink = FileLink.extend({ kind: z.literal('image') });

/** What the site knows of a stored video; the picture's size is in pixels. */
export const VideoMeta = z.object({
  durationMs: z.number().nonnegative(),
  width: z.number().positive(),
  height: z.number().positive(),
});
export type VideoMeta = z.infer<typeof VideoMeta>;
