import type { FormDraft } from '@/shared/form/draft';
import type { ShownChange } from '@/shared/mutation-queue/queue/rekaman';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import {
  draftsToRows,
  mergeCached,
  mergePending,
  READ_AT,
  readRow,
  unwrapSnapshot,
  type CachedListRow,
  type PendingRow,
} from '@/shared/offline/merge-pending';
import { SECOND_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

import { dariPerubahan, denganPerubahanMenunggu, isCreate, masihMenunggu, perluDilapis } from './lapisan';

/** How a list reads its rows, and which of those on the phone belong in it. */
export interface AturanDaftar<Baris> {
  getId: (row: Baris) => string | null | undefined;
  /** Without it, the snapshot's report. */
  mapSnapshot?: (snapshot: unknown) => Baris | null;
  /** For queued rows and offline copies alike. */
  filterPending?: (row: Baris) => boolean;
  /**
   * Whether a row belongs to the list's period. Offline copies are those of whatever period was listed last, and a waiting
   * change may have moved a row. Give a function that stays the same until the period changes.
   */
  filterCached?: (row: Baris) => boolean;
  /** The caller lays the waiting changes over the rows itself, and then asks which ones belong in the list. */
  lapisSendiri?: boolean;
  /** Adds the fields that the module's draft has under other names. */
  mapDraftData?: (data: FormDraft['data'], draft: FormDraft) => object;
}

export interface BahanDaftar<Baris> {
  server: Baris[];
  /** When the server was asked for those, by the phone's clock. */
  dibaca: number;
  /** All changes in the outbox, also those that were given up, the oldest first. */
  antrean: readonly ShownChange[];
  drafts: readonly FormDraft[];
  /** What stands in for the server's rows. */
  cached: readonly CachedListRow[];
  /** The copies of the records that have changes. The server still lists these as they were. */
  diubah: readonly CachedListRow[];
  /** Whose drafts they are. */
  userId: string | null;
}

function perRekaman(perubahan: readonly ShownChange[]): Map<string, ShownChange[]> {
  const peta = new Map<string, ShownChange[]>();
  for (const satu of perubahan) peta.set(satu.resource_id, [...(peta.get(satu.resource_id) ?? []), satu]);
  return peta;
}

/**
 * Whether the copy of an accepted record has its number. The outbox, which remembers the record for some minutes, would show it as
 * one that still waits.
 */
function bernomor(cached: readonly CachedListRow[], id: string): boolean {
  const salinan = cached.find(({ resource_id }) => resource_id === id);
  return !!salinan && !!unwrapSnapshot(parseJson(salinan.data))?.idLaporan;
}

/** A record that was accepted a moment ago may not be in the server's lists yet. */
const BELUM_TERDAFTAR_MS = 30 * SECOND_MS;

/** Whether the server's list would have a new record if nobody had deleted it since. */
const pastiTerdaftar = (create: ShownChange, dibaca: number) =>
  !masihMenunggu(create) && dibaca - create.updated_at > BELUM_TERDAFTAR_MS;

const menyerah = ({ status }: ShownChange) => GIVEN_UP.includes(status);

const terbaruDulu = (a: ShownChange, b: ShownChange) => b.client_action_at - a.client_action_at;

/** The newest first, each with what was queued after its create. What the server has by now stands only in its period. */
function rekamanBaru<Baris>(
  { antrean, cached, dibaca }: BahanDaftar<Baris>,
  milik: ReadonlyMap<string, ShownChange[]>,
  { mapSnapshot, filterCached = () => true }: AturanDaftar<Baris>,
): PendingRow[] {
  return antrean
    .filter((satu) => isCreate(satu) && !menyerah(satu) && !pastiTerdaftar(satu, dibaca))
    .filter((satu) => masihMenunggu(satu) || !bernomor(cached, satu.resource_id))
    .sort(terbaruDulu)
    .flatMap((create) => {
      const rekaman = dariPerubahan(milik.get(create.resource_id) ?? []);
      const snapshot = rekaman && JSON.stringify(rekaman);
      const row = snapshot && !masihMenunggu(create) ? readRow(snapshot, mapSnapshot) : null;
      return row && !filterCached(row) ? [] : { resource_id: create.resource_id, optimistic_snapshot: snapshot };
    });
}

/**
 * The new records that the server has refused, the newest first, each with what was saved since. Their officer looks for them here, so
 * they stay where they waited until he has dealt with them.
 */
function rekamanDitolak({ antrean, cached, drafts }: BahanDaftar<unknown>): PendingRow[] {
  const ditolak = antrean.filter((satu) => isCreate(satu) && menyerah(satu)).sort(terbaruDulu);
  return ditolak.flatMap(({ resource_id, updated_at }) => {
    // A later copy came from the server, which has the record after all.
    const adaDiServer = cached.some((satu) => satu.resource_id === resource_id && satu.pinned_at > updated_at);
    // Its form was opened again, and the app ended before the record had left the outbox. The draft is the newer one.
    const adaDrafnya = drafts.some(({ laporanId }) => laporanId === resource_id);
    if (adaDiServer || adaDrafnya) return [];
    const rekaman = dariPerubahan(antrean.filter((satu) => satu.resource_id === resource_id));
    return { resource_id, optimistic_snapshot: JSON.stringify(rekaman), refused: true };
  });
}

/**
 * Drafts, queued and refused new records, the server's rows and offline copies, in this order, with the waiting changes laid over
 * them. Only then is asked which of them belong to the period. With nothing on the phone it is the server's list itself, and rows
 * that nothing changed keep their identity.
 */
export function gabungDaftar<Baris extends object>(bahan: BahanDaftar<Baris>, aturan: AturanDaftar<Baris>): Baris[] {
  const { server, dibaca, antrean, drafts, cached, diubah, userId } = bahan;
  const { getId, mapSnapshot, filterPending, filterCached, mapDraftData, lapisSendiri = false } = aturan;
  const milik = perRekaman(antrean.filter((satu) => !menyerah(satu)));
  const termasuk = (row: Baris) => (filterPending?.(row) ?? true) && (filterCached?.(row) ?? true);
  const lapis = (row: Baris, pada: number) => denganPerubahanMenunggu(row, milik.get(getId(row) ?? '') ?? [], pada);

  // Without a signal the list can't be read again. What was changed or read since is in the copies, also once the outbox has
  // forgotten it.
  const lebihBaru = new Map(cached.flatMap((satu) => (satu.pinned_at > dibaca ? [[satu.resource_id, satu]] : [])));
  function terkini(row: Baris): Baris {
    const salinan = lebihBaru.get(getId(row) ?? '');
    const isi = salinan && readRow(salinan.data, mapSnapshot);
    if (!isi) return lapis(row, dibaca);
    return lapis({ ...row, ...isi, [READ_AT]: salinan.pinned_at }, salinan.pinned_at);
  }
  const dariServer =
    milik.size + lebihBaru.size === 0
      ? server
      : server.flatMap((row) => {
          const kini = terkini(row);
          // The server has chosen the period, and some of its rows lack a date: only a change can move one out.
          return kini !== row && termasuk(row) && !termasuk(kini) ? [] : kini;
        });
  const pending = [...rekamanBaru(bahan, milik, aturan), ...(lapisSendiri ? [] : rekamanDitolak(bahan))];
  const dasar = mergePending({ http: dariServer, pending, getId, mapSnapshot, filterPending });

  // Only what a change has moved into the period: a record that somebody has deleted must not come back. One whose change was
  // accepted since was still there, and its copy has that change already.
  const masuk = diubah.filter(({ data, resource_id }) => {
    const asal = readRow(data, mapSnapshot);
    const belumTermuat = milik.get(resource_id)?.filter((satu) => perluDilapis(satu, dibaca));
    return asal && belumTermuat?.some((satu) => !masihMenunggu(satu) || !termasuk(asal));
  });
  const diPeriode = (row: Baris, pada: number) => {
    const kini = lapis(row, pada);
    return termasuk(kini) ? kini : null;
  };
  const denganPindahan = mergeCached({
    base: dasar,
    cached: masuk,
    getId,
    mapSnapshot,
    prepare: lapisSendiri ? undefined : diPeriode,
    standsIn: false,
  });
  const rows = mergeCached({ base: denganPindahan, cached, getId, mapSnapshot, prepare: diPeriode });
  if (drafts.length === 0) return rows;
  const barisDraf = draftsToRows(drafts, (data, draft) => ({ createdBy: userId, ...mapDraftData?.(data, draft) }));
  return [...(barisDraf as unknown as Baris[]), ...rows];
}
