/** What comes in the place of some words; a function is given what the groups of their pattern have found. */
type Other = string | ((...found: (string | undefined)[]) => string);
export type Replacement = [known: RegExp, other: Other];

/** A text in which words can be replaced while it stays known what was written in their place. */
export class Sentence {
  constructor(
    readonly words: string,
    /** What was written, for each letter. */
    private readonly written: readonly string[] = words.split(''),
  ) {}

  /** Where several patterns fit, the one that finds most counts: their order decides nothing. */
  replaced(...replacements: Replacement[]): Sentence {
    const patterns = replacements.map(([known, other]) => ({ known: new RegExp(known, `${known.flags}y`), other }));
    const words: string[] = [];
    const written: string[] = [];
    for (let from = 0, to = 0; from < this.words.length; from = to) {
      const found = patterns.flatMap(({ known, other }) => {
        known.lastIndex = from;
        const groups = known.exec(this.words);
        return groups?.[0] ? { groups, other } : [];
      });
      const [longest] = found.sort((one, another) => another.groups[0].length - one.groups[0].length);
      to = from + (longest?.groups[0].length ?? 1);
      const { groups = [this.words[from]!], other = groups[0]! } = longest ?? {};
      const letters = (typeof other === 'string' ? other : other(...groups)).split('');
      // What a space stands for is forgotten.
      const before = /\S/.test(letters.join('')) ? this.written.slice(from, to).join('') : ' ';
      words.push(...letters);
      written.push(...letters.map((_, index) => (index ? '' : before)));
    }
    return new Sentence(words.join(''), written);
  }

  /** What the groups of a pattern find, as it was written; nothing unless it fits from the first letter to the last. */
  fits(frame: RegExp): string[] | undefined {
    const spans = new RegExp(`^(?:${frame.source})$`, 'isd').exec(this.words)?.indices;
    const writtenIn = ([from, to]: [number, number]) => this.written.slice(from, to).join('').trim();
    return spans?.slice(1).map((span) => (span ? writtenIn(span) : ''));
  }
}
