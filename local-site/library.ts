import { randomUUID } from 'node:crypto';
import { extname } from 'node:path';
import type { LibraryFileDto } from '@/contracts/files';
import { notFound } from './http';

export type FileSource = 'uploaded' | 'received' | 'conversation_generated' | 'email_attachment';

export type StoredFile = LibraryFileDto & { ownerId: string; source: FileSource; data: Buffer };

const TYPES: Record<string, string> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.pdf': 'application/pdf',
  '.txt': 'text/plain; charset=utf-8',
  '.md': 'text/markdown; charset=utf-8',
};

export const mimeOf = (name: string): string => TYPES[extname(name).toLowerCase()] ?? 'application/octet-stream';

type NewFile = Pick<StoredFile, 'ownerId' | 'name' | 'data'> & Partial<StoredFile>;

/** Every file of the enterprise. */
export class Library {
  private readonly files = new Map<string, StoredFile>();
  /** The bytes that were put somewhere and are no file yet. */
  private readonly places = new Map<string, Buffer | null>();

  add(file: NewFile): StoredFile {
    const { name, data } = file;
    const createdAt = new Date().toISOString();
    const stored: StoredFile = {
      id: randomUUID(),
      size: data.length,
      mime: mimeOf(name),
      source: 'uploaded',
      createdAt,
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
