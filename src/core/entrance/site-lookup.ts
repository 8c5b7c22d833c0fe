import { useRef, useState } from 'react';
import type { SiteDescriptor } from '@/contracts/site';
import { ApiError } from '@/core/http/client';
import { connectAddressOf, normalizeAddress, type Server, serverFromDescriptor } from '@/core/site/site-model';
import { knownServers } from '@/core/site/site-store';
import { t } from '@/i18n/locale';
import { fetchSiteDescriptor } from './descriptor';

export type FoundSite = { server: Server; descriptor: SiteDescriptor };
type Lookup = { running: boolean; error: string | null; found: FoundSite | null };

const IDLE: Lookup = { running: false, error: null, found: null };

const PROBLEMS = {
  empty: '请输入服务器地址',
  invalid: '地址格式不正确',
  'http-public': '公网地址必须使用 https',
};

/** Asks an address what site it is. A newer lookup makes the answers of older ones void. */
export function useSiteLookup() {
  const [state, setState] = useState(IDLE);
  const latest = useRef(0);

  const lookUp = async (text: string) => {
    const address = normalizeAddress(connectAddressOf(text) ?? text);
    const turn = ++latest.current;
    if ('problem' in address) return setState({ ...IDLE, error: t(PROBLEMS[address.problem]) });
    setState({ ...IDLE, running: true });
    const result = await siteAt(address.origin);
    if (turn === latest.current) setState({ ...IDLE, ...result });
  };

  const clearError = () => setState((now) => (now.error ? { ...now, error: null } : now));

  return { ...state, lookUp, clearError };
}

async function siteAt(origin: string): Promise<Partial<Lookup>> {
  try {
    const descriptor = await fetchSiteDescriptor(origin);
    return { found: { server: serverFromDescriptor(origin, descriptor, knownServers()), descriptor } };
  } catch (error) {
    return { error: error instanceof ApiError ? error.message : t('无法连接到该服务器，请检查地址后重试') };
  }
}
