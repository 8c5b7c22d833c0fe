/** So many lists, quotes and marks stand inside each other. What is deeper shows as text, or there'd be no end to it. */
export const MOST_LEVELS = 8;
