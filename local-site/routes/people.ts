import { notFound, Raw } from '../http';
import type { Site } from '../site';

export function peopleRoutes({ on, enterprise, realtime, personOf }: Site) {
  function pictureOf(fileId: string | null | undefined): Raw {
    const picture = enterprise.pictures.get(fileId ?? '');
    if (!picture) throw notFound('没有头像');
    return new Raw(picture.type, picture.data);
  }

  realtime.onPresence((employeeId, online) => realtime.send({ type: 'presence.changed', employeeId, online }, null));

  on('GET /presence', {}, ({ query }) => ({
    online: (query.get('ids') ?? '').split(',').filter((id) => realtime.isOnline(id)),
  }));
  on('GET /employees/inactive', {}, () => ({
    items: enterprise.people.flatMap(({ id, status }) => (status === 'active' ? [] : { id, status })),
  }));
  on('GET /employees/avatars', {}, () => ({
    items: enterprise.people.flatMap(({ id, avatarFileId }) => (avatarFileId ? { id, fileId: avatarFileId } : [])),
  }));
  on('GET /employees/:id/avatar', {}, ({ params }) => pictureOf(personOf(params.id!).avatarFileId));
  on('GET /assistants/:id/avatar', {}, ({ params }) =>
    pictureOf(enterprise.people.find(({ assistantId }) => assistantId === params.id)?.assistantAvatarFileId),
  );
  on('GET /digital-employees/avatars', {}, () => ({ items: [] }));
}
