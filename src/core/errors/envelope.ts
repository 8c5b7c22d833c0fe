import type { DeviceFacts } from './device-facts';
import { type StackFrame, scrubFrames, scrubText } from './scrub';

const COMPONENT = 'mobile';
const MAX_ENVELOPE_BYTES = 61_440;

export type ErrorLike = { name: string; message: string; stack: string | null };

/** Anything can be thrown; this reads of it what an error has. */
export function toErrorLike(thrown: unknown): ErrorLike {
  if (typeof thrown === 'object' && thrown !== null && 'message' in thrown && typeof thrown.message === 'string') {
    const { name, message, stack } = thrown as { name?: unknown; message: string; stack?: unknown };
    return {
      name: typeof name === 'string' ? name : 'Error',
      message,
      stack: typeof stack === 'string' ? stack : null,
    };
  }
  return { name: 'Error', message: typeof thrown === 'string' ? thrown : textOf(thrown), stack: null };
}

function textOf(value: unknown): string {
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
}

/** Where an error was noticed. */
export type ErrorSource = 'caught' | 'render' | 'global' | 'unhandledrejection';

const MECHANISMS: Record<ErrorSource, string> = {
  caught: 'generic',
  render: 'auto.function.react.error_boundary',
  global: 'onerror',
  unhandledrejection: 'onunhandledrejection',
};

export type Occurrence = {
  error: ErrorLike;
  eventId: string;
  timestamp: string;
  release: string;
  build: string | null;
  device: DeviceFacts;
  source: ErrorSource;
  isFatal: boolean;
  tags?: Record<string, string>;
};

function eventOf({ error, device, source, release, build, ...rest }: Occurrence, frames: StackFrame[]) {
  const handled = source === 'caught' || source === 'render';
  return {
    event_id: rest.eventId,
    timestamp: rest.timestamp,
    platform: 'javascript',
    level: rest.isFatal ? 'fatal' : 'error',
    release,
    dist: build ?? undefined,
    tags: {
      component: COMPONENT,
      platform: device.platform,
      release,
      os: `${device.osName} ${device.osVersion}`.trim(),
      device: device.deviceClass,
      source,
      handled: handled ? 'yes' : 'no',
      ...rest.tags,
    },
    contexts: {
      os: { name: device.osName, version: device.osVersion },
      device: { family: device.deviceClass, brand: device.brand ?? undefined },
      app: { app_version: release, app_build: build ?? undefined },
    },
    sdk: { name: 'velmora-mobile', version: release },
    exception: {
      values: [
        {
          type: scrubText(error.name || 'Error', 80),
          value: scrubText(error.message),
          mechanism: { type: MECHANISMS[source], handled },
          stacktrace: { frames },
        },
      ],
    },
  };
}

/** An engine writes the message above the calls, and a line of a message can look like a call. */
function callsOf({ message, stack }: ErrorLike): string {
  if (!stack) return '';
  const start = stack.indexOf(message);
  const isOnTop = start >= 0 && !stack.slice(0, start).includes('\n');
  return isOnTop ? stack.slice(start + message.length) : stack;
}

/** The text that the error service takes. When it is too long, the outer calls of the stack go. */
export function buildEnvelope(occurrence: Occurrence): string {
  let frames = scrubFrames(callsOf(occurrence.error));
  const header = { event_id: occurrence.eventId, sent_at: occurrence.timestamp };
  for (;;) {
    const lines = [header, { type: 'event' }, eventOf(occurrence, frames)];
    const envelope = lines.map((line) => `${JSON.stringify(line)}\n`).join('');
    if (frames.length === 0 || new TextEncoder().encode(envelope).length <= MAX_ENVELOPE_BYTES) return envelope;
    frames = frames.slice(Math.ceil(frames.length / 2));
  }
}
