export type Sentence = (params: Record<string, unknown>) => string;

/** A sentence of the site's templates: {name} gives way to that parameter, or to its fallback when absent or null. */
export const sentence =
  (template: string, fallbacks: Record<string, string> = {}): Sentence =>
  (params) =>
    template.replace(/\{(\w+)\}/g, (_, name: string) => String(params[name] ?? fallbacks[name] ?? ''));
