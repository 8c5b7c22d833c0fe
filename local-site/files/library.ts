import { randomUUID } from 'node:crypto';
import type { LibraryFileDto } from '@/contracts/files';
import { mimeOf, notFound, Raw } from '../http';
import { now } from '../moments';
import type { Site } from '../site';
import { sampleFiles } from './samples';
import { uploadRoutes } from './uploads';

export type FileSource = 'uploaded' | 'received' | 'conversation_generated' | 'email_attachment';

export type StoredFile = LibraryFileDto & { ownerId: string; source: FileSource; data: Buffer };

const entryOf = ({ id, name, size, mime, createdAt }: StoredFile): LibraryFileDto => ({
  id,
  name,
  size,
  mime,
  createdAt,
});
const bytesOf = ({ mime, data }: StoredFile) => new Raw(mime ?? 'application/octet-stream', data);

type NewFile = Pick<StoredFile, 'ownerId' | 'name' | 'data'> & Partial<StoredFile>;

/** Every file of the enterprise. */
export class Library {
  private readonly files = new Map<string, StoredFile>();
  /** The bytes that were put somewhere and are no file yet. */
  private readonly places = new Map<string, Buffer | null>();

  constructor(site: Site) {
    const { on } = site;
    on('GET /files', {}, ({ me, query }) => {
      const source = query.get('source');
      const keyword = (query.get('keyword') ?? '').toLowerCase();
      const files = this.of(me.id).filter((file) => !source || file.source === source);
      return files.filter(({ name }) => name.toLowerCase().includes(keyword)).map(entryOf);
    });
    // The address itself is the permission, as with the links of a file storage.
    on('GET /files/:id/url', {}, ({ params, origin }) => ({
      url: `${origin}/api/v1/file-contents/${this.get(params.id!).id}`,
    }));
    on('GET /file-contents/:id', { open: true }, ({ params }) => bytesOf(this.get(params.id!)));
    on('GET /files/:id/image', {}, ({ params }) => bytesOf(this.get(params.id!)));
    uploadRoutes(site, this);
    sampleFiles(this, site.enterprise);
  }

  add(file: NewFile): StoredFile {
    const { name, data } = file;
    const stored: StoredFile = {
      id: randomUUID(),
      size: data.length,
      mime: mimeOf(name),
      source: 'uploaded',
      createdAt: now(),
      ...file,
    };
    this.files.set(stored.id, stored);
    return stored;
  }

  get(id: string): StoredFile {
    const file = this.files.get(id);
    if (!file) throw notFound('文件不存在或已被删除');
    return file;
  }

  /** A person's files, the newest first. */
  of(ownerId: string): StoredFile[] {
    const own = [...this.files.values()].filter((file) => file.ownerId === ownerId);
    return own.sort((a, b) => b.createdAt.localeCompare(a.createdAt));
  }

  openPlace(): string {
    const key = randomUUID();
    this.places.set(key, null);
    return key;
  }

  put(key: string, data: Buffer) {
    if (!this.places.has(key)) throw notFound();
    this.places.set(key, data);
  }

  take(key: string): Buffer {
    const data = this.places.get(key);
    if (!data) throw notFound('上传的内容不存在');
    this.places.delete(key);
    return data;
  }
}
