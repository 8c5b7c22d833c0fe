import { FinishFileUploadInput, InitFileUploadInput } from '@/contracts/uploads';
import type { Person } from '../enterprise';
import { mimeOf } from '../http';
import type { Site } from '../site';
import type { Library } from './library';

export function uploadRoutes({ on }: Site, library: Library) {
  const keep = (me: Person, name: string, data: Buffer) => {
    const { id: recordId, size } = library.add({ ownerId: me.id, name, data });
    return { recordId, name, size };
  };

  on('POST /files/uploads', { body: InitFileUploadInput }, ({ body, origin }) => {
    const key = library.openPlace();
    const contentType = body.mime ?? mimeOf(body.name);
    return { url: `${origin}/api/v1/upload-places/${key}`, contentType, key };
  });
  on('PUT /upload-places/:key', { open: true, bytes: true }, ({ params, body }) => {
    library.put(params.key!, body as Buffer);
  });
  on('POST /files/uploads/finish', { body: FinishFileUploadInput }, ({ me, body }) =>
    keep(me, body.name, library.take(body.uploadKey)),
  );
  on('POST /files/upload', { bytes: true }, ({ me, query, body }) => keep(me, query.get('name') ?? '', body as Buffer));
}
