import type { LibraryFileDto } from '@/contracts/files';
import { Raw } from '../http';
import type { StoredFile } from '../library';
import type { Site } from '../site';

const entryOf = ({ id, name, size, mime, createdAt }: StoredFile): LibraryFileDto => ({
  id,
  name,
  size,
  mime,
  createdAt,
});

export function fileRoutes({ on, origin, library }: Site) {
  const bytesOf = ({ mime, data }: StoredFile) => new Raw(mime ?? 'application/octet-stream', data);

  on('GET /files', {}, ({ me, query }) => {
    const source = query.get('source');
    const keyword = (query.get('keyword') ?? '').toLowerCase();
    const files = library.of(me.id).filter((file) => !source || file.source === source);
    return files.filter(({ name }) => name.toLowerCase().includes(keyword)).map(entryOf);
  });

  // The address itself is the permission, as with the links of a file storage.
  on('GET /files/:id/url', {}, ({ params }) => ({
    url: `${origin}/api/v1/file-contents/${library.get(params.id!).id}`,
  }));
  on('GET /file-contents/:id', { open: true }, ({ params }) => bytesOf(library.get(params.id!)));
  on('GET /files/:id/image', {}, ({ params }) => bytesOf(library.get(params.id!)));
}
