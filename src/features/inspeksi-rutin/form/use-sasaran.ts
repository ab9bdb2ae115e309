import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { getPendingFotoForLaporan, getSemuaFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { GIVEN_UP, UNSETTLED } from '@/shared/mutation-queue/row';
import { isTerhubung, onNetworkBack, TANPA_MENUNGGU } from '@/shared/network/net';
import { followQueues } from '@/shared/sync/queue-changes';
import { SECOND_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { todayWita } from '@/shared/util/wita';

import { inspeksiRutinApi } from '../api';
import { patroliKini, type JawabanServer } from '../aturan/patroli';
import { cariSesi } from '../aturan/sesi';
import { bacaAntrean, tanyaServer } from '../data/antrean';
import { useSusulanDraft } from '../data/draf-susulan';
import { QK_INSPEKSI } from '../data/kunci';
import { useSesiInspeksi } from '../data/sesi';
import { useSesiAktif } from '../data/sesi-aktif';
import { JENIS_FOTO } from '../kirim/foto';
import { hasilDitolak } from '../kirim/ulangi-hasil';
import type { DetailSesiServer } from '../rekaman-server';
import {
  sasaranBaru,
  sasaranKoreksi,
  sasaranSusulan,
  sasaranTambahan,
  type AntreanHasil,
  type HalamanHasil,
  type ParamHasil,
  type Sasaran,
} from './sasaran';

/** How long a form waits for the server when the phone has a copy to begin from. */
const TUNGGU_SERVER_MS = 8 * SECOND_MS;

/** Null while it is being found out. */
export type Bukaan = Sasaran | HalamanHasil | null;

/** Keeps the first target: a session that ends under the open form must not take the input away. */
export function useTetap(bukaan: Bukaan): Bukaan {
  const [tetap, setTetap] = useState<Sasaran | null>(null);
  if (tetap) return tetap;
  if (bukaan && bukaan.jenis !== 'halaman') setTetap(bukaan);
  return bukaan;
}

export function useSasaranBaru({ tier }: ParamHasil): Bukaan {
  const { siap, aktif, melanjutkan } = useSesiAktif(tier);
  return siap && (aktif || !melanjutkan) ? sasaranBaru(aktif, tier) : null;
}

export function useSasaranSusulan({ hasil }: ParamHasil): Bukaan {
  const userId = useAuth((state) => state.user?.id ?? '');
  const muat = useSusulanDraft((state) => state.muat);
  const siap = useSusulanDraft((state) => state.siap && state.userId === userId);
  const draft = useSusulanDraft((state) => state.draft);
  const [gagal, setGagal] = useState(false);
  useEffect(() => {
    muat(userId).catch(() => setGagal(true));
  }, [muat, userId]);
  return siap || gagal ? sasaranSusulan(draft, hasil) : null;
}

async function bacaAntreanHasil(userId: string, hasilId: string): Promise<AntreanHasil> {
  const baris = await getPatrolRows(userId, [hasilId]);
  const ditolak = hasilDitolak(baris) !== null;
  const koreksiDitolak = baris.some(
    ({ type, status }) => type === 'inspeksi_rutin.hasil_koreksi' && GIVEN_UP.includes(status),
  );
  const semua = await getSemuaFotoAntrean(JENIS_FOTO, hasilId);
  // No screen shows what came with a refused change, but the next correction sends it once more.
  const foto =
    ditolak || koreksiDitolak
      ? semua.filter(({ dibuang, status }) => !dibuang && status !== 'success')
      : await getPendingFotoForLaporan(JENIS_FOTO, hasilId).catch(() => []);
  const hashFoto = Object.fromEntries(semua.flatMap(({ localPath, hash }) => (hash ? [[localPath, hash]] : [])));
  return { menunggu: baris.some(({ status }) => UNSETTLED.includes(status)), ditolak, koreksiDitolak, foto, hashFoto };
}

async function bacaServer(sesiId: string, adaSalinan: boolean): Promise<JawabanServer<DetailSesiServer> | null> {
  const batas = adaSalinan ? { timeoutMs: TUNGGU_SERVER_MS } : undefined;
  try {
    return await tanyaServer(() => inspeksiRutinApi.detail(sesiId, batas));
  } catch (failure) {
    log.warn('[inspeksi-rutin] sesi tidak terbaca untuk form', { id: sesiId, err: failureText(failure) });
    return null;
  }
}

/** What a correction or an addition begins with, from the server or from this phone. */
export async function muatSasaran(client: QueryClient, param: ParamHasil): Promise<Sasaran | HalamanHasil> {
  const userId = requireUserId();
  const online = isTerhubung();
  await useSesiInspeksi.getState().muat(userId);
  const terakhir = () => client.getQueryData<JawabanServer<DetailSesiServer>>(QK_INSPEKSI.detail(param.sesi)) ?? null;
  const adaSalinan = cariSesi(useSesiInspeksi.getState(), param.sesi) !== null || terakhir() !== null;
  // Before the server is asked: what it accepts in between is then either in its answer or still noted here.
  const antreanHasil = await bacaAntreanHasil(userId, param.hasil);
  const tanya = param.sesi !== '' && online && !antreanHasil.menunggu;
  const jawaban = tanya ? await bacaServer(param.sesi, adaSalinan) : null;
  const segar = jawaban !== null;
  const antrean = await bacaAntrean(userId);
  const lokal = cariSesi(useSesiInspeksi.getState(), param.sesi);
  const terbaca = {
    sesi: patroliKini({ jawaban: jawaban ?? terakhir(), segar, lokal, antrean }),
    segar,
    lokal,
    online,
    hariIni: todayWita(),
    user: useAuth.getState().user,
  };
  return param.jenis === 'koreksi'
    ? sasaranKoreksi(terbaca, { ...param, antrean: antreanHasil })
    : sasaranTambahan(terbaca);
}

/**
 * Of a session that the address names. It is read anew at each opening. While a page says why there is no form, it is read
 * again when the signal is back, and when what the form waits for may have been sent.
 */
export function useSasaranSesi(param: ParamHasil): Bukaan {
  const client = useQueryClient();
  const { data = null, refetch } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['inspeksi-rutin', 'sasaran-form', param],
    queryFn: () => muatSasaran(client, param),
    staleTime: Infinity,
    gcTime: 0,
    throwOnError: true,
  });
  const halaman = data?.jenis === 'halaman' ? data : null;
  const bacaLagi = useFungsiStabil(() => {
    if (halaman) void refetch();
  });
  useEffect(() => onNetworkBack(bacaLagi), [bacaLagi]);
  const menunggu = halaman?.menunggu === true;
  useEffect(() => (menunggu ? followQueues(bacaLagi) : undefined), [menunggu, bacaLagi]);
  return data;
}
