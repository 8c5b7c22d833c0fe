const MAX_MESSAGE_CHARS = 400;
export const MAX_FRAMES = 30;

const PACKAGES = 'node_modules/';

/** What may tell who someone is or open a door, and what stands in its place, in the order of replacing. */
const SECRETS: [RegExp, string][] = [
  [/[\w.%+-]+@(?:[a-z\d-]+\.)+[a-z]{2,}/gi, '[email]'],
  // The start of every JSON Web Token.
  [/\beyJ[\w-]{6,}\.[\w-]{6,}\.[\w-]{6,}/g, '[token]'],
  // A header's value may itself begin with the word Bearer, which is not the secret.
  [
    /\b((?:bearer|token|authorization|password|secret|api[_-]?key)(?:["']?\s*[:=]\s*|\s+)["']?(?:bearer\s+)?)[^\s"'`&,;]{6,}/gi,
    '$1[token]',
  ],
  [/\b(https?:\/\/[^\s"'`()<>?#]+)\?[^\s"'`()<>#]+/gi, '$1?[query]'],
  [/\b(?:file|content|asset|assets-library|ph):\/\/[^\s"'`()<>]*/gi, '[path]'],
  [
    /(?<![A-Za-z\d/])\/(?:Users|Volumes|private|var|data|storage|sdcard|tmp|home|root|Applications)\b(?:\/[^\s"'`()<>:]*)?/g,
    '[path]',
  ],
  [/\b[A-Za-z]:\\[^\s"'`()<>]*/g, '[path]'],
  // Before the long runs and the numbers, which would take ids apart.
  [/\b[\da-f]{8}-(?:[\da-f]{4}-){3}[\da-f]{12}\b/gi, '[id]'],
  [/\b(?:[\da-f]{32,}|[\w-]{40,})\b/gi, '[token]'],
  [/\+?\d[\d\s-]{6,}\d/g, '[number]'],
];

/** Takes private things out of a text. What lies far behind the part that is kept is not looked at. */
export function scrubText(text: string, max = MAX_MESSAGE_CHARS): string {
  const clean = SECRETS.reduce((rest, [secret, sign]) => rest.replace(secret, sign), text.slice(0, max * 10));
  return clean.length > max ? `${clean.slice(0, max)}…` : clean;
}

export type StackFrame = { filename: string; function: string; lineno?: number; colno?: number; in_app: boolean };

/** The ways in which engines write a line of a stack. */
const FRAME_LINES = [
  /^\s*at\s+(?:(?<name>.+?)\s+\()?(?<location>.+?)(?::(?<line>\d+):(?<column>\d+))?\)?\s*$/,
  /^\s*(?<name>[^\s@]*)@(?<location>.+?)(?::(?<line>\d+):(?<column>\d+))?$/,
  /^(?<location>\S+):(?<line>\d+):(?<column>\d+)$/,
];

/** The innermost calls of a stack, the outermost of them first. */
export function scrubFrames(stack: string): StackFrame[] {
  const frames: StackFrame[] = [];
  for (const line of stack.split('\n')) {
    const parts = FRAME_LINES.map((form) => form.exec(line)?.groups).find(Boolean);
    if (parts) frames.push(frameOf(parts));
    if (frames.length === MAX_FRAMES) break;
  }
  return frames.reverse();
}

function frameOf({ name, location = '', line, column }: Partial<Record<string, string>>): StackFrame {
  const called = { function: (name?.trim() || '<anonymous>').slice(0, 120) };
  if (['', 'native', '[native code]'].includes(location)) return { filename: '<native>', ...called, in_app: false };
  const filename = scrubFilename(location);
  const at = line ? { lineno: Number(line), colno: Number(column) } : {};
  return { filename, ...called, ...at, in_app: !filename.includes(PACKAGES) && filename !== '<unknown>' };
}

/** A file's place within the build, without the machine or the address that it came from. */
export function scrubFilename(location: string): string {
  const path = location
    .trim()
    .replace(/^address at\s+/i, '')
    .replace(/\?.*$/s, '')
    .replace(/^[a-z\d+.-]+:\/\/[^/]*/i, '');
  const inPackages = path.indexOf(PACKAGES);
  const inSources = path.search(/(?<=^|\/)src\//);
  const start = inPackages >= 0 ? inPackages : inSources;
  const kept = start >= 0 ? path.slice(start) : path.split(/[/\\]/).at(-1);
  return (kept || '<unknown>').slice(0, 160);
}
