import { useQuery } from '@tanstack/react-query';
import { useEffect, useId, useReducer } from 'react';
import { VideoMeta } from '@/contracts/files';
import { useHeardClip } from '@/core/busy/heard-clip';
import { isMeetingCallActive, useMeetingCallStore } from '@/core/busy/meeting-call';
import { isPhoneCallActive, usePhoneCallStore } from '@/core/busy/phone-call';
import { api, apiHeaders, apiUrl } from '@/core/http/client';
import { isUnknown } from '@/core/http/failures';
import { useSocketReconnect } from '@/core/socket/socket-hooks';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { fileKeys } from '../file-rules';
import { clipReducer, INITIAL_CLIP } from './clip';
import { mediaPaths } from './media';
import { resolveVideoLink } from './video-link';

async function fetchVideoMeta(fileId: string, viewerId: string): Promise<VideoMeta | null> {
  try {
    return await api.get(mediaPaths.videoMeta(fileId, viewerId), () => VideoMeta.nullable().catch(null));
  } catch (error) {
    // Not every site looks into its videos.
    if (isUnknown(error)) return null;
    throw error;
  }
}

/** Length and size of a stored video, which never change; null where the site doesn't know them. */
export function useVideoMeta(fileId: string, viewerId: string | undefined) {
  const query = useQuery({
    queryKey: fileKeys.videoMeta(fileId, viewerId),
    queryFn: () => fetchVideoMeta(fileId, viewerId ?? ''),
    enabled: viewerId !== undefined,
    staleTime: 'static',
  });
  useSocketReconnect(() => {
    if (query.isError) void query.refetch();
  });
  return query;
}

/** A video that loads nothing before somebody wants to see it, and gives way to calls. */
export function useClip(fileId: string, viewerId: string) {
  const id = useId();
  const [clip, dispatch] = useReducer(clipReducer, INITIAL_CLIP);
  const isCalling = [useMeetingCallStore(isMeetingCallActive), usePhoneCallStore(isPhoneCallActive)].includes(true);
  useEffect(() => {
    if (isCalling) dispatch({ type: 'stop' });
  }, [isCalling]);

  useEffect(() => {
    if (clip.phase !== 'linking') return;
    let isAwaited = true;
    const find = async () => resolveVideoLink(apiUrl(mediaPaths.video(fileId, viewerId)), await apiHeaders());
    find().then(
      (source) => isAwaited && dispatch({ type: 'linked', source }),
      () => isAwaited && dispatch({ type: 'linkFailed' }),
    );
    return () => {
      isAwaited = false;
    };
  }, [clip.phase, fileId, viewerId]);

  const play = () => {
    if (isMeetingCallActive()) toast(t('会议进行中，无法播放视频'), 'error');
    else if (isPhoneCallActive()) toast(t('通话中，无法播放视频'), 'error');
    else {
      useHeardClip.setState({ id });
      dispatch({ type: 'play' });
    }
  };
  return { id, clip, play, dispatch };
}
