import { useEffect, useEffectEvent } from 'react';
import { useStore } from 'zustand';
import type { ServerEvent } from '@/contracts/realtime';
import { connectInForeground } from './foreground';
import { disconnectSocket, onServerEvent, onSocketConnect, type SocketStatus, socketStatus } from './socket';

/** Keeps the site's socket connected while the app is in the foreground. */
export function useForegroundSocket(enabled: boolean): void {
  useEffect(() => {
    if (enabled) return connectInForeground();
    disconnectSocket();
  }, [enabled]);
}

/** Calls the handler with every event that the site sends. All handlers share the event: never change it. */
export function useServerEvents(handler: (event: ServerEvent) => void): void {
  const onEvent = useEffectEvent(handler);
  useEffect(() => onServerEvent((event) => onEvent(event)), []);
}

/** Calls the handler at every connect from now on, the first one included: the moment to fetch what was missed. */
export function useSocketReconnect(handler: () => void): void {
  const onConnect = useEffectEvent(handler);
  useEffect(() => onSocketConnect(() => onConnect()), []);
}

export const useSocketStatus = (): SocketStatus => useStore(socketStatus);
