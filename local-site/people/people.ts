import { randomUUID } from 'node:crypto';
import type { Person } from '../enterprise';
import { mimeOf, notFound, Raw } from '../http';
import type { Site } from '../site';
import { drawEmblem, drawPortrait } from './portraits';
import { EMBLEMS, PORTRAITS } from './samples';

/** Who is who, what they look like, and who is here right now. */
export class People {
  /** file id → a picture of a person or an assistant */
  private readonly pictures = new Map<string, { type: string; data: string | Buffer }>();

  constructor(site: Site) {
    const { on, enterprise, realtime } = site;
    const { people } = enterprise;
    for (const [key, portrait] of Object.entries(PORTRAITS))
      enterprise.named(key).avatarFileId = this.keep('image/svg+xml', drawPortrait(portrait));
    for (const [key, colours] of Object.entries(EMBLEMS))
      enterprise.named(key).assistantAvatarFileId = this.keep('image/svg+xml', drawEmblem(...colours));

    realtime.onPresence((employeeId, online) => site.send({ type: 'presence.changed', employeeId, online }, null));
    on('GET /presence', {}, ({ query }) => ({
      online: (query.get('ids') ?? '').split(',').filter((id) => realtime.isOnline(id)),
    }));

    on('GET /directory/members', {}, () =>
      people.map(({ id, name, department, position, status }) => ({
        id,
        name,
        departmentName: department,
        positionName: position,
        status,
      })),
    );
    on('GET /employees/inactive', {}, () => ({
      items: people.flatMap(({ id, status }) => (status === 'active' ? [] : { id, status })),
    }));

    on('GET /employees/avatars', {}, () => ({
      items: people.flatMap(({ id, avatarFileId }) => (avatarFileId ? { id, fileId: avatarFileId } : [])),
    }));
    on('GET /employees/:id/avatar', {}, ({ params }) => this.pictureOf(enterprise.personOf(params.id!).avatarFileId));
    on('GET /assistants/:id/avatar', {}, ({ params }) =>
      this.pictureOf(people.find(({ assistantId }) => assistantId === params.id)?.assistantAvatarFileId),
    );
    on('GET /pictures/:id', { page: true, open: true }, ({ params }) => this.pictureOf(params.id));
    on('GET /digital-employees/avatars', {}, () => ({ items: [] }));
    on('POST /settings/avatar', { bytes: true }, ({ me, query, body }) => {
      const fileId = this.keep(mimeOf(query.get('name') ?? ''), body as Buffer);
      const field: keyof Person = query.get('target') === 'assistant' ? 'assistantAvatarFileId' : 'avatarFileId';
      me[field] = fileId;
      return { fileId };
    });
  }

  /** Where anybody who knows the address sees a picture. */
  addressOf(fileId: string | null, origin: string): string | null {
    return fileId && `${origin}/pictures/${fileId}`;
  }

  private keep(type: string, data: string | Buffer): string {
    const fileId = randomUUID();
    this.pictures.set(fileId, { type, data });
    return fileId;
  }

  private pictureOf(fileId: string | null | undefined): Raw {
    const picture = this.pictures.get(fileId ?? '');
    if (!picture) throw notFound('没有头像');
    return new Raw(picture.type, picture.data);
  }
}
