import { useEffect } from 'react';
import { create } from 'zustand';

import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';
import { buatGerbangJeda } from '@/shared/util/pembanding';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import { inspeksiRutinApi } from '../api';
import type { JawabanServer } from '../aturan/patroli';
import { daftarSesiAktif } from '../aturan/sesi';
import { gabungDariServer, ikutiHari, lanjutkanDariServer } from '../kirim/gabung';
import type { DetailSesiServer } from '../rekaman-server';
import { tanyaServer } from './antrean';
import { useSesiInspeksi } from './sesi';

const JEDA_COBA_MS = 3 * SECOND_MS;
const JEDA_PERIKSA_MS = 10 * MINUTE_MS;

/** Loads an officer's sessions, and tries again for as long as the database can't be read. Returns what ends it. */
function muatSampaiBisa(userId: string): () => void {
  let dihentikan = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  async function coba(): Promise<void> {
    try {
      await useSesiInspeksi.getState().muat(userId);
    } catch {
      if (!dihentikan) timer = setTimeout(() => void coba(), JEDA_COBA_MS);
    }
  }
  void coba();
  return () => {
    dihentikan = true;
    clearTimeout(timer);
  };
}

/** Loads the signed-in officer's sessions for whoever reads them. */
export function useMuatSesi(aktif = true): void {
  const userId = useAuth((state) => state.user?.id);
  useEffect(() => (aktif && userId ? muatSampaiBisa(userId) : undefined), [aktif, userId]);
}

/** When each user's running sessions were last asked for, in this run of the app. */
const gerbang = new Map<string, ReturnType<typeof buatGerbangJeda>>();

/** Whether the server is being asked, by whichever instance of the hook. */
const usePemeriksa = create(() => ({ bertanya: false }));

/** A session that is gone from the server gives null, and changes nothing on the phone. */
export async function tanyaSesi(id: string): Promise<JawabanServer<DetailSesiServer> | null> {
  try {
    return await tanyaServer(() => inspeksiRutinApi.detail(id));
  } catch (failure) {
    if (normalizeError(failure).status === 404) return null;
    throw failure;
  }
}

/**
 * Asks the server which sessions run. One that runs only here may have been ended on the officer's other phone, and makes room for
 * one that this phone doesn't have.
 */
async function periksaServer(userId: string): Promise<void> {
  const jeda = gerbang.get(userId) ?? buatGerbangJeda(JEDA_PERIKSA_MS);
  if (!jeda.boleh(Date.now())) return;
  jeda.tandai(Date.now());
  gerbang.set(userId, jeda);
  usePemeriksa.setState({ bertanya: true });
  try {
    const { isi, sebelum } = await tanyaServer(() => inspeksiRutinApi.aktifPerTier());
    const diServer = [isi[1], isi[2]].map((detail) => detail?.inspeksi.id);
    for (const { id } of daftarSesiAktif(useSesiInspeksi.getState().aktifTier)) {
      const jawaban = diServer.includes(id) ? null : await tanyaSesi(id);
      if (jawaban) await gabungDariServer(jawaban);
    }
    for (const detail of [isi[1], isi[2]]) if (detail) await lanjutkanDariServer(userId, { isi: detail, sebelum });
  } catch (failure) {
    // The next reason to ask may do so at once.
    gerbang.delete(userId);
    log.warn('[inspeksi-rutin] cek sesi aktif server gagal', { err: failureText(failure) });
  } finally {
    usePemeriksa.setState({ bertanya: false });
  }
}

const sesuaikan = () =>
  ikutiHari().catch((failure: unknown) =>
    log.warn('[inspeksi-rutin] sesi lama gagal ditutup', { err: failureText(failure) }),
  );

/** Lets this phone hold the right running sessions. `melanjutkan` is true while the server is being asked. */
export function usePulihkanSesiInspeksi(aktif = true): { melanjutkan: boolean } {
  useMuatSesi(aktif);
  const melanjutkan = usePemeriksa(({ bertanya }) => bertanya);
  const userId = useAuth((state) => state.user?.id ?? null);
  const sesiServer = useAuth((state) => state.sesiServer);
  const terhubung = useTerhubung();
  const siap = useSesiInspeksi((state) => state.siap && state.userId === userId);
  const tier1 = useSesiInspeksi((state) => state.aktifTier[1] !== null);
  const tier2 = useSesiInspeksi((state) => state.aktifTier[2] !== null);
  // The app may stay open for days. Without this, a new patrol's results would go into one whose days are over.
  const hariIni = useHariIniWita();

  useEffect(() => {
    if (!aktif || !siap || !userId) return;
    void sesuaikan();
    if (sesiServer && terhubung) void periksaServer(userId);
  }, [aktif, siap, userId, tier1, tier2, sesiServer, terhubung, hariIni]);

  return { melanjutkan };
}
