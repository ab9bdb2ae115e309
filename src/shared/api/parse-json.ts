import { isPlainObject } from '@/shared/util/json';
import { nextTask } from '@/shared/util/next-task';

/** About 15 ms of work on a cheap phone's engine. */
const PIECE_CHARACTERS = 500_000;
/** Wrong cuts in a row, after which a text isn't worth another try. */
const MOST_WRONG_CUTS = 5;
/** Stands for the long list while the rest of an answer is parsed. */
const PLACE = '\u0000rows';

const VALUE = String.raw`(?:"(?:[^"\\]|\\.)*"|[\w.-]*)`;
const FIRST_NAMES = new RegExp(String.raw`^\[\{"(\w+)":${VALUE},"(\w+)":`);

/**
 * Finds where a row ends and one follows that begins like the first of the list that starts here. Its two first names tell it
 * from the rows of lists within the rows, which often begin with an id too. Null for a list of anything else.
 */
function borderOfRows(text: string, list: number): RegExp | null {
  const [, first, second] = FIRST_NAMES.exec(text.slice(list, list + 1000)) ?? [];
  return first && second ? new RegExp(String.raw`\},\{"${first}":${VALUE},"${second}":`, 'g') : null;
}

/** The place of the next border from here on, or -1. */
function findBorder(border: RegExp, text: string, from: number): number {
  border.lastIndex = from;
  return border.exec(text)?.index ?? -1;
}

function parseList(text: string): unknown[] | null {
  try {
    return JSON.parse(`[${text}]`) as unknown[];
  } catch {
    return null;
  }
}

/** Puts the rows where their place is: the answer itself, or a member of it or of an object in it. */
function withRows(answer: unknown, rows: unknown[]): unknown {
  if (answer === PLACE) return rows;
  if (isPlainObject(answer)) {
    for (const [name, value] of Object.entries(answer)) answer[name] = withRows(value, rows);
  }
  return answer;
}

/**
 * The end of a long list and what follows it. A "}]" behind the list belongs to something else, and the text between doesn't
 * parse then.
 */
function parseEnd(text: string, from: number, list: number): { rows: unknown[]; answer: unknown } | null {
  for (let end = text.lastIndexOf('}]'), tries = 0; end >= from && tries < 5; end = text.lastIndexOf('}]', end - 1)) {
    tries += 1;
    const rows = parseList(text.slice(from, end + 1));
    if (rows) return { rows, answer: JSON.parse(text.slice(0, list) + JSON.stringify(PLACE) + text.slice(end + 2)) };
  }
  return null;
}

async function parseInPieces(text: string): Promise<{ value: unknown } | null> {
  const list = text.indexOf('[{');
  const border = list < 0 ? null : borderOfRows(text, list);
  if (border === null) return null;
  const rows: unknown[] = [];
  let from = list + 1;
  while (text.length - from > 2 * PIECE_CHARACTERS) {
    let cut = findBorder(border, text, from + PIECE_CHARACTERS);
    let piece = null;
    let wrongCuts = 0;
    // Rows may have lists of their own whose rows begin in the same way. Such a piece isn't whole, and doesn't parse.
    while (cut >= 0 && !(piece = parseList(text.slice(from, cut + 1)))) {
      if ((wrongCuts += 1) > MOST_WRONG_CUTS) return null;
      cut = findBorder(border, text, cut + 1);
    }
    if (!piece) break;
    for (const row of piece) rows.push(row);
    from = cut + 2;
    await nextTask();
  }
  const end = parseEnd(text, from, list);
  return end && { value: withRows(end.answer, rows.concat(end.rows)) };
}

/**
 * Parses the text of an answer. A list of 10,000 reports has 20 MB and would hold up the screen for seconds on a cheap phone,
 * so its rows are parsed in pieces, each in a task of its own. Rejects for a text that isn't JSON.
 */
export async function parseJsonText(text: string): Promise<unknown> {
  const inPieces = text.length > 2 * PIECE_CHARACTERS ? await parseInPieces(text).catch(() => null) : null;
  return inPieces ? inPieces.value : (JSON.parse(text) as unknown);
}
