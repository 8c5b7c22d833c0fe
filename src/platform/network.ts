/** What the system's network layer needs to be told with each call: nothing, as the app's own module sees to the rest. */
export const callOptions: RequestInit = {};
export const callHeaders = (): Record<string, string> => ({});
