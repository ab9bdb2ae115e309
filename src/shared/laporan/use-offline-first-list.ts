import { useEffect, useMemo, useRef, useState } from 'react';

import { formDraft, type FormDraft } from '@/shared/form/draft';
import type { DraftModuleKey } from '@/shared/form/draft-id';
import { failureText, log } from '@/shared/monitoring/log';
import { followRecordChanges } from '@/shared/mutation-queue/acara';
import { getAllChanges, getShownChanges, type ShownChange } from '@/shared/mutation-queue/queue/rekaman';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { useOnline } from '@/shared/network/net';
import { useLayarFokusAman, usePolling } from '@/shared/network/polling';
import { readCachedList, readCopiesOf, scheduleListCache } from '@/shared/offline/list-cache';
import { CACHED_FLAG, DRAFT_FLAG, PENDING_FLAG, type CachedListRow } from '@/shared/offline/merge-pending';
import { sidikBaris } from '@/shared/util/pembanding';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { gabungDaftar, type AturanDaftar } from './gabung-daftar';
import { isCreate } from './lapisan';

const JEDA_TERPANJANG_MS = 15_000;
const KOSONG: never[] = [];

interface Pilihan<Baris> extends AturanDaftar<Baris> {
  /** The records' type in the outbox and the offline copies. */
  kind: string;
  /** Which one it is, where several lists share a kind. */
  bagian?: string;
  /** The server's rows, once they are there. */
  items: Baris[] | undefined;
  /** When the server was asked for them; see `denganWaktuBaca`. */
  dibaca: number | undefined;
  /** The caller has no answer of the server and gets none for now; see `tanpaJawaban`. */
  tanpaServer?: boolean;
  userId?: string | null;
  /** False shows what other users of this phone have queued too. */
  scopeToCurrentUser?: boolean;
  /** 0 never polls the outbox. */
  pollMs?: number;
  /** How many offline copies are read, where two lists share a kind and each keeps its own beginning. */
  maksSalinan?: number;
  draftModule?: DraftModuleKey;
}

export interface OfflineFirstList<Baris> {
  items: Baris[];
  pendingCount: number;
  draftCount: number;
  cachedCount: number;
  /** Reads the outbox, the drafts and the offline copies again. The server's rows are the caller's. */
  refresh: () => void;
}

/**
 * Rows that are read from the phone, and a function that reads them again and answers whether they have changed. They keep
 * their identity while their fingerprint is the same, and rows that were read under another key aren't shown.
 */
function useBarisLokal<Baris>(kunci: string, baca: () => Promise<Baris[] | null>, sidik: (rows: Baris[]) => string) {
  const [terbaca, setTerbaca] = useState<{ kunci: string; rows: Baris[] }>({ kunci, rows: KOSONG });
  const terakhir = useRef({ bacaan: 0, sidik: '' });
  const bacaLagi = useFungsiStabil(async () => {
    const bacaan = ++terakhir.current.bacaan;
    const rows = await baca();
    if (!rows || bacaan !== terakhir.current.bacaan) return false;
    const sidikBaru = rows.length > 0 ? `${kunci} ${sidik(rows)}` : '';
    if (sidikBaru === terakhir.current.sidik) return false;
    terakhir.current.sidik = sidikBaru;
    setTerbaca({ kunci, rows });
    return true;
  });
  return [terbaca.kunci === kunci ? terbaca.rows : KOSONG, bacaLagi] as const;
}

/** Null when the outbox can't be read. What was read before then stays. */
async function dariAntrean<Baris>(kind: string, baca: () => Promise<Baris[]>): Promise<Baris[] | null> {
  try {
    return await baca();
  } catch (failure) {
    log.warn('[offline-first-list] gagal baca mutation_queue', { kind, err: failureText(failure) });
    return null;
  }
}

const hitung = (rows: readonly object[], tanda: string) => rows.filter((row) => tanda in row).length;

/**
 * The server's rows of a list together with what only the phone has: see `gabungDaftar`. The list is merged again when
 * one of those sources or `filterCached` changes. A change of the other functions alone doesn't merge it again.
 */
export function useOfflineFirstList<Baris extends object>(pilihan: Pilihan<Baris>): OfflineFirstList<Baris> {
  const {
    kind,
    bagian,
    items,
    dibaca = 0,
    tanpaServer = false,
    userId = null,
    draftModule,
    scopeToCurrentUser = true,
    pollMs = 3000,
  } = pilihan;
  // A signal that carries no data counts as offline too: the server's list can't be read through it.
  const terhubung = useOnline();
  const denganSalinan = !terhubung || (tanpaServer && !items);
  const fokus = useLayarFokusAman();
  const pemilik = scopeToCurrentUser ? userId : null;

  const [antrean, bacaAntrean] = useBarisLokal<ShownChange>(
    `${kind} ${pemilik}`,
    () => dariAntrean(kind, () => getAllChanges({ resourceType: kind, userId: pemilik })),
    (rows) => sidikBaris(rows, ['id', 'status', 'updated_at']),
  );
  const [drafts, bacaDraf] = useBarisLokal<FormDraft>(
    `${draftModule} ${userId}`,
    async () => (draftModule && userId ? formDraft.list(draftModule, userId) : []),
    (rows) => sidikBaris(rows, ['id', 'savedAt']),
  );
  const [cached, bacaSalinan] = useBarisLokal<CachedListRow>(
    `${kind} ${userId} ${denganSalinan}`,
    async () => (denganSalinan && userId ? readCachedList(kind, userId, pilihan.maksSalinan) : []),
    (rows) => sidikBaris(rows, ['resource_id', 'pinned_at']),
  );
  const [diubah, bacaDiubah] = useBarisLokal<CachedListRow>(
    `${kind} ${userId}`,
    () =>
      dariAntrean(kind, async () => {
        if (!userId) return [];
        const semua = await getShownChanges({ resourceType: kind, userId });
        const diubah = semua.flatMap((satu) => (isCreate(satu) ? [] : satu.resource_id));
        return readCopiesOf(kind, userId, diubah);
      }),
    (rows) => sidikBaris(rows, ['resource_id', 'pinned_at']),
  );
  const refresh = useFungsiStabil(() => Promise.all([bacaAntrean(), bacaDraf(), bacaSalinan(), bacaDiubah()]));

  useEffect(() => {
    if (!fokus) return;
    void refresh();
    return followRecordChanges(({ resourceType }) => resourceType === kind, refresh);
  }, [kind, userId, pemilik, draftModule, terhubung, denganSalinan, fokus, refresh]);

  usePolling(bacaAntrean, pollMs, {
    enabled: pollMs > 0 && antrean.some(({ status }) => !GIVEN_UP.includes(status)),
    maxIntervalMs: Math.max(pollMs, JEDA_TERPANJANG_MS),
    pauseWhenBlurred: true,
  });

  const getId = useFungsiStabil(pilihan.getId);
  useEffect(() => {
    if (userId && items?.length) scheduleListCache({ kind, part: bagian, userId, rows: items, getId, dibaca });
  }, [kind, bagian, userId, items, getId, dibaca]);

  return useMemo(() => {
    const rows = gabungDaftar({ server: items ?? KOSONG, dibaca, antrean, drafts, cached, diubah, userId }, pilihan);
    return {
      items: rows,
      pendingCount: hitung(rows, PENDING_FLAG),
      draftCount: hitung(rows, DRAFT_FLAG),
      cachedCount: hitung(rows, CACHED_FLAG),
      refresh,
    };
    // `filterCached` is a dependency because offline it is the only thing that changes when another period is chosen.
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- other functions alone must not merge 10,000 rows again
  }, [items, dibaca, antrean, drafts, cached, diubah, userId, refresh, pilihan.filterCached]);
}
