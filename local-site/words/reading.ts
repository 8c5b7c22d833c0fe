const LISTENED_FOR =
  `afternoon calendar deadline friday meeting monday morning remind saturday schedule sunday thursday today
  tomorrow tuesday wednesday yesterday`.split(/\s+/);

const lettersOf = (word: string): string => [...new Set(word)].sort().join('');
const BY_LETTERS = new Map(LISTENED_FOR.map((word) => [lettersOf(word), word]));

/** Fast fingers write the right letters, but some of them twice, only once or in another order. */
function spelled(written: string): string {
  const word = written.toLowerCase();
  const known = BY_LETTERS.get(lettersOf(word));
  return known?.[0] === word[0] && Math.abs(known!.length - word.length) < 2 ? known! : written;
}

/** What one says, and what one would write; words that both scripts write alike, where there are any. */
const SPOKEN: [said: RegExp, written: string][] = [
  [/[聽听]日/g, '明天'],
  [/今日/g, '今天'],
  [/[尋寻]日/g, '昨天'],
  [/得[閒闲]/g, '有空'],
  [/[幾几]時|几时|啥时候/g, '什么时候'],
  [/[邊边][個个]/g, '谁'],
  [/[點点][樣样]/g, '怎么'],
  [/[邊边]度/g, '哪里'],
  [/[邊边]啲/g, '哪些'],
  [/干嘛|干啥|做咩/g, '做什么'],
  [/有[冇没]/g, '有没有'],
  [/下[晝昼]/g, '下午'],
  [/上[晝昼]/g, '上午'],
  [/而家/g, '现在'],
  [/嘅/g, '的'],
  [/提我/g, '提醒我'],
  [/咩|啥/g, '什么'],
  [/唔該/g, '多谢'],
  [/[電电][郵邮]/g, '邮件'],
  [/合[約约]/g, '合同'],
  [/\bwhats\b/gi, "what's"],
  [/\bwat\b/gi, 'what'],
  [/\b(tmrw?|tmw)\b/gi, 'tomorrow'],
  [/\bmtg\b/gi, 'meeting'],
  [/\bw\/ ?/gi, 'with '],
  [/\bpls\b/gi, 'please'],
  [/\bu\b/g, 'you'],
  [/\bmake it (?=\d{1,2}$)/gi, 'make it at '],
  [/\b(thx|ty)\b/gi, 'thanks'],
];

/** A sentence that was written in a hurry, or as one speaks at home, in words that the assistant knows. */
export const readable = (text: string): string =>
  SPOKEN.reduce((rest, [said, written]) => rest.replace(said, written), text).replace(/\b[a-z]{5,}\b/gi, spelled);
