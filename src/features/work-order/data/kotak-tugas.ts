import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { OBSERVER_ROLES, type Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import { denganWaktuBaca, type Terbaca } from '@/shared/laporan/waktu-baca';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { tanpaJawaban, useTanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { kabarkan, type Kabar } from '@/shared/offline/kabar';
import { scheduleListCache } from '@/shared/offline/list-cache';
import { CACHED_FLAG } from '@/shared/offline/merge-pending';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import { kotakTugasApi } from '../api';
import {
  bolehLihatKotakTugasSaya,
  hitungLencanaTugas,
  hitungTerlambatTugas,
  saringTugasSaya,
  urutkanTugas,
} from '../tugas/aturan';
import { menjawab, pekerjaanTugas } from '../tugas/dijawab';
import { tugasDenganSemuaLaporan } from '../tugas/dilaporkan';
import { kunciItemTugas, normalisasiItemTugas, type ItemTugas } from '../tugas/item';
import { jumlahTerpotong, type HasilKotakTugas } from '../tugas/potongan';
import { ruteMulaiDariDaftar } from '../tugas/rute';
import { statusTampilPemantau, type SumberTugas } from '../tugas/status';
import { buangYangPergi } from './buang-salinan';
import { denganYangDiterima } from './dilaporkan';
import { useDiajukan, useDitarik } from './ditarik';
import { bacaPekerjaanDraf } from './draf';
import { pesanGalatWo } from './galat';
import { bacaKotakKosong, catatKotakKosong } from './kotak-kosong';
import { KIND_CACHE_KOTAK_TUGAS, KIND_CACHE_WO, QK_WORK_ORDER } from './kunci';
import { useBelumSampai } from './laporan-di-hp';
import { laporanMenungguUntuk } from './laporan-menunggu';

const SEGAR_MS = MINUTE_MS;
const KOSONG: ItemTugas[] = [];

type Peran = Role | null | undefined;

export interface KotakTugasSaya {
  /** This user has a task box, or watches one. */
  aktif: boolean;
  /** The box holds the open work of the user's units, not the user's own. */
  pemantau: boolean;
  /** In the order in which they are best done. */
  items: ItemTugas[];
  /** How many tasks wait to be started. */
  lencana: number;
  /** The findings among the tasks that wait to be started. */
  idTemuanLencana: ReadonlySet<string>;
  /** How many tasks the server has beyond those it sent. */
  terpotong: number;
  sumberServer: HasilKotakTugas['sumber'] | undefined;
  /** What the box holds is known, from the server or from the phone: then no tasks means that there are none. */
  diketahui: boolean;
  /** When the server gave the answer that shows, in epoch milliseconds. Null for copies of tasks, which may be of several answers. */
  sinkron: number | null;
  isLoading: boolean;
  isError: boolean;
  /** Why the last read has failed, in words for the user. */
  galat: string | null;
  /** Some of the tasks came from their offline copies. */
  dariCache: boolean;
  /** The first answer may still come, and is worth waiting for: the copies know nothing of what has changed since. */
  ditunggu: boolean;
  /** Reads everything again. It ends without a network too, and never rejects. */
  muatUlang: () => Promise<void>;
}

/** Tells the offline copies what the box knows of their records. A work order's row has its own time, and maybe a photo of its finding. */
async function kabarkanKotak(rows: readonly ItemTugas[]): Promise<void> {
  const milik = (dicari: SumberTugas): Kabar[] =>
    rows.flatMap(({ sumber, id, diperbarui }) => (sumber === dicari ? { id, updatedAt: diperbarui } : []));
  const foto = rows.flatMap(({ sumber, id, foto: satu }): Kabar[] => {
    const temuanId = satu && (satu.temuanId ?? (sumber === 'TEMUAN' ? id : null));
    return temuanId ? [{ id: temuanId, berfoto: true }] : [];
  });
  const rujukan = rows.flatMap(({ id, foto: satu }) => (satu?.grup === 'rujukan' ? [{ id, berfoto: true }] : []));
  await kabarkan(KIND_CACHE_WO, [...milik('WO'), ...rujukan]);
  await kabarkan('temuan', [...milik('TEMUAN'), ...foto]);
}

/**
 * Reads the task box, and takes what has left it off the phone. That also drops the copies of the last answer that still
 * wait to be written, so they are asked for again here: the list that shows them does it only when the rows have changed.
 */
export async function bacaKotakTugas(
  userId: string,
  role: Peran,
  pemantau: boolean,
): Promise<Terbaca<HasilKotakTugas>> {
  const jawaban = await denganWaktuBaca(() => kotakTugasApi.daftarSaya(role, { pemantau }));
  const draf = await bacaPekerjaanDraf(userId);
  await buangYangPergi(userId, jawaban, draf);
  // Before anybody sees the rows: they start the downloads of what has become due.
  await kabarkanKotak(jawaban.rows);
  // Last of all: the signal that brought the answer also takes the waiting reports to the server.
  const hasil = { ...jawaban, rows: await denganYangDiterima(jawaban.rows, jawaban.dibaca) };
  // Who has signed out during the read leaves nothing on the phone.
  if (useAuth.getState().user?.id === userId) {
    const { rows, dibaca } = hasil;
    scheduleListCache({ kind: KIND_CACHE_KOTAK_TUGAS, userId, rows, getId: kunciItemTugas, dibaca });
    await catatKotakKosong(userId, saringUntuk(role, pemantau)(rows).length === 0);
    // The box doesn't wait for it, and who has no draft doesn't load it. What can't be loaded now is asked for at the next read.
    if (draf.length > 0) {
      void import('./yang-pergi').then(({ bacaYangPergi }) => bacaYangPergi(userId, draf, rows)).catch(() => {});
    }
  }
  return hasil;
}

/** What a role is shown of the rows, whoever they are addressed to. */
function saringUntuk(role: Peran, pemantau: boolean): (items: readonly ItemTugas[]) => ItemTugas[] {
  if (!pemantau) return (items) => saringTugasSaya(items, role);
  const dipantau = statusTampilPemantau(role);
  return (items) => items.filter(({ statusTampil }) => dipantau.includes(statusTampil));
}

interface Pilihan {
  /** Watches the open work of the user's units, if the role has no task box of its own. */
  pemantau?: boolean;
  enabled?: boolean;
}

/** The task box of the signed-in user, also without a signal. */
export function useKotakTugasSaya({ pemantau: diminta = false, enabled = true }: Pilihan = {}): KotakTugasSaya {
  const user = useAuth((auth) => auth.user);
  const role = user?.role;
  const punyaKotak = bolehLihatKotakTugasSaya(role);
  const pemantau = diminta && !punyaKotak && !!role && OBSERVER_ROLES.includes(role);
  const aktif = enabled && (punyaKotak || pemantau);
  const userId = aktif ? (user?.id ?? '') : '';
  const hariIni = useHariIniWita();

  const kueri = useQuery({
    queryKey: QK_WORK_ORDER.saya(role),
    queryFn: () => bacaKotakTugas(userId, role, pemantau),
    enabled: aktif,
    staleTime: SEGAR_MS,
    ...TANPA_MENUNGGU,
    // The first screen may stay in front while the signal comes and goes.
    refetchOnReconnect: true,
  });
  const { refetch } = kueri;
  // The server may have ended the session hours ago, and the tasks are as old as that.
  useEffect(() => {
    if (!aktif) return;
    return useAuth.subscribe(({ sesiServer }, sebelumnya) => {
      if (sesiServer && !sebelumnya.sesiServer) void refetch({ cancelRefetch: false });
    });
  }, [aktif, refetch]);
  const tanpaServer = useTanpaJawaban(kueri, QK_WORK_ORDER.saya(role));
  const hasil = aktif ? kueri.data : undefined;
  const saring = useMemo(() => saringUntuk(role, pemantau), [role, pemantau]);
  const lolos = useMemo(() => (item: ItemTugas) => saring([item]).length > 0, [saring]);
  const daftar = useOfflineFirstList<ItemTugas>({
    kind: KIND_CACHE_KOTAK_TUGAS,
    items: hasil?.rows,
    dibaca: hasil?.dibaca,
    tanpaServer: aktif && tanpaServer,
    getId: kunciItemTugas,
    userId,
    mapSnapshot: normalisasiItemTugas,
    filterCached: lolos,
    pollMs: 0,
  });

  const ditunggu = aktif && !kueri.data && !tanpaJawaban(kueri);
  const { data: kosongSejak = null } = useQuery({
    queryKey: [...QK_WORK_ORDER.saya(role), 'kosong', userId],
    queryFn: () => bacaKotakKosong(userId),
    enabled: aktif && !kueri.data,
    ...TANPA_MENUNGGU,
  });
  // While an answer may still come, it may bring new tasks. In an offline session none comes.
  const sesiServer = useAuth((auth) => auth.sesiServer);
  const kosongDiHp = aktif && !hasil && !(ditunggu && sesiServer) ? kosongSejak : null;

  const ditarik = useDitarik();
  const diajukan = useDiajukan();
  const belumSampai = useBelumSampai();
  const items = useMemo(() => {
    if (!aktif) return KOSONG;
    const adaLaporan = (item: ItemTugas) => {
      const pekerjaan = pekerjaanTugas(item);
      if (diajukan.some((laporan) => menjawab(laporan, pekerjaan))) return true;
      if (belumSampai.length === 0 || laporanMenungguUntuk(belumSampai, pekerjaan) === 'tidak-ada') return false;
      return ruteMulaiDariDaftar(item, role) !== null;
    };
    const tugas = saring(tugasDenganSemuaLaporan(daftar.items, ditarik)).map((semula) => {
      const item = { ...semula, dilaporkan: adaLaporan(semula) };
      return { ...item, terlambat: hitungTerlambatTugas(item, hariIni), dariCache: CACHED_FLAG in item };
    });
    return urutkanTugas(tugas, hariIni);
  }, [aktif, daftar.items, ditarik, diajukan, belumSampai, saring, role, hariIni]);
  const idTemuanLencana = useMemo(
    () =>
      new Set(
        items.flatMap(({ sumber, statusTampil, id }) =>
          sumber === 'TEMUAN' && statusTampil === 'DITUGASKAN' ? id : [],
        ),
      ),
    [items],
  );

  const dariCache = items.some((item) => item.dariCache);
  return {
    aktif,
    pemantau,
    items,
    lencana: hitungLencanaTugas(items),
    idTemuanLencana,
    terpotong: jumlahTerpotong(hasil?.perSumber),
    sumberServer: hasil?.sumber,
    diketahui: hasil !== undefined || dariCache || kosongDiHp !== null,
    sinkron: hasil ? kueri.dataUpdatedAt : kosongDiHp,
    isLoading: aktif && kueri.isLoading && items.length === 0,
    isError: kueri.isError,
    galat: pesanGalatWo(kueri),
    dariCache,
    ditunggu,
    async muatUlang() {
      daftar.refresh();
      if (aktif) await kueri.refetch({ cancelRefetch: false });
    },
  };
}
