/** The realtime socket's namespace, appended to the site's API address. */
export const RT_NAMESPACE = '/rt';

/** The socket event that carries one `ServerEvent`. */
export const SERVER_EVENT = 'event';

/** The socket event that carries one `ClientEvent`. */
export const CLIENT_EVENT = 'client';
