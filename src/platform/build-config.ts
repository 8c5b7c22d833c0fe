import Constants from 'expo-constants';

type Hosts = { app: string; landing: string; list: string };
type Extra = { sites: { hk: Hosts; cn: Hosts }; apiBaseUrl: string; androidPush: string };

/** A host written as "/" is the one that serves this page; only the browser version has such hosts. */
const here = (address: string): string =>
  address.startsWith('/') && typeof location !== 'undefined' ? location.origin + address.slice(1) : address;

const hostsOf = (hosts: Hosts): Hosts => ({
  app: here(hosts.app),
  landing: here(hosts.landing),
  list: here(hosts.list),
});

const extra = Constants.expoConfig?.extra as Extra;

/** The settings of app.config.ts that the running app needs. */
export const buildConfig = {
  version: Constants.expoConfig?.version ?? null,
  sites: { hk: hostsOf(extra.sites.hk), cn: hostsOf(extra.sites.cn) },
  apiBaseUrl: extra.apiBaseUrl,
  androidPush: extra.androidPush,
};
