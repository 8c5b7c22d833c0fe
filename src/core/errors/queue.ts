import { storage } from '@/platform/storage';

const STORAGE_KEY = 'vl.errors';
const MAX_REPORTS = 20;

/** A report ready to be sent, and the site that it was taken for. */
export type QueuedReport = { id: string; at: number; serverId: string; attempts: number; body: string };

let reports: QueuedReport[] = [];
let loading: Promise<void> | null = null;

function isReport(item: unknown): item is QueuedReport {
  const { id, at, serverId, attempts, body } = (item ?? {}) as Partial<Record<keyof QueuedReport, unknown>>;
  return [id, serverId, body].every((text) => typeof text === 'string') && [at, attempts].every(Number.isFinite);
}

async function readStored(): Promise<QueuedReport[]> {
  try {
    const stored = JSON.parse((await storage.get(STORAGE_KEY)) ?? 'null');
    return stored?.v === 1 && Array.isArray(stored.items) ? stored.items.filter(isReport) : [];
  } catch {
    return [];
  }
}

/** What an earlier run could not send is older than anything of this one. */
function load(): Promise<void> {
  loading ??= readStored().then((stored) => {
    reports = [...stored, ...reports].slice(-MAX_REPORTS);
  });
  return loading;
}

export async function queuedReports(): Promise<QueuedReport[]> {
  await load();
  return reports;
}

/** Changes the queue as it is now, since reports come in while others are being sent. */
export async function changeQueue(change: (now: QueuedReport[]) => QueuedReport[]): Promise<void> {
  await load();
  reports = change(reports).slice(-MAX_REPORTS);
  const stored = JSON.stringify({ v: 1, items: reports });
  await (reports.length ? storage.set(STORAGE_KEY, stored) : storage.remove(STORAGE_KEY)).catch(() => {});
}
