import type { System, Task } from './system';

/**
 * The app's own timers. Behind other apps they sleep, unless a task of the app's goes on there. What was due meanwhile
 * comes once the app is back.
 */
export class Timers {
  private readonly due = new Map<number, Task>();

  constructor(private readonly system: System) {}

  later = (task: Task, ms = 0): number => {
    const id: number = this.system.later(() => this.run(id, task), ms);
    return id;
  };

  every = (task: Task, ms: number): number => {
    const id: number = this.system.every(() => this.run(id, task), ms);
    return id;
  };

  forget = (id: number) => {
    this.due.delete(id);
    this.system.forget(id);
  };

  private run(id: number, task: Task) {
    if (this.system.isAwake) return task();
    if (!this.due.size) this.system.onceBack(() => this.awaken());
    this.due.set(id, task);
  }

  private awaken() {
    for (const [id, task] of this.due) this.system.later(() => this.due.delete(id) && task());
  }
}
