import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { createStore, useStore } from 'zustand';
import { SiteDescriptor } from '@/contracts/site';
import { ApiError, CLIENT, CLIENT_VERSION, type RequestOptions } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { setSiteTime } from '@/core/site/site-clock';
import type { Server } from '@/core/site/site-model';
import { getServer, useServer } from '@/core/site/site-store';
import { limitTime } from '@/core/time-limit';
import { getLocale, t } from '@/i18n/locale';
import { onAppActivity } from '@/platform/app-state';

const TIMEOUT_MS = 10_000;
const FRESH_MS = 60_000;

/** What the system says of a certificate that it refuses. */
const CERTIFICATE_FAILURE = /certificat|trust anchor|CertPath|SSLPeerUnverified|Hostname .* not verified/i;

const UNTRUSTED =
  '这台手机不信任该服务器的证书，为了安全没有连接。请联系公司的 IT 人员：在手机上安装并信任签发证书的根证书，或检查服务器证书的地址和有效期，然后重试。';

const isCertificateFailure = (text: string): boolean => CERTIFICATE_FAILURE.test(text);

/** Asks a site what it is, without a token: the address may be anybody's. */
export async function fetchSiteDescriptor(
  address: string,
  { timeoutMs = TIMEOUT_MS, signal }: RequestOptions = {},
): Promise<SiteDescriptor> {
  const limit = limitTime(timeoutMs, signal);
  try {
    const response = await ask(`${address.replace(/\/$/, '')}/api/v1/site`, limit.signal);
    const descriptor = SiteDescriptor.safeParse(await response.json().catch(() => null));
    if (response.ok && descriptor.success) return descriptor.data;
    throw limit.signal.aborted
      ? unreachable()
      : new ApiError('NOT_VELMORA', t('该地址不是 Velmora 服务器'), response.status);
  } finally {
    limit.stop();
  }
}

async function ask(url: string, signal: AbortSignal): Promise<Response> {
  const headers = {
    Accept: 'application/json',
    'X-Client': CLIENT,
    'X-Client-Version': CLIENT_VERSION,
    'Accept-Language': getLocale(),
  };
  try {
    return await fetch(url, { headers, signal, credentials: 'omit' });
  } catch (error) {
    // On a phone the failure's message holds the system's own words.
    const untrusted = url.startsWith('https:') && !signal.aborted && isCertificateFailure(String(error));
    throw untrusted ? new ApiError('CERTIFICATE', t(UNTRUSTED), 0) : unreachable();
  }
}

const unreachable = () => new ApiError('NETWORK', t('无法连接到该服务器，请检查地址后重试'), 0);

export const siteKeys = {
  descriptor: (siteId: string) => ['site', 'descriptor', siteId] as const,
};

// What a site said of itself must not outlive the run, no matter who puts it into the cache.
queryClient.setQueryDefaults(['site', 'descriptor'], { meta: { persist: false, isPublic: true } });

const descriptorQuery = ({ id, apiUrl }: Server) =>
  queryOptions({
    queryKey: siteKeys.descriptor(id),
    queryFn: async ({ signal }) => {
      const askedAt = Date.now();
      const descriptor = await fetchSiteDescriptor(apiUrl, { signal });
      setSiteTime(descriptor.serverTime, askedAt);
      return descriptor;
    },
    staleTime: FRESH_MS,
    retry: 1,
  });

/** What the current site says of itself. */
export const useSiteDescriptor = ({ enabled = true }: { enabled?: boolean } = {}) =>
  useQuery({ ...descriptorQuery(useServer().server), enabled });

/** The suspension that an answer of the site last reported; `at` counts the reports. */
export const suspendedNotice = createStore<{ message: string | null; at: number }>(() => ({ message: null, at: 0 }));
let paused = false;

export function noteSuspended(message?: string | null): void {
  if (paused) return;
  suspendedNotice.setState(({ at }) => ({ message: message ?? t('服务已暂停，请联系 Velmora'), at: at + 1 }));
}

/** For calls to a site that is being left: its suspension no longer matters. */
export async function withSuspendedNoticesPaused<T>(run: () => Promise<T>): Promise<T> {
  paused = true;
  try {
    return await run();
  } finally {
    paused = false;
  }
}

export const clearSuspendedNotice = (): void => suspendedNotice.setState({ message: null });
export const useSuspendedNotice = () => useStore(suspendedNotice);

/** Whether the site is closed to everybody. Looks again when the app comes back to the foreground. */
export function useSuspended(enabled: boolean): boolean {
  const { data } = useSiteDescriptor({ enabled });
  const { message } = useSuspendedNotice();

  useEffect(() => {
    if (!enabled) return;
    return onAppActivity((activity) => {
      // Judges by the clock how old the answer is, since timers stand still in the background.
      if (activity === 'active') void queryClient.prefetchQuery(descriptorQuery(getServer()));
    });
  }, [enabled]);

  return enabled && (message !== null || data?.status === 'suspended');
}
