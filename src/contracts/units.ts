import { z } from 'zod';

// So that milliseconds are never taken for seconds. A plain number may be either.
export type Milliseconds = number & { readonly unit?: 'ms' };
export type Seconds = number & { readonly unit?: 's' };

export const milliseconds = z.number() as z.ZodType<Milliseconds>;
