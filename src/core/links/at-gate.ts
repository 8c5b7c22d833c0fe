import { useSegments } from 'expo-router';

const GATES = ['(launch)', '(auth)', 'suspended', 'update'];

/** Whether a gate stands in front, from which the router goes on by itself: that would close what is opened now. */
export const isAtGate = ([first, second]: string[]): boolean =>
  first === undefined || GATES.includes(first) || second === 'ai-notice';

export const useAtGate = (): boolean => isAtGate(useSegments());
