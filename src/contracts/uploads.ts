import { z } from 'zod';
import { detail } from './detail';
import { filledText } from './primitives';

/** The largest file that one upload takes. */
export const FILE_UPLOAD_MAX_BYTES = 200 * 1024 * 1024;

const fileName = filledText(255, '文件名不能为空');
const mime = z.string().max(120).optional();

/** Asks where to put the bytes. */
export const InitFileUploadInput = z.object({
  name: fileName,
  size: z.int().positive().max(FILE_UPLOAD_MAX_BYTES, '单个文件不超过 200 MB'),
  mime,
});
export type InitFileUploadInput = z.infer<typeof InitFileUploadInput>;

/** Makes a file of the bytes that were put there. */
export const FinishFileUploadInput = z.object({
  uploadKey: z.string().min(1).max(400),
  name: fileName,
  size: z.int().nonnegative().optional(),
  mime,
});
export type FinishFileUploadInput = z.infer<typeof FinishFileUploadInput>;

/** The site's record of an uploaded file, as far as the app reads it. */
export const UploadedFileDto = z.object({
  recordId: z.string(),
  name: detail(z.string()),
  size: detail(z.number()),
});
export type UploadedFileDto = z.infer<typeof UploadedFileDto>;
