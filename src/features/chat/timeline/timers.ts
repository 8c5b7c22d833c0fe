/** Runs things some time later, while they are wanted. What waits already is neither put off nor run twice. */
export class Timers {
  private readonly waiting = new Map<() => unknown, ReturnType<typeof setTimeout>>();

  constructor(private readonly areWanted: () => boolean) {}

  run(ms: number, task: () => unknown) {
    if (!this.areWanted() || this.waiting.has(task)) return;
    const start = () => {
      this.waiting.delete(task);
      if (this.areWanted()) task();
    };
    this.waiting.set(task, setTimeout(start, ms));
  }

  clear() {
    for (const timer of this.waiting.values()) clearTimeout(timer);
    this.waiting.clear();
  }
}
