import type { Talk } from '../chats/talks';
import type { Person } from '../enterprise';
import type { Site } from '../site';
import { simplified, type Tell } from './language';
import { type Time, timeIn } from './times';

/** What a person writes to the assistant. */
export type Asked = {
  talk: Talk;
  person: Person;
  text: string;
  /** In the language of whoever asks. */
  tell: Tell;
};

/** The same with what can be read out of it. */
export type Question = Asked & {
  site: Site;
  /** In Simplified characters. */
  words: string;
  time: Time;
};

export function questionOf(site: Site, asked: Asked): Question {
  const words = simplified(asked.text);
  return { ...asked, site, words, time: timeIn(words) };
}

/** Who else works here. */
export const othersOf = ({ site, person }: Question): Person[] =>
  site.enterprise.people.filter((one) => one !== person && one.status === 'active');

/** What says nothing of what a sentence is about. */
const FILLERS =
  /什么|时候|[几一]点|哪[里儿天]?|谁|参加|出席|取消|[那呢吗嘛吧啊呀啦么我你有还又都没的了是在和要会能可以做干事去来开改换到成唔好住]|\b(and|or|then|what|when|where|who|how|about|do|does|did|happen(?:s|ed)?|is|are|have|has|got|i|me|my|we|it|this|that|there|left|else|still|more|week|make|cancel|better|instead|rather|actually|no|anything|coming|on|in|at|for|the|a|to|going)\b|'s|\P{L}/giu;

/** Whether a sentence names nothing, as "and where is it?" does. */
export const namesNothing = (words: string): boolean => !words.replace(FILLERS, '');

/** Of some things the one that the talk was about last; none where it named several at once. */
export function spokenOf<Item extends { title: string }>({ messages }: Talk, items: readonly Item[]): Item | undefined {
  const namedIn = (text = '') => items.filter(({ title }) => text.includes(title));
  const last = messages.slice(-6).findLast(({ content }) => namedIn(content.text).length);
  const [item, ...others] = namedIn(last?.content.text);
  return others.some(({ title }) => title !== item?.title) ? undefined : item;
}
