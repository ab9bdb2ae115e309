import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useRef, useState } from 'react';
import { create } from 'zustand';

import { useAsetJtmSegmen } from '@/features/aset-jtm/data/segmen';
import { kunciSegmenDariLine } from '@/features/aset-jtm/format';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { useAuth } from '@/shared/auth/store';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { countFotosOfType } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { arePatrolsOnTheirWay } from '@/shared/mutation-queue/queue/patroli';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { DAY_MS, SECOND_MS } from '@/shared/util/durasi';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { whenIdle } from '@/shared/util/when-idle';

import { inspeksiRutinApi } from '../api';
import { JENIS_FOTO } from '../kirim/foto';
import { ringkasTiang, type TiangRingkas } from '../rekaman-tiang';
import { QK_INSPEKSI } from './kunci';
import { tiangCache } from './tiang';

const COBA_LAGI_MS = 15 * SECOND_MS;

/** Whether patrols or their photos are on their way. They go before a large download. */
export async function adaKirimanInspeksi(userId: string): Promise<boolean> {
  try {
    if (await arePatrolsOnTheirWay(userId)) return true;
    return (await countFotosOfType(JENIS_FOTO, userId)) > 0;
  } catch {
    return false;
  }
}

export interface TiangSegmen {
  /** Null while they are unknown. */
  tiang: readonly TiangRingkas[] | null;
  /** They are the phone's copy, which was stored at `disimpan` (epoch milliseconds). */
  dariCache: boolean;
  disimpan: number | null;
  memuat: boolean;
}

/** The poles of a line: the phone's copy at once, then the server's. */
export function useTiangSegmen(line: JtmLine | null): TiangSegmen {
  const client = useQueryClient();
  const userId = useAuth((state) => state.user?.id ?? '');
  const lineId = line?.id ?? '';
  const server = useAsetJtmSegmen(lineId, line && kunciSegmenDariLine(line));
  const salinan = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: QK_INSPEKSI.tiang(userId, lineId),
    queryFn: () => tiangCache.baca(userId, lineId),
    enabled: userId !== '' && lineId !== '',
    staleTime: Infinity,
  });

  const terbaru = server.data?.tiang;
  useEffect(() => {
    if (!terbaru || !userId || !lineId) return;
    void tiangCache
      .simpan(userId, lineId, terbaru)
      .then(() => client.invalidateQueries({ queryKey: QK_INSPEKSI.tiang(userId, lineId) }));
  }, [terbaru, userId, lineId, client]);

  const tiang = useMemo(() => terbaru && ringkasTiang(terbaru), [terbaru]);
  if (tiang) return { tiang, dariCache: false, disimpan: null, memuat: false };
  const { data } = salinan;
  if (!data) return { tiang: null, dariCache: false, disimpan: null, memuat: server.isLoading || salinan.isLoading };
  return { tiang: data.tiang, dariCache: true, disimpan: data.disimpan, memuat: false };
}

interface Unduhan {
  berjalan?: Promise<void>;
  galat: string | null;
}

/** The downloads of whole ULPs, by user and ULP: two screens that want the same one share it. */
const useUnduhan = create<Readonly<Record<string, Unduhan>>>()(() => ({}));

function unduhTiang(userId: string, ulp: string): Promise<void> {
  const kunci = `${userId}|${ulp}`;
  const catat = (unduhan: Unduhan) => useUnduhan.setState({ [kunci]: unduhan });
  async function unduh(): Promise<void> {
    try {
      await tiangCache.simpanSemua(userId, ulp, await inspeksiRutinApi.unduhTiangUlp(ulp));
      catat({ galat: null });
    } catch (failure) {
      log.warn('[inspeksi-rutin] unduh tiang ULP gagal', { err: failureText(failure) });
      catat({ galat: 'Gagal mengunduh daftar tiang — coba lagi saat sinyal lebih baik.' });
    }
  }
  const ada = useUnduhan.getState()[kunci]?.berjalan;
  if (ada) return ada;
  const berjalan = unduh();
  catat({ berjalan, galat: null });
  return berjalan;
}

/** Whether a ULP's poles were downloaded within a day, by a clock that may have been set back. */
const masihBaru = (waktu: number) => Math.abs(Date.now() - waktu) < DAY_MS;

/** Whether a ULP's poles are on this phone, and the means to fetch them. `otomatis` fetches them when they are a day old. */
export function useDataPatroliOffline(namaUlp: string | null | undefined, { otomatis = false } = {}) {
  const client = useQueryClient();
  const userId = useAuth((state) => state.user?.id ?? '');
  const terhubung = useTerhubung();
  const ulp = kunciWilayah(namaUlp, 'ULP');
  // Of a unit that the user has left since, the server gives none, and a patrol from there goes on with those that are here.
  const olehSendiri = useUlpScope().matchesRecord(ulp, null, null) && otomatis;
  const queryKey = [...QK_INSPEKSI.unduhan, userId, ulp];
  const { data, isLoading } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey,
    queryFn: async () => ({ penuh: await tiangCache.penuh(userId), tersimpan: await tiangCache.jumlah(userId) }),
    enabled: userId !== '',
    staleTime: Infinity,
  });
  const unduhan = useUnduhan((semua) => semua[`${userId}|${ulp}`]);

  const diminta = useRef(false);
  const [permintaan, setPermintaan] = useState(0);
  useEffect(() => {
    if (!userId || !terhubung || !(olehSendiri || diminta.current)) return;
    let berlaku = true;
    let timer: ReturnType<typeof setTimeout> | undefined;

    async function putuskan(): Promise<void> {
      const penuh = await tiangCache.penuh(userId).catch(() => null);
      if (!berlaku || (!diminta.current && penuh?.ulp === ulp && masihBaru(penuh.waktu))) return;
      const menunggu = !diminta.current && (await adaKirimanInspeksi(userId));
      if (!berlaku) return;
      if (menunggu) {
        timer = setTimeout(() => setPermintaan((nomor) => nomor + 1), COBA_LAGI_MS);
        return;
      }
      diminta.current = false;
      await unduhTiang(userId, ulp);
      // Both the figures and the poles of each line are read from what was stored now.
      await client.invalidateQueries({ queryKey: QK_INSPEKSI.unduhan });
      await client.invalidateQueries({ queryKey: QK_INSPEKSI.semuaTiang });
    }
    whenIdle(() => berlaku && void putuskan());
    return () => {
      berlaku = false;
      clearTimeout(timer);
    };
  }, [userId, terhubung, ulp, olehSendiri, permintaan, client]);

  return {
    /** Nobody knows yet what is on this phone. */
    membaca: isLoading,
    /** The last download, when it was of this ULP. */
    penuh: data?.penuh?.ulp === ulp ? data.penuh : null,
    /** How many lines have their poles on this phone. */
    tersimpan: data?.tersimpan ?? 0,
    menyiapkan: unduhan?.berjalan !== undefined,
    galat: unduhan?.galat ?? null,
    /** Fetches the poles now, or as soon as there is a connection. */
    unduh() {
      diminta.current = true;
      setPermintaan((nomor) => nomor + 1);
    },
  };
}
