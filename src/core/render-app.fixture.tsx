import { QueryClientProvider } from '@tanstack/react-query';
import { act, render, renderHook } from '@testing-library/react-native';
import type { ReactElement, ReactNode } from 'react';
import type { ServerEvent } from '@/contracts/realtime';
import { queryClient } from './query/query-client';
import { getSocket } from './socket/socket';

/** What every screen finds above itself. `renderRouter` takes it as its `wrapper`. */
export const AppProviders = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

/** Draws a part of the app. Each test begins with an empty query cache. */
export const renderApp = (part: ReactElement) => render(part, { wrapper: AppProviders });

export const renderAppHook = <Result, Props>(use: (props: Props) => Result, initialProps?: Props) =>
  renderHook(use, { wrapper: AppProviders, initialProps });

/** Lets the app hear what the site's socket would tell it. */
export const hear = (event: ServerEvent) =>
  act(async () => {
    for (const listener of getSocket().listeners('event')) listener(event);
  });

afterEach(() => queryClient.clear());
