import { useEffect, useMemo, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { onFotoUploaded } from '@/shared/foto-queue/acara';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { getPendingFotoForLaporan, type PendingFoto } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { ALL_ROWS, getMutations } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED, type MutationQueueRow, type MutationStatus } from '@/shared/mutation-queue/row';
import { sidikMutasi } from '@/shared/mutation-queue/sidik';
import { usePolledValue } from '@/shared/network/polled-value';
import { SECOND_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';
import { sidikBaris } from '@/shared/util/pembanding';

// For records whose screens lay the queued changes over the server's answer themselves.

export const JEDA_MS = 3 * SECOND_MS;
const JEDA_TERPANJANG_MS = 15 * SECOND_MS;

/** A change of a record that the outbox holds. */
export interface MutasiAntre {
  type: string;
  resourceId: string;
  payload: unknown;
  snapshot: unknown;
  /** Of the fields that its author has changed, the values that he saw before. */
  seen?: unknown;
  status: MutationStatus;
  /** Epoch milliseconds. */
  clientActionAt: number;
  /** When the server has accepted it, by the phone's clock. */
  diterimaPada: number | null;
  lastError: string | null;
}

const urai = (teks: string | null): unknown => (teks ? (parseJson(teks) ?? null) : null);

export const mutasiDariBaris = (row: MutationQueueRow): MutasiAntre => ({
  type: row.type,
  resourceId: row.resource_id,
  payload: urai(row.payload),
  snapshot: urai(row.optimistic_snapshot),
  seen: urai(row.seen),
  status: row.status,
  clientActionAt: row.client_action_at,
  diterimaPada: row.status === ACCEPTED ? row.updated_at : null,
  lastError: row.last_error,
});

interface Bacaan {
  sidik: string;
  mutasi: readonly MutasiAntre[];
}

const BELUM: Bacaan = { sidik: '', mutasi: [] };

async function baca(filter: { userId: string; resourceType: string; resourceId?: string }, lama: Bacaan) {
  try {
    const rows = await getMutations({ ...filter, limit: ALL_ROWS });
    const sidik = sidikMutasi(rows);
    if (sidik === lama.sidik) return lama;
    const mutasi = rows.map(mutasiDariBaris);
    // A new try alone changes the rows, but nothing that a screen shows.
    return { sidik, mutasi: JSON.stringify(mutasi) === JSON.stringify(lama.mutasi) ? lama.mutasi : mutasi };
  } catch (failure) {
    log.warn(`[${filter.resourceType}] baca antrean gagal`, { err: failureText(failure) });
    return lama;
  }
}

/** A number that changes whenever this phone has done something to a record of that type, or has delivered a photo of one. */
export function useVersiRekaman(resourceType: string): number {
  const [versi, setVersi] = useState(0);
  useEffect(() => {
    const naik = () => setVersi((lama) => lama + 1);
    const berhenti = [
      onRecordChanged((berubah) => berubah.resourceType === resourceType && naik()),
      onFotoUploaded(({ laporanType }) => laporanType === resourceType && naik()),
    ];
    return () => berhenti.forEach((satu) => satu());
  }, [resourceType]);
  return versi;
}

/** The signed-in user's changes in the outbox: of one record, or of all without an id. With null it reads nothing. */
export function useAntreanRekaman(resourceType: string, id?: string | null): readonly MutasiAntre[] {
  const userId = useAuth((state) => state.user?.id);
  return usePolledValue(
    {
      key: userId && id !== null ? `${userId} ${id ?? ''}` : '',
      initial: BELUM,
      read: (lama) => baca({ userId: userId!, resourceType, resourceId: id ?? undefined }, lama),
      equal: Object.is,
    },
    JEDA_MS,
    { maxIntervalMs: JEDA_TERPANJANG_MS, pauseWhenBlurred: true, resetKey: useVersiRekaman(resourceType) },
  ).mutasi;
}

const sidikFoto = (foto: readonly PendingFoto[]) => sidikBaris(foto, ['group', 'localPath', 'sampai']);
const TANPA_FOTO: readonly PendingFoto[] = [];

/** A record's photo that its screen shows from the phone. */
export type FotoDariHp = Pick<PendingFoto, 'localPath' | 'sampai'>;

/** The same as a tile of the record's screen. */
export const ubinDariHp = ({ localPath, sampai }: FotoDariHp, label: string) => ({
  url: localPath,
  label: sampai ? label : `${label} · belum terunggah`,
  antre: !sampai,
});

/** The photos of a record's copy that only the phone can show. Those that have arrived may be in the copy already. */
export function yangTakTercantum(foto: readonly PendingFoto[], salinan: unknown): readonly PendingFoto[] {
  if (!foto.some(({ sampai }) => sampai)) return foto;
  const isi = JSON.stringify(salinan ?? null);
  return foto.filter(
    ({ sampai, hash, localPath }) => !sampai || ![hash, localPath].some((satu) => satu && isi.includes(satu)),
  );
}

interface FotoDitampilkan<Pilah> {
  /** Must be a constant. */
  pilah: (foto: readonly PendingFoto[]) => Pilah;
  /** The record as the server or the phone's copy has it, if any. */
  rekaman: unknown;
  /** The server has just given it, with all photos that have arrived. */
  dariServer: boolean;
}

/** The photos of a record that the server doesn't have yet, or that have arrived since the phone's copy was read. */
export function useFotoAntreRekaman<Pilah>(
  laporanType: LaporanType,
  id: string,
  { pilah, rekaman, dariServer }: FotoDitampilkan<Pilah>,
): Pilah {
  const foto = usePolledValue(
    {
      key: id,
      initial: TANPA_FOTO,
      read: (lama) =>
        getPendingFotoForLaporan(laporanType, id, { includeRetained: !dariServer }).catch((failure: unknown) => {
          log.warn(`[${laporanType}] baca antrean foto gagal`, { id, err: failureText(failure) });
          return lama;
        }),
      equal: (a, b) => sidikFoto(a) === sidikFoto(b),
    },
    JEDA_MS,
    {
      maxIntervalMs: JEDA_TERPANJANG_MS,
      pauseWhenBlurred: true,
      resetKey: `${useVersiRekaman(laporanType)} ${dariServer}`,
    },
  );
  return useMemo(() => pilah(yangTakTercantum(foto, rekaman)), [foto, pilah, rekaman]);
}
