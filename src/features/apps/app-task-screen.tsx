import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { AppTaskHandleDto } from '@/contracts/apps';
import { errorMessage } from '@/core/http/client';
import { leaveScreen } from '@/core/links/navigation';
import { ScreenHeader } from '@/core/links/screen-header';
import { t, tText } from '@/i18n/locale';
import { Empty, Loading, Screen } from '@/ui';
import { AppWebView } from './app-web-view';
import { handleAppTask, refreshAppTask } from './apps.data';

/** One to-do of an enterprise's own app, handled where the app says. */
export function AppTaskScreen({ id }: { id: string }) {
  const client = useQueryClient();
  const [place, setPlace] = useState<AppTaskHandleDto | null>(null);
  const [error, setError] = useState<string | null>(null);

  useEffect(() => {
    const refresh = () => void refreshAppTask(client, id);
    handleAppTask(id).then(setPlace, (failure) => {
      setError(errorMessage(failure));
      refresh();
    });
    // However the person leaves, the to-do may be done by then.
    return refresh;
  }, [client, id]);

  return (
    <Screen edges={['top', 'bottom']}>
      <ScreenHeader title={place ? `${place.actionLabel} · ${place.title}` : ''} subtitle={tText(place?.appName)} />
      {error !== null ? (
        <Empty title={error} action={{ label: t('返回'), onPress: leaveScreen }} />
      ) : place ? (
        <AppWebView
          appKey={place.appKey}
          label={place.title}
          entryUrl={place.entryUrl}
          route={place.route}
          surface="drawer"
          onClose={leaveScreen}
          onChanged={() => void refreshAppTask(client, id)}
        />
      ) : (
        <Loading />
      )}
    </Screen>
  );
}
