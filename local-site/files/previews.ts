import { createHmac, randomUUID } from 'node:crypto';
import { extname } from 'node:path';
import { z } from 'zod';
import { Talks } from '../chats/talks';
import { type Call, notFound, Problem, Raw } from '../http';
import type { Site } from '../site';
import { drawText } from './documents';
import type { Library, StoredFile } from './library';
import { textOf } from './text';

const SHOWN_TEXT = 2_000_000;
/** The documents of the samples are plain texts. */
const NOT_CONVERTED = `本地站点不会转换文档，企业的站点会在这里显示它的内容。

Only the site of an enterprise shows here what the document says.`;

const typeOf = ({ mime }: StoredFile) => mime ?? 'application/octet-stream';

/** As much of a file as was asked for. */
function partOf(data: Buffer, type: string, range = ''): Raw {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
  if (from === undefined) return new Raw(type, data);
  const part = data.subarray(Number(from), to ? Number(to) + 1 : undefined);
  const send: Raw['send'] = (response) => {
    const last = Number(from) + part.length - 1;
    response.setHeader('Content-Range', `bytes ${from}-${last}/${data.length}`).end(part);
  };
  return new Raw(type, send, 206);
}

/** A picture that the device may keep. */
const kept = (type: string, data: Buffer) =>
  new Raw(type, (response) => void response.setHeader('Cache-Control', 'private, max-age=3600').end(data));

/** How a file is shown, and the signed links through which its contents are had for a minute. */
export function previewRoutes(site: Site, library: Library) {
  const { on } = site;
  const secret = randomUUID();
  const sign = (path: string, until: string) => createHmac('sha256', secret).update(`${path} ${until}`).digest('hex');

  const linkTo = (path: string, origin: string): string => {
    const until = String(Date.now() + library.linksLastMs);
    return `${origin}/api/v1/file-contents/${path}?until=${until}&key=${sign(path, until)}`;
  };
  const refuseExpired = (path: string, query: URLSearchParams) => {
    const until = query.get('until') ?? '';
    if (query.get('key') !== sign(path, until) || Number(until) < Date.now())
      throw new Problem(403, 'FORBIDDEN', '链接已过期');
  };

  function previewOf(file: StoredFile, origin: string) {
    const { id, name, size, mime } = file;
    const url = linkTo(id, origin);
    const extension = extname(name).toLowerCase();
    if (mime?.startsWith('image/')) return { kind: 'image', name, size, url };
    if (extension === '.pdf') return { kind: 'pdf', name, size, url, converted: false };
    if (/^\.(docx?|xlsx?|pptx?)$/.test(extension))
      return { kind: 'pdf', name, size, url: linkTo(`${id}.pdf`, origin), converted: true };
    if (extension === '.html') return { kind: 'html', name, size, url };
    if (/^\.(md|markdown|txt|log|csv|json)$/.test(extension)) {
      const text = textOf(file.data) ?? '';
      return { kind: 'text', name, size, content: text.slice(0, SHOWN_TEXT), truncated: text.length > SHOWN_TEXT };
    }
    return { kind: 'unknown', name, size, mime };
  }

  const preview = ({ params, origin }: Call) => {
    const file = library.find(params.id!);
    return file ? previewOf(file, origin) : { kind: 'deleted' };
  };
  const url = ({ params, origin }: Call) => ({ url: linkTo(library.get(params.id!).id, origin) });
  for (const owner of ['', '/approvals/:approval']) {
    on(`GET ${owner}/files/:id/preview`, {}, preview);
    on(`GET ${owner}/files/:id/url`, {}, url);
  }
  // The address itself is the permission, as with the links of a file storage.
  on('GET /file-contents/:path', { open: true }, ({ params, query, headers }) => {
    const path = params.path!;
    refuseExpired(path, query);
    const file = library.get(path.replace(/\.pdf$/, ''));
    if (path !== file.id) return new Raw('application/pdf', drawText(file.name, textOf(file.data) ?? NOT_CONVERTED));
    return partOf(file.data, typeOf(file), headers.range);
  });

  on('GET /files/:id/image', {}, ({ params }) => {
    const file = library.get(params.id!);
    return kept(typeOf(file), file.data);
  });
  on('GET /files/:id/poster', {}, ({ params }) => {
    const { poster } = library.get(params.id!);
    if (!poster) throw notFound();
    return kept('image/jpeg', poster);
  });
  on('GET /files/:id/video-meta', {}, ({ params }) => {
    const { videoMeta } = library.get(params.id!);
    if (!videoMeta) throw notFound();
    return videoMeta;
  });
  on('GET /files/:id/video', {}, ({ params, origin }) => {
    const { id } = library.get(params.id!);
    return new Raw('', (response) => void response.setHeader('Location', linkTo(id, origin)).end(), 302);
  });

  on('POST /files/:id/forward', { body: z.object({ toEmployeeId: z.string() }) }, ({ me, params, body }) => {
    const { id: fileRecordId, name, size } = library.get(params.id!);
    const talks = site.of(Talks);
    const talk = talks.between(me, site.enterprise.personOf(body.toEmployeeId));
    const attachments = [{ fileRecordId, name, size }];
    talks.receive(talk, me, { attachments }, { text: '', attachments });
    return { conversationId: talk.id };
  });
}
