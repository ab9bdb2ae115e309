import { isPlainObject } from '@/shared/util/json';
import { nextTask } from '@/shared/util/next-task';

/** About 15 ms of work on a cheap phone's engine. */
const PIECE_CHARACTERS = 500_000;
/** Wrong cuts in a row, after which a text isn't worth another try. */
const MOST_WRONG_CUTS = 5;
/** Stands for the long part while the rest of an answer is parsed. */
const PLACE = '\u0000long';

const TEXT = String.raw`"(?:[^"\\]|\\.)*"`;
const VALUE = String.raw`(?:${TEXT}|[\w.-]*)`;
const FIRST_NAMES = new RegExp(String.raw`^\[\{"(\w+)":${VALUE},"(\w+)":`);
const FIRST_LIST = new RegExp(String.raw`\{${TEXT}:\[`);

/** What makes an answer long. It has the rows of a list as its entries, or the members of an object. */
interface LongPart {
  start: number;
  /** Finds where an entry ends and the next one begins. */
  border: RegExp;
  /** The last characters of the last entry and of the part. */
  end: string;
  parse: (entries: string) => unknown[];
  join: (entries: unknown[]) => unknown;
}

/** The names at the start of the first row tell the rows from those of lists within them, which often begin with an id too. */
function listOfRows(text: string, start: number): LongPart | null {
  const [, first, second] = FIRST_NAMES.exec(text.slice(start, start + 1000)) ?? [];
  if (!first || !second) return null;
  return {
    start,
    border: new RegExp(String.raw`\},\{"${first}":${VALUE},"${second}":`, 'g'),
    end: '}]',
    parse: (entries) => JSON.parse(`[${entries}]`) as unknown[],
    join: (rows) => rows,
  };
}

/** An object with a list under each name, such as the poles of each line. */
function objectOfLists(text: string): LongPart | null {
  const start = text.slice(0, 1000).search(FIRST_LIST);
  if (start < 0) return null;
  return {
    start,
    border: new RegExp(String.raw`\],${TEXT}:\[`, 'g'),
    end: ']}',
    parse: (entries) => Object.entries(JSON.parse(`{${entries}}`) as object),
    join: (members) => Object.fromEntries(members as [string, unknown][]),
  };
}

function findLongPart(text: string): LongPart | null {
  const list = text.indexOf('[{');
  return list < 0 ? objectOfLists(text) : listOfRows(text, list);
}

/** The place of the next border from here on, or -1. */
function findBorder(border: RegExp, text: string, from: number): number {
  border.lastIndex = from;
  return border.exec(text)?.index ?? -1;
}

function parseEntries({ parse }: LongPart, entries: string): unknown[] | null {
  try {
    return parse(entries);
  } catch {
    return null;
  }
}

/** Puts the long part where its place is: the answer itself, or a member of it or of an object in it. */
function withLongPart(answer: unknown, part: unknown): unknown {
  if (answer === PLACE) return part;
  if (isPlainObject(answer)) {
    for (const [name, value] of Object.entries(answer)) answer[name] = withLongPart(value, part);
  }
  return answer;
}

/**
 * The last entries of the long part, and what stands around it. The same characters behind it belong to something else, and the
 * text between doesn't parse then.
 */
function parseEnd(text: string, from: number, part: LongPart): { entries: unknown[]; answer: unknown } | null {
  let end = text.lastIndexOf(part.end);
  for (let tries = 0; end >= from && tries < 5; tries += 1) {
    const entries = parseEntries(part, text.slice(from, end + 1));
    if (entries) {
      const around = text.slice(0, part.start) + JSON.stringify(PLACE) + text.slice(end + 2);
      return { entries, answer: JSON.parse(around) };
    }
    end = text.lastIndexOf(part.end, end - 1);
  }
  return null;
}

async function parseInPieces(text: string): Promise<{ value: unknown } | null> {
  const part = findLongPart(text);
  if (part === null) return null;
  const entries: unknown[] = [];
  let from = part.start + 1;
  while (text.length - from > 2 * PIECE_CHARACTERS) {
    let cut = findBorder(part.border, text, from + PIECE_CHARACTERS);
    let piece = null;
    let wrongCuts = 0;
    // An entry may hold something that looks like a border. Such a piece isn't whole, and doesn't parse.
    while (cut >= 0 && !(piece = parseEntries(part, text.slice(from, cut + 1)))) {
      if ((wrongCuts += 1) > MOST_WRONG_CUTS) return null;
      cut = findBorder(part.border, text, cut + 1);
    }
    if (!piece) break;
    for (const entry of piece) entries.push(entry);
    from = cut + 2;
    await nextTask();
  }
  const end = parseEnd(text, from, part);
  return end && { value: withLongPart(end.answer, part.join(entries.concat(end.entries))) };
}

/**
 * Parses the text of an answer. A list of 10,000 reports has 20 MB and would hold up the screen for seconds on a cheap phone,
 * so it is parsed in pieces, each in a task of its own. Rejects for a text that isn't JSON.
 */
export async function parseJsonText(text: string): Promise<unknown> {
  const inPieces = text.length > 2 * PIECE_CHARACTERS ? await parseInPieces(text).catch(() => null) : null;
  return inPieces ? inPieces.value : (JSON.parse(text) as unknown);
}
