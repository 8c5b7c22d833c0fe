import type { Person } from '../../enterprise';
import type { Site } from '../../site';
import type { Tell } from '../language';
import type { Time } from '../times';

/** What a person wants to know. */
export type Question = {
  site: Site;
  person: Person;
  /** In Simplified characters. */
  words: string;
  time: Time;
  tell: Tell;
};
