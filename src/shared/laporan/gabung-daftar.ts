import type { FormDraft } from '@/shared/form/draft';
import type { ShownChange } from '@/shared/mutation-queue/queue/rekaman';
import {
  draftsToRows,
  mergeCached,
  mergePending,
  PENDING_FLAG,
  READ_AT,
  type CachedListRow,
  type PendingRow,
} from '@/shared/offline/merge-pending';

import { dariPerubahan, denganPerubahanMenunggu, isCreate } from './lapisan';

/** How a list reads its rows, and which of those on the phone belong in it. */
export interface AturanDaftar<Baris> {
  getId: (row: Baris) => string | null | undefined;
  /** Without it, the snapshot's report. */
  mapSnapshot?: (snapshot: unknown) => Baris | null;
  /** For queued rows and offline copies alike. */
  filterPending?: (row: Baris) => boolean;
  /**
   * For offline copies only. They are those of whatever period was listed last, so a list gives its period here, in a
   * function that stays the same until the period changes.
   */
  filterCached?: (row: Baris) => boolean;
  /** Adds the fields that the module's draft has under other names. */
  mapDraftData?: (data: FormDraft['data'], draft: FormDraft) => object;
}

export interface BahanDaftar<Baris> {
  server: Baris[];
  /** When the server was asked for those, by the phone's clock. */
  dibaca: number;
  /** The oldest first. */
  perubahan: readonly ShownChange[];
  drafts: readonly FormDraft[];
  cached: readonly CachedListRow[];
  /** Whose drafts they are. */
  userId: string | null;
}

function perRekaman(perubahan: readonly ShownChange[]): Map<string, ShownChange[]> {
  const peta = new Map<string, ShownChange[]>();
  for (const satu of perubahan) peta.set(satu.resource_id, [...(peta.get(satu.resource_id) ?? []), satu]);
  return peta;
}

/** The newest first, each with what was queued after its create. */
function rekamanBaru(perubahan: readonly ShownChange[], milik: ReadonlyMap<string, ShownChange[]>): PendingRow[] {
  return perubahan
    .filter(isCreate)
    .sort((a, b) => b.client_action_at - a.client_action_at)
    .map(({ resource_id }) => {
      const rekaman = dariPerubahan(milik.get(resource_id) ?? []);
      return { resource_id, optimistic_snapshot: rekaman && JSON.stringify(rekaman) };
    });
}

/**
 * Drafts, queued new records, the server's rows and offline copies, in this order, with the waiting changes laid over
 * them. With nothing on the phone it is the server's list itself, and rows that nothing changed keep their identity.
 */
export function gabungDaftar<Baris extends object>(bahan: BahanDaftar<Baris>, aturan: AturanDaftar<Baris>): Baris[] {
  const { server, dibaca, perubahan, drafts, cached, userId } = bahan;
  const { getId, mapSnapshot, filterPending, filterCached, mapDraftData } = aturan;
  const milik = perRekaman(perubahan);

  const base = mergePending({
    http: server,
    pending: rekamanBaru(perubahan, milik),
    getId,
    mapSnapshot,
    filterPending,
  });
  const termasuk = (row: Baris) => (filterPending?.(row) ?? true) && (filterCached?.(row) ?? true);
  let rows = mergeCached({ base, cached, getId, mapSnapshot, filterCached: termasuk });
  if (milik.size > 0) {
    rows = rows.map((row) => {
      if (PENDING_FLAG in row) return row;
      const pada = READ_AT in row ? (row[READ_AT] as number) : dibaca;
      return denganPerubahanMenunggu(row, milik.get(getId(row) ?? '') ?? [], pada);
    });
  }
  if (drafts.length === 0) return rows;
  const barisDraf = draftsToRows(drafts, (data, draft) => ({ createdBy: userId, ...mapDraftData?.(data, draft) }));
  return [...(barisDraf as unknown as Baris[]), ...rows];
}
