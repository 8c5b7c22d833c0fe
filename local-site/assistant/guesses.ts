import type { Site } from '../site';
import { isQuestion, isWish } from '../words/intentions';
import { peopleIn } from '../words/names';
import { type Asked, namesNothing, questionOf } from '../words/question';
import { readable } from '../words/reading';
import { listed } from '../words/wording';
import { whoIsFree } from './answers/availability';
import { calendar, whenIsIt } from './answers/calendar';
import { whatIsNamed, whoIs } from './answers/finding';
import { answersFor, given } from './questions';
import type { Reply } from './replies';

const GOES_ON = /^(那|还有)|呢\P{L}*$|^(and|or|then|what about|how about)\b/iu;
const OWN = /我们?|\b(i|me|my|we|us)\b/gi;

/** "And on Friday?" asks the last question again, of another time or other people. */
function askedAgain(site: Site, asked: Asked): Reply | undefined {
  const { talk, person } = asked;
  const question = questionOf(site, asked);
  if (!GOES_ON.test(question.words)) return undefined;
  const said = talk.messages.filter(({ senderId }) => senderId === person.id).slice(-5, -1);
  const before = said
    .map(({ content }) => questionOf(site, { ...asked, text: readable(content.text ?? '') }))
    .findLast(({ words }) => !GOES_ON.test(words));
  if (!before) return undefined;
  const { people } = site.enterprise;
  const { named } = peopleIn(question.words, people);
  const words = named.length
    ? `${peopleIn(before.words, people).rest.replace(OWN, ' ')} ${question.words}`
    : before.words;
  const { rest: _, day, lastDay, ...hours } = question.time;
  const time = { ...before.time, ...(day && { day, lastDay }), ...(hours.from && hours) };
  // When a thing takes place is no question to ask of another day.
  const answers = answersFor(before.words).filter((answer) => named.length || answer !== whenIsIt);
  return given({ ...question, words, time }, answers);
}

/** The best guess at what a sentence without any known question in it is about. */
export function guessAt(site: Site, asked: Asked): Reply | undefined {
  const again = askedAgain(site, asked);
  if (again) return again;
  const question = questionOf(site, asked);
  const { words, time, tell } = question;
  const { named, rest } = peopleIn(time.rest, site.enterprise.people);
  if (named.length && time.day && isQuestion(words)) return given(question, [whoIsFree]);
  if ((time.day || time.from) && namesNothing(rest)) return given(question, [calendar]);
  const things = whatIsNamed({ ...question, time: { ...time, rest } });
  if (!things.length && !isWish(words)) return named.length ? given(question, [whoIs]) : undefined;
  const lines = things.length ? things : named.length ? [whoIs(question) ?? ''] : [];
  if (!lines.length) return undefined;
  const head = isWish(words)
    ? tell('这件事我做不了，不过可以从这里打开：', "I can't do that for you, but this is where you can:")
    : tell('也许你说的是：', 'Perhaps you mean this:');
  return { text: listed(head, lines) };
}
