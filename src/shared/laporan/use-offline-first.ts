import { replaceEqualDeep } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { appState } from '@/platform/app-state';
import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { useFotoUploadedListener } from '@/shared/foto-queue/hooks';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { useOnline } from '@/shared/network/net';
import { usePolling } from '@/shared/network/polling';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { bacaRekaman, BELUM_TERBACA, idRekaman, type HasilBaca } from './baca-rekaman';

const JEDA_AWAL_MS = 2000;
const JEDA_TERPANJANG_MS = 30_000;

interface Pilihan<Rekaman> {
  /** The record's type in the outbox and the offline copies. */
  kind: string;
  resourceId: string | null | undefined;
  /** The newest one is used; another function alone starts no read. */
  httpFetch: () => Promise<Rekaman>;
  /** Another value starts a new read. */
  forceRefresh?: unknown;
  /** See `bacaRekaman`. */
  barisUtuh?: boolean;
}

export interface OfflineFirst<Rekaman> extends HasilBaca<Rekaman> {
  /** A read runs that has no result yet. What an earlier read of this record has found stays in `data`. */
  isLoading: boolean;
  /** Reads again. Resolves when that read has ended or a newer one has replaced it, and never rejects. */
  refresh: () => Promise<void>;
  /**
   * The same for a read that nobody has asked for. It gives way to one that runs, and while the screen shows the server's record, a
   * lost answer changes nothing there.
   */
  tengok: () => Promise<void>;
}

interface Keadaan<Rekaman> {
  kunci: string;
  hasil: HasilBaca<Rekaman>;
  isLoading: boolean;
}

/**
 * A phone that is full has no copy of what its screen shows. Without a signal the record stays there all the same, and with it
 * a dialog that is being filled in. One that only the phone had is gone when it is gone from there.
 */
function tetapTampil<Rekaman>(lama: HasilBaca<Rekaman>, baru: HasilBaca<Rekaman>): HasilBaca<Rekaman> {
  const hilang = baru.data === undefined && lama.data !== undefined;
  if (!hilang || lama.belumDiServer || isServersVerdict(baru.error, 403, 404)) return baru;
  const { data, dibaca } = lama;
  return { ...baru, data, dibaca, source: 'stale-http', error: null, httpError: baru.error };
}

/**
 * One record for a screen, as `bacaRekaman` finds it. It is read again when the app returns to the front, when the network
 * or the server's session comes or goes, whenever a change of it is queued, accepted or refused, and when one of its photos
 * has arrived, which the queue then no longer shows. `data` keeps its identity while the record is the same.
 */
export function useOfflineFirst<Rekaman>(pilihan: Pilihan<Rekaman>): OfflineFirst<Rekaman> {
  const { kind, resourceId, httpFetch, forceRefresh, barisUtuh } = pilihan;
  const online = useOnline();
  const sesiServer = useAuth((auth) => auth.sesiServer);
  const kunci = `${kind}:${resourceId}`;
  const awal: Keadaan<Rekaman> = { kunci, hasil: BELUM_TERBACA, isLoading: !!resourceId };
  const [terbaca, setTerbaca] = useState(awal);
  // What was read of another record must not show under this id, where an approval would go to the wrong one.
  const milikIni = (keadaan: Keadaan<Rekaman>) => (keadaan.kunci === kunci ? keadaan : awal);
  const { hasil, isLoading } = milikIni(terbaca);
  const berjalan = useRef<AbortController>(null);

  const baca = useFungsiStabil(async (diam: boolean) => {
    berjalan.current?.abort();
    if (!resourceId || !berjalan.current) return;
    const kendali = (berjalan.current = new AbortController());
    const { signal } = kendali;
    if (!diam) {
      setTerbaca((lama) => ({
        kunci,
        hasil: { ...milikIni(lama).hasil, error: null, httpError: null },
        isLoading: true,
      }));
    }
    await bacaRekaman({ kind, resourceId, httpFetch, online, signal, barisUtuh }, (baru) => {
      const dariServer = baru.source === 'http' || isServersVerdict(baru.httpError ?? baru.error, 403, 404);
      if (diam && !dariServer) return;
      setTerbaca((lama) => {
        const hasil = tetapTampil(milikIni(lama).hasil, baru);
        const data = replaceEqualDeep(lama.hasil.data, hasil.data);
        return { kunci, hasil: { ...hasil, data }, isLoading: false };
      });
    });
    kendali.abort();
  });
  const refresh = useFungsiStabil(() => baca(false));
  const tengok = useFungsiStabil(async () => {
    const adaYangBerjalan = berjalan.current?.signal.aborted === false;
    if (!adaYangBerjalan) await baca(hasil.source === 'http');
  });

  useFotoUploadedListener(resourceId && idRekaman(kind, resourceId), () => void refresh());

  useEffect(() => {
    // Null means that the screen has closed: an action that ends after that starts no read.
    berjalan.current = new AbortController();
    void refresh();
    const berhenti = [
      onRecordChanged((berubah) => {
        if (berubah.resourceType === kind && berubah.resourceId === idRekaman(kind, resourceId ?? '')) void refresh();
      }),
      appState.subscribe((keadaan) => keadaan === 'active' && void refresh()),
    ];
    return () => {
      berhenti.forEach((satu) => satu());
      berjalan.current?.abort();
      berjalan.current = null;
    };
  }, [kind, resourceId, online, sesiServer, forceRefresh, refresh]);

  usePolling(() => refresh().then(() => false), JEDA_AWAL_MS, {
    enabled: hasil.source === 'pending' && online,
    maxIntervalMs: JEDA_TERPANJANG_MS,
  });

  return { ...hasil, isLoading, refresh, tengok };
}
