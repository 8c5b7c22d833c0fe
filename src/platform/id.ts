import { randomUUID } from 'expo-crypto';

/** A new random id in the form of a UUID. */
export const newId = (): string => randomUUID();
