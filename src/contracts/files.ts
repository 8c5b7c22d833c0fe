import { z } from 'zod';

/** A file of the user's library on the site. */
export const LibraryFileDto = z.object({
  id: z.string(),
  name: z.string(),
  size: z.number(),
  mime: z.string().nullish(),
  createdAt: z.string(),
});
export type LibraryFileDto = z.infer<typeof LibraryFileDto>;
