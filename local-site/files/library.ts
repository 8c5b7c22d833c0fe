import { randomUUID } from 'node:crypto';
import type { LibraryFileDto, VideoMeta } from '@/contracts/files';
import type { ChatMessageDto } from '@/contracts/messages';
import { filesOf } from '../chats/previews';
import { Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { mimeOf, notFound } from '../http';
import { now } from '../moments';
import type { Site } from '../site';
import { previewRoutes } from './previews';
import { sampleFiles } from './samples';
import { uploadRoutes } from './uploads';

export type FileSource = 'uploaded' | 'received' | 'conversation_generated' | 'email_attachment';

export type StoredFile = LibraryFileDto & {
  ownerId: string;
  source: FileSource;
  data: Buffer;
  /** What the site has found out about a video. */
  videoMeta?: VideoMeta;
  poster?: Buffer;
};

const entryOf = ({ id, name, size, mime, createdAt }: StoredFile): LibraryFileDto => ({
  id,
  name,
  size,
  mime,
  createdAt,
});

/** The newest first. */
const byAge = (a: StoredFile, b: StoredFile): number => b.createdAt.localeCompare(a.createdAt);

type NewFile = Pick<StoredFile, 'ownerId' | 'name' | 'data'> & Partial<StoredFile>;

/** Every file of the enterprise. */
export class Library {
  /** How long the links to contents hold. */
  linksLastMs = 60_000;
  private readonly files = new Map<string, StoredFile>();
  /** The bytes that were put somewhere and are no file yet. */
  private readonly places = new Map<string, Buffer | null>();

  constructor(private readonly site: Site) {
    const { on } = site;
    on('GET /files', {}, ({ me, query }) => {
      const source = query.get('source');
      const keyword = (query.get('keyword') ?? '').toLowerCase();
      const files = [...this.of(me.id), ...this.sentTo(me)]
        .filter((file) => !source || file.source === source)
        .sort(byAge);
      return files.filter(({ name }) => name.toLowerCase().includes(keyword)).map(entryOf);
    });
    previewRoutes(site, this);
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

  find(id: string): StoredFile | undefined {
    return this.files.get(id);
  }

  get(id: string): StoredFile {
    const file = this.find(id);
    if (!file) throw notFound('文件不存在或已被删除');
    return file;
  }

  remove(id: string) {
    this.files.delete(id);
  }

  /** A person's files, the newest first. */
  of(ownerId: string): StoredFile[] {
    const own = [...this.files.values()].filter((file) => file.ownerId === ownerId);
    return own.sort(byAge);
  }

  /** What colleagues have sent a person in chats, each file once. */
  private sentTo({ id }: Person): StoredFile[] {
    const messages = this.site
      .of(Talks)
      .of(id)
      .flatMap((talk) => talk.messages);
    const isReceived = ({ senderType, senderId }: ChatMessageDto) => senderType === 'user' && senderId !== id;
    const received = messages.filter(isReceived).flatMap((message) =>
      filesOf(message).flatMap(({ fileRecordId }) => {
        const file = this.find(fileRecordId);
        return file ? { ...file, createdAt: message.createdAt, source: 'received' as const } : [];
      }),
    );
    return [...new Map(received.map((file) => [file.id, file])).values()];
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
