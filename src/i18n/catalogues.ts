import type { Catalogue } from './translator';
import type { UiLocale, WRITTEN_LOCALE } from './ui-locale';

type Area = Record<string, string>;
type Catalogues = {
  /** Texts that the site writes, with templates. */
  server: Catalogue;
  /** Fixed texts of the interface: the platform's, over them the app's, over them those that a feature brought. */
  interface: Catalogue;
};

/** Lays areas over each other: the last one's value wins, at the place where the first one put the key. */
const merge = (...areas: Area[]): Catalogue => new Map(areas.flatMap((area) => Object.entries(area)));

/** A language's texts are read at its first use, in one go: nobody waits for those of another, nor sees a switch happen. */
export const loadCatalogues: Record<Exclude<UiLocale, typeof WRITTEN_LOCALE>, () => Catalogues> = {
  en: () => ({
    server: merge(
      require('./server/en/exportCopy.json'),
      require('./server/en/flows.json'),
      require('./server/en/errors.json'),
      require('./server/en/notifications.json'),
      require('./server/en/activity.json'),
      require('./server/en/catalogue.json'),
      require('./server/en/cards.json'),
      require('./server/en/messages.json'),
    ),
    interface: merge(
      require('./ui/en/common.json'),
      require('./ui/en/chat.json'),
      require('./ui/en/work.json'),
      require('./ui/en/files.json'),
      require('./ui/en/admin.json'),
      require('./ui/en/insights.json'),
      require('./ui/en/settings.json'),
      require('./ui/en/projects.json'),
      require('./ui/en/approvals.json'),
      require('./ui/en/apps.json'),
      require('./ui/en/knowledge.json'),
      require('./ui/en/skills.json'),
      require('./ui/en/flows.json'),
      require('./mobile/en/app.json'),
      require('./mobile/en/chat.json'),
      require('./mobile/en/work.json'),
      require('./mobile/en/runs.json'),
      require('./mobile/en/schedule.json'),
      require('./mobile/en/meetings.json'),
      require('./mobile/en/call.json'),
      require('./mobile/en/calls.json'),
      require('./mobile/en/settings.json'),
      require('./mobile/en/platform.json'),
      require('./mobile/en/projects.json'),
      require('./mobile/en/server.json'),
      require('./mobile/en/media.json'),
      require('./features/en/core.json'),
      require('./features/en/chat.json'),
      require('./features/en/cards.json'),
      require('./features/en/calls.json'),
      require('./features/en/meetings.json'),
      require('./features/en/spaces.json'),
      require('./features/en/settings.json'),
    ),
  }),
  'zh-Hant': () => ({
    server: merge(
      require('./server/zh-Hant/exportCopy.json'),
      require('./server/zh-Hant/flows.json'),
      require('./server/zh-Hant/errors.json'),
      require('./server/zh-Hant/notifications.json'),
      require('./server/zh-Hant/activity.json'),
      require('./server/zh-Hant/catalogue.json'),
      require('./server/zh-Hant/cards.json'),
      require('./server/zh-Hant/messages.json'),
    ),
    interface: merge(
      require('./ui/zh-Hant/common.json'),
      require('./ui/zh-Hant/chat.json'),
      require('./ui/zh-Hant/work.json'),
      require('./ui/zh-Hant/files.json'),
      require('./ui/zh-Hant/admin.json'),
      require('./ui/zh-Hant/insights.json'),
      require('./ui/zh-Hant/settings.json'),
      require('./ui/zh-Hant/projects.json'),
      require('./ui/zh-Hant/approvals.json'),
      require('./ui/zh-Hant/apps.json'),
      require('./ui/zh-Hant/knowledge.json'),
      require('./ui/zh-Hant/skills.json'),
      require('./ui/zh-Hant/flows.json'),
      require('./mobile/zh-Hant/app.json'),
      require('./mobile/zh-Hant/chat.json'),
      require('./mobile/zh-Hant/work.json'),
      require('./mobile/zh-Hant/runs.json'),
      require('./mobile/zh-Hant/schedule.json'),
      require('./mobile/zh-Hant/meetings.json'),
      require('./mobile/zh-Hant/call.json'),
      require('./mobile/zh-Hant/calls.json'),
      require('./mobile/zh-Hant/settings.json'),
      require('./mobile/zh-Hant/platform.json'),
      require('./mobile/zh-Hant/projects.json'),
      require('./mobile/zh-Hant/server.json'),
      require('./mobile/zh-Hant/media.json'),
      require('./features/zh-Hant/core.json'),
      require('./features/zh-Hant/chat.json'),
      require('./features/zh-Hant/cards.json'),
      require('./features/zh-Hant/calls.json'),
      require('./features/zh-Hant/meetings.json'),
      require('./features/zh-Hant/spaces.json'),
      require('./features/zh-Hant/settings.json'),
    ),
  }),
};
