import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';
import { naik } from '@/shared/util/urutan';

/** Markers on the rows that a list shows in addition to the server's. */
export const PENDING_FLAG = '__pending';
/** On a queued create that the server has refused. */
export const REFUSED_FLAG = '__ditolak';
export const CACHED_FLAG = '__cached';
/** On a row from a copy: when the server was asked for it. */
export const READ_AT = '__dibaca';
export const DRAFT_FLAG = '__draftId';
export const DRAFT_THUMB = '__draftThumb';
/** On a record that is exactly as the server had it while nothing of it waited here. */
export const VERSION_MARK = '__versi';

/** Whether a row is a new record that the server has refused. Nobody else knows of it, so it stands in its list and no figure counts it. */
export const isRefusedRow = (row: object): boolean => REFUSED_FLAG in row;

/** A queued create. */
export interface PendingRow {
  resource_id: string;
  /** JSON. */
  optimistic_snapshot: string | null;
  refused?: boolean;
}

/** A record as a row of a list, kept for when there is no network. */
export interface CachedListRow {
  resource_id: string;
  /** JSON. */
  data: string;
  pinned_at: number;
}

interface FormDraft {
  id: string;
  savedAt: number;
  data: PlainObject;
}

export interface DraftListRow extends PlainObject {
  id: `draft:${string}`;
  idLaporan: null;
  status: 'DRAFT';
  createdAt: string;
  [DRAFT_FLAG]: string;
  [DRAFT_THUMB]: string | null;
}

/** The report itself, where a snapshot also carries its children. */
export function unwrapSnapshot(value: unknown): PlainObject | null {
  if (!isPlainObject(value)) return null;
  return isPlainObject(value.laporan) ? value.laporan : value;
}

/** The id of the record that the server has answered with. A mere message, as during maintenance, has none. */
export function idOfAnswer(answer: unknown): unknown {
  const { gangguan, inspeksi } = objekAtauKosong(answer);
  return objekAtauKosong(gangguan ?? inspeksi ?? unwrapSnapshot(answer)).id;
}

function layOverNested(merged: PlainObject, value: PlainObject): PlainObject {
  const laporan = merged.laporan as PlainObject;
  if (!isPlainObject(value.laporan)) return { ...merged, laporan: { ...laporan, ...value } };
  return { ...merged, ...value, laporan: { ...laporan, ...value.laporan } };
}

/** The record after all its changes, oldest first. The first one decides whether the report lies under `laporan`. */
export function mergeSnapshotChain(values: readonly unknown[]): PlainObject | null {
  const [first, ...later] = values.filter(isPlainObject);
  if (!first) return null;
  if (isPlainObject(first.laporan)) return later.reduce(layOverNested, { ...first });
  return later.reduce<PlainObject>((merged, value) => ({ ...merged, ...unwrapSnapshot(value) }), { ...first });
}

/** A record with a change over it. It then isn't exactly as the server had it any more. */
export function withChange(record: unknown, change: unknown): PlainObject | null {
  // With the empty change, the mark is never taken from the record itself.
  const changed = mergeSnapshotChain([record, change, {}]);
  delete unwrapSnapshot(changed)?.[VERSION_MARK];
  return changed;
}

interface RowReading<Row> {
  getId: (row: Row) => string | null | undefined;
  /** From a parsed snapshot or copy. Null leaves it out. */
  mapSnapshot?: (snapshot: unknown) => Row | null;
}

/** Null for what can't be read: one bad row must not cost the list. */
export function readRow<Row>(
  json: string,
  mapSnapshot = unwrapSnapshot as (snapshot: unknown) => Row | null,
): Row | null {
  try {
    return mapSnapshot(JSON.parse(json));
  } catch {
    return null;
  }
}

interface PendingMerge<Row> extends RowReading<Row> {
  http: Row[];
  pending: readonly PendingRow[];
  filterPending?: (row: Row) => boolean;
}

/** Puts the queued creates that the server doesn't list yet before its rows. */
export function mergePending<Row extends object>(merge: PendingMerge<Row>): Row[] {
  const { http, pending, getId, mapSnapshot, filterPending = () => true } = merge;
  if (pending.length === 0) return http;
  const shown = new Set(http.map(getId));
  const taken: Row[] = [];
  for (const { resource_id, optimistic_snapshot, refused } of pending) {
    if (shown.has(resource_id) || !optimistic_snapshot) continue;
    const row = readRow(optimistic_snapshot, mapSnapshot);
    if (!row || !filterPending(row)) continue;
    shown.add(resource_id);
    // A refused record stands with the drafts, since nobody can review it.
    taken.push({ ...row, ...(refused ? { status: 'DRAFT', [REFUSED_FLAG]: true } : { [PENDING_FLAG]: true }) });
  }
  return taken.length === 0 ? http : [...taken, ...http];
}

interface CachedMerge<Row> extends RowReading<Row> {
  base: Row[];
  cached: readonly CachedListRow[];
  /** Turns a copy into its row. Null leaves it out. */
  prepare?: (row: Row, readAt: number) => Row | null;
  /** False for copies that are shown beside all of the server's rows. */
  standsIn?: boolean;
}

const madeAt = (row: object) => ('createdAt' in row && typeof row.createdAt === 'string' ? row.createdAt : '');

/** Puts the kept copies that aren't in the list yet behind its rows, the newest record first as the server lists them. */
export function mergeCached<Row extends object>(merge: CachedMerge<Row>): Row[] {
  const { base, cached, getId, mapSnapshot, prepare = (row: Row) => row, standsIn = true } = merge;
  if (cached.length === 0) return base;
  const shown = new Set(base.map(getId));
  const taken: Row[] = [];
  for (const { resource_id, data, pinned_at } of cached) {
    if (shown.has(resource_id)) continue;
    const copy = readRow(data, mapSnapshot);
    const row = copy && getId(copy) ? prepare(copy, pinned_at) : null;
    if (!row) continue;
    shown.add(resource_id);
    taken.push({ ...row, ...(standsIn && { [CACHED_FLAG]: true }), [READ_AT]: pinned_at });
  }
  return taken.length === 0 ? base : [...base, ...taken.sort((a, b) => naik(madeAt(b), madeAt(a)))];
}

/** Local drafts as rows of a list. `extra` adds fields that a draft's form names otherwise. */
export function draftsToRows<Draft extends FormDraft>(
  drafts: readonly Draft[],
  extra?: (data: Draft['data'], draft: Draft) => object,
): DraftListRow[] {
  return drafts.map((draft) => ({
    ...draft.data,
    ...extra?.(draft.data, draft),
    id: `draft:${draft.id}`,
    idLaporan: null,
    status: 'DRAFT',
    createdAt: new Date(draft.savedAt).toISOString(),
    [DRAFT_FLAG]: draft.id,
    [DRAFT_THUMB]: firstDraftPhotoUri(draft.data),
  }));
}

const isPhotoField = (name: string) => /foto|photo|dokumentasi|eviden/i.test(name);
const DEEPEST = 2;

/** The first photo on this phone, looked for first where a field is named after photos. */
export function firstDraftPhotoUri(data: PlainObject, depth = 0): string | null {
  const names = Object.keys(data);
  const inOrder = [...names.filter(isPhotoField), ...names.filter((name) => !isPhotoField(name))];
  const values = inOrder.map((name) => data[name]);
  return firstUri(values, depth);
}

function firstUri(values: readonly unknown[], depth: number): string | null {
  for (const value of values) {
    const uri = uriIn(value, depth);
    if (uri) return uri;
  }
  return null;
}

function uriIn(value: unknown, depth: number): string | null {
  if (depth > DEEPEST) return null;
  if (typeof value === 'string') return /^(file|content):\/\//.test(value) ? value : null;
  if (Array.isArray(value)) return firstUri(value, depth + 1);
  if (!isPlainObject(value)) return null;
  return typeof value.uri === 'string' && value.uri ? value.uri : firstDraftPhotoUri(value, depth + 1);
}
