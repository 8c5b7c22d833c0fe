import type { Site } from '../site';

export function peopleRoutes({ on, enterprise, realtime }: Site) {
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
  on('GET /digital-employees/avatars', {}, () => ({ items: [] }));
}
