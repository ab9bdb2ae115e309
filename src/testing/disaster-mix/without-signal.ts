// What an officer was told must stand on the screens, also while there is no signal.
import { useAuth } from '@/shared/auth/store';
import { setsFields } from '@/shared/mutation-queue/isian';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { createsRecord, GIVEN_UP, UNSETTLED } from '@/shared/mutation-queue/row';
import { SECOND_MS } from '@/shared/util/durasi';

import { cancelledOutages, deletedByColleagues, numbersAtServer, recordsAtServer } from './colleagues';
import type { Content, Seen } from './day-story';
import { openScreens } from './look';
import { isRequesting, pass } from './time';
import { hasFewValues } from './values';
import { currentUsername, life, setSignal, tell } from './world';

/** How a screen says that something hasn't reached the server. */
const WAITING = /"(adaYangMenunggu|adaYangDitolak|belumDiServer|lokal|__pending)":true|"(kirim|menunggu)":[^n]/;
/**
 * A correction of a substation's inspection shows its values only once the server has it. Until then, the inspection's row and
 * its own screen say that a correction waits.
 */
const CORRECTION_WAITS = '"menunggu":"koreksi"';
/** How a record's row or its own screen says that the server has refused a change. */
const REFUSED = /"adaYangDitolak":true|"keadaan":"gagal"/;
const NOTES = /catatan \d+/g;

let signIns = 0;
useAuth.subscribe(({ user }, previous) => void (signIns += user?.id === previous.user?.id ? 0 : 1));

interface Saved {
  username: string | undefined;
  signIn: number;
  /** The name of its list. */
  screen: string;
  content: Content;
}

const saved = new Map<string, Saved>();
const failed: string[] = [];

/** Remembers what the signed-in officer was told of a record, in this life of the app. */
export const toldSaved = (id: string, screen: string, content: Content) =>
  void saved.set(id, { username: currentUsername(), signIn: signIns, screen, content });
export function toldFailed({ note }: Content): void {
  // Another record may have the same text, and show it rightly.
  if (hasFewValues(life.seed)) return;
  // An edit may leave the note as it was.
  if (![...saved.values()].some(({ content }) => content.note === note)) failed.push(note);
}

const takenOut = new Set<string>();
/** Photos that somebody else takes out are shown only to their author, among those that failed. */
export const toldTakenOut = (hashes: readonly string[]) => hashes.forEach((hash) => takenOut.add(hash));

/** A refused change of the record goes again or never, so only the server can tell what it will be. */
export const toldRepaired = (id: string) => void saved.delete(id);

const removed: string[] = [];
export function toldRemoved(id: string): void {
  saved.delete(id);
  removed.push(id);
}

const refusedWork: string[] = [];
export const toldWorkRefused = (id: string) => void refusedWork.push(id);

/** Whether the officer is still asked to do this work. */
const isOffered = (seen: Seen, id: string) =>
  (seen['Kotak tugas'] as { id: string; statusTampil: string }[]).some(
    (task) => task.id === id && task.statusTampil === 'DITUGASKAN',
  );

/** Leaves out the address of a record's substation: an approved request may have changed it to a note of its own. */
const withoutAddress = (name: string, value: unknown) => (name === 'alamat' ? undefined : value);

/** The record's row in its list, and its own screen. A patrol's results are listed nowhere else than in their patrol. */
function textsOf(seen: Seen, id: string, screen: string): string[] {
  if (screen === 'Patroli') {
    const patrols = Object.keys(seen).filter((name) => name.startsWith(screen));
    const results = patrols.flatMap((name) => (seen[name] as { hasil?: { id: string }[] } | null)?.hasil ?? []);
    return results.filter((one) => one.id === id).map((one) => JSON.stringify(one));
  }
  const row = (seen[screen] as { id: string }[]).find((one) => one.id === id);
  const shown = row ? [row, seen[`${screen} ${id}`], seen[`${screen} ${id} foto`]] : [];
  return shown.map((one) => JSON.stringify(one, withoutAddress));
}

interface AtServer {
  isAtServer: boolean;
  /** The number that the server has given to it, and the phone has had time to read. */
  number?: string;
}

function* wrongOf(
  texts: readonly string[],
  { note, photos }: Content,
  { isAtServer, number = '' }: AtServer,
): Generator<string> {
  if (texts.length === 0) {
    yield 'is missing';
    return;
  }
  const all = texts.join('');
  const isOld = !all.includes(note) || all.match(NOTES)!.some((one) => one !== note);
  const isToldToWait = texts.slice(0, 2).every((one) => one.includes(CORRECTION_WAITS));
  if (isOld && !isToldToWait) yield 'is shown as it was before';
  if (photos.some((hash) => !all.includes(hash))) yield 'lacks photos';
  if (!isAtServer && !WAITING.test(all)) yield 'passes for sent';
  if (!all.includes(number)) yield `lacks its number ${number}`;
}

/** The outages whose cancellation is on its way. Their list leaves them out. */
async function leftOut(): Promise<string[]> {
  const rows = await getMutations({ status: UNSETTLED, limit: 1000 });
  return rows.filter(({ type }) => type === 'gangguan.batal').map((row) => row.resource_id);
}

/** The notes of each record's corrections that the server has refused. A refused new record may show its own, and has none here. */
async function refusedNotes(): Promise<Map<string, string[]>> {
  const rows = await getMutations({ status: GIVEN_UP, limit: 1000 });
  const newRecords = rows.filter(({ type }) => createsRecord(type)).map((row) => row.resource_id);
  const notes = new Map<string, string[]>();
  for (const { type, resource_id: id, payload } of rows) {
    const own = newRecords.includes(id) ? [] : (payload.match(NOTES) ?? []);
    if (setsFields(type)) notes.set(id, [...(notes.get(id) ?? []), ...own]);
  }
  return notes;
}

/** All that the screens show of a record. */
const shownOf = (seen: Seen, id: string) =>
  JSON.stringify(
    Object.entries(seen).map(([name, content]) => {
      if (name.includes(id)) return content;
      return Array.isArray(content) ? content.filter((row: { id?: string }) => row.id === id) : null;
    }),
  );

/** Takes the signal away for a moment, and tells what is wrong on the screens. */
export async function lookWithoutSignal(): Promise<void> {
  if (isRequesting()) return;
  const username = currentUsername();
  // A full disk would spoil the comparison.
  setSignal(false, { calm: true });
  const screens = openScreens();
  await pass(5 * SECOND_MS);
  const seen = await screens.see();
  screens.close();
  // With the signal back, a change that was shown as waiting may be refused at once.
  const refused = await refusedNotes();
  const [records, ...unlisted] = await Promise.all([recordsAtServer(), cancelledOutages(), leftOut()]);
  const atServer = [...records.values()].join('');
  const hasText = (id: string, text: string) => records.get(id)?.includes(text) === true;
  setSignal(true);

  const numbers = life.isLast ? await numbersAtServer() : new Map<string, string>();
  const shown = JSON.stringify(seen);
  const wrong = [
    ...failed.filter((note) => shown.includes(note)).map((note) => `"${note}" is shown, though it failed`),
    ...removed.filter((id) => shown.includes(id)).map((id) => `${id} is shown, though it was deleted`),
    ...refusedWork.filter((id) => isOffered(seen, id)).map((id) => `${id} is offered, though it was refused`),
  ];
  for (const [id, { screen, content, ...one }] of saved) {
    // Signing out takes the copies of what has arrived off the phone.
    if (one.username !== username || (one.signIn !== signIns && atServer.includes(id))) continue;
    // The phone may have heard of a deletion, or not yet.
    if (deletedByColleagues.has(id)) continue;
    const texts = textsOf(seen, id, screen);
    if (texts.length === 0 && unlisted.flat().includes(id)) continue;
    // A refused change waits for its officer, who must be told of it.
    if (refused.has(id)) {
      if (!REFUSED.test(texts.join(''))) wrong.push(`${screen} ${id} doesn't say that a change was refused`);
      continue;
    }
    // The server's list of patrols doesn't tell their results.
    const isAtServer = screen === 'Patroli' || hasText(id, content.note);
    const photos = content.photos.filter((hash) => !atServer.includes(hash) && !takenOut.has(hash));
    for (const what of wrongOf(texts, { ...content, photos }, { isAtServer, number: numbers.get(id) })) {
      wrong.push(`${screen} ${id} "${content.note}" ${what}`);
    }
  }
  for (const [id, notes] of refused) {
    const stays = shownOf(seen, id)
      .match(NOTES)
      ?.find((note) => notes.includes(note) && !hasText(id, note));
    if (stays) wrong.push(`${id} "${stays}" is shown, though it was refused`);
  }
  if (wrong.length > 0) tell({ wrong: `${username} without a signal · ${wrong.join(', ')}` });
}
