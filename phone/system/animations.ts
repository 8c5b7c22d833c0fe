import { version as reanimated } from 'react-native-reanimated/package.json';
import { version as worklets } from 'react-native-worklets/package.json';
import type { Part, System, Task } from './system';

const FRAME_MS = 1000 / 60;
/** How long what swings or glides takes to come to rest. */
const REST_MS = 400;

type Config = { type: string; frames?: number[]; toValue?: number; iterations?: number };
type End = (result: { finished: boolean; value: number; offset: number }) => void;
type Node = { type: string; value: number; offset: number; isHeard?: boolean };
type Running = { node: Node; end?: End; timer: number };

/** React Native's animations. Only what they end with is reckoned, at the time at which they end. */
export class Animations {
  private readonly nodes = new Map<number, Node>();
  private readonly running = new Map<number, Running>();

  constructor(private readonly system: System) {}

  module(): Part {
    const nothing = () => {};
    const sameFor = (check: (...tags: number[]) => void, names: string[]) =>
      Object.fromEntries(names.map((name) => [name, check]));
    return {
      addListener: nothing,
      removeListeners: nothing,
      startOperationBatch: nothing,
      finishOperationBatch: nothing,
      createAnimatedNode: (tag: number, { type, value = 0, offset = 0 }: Part & Node) => {
        if (this.nodes.has(tag)) throw new Error(`createAnimatedNode: Animated node [${tag}] already exists`);
        this.nodes.set(tag, { type, value, offset });
      },
      dropAnimatedNode: (tag: number) => void this.nodes.delete(tag),
      // They look for their nodes, and end the app when one is missing.
      ...sameFor(
        (parent, child) => void [this.nodeOf(parent), this.nodeOf(child)],
        ['connectAnimatedNodes', 'disconnectAnimatedNodes'],
      ),
      ...sameFor(
        (tag) => void this.nodeOf(tag),
        ['connectAnimatedNodeToView', 'disconnectAnimatedNodeFromView', 'updateAnimatedNodeConfig'],
      ),
      restoreDefaultValues: nothing,
      addAnimatedEventToView: nothing,
      removeAnimatedEventFromView: nothing,
      startListeningToAnimatedNodeValue: (tag: number) => Object.assign(this.nodeOf(tag), { isHeard: true }),
      stopListeningToAnimatedNodeValue: (tag: number) => Object.assign(this.nodeOf(tag), { isHeard: false }),
      getValue: (tag: number, answer: (value: number) => void) => answer(this.nodeOf(tag).value),
      setAnimatedNodeValue: (tag: number, value: number) => {
        const node = this.nodeOf(tag);
        for (const [id, running] of this.running) if (running.node === node) this.stop(id, false);
        this.set(tag, node, value);
      },
      setAnimatedNodeOffset: (tag: number, offset: number) => Object.assign(this.nodeOf(tag), { offset }),
      flattenAnimatedNodeOffset: (tag: number) => {
        const node = this.nodeOf(tag);
        Object.assign(node, { value: node.value + node.offset, offset: 0 });
      },
      extractAnimatedNodeOffset: (tag: number) => {
        const node = this.nodeOf(tag);
        Object.assign(node, { value: 0, offset: node.value + node.offset });
      },
      startAnimatingNode: (id: number, tag: number, config: Config, end?: End) => this.start(id, tag, config, end),
      stopAnimation: (id: number) => this.stop(id, false),
    };
  }

  private nodeOf(tag: number): Node {
    const node = this.nodes.get(tag);
    if (!node) throw new Error(`Animated node with tag [${tag}] does not exist`);
    return node;
  }

  private set(tag: number, node: Node, value: number) {
    node.value = value;
    if (node.isHeard) this.system.tell('onAnimatedValueUpdate', { tag, value: value + node.offset });
  }

  private start(id: number, tag: number, { frames, toValue, iterations = 1 }: Config, end?: End) {
    const node = this.nodeOf(tag);
    // One without an end goes on until it is stopped.
    const ms = iterations === -1 ? 2 ** 31 - 1 : frames ? frames.length * FRAME_MS * iterations : REST_MS;
    const arrive = () => {
      this.set(tag, node, toValue ?? node.value);
      this.stop(id, true);
    };
    this.running.set(id, { node, end, timer: this.system.later(arrive, ms) });
  }

  private stop(id: number, finished: boolean) {
    const running = this.running.get(id);
    if (!running) return;
    this.running.delete(id);
    this.system.forget(running.timer);
    const { value, offset } = running.node;
    this.system.later(() => running.end?.({ finished, value, offset }));
  }
}

/**
 * The animation libraries. Everything runs on the one thread there is, so that nothing has to be copied for another one.
 */
export function installWorklets(system: System) {
  const same = (value: unknown) => value;
  Object.assign(system.world, {
    // Has them animate by themselves, as they do in a browser.
    jest: {},
    _WORKLETS_VERSION_CPP: worklets,
    _REANIMATED_VERSION_CPP: reanimated,
    __RUNTIME_KIND: 1,
    _WORKLETS_BUNDLE_MODE_ENABLED: false,
    __workletsModuleProxy: system.module('Worklets', {
      getStaticFeatureFlag: () => false,
      setDynamicFeatureFlag: () => {},
      createSerializableArray: same,
      createSerializableBoolean: same,
      createSerializableNull: () => null,
      createSerializableUndefined: () => undefined,
      scheduleOnUI: (tasks: Task[]) => void system.later(() => tasks.map((task) => task()), FRAME_MS),
      // Only makes a second thread ready.
      runOnUISync: () => {},
    }),
  });
}
