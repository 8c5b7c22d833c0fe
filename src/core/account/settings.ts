import { useQuery } from '@tanstack/react-query';
import type { MeetingPrefs } from '@/contracts/preferences';
import { PersonalSettings } from '@/contracts/settings';
import { api } from '@/core/http/client';

export const settingsKeys = { all: ['settings'] as const };

export const readSettings = () => api.get('/settings', () => PersonalSettings);

/**
 * The employee's own settings. They stay off the device, and are asked for anew after each start. A screen that stays
 * open asks again whenever somebody comes back to it: nothing tells of what another device has changed.
 */
export const useSettings = ({ isInFront = true } = {}) =>
  useQuery({
    subscribed: isInFront,
    queryKey: settingsKeys.all,
    queryFn: readSettings,
    meta: { persist: false },
  });

/** How the user wants to meet; null, which stands for all off, until the settings have come. */
export const useMeetingPrefs = (): MeetingPrefs | null => useSettings().data?.meetingPrefs ?? null;
