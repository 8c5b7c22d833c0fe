import { useState } from 'react';
import { leaveScreen } from '@/core/links/navigation';
import { ScreenHeader } from '@/core/links/screen-header';
import { LoadState } from '@/core/query/load-state';
import { t, tText } from '@/i18n/locale';
import { Empty, Loading, Screen } from '@/ui';
import { AppWebView } from './app-web-view';
import { openableApp, useAppsToOpen } from './apps.data';

type AppPageScreenProps = {
  appKey: string;
  /** Where inside the app to begin. */
  route: string | null;
};

/** An enterprise's own app with all it has. */
export function AppPageScreen({ appKey, route }: AppPageScreenProps) {
  const apps = useAppsToOpen();
  const app = openableApp(apps.data, appKey);
  const name = tText(app?.name);
  const [title, setTitle] = useState('');
  return (
    <Screen edges={['top', 'bottom']}>
      <ScreenHeader title={title || name} subtitle={title ? name : null} />
      {app ? (
        <AppWebView
          key={`${app.entryUrl} ${route ?? ''}`}
          appKey={app.key}
          label={name}
          entryUrl={app.entryUrl}
          route={route}
          surface="page"
          onClose={leaveScreen}
          onTitle={setTitle}
        />
      ) : apps.isCurrent ? (
        <Empty title={t('该应用未开通或已停用')} action={{ label: t('返回'), onPress: leaveScreen }} />
      ) : apps.error ? (
        <LoadState query={apps} />
      ) : (
        <Loading label={t('应用加载中…')} />
      )}
    </Screen>
  );
}
