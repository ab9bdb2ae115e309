import { isPlainObject } from '@/shared/util/json';

/** What may stand in the place of a good value. `undefined` stands for a member that is missing. */
function badFor(good: unknown): unknown[] {
  if (Array.isArray(good)) return [undefined, null, 'rusak', {}, [null], [{}]];
  if (isPlainObject(good)) return [undefined, null, 'rusak', []];
  return [undefined, null, {}, typeof good === 'string' ? 7 : 'rusak'];
}

interface Spoilt {
  /** "tiang[0].zona = null" */
  name: string;
  answer: unknown;
}

/** Copies of a good answer with one value spoilt in each. A list's entries are alike, so only its first is spoilt. */
function* spoil(good: unknown, path = ''): Generator<Spoilt> {
  for (const bad of badFor(good)) yield { name: `${path || 'answer'} = ${JSON.stringify(bad)}`, answer: bad };
  if (Array.isArray(good) && good.length > 0) {
    const [first, ...others] = good as unknown[];
    for (const { name, answer } of spoil(first, `${path}[0]`)) yield { name, answer: [answer, ...others] };
  }
  if (!isPlainObject(good)) return;
  for (const [member, value] of Object.entries(good)) {
    for (const spoilt of spoil(value, path ? `${path}.${member}` : member)) {
      yield { name: spoilt.name, answer: { ...good, [member]: spoilt.answer } };
    }
  }
}

/** Only a read may fail, and only with an error that somebody has thrown on purpose. */
const isCrash = (failure: unknown) => failure instanceof TypeError || failure instanceof RangeError;

/**
 * Spoils each value of a good answer in turn. What `read` makes of it goes to `show`, which does with it what the screens
 * do: draw it, or apply their rules. The read may refuse the answer with an error of its own; all else fails the test.
 */
export function survivesSpoiltAnswers<Read>(
  good: unknown,
  read: (answer: unknown) => Read,
  show: (value: Read) => void,
): void {
  show(read(good));
  const crashes: string[] = [];
  for (const { name, answer } of spoil(good)) {
    let isRead = false;
    try {
      const value = read(answer);
      isRead = true;
      show(value);
    } catch (failure) {
      if (isRead || isCrash(failure)) crashes.push(`${name}: ${String(failure)}`);
    }
  }
  expect(crashes).toEqual([]);
}
