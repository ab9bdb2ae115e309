import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';

import { periksaDaftar } from '@/shared/api/daftar-jawaban';
import { pesanGalatDaftar } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { terdaftar } from '@/shared/laporan/baris-daftar';
import { failureText, log } from '@/shared/monitoring/log';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { inspeksiRutinApi, type PeriodeSesi } from '../api';
import { ANTREAN_KOSONG, belumDiketahui } from '../aturan/patroli';
import { dalamPeriode, gabungRiwayatSesi, sesiTerbaruDulu } from '../aturan/riwayat';
import { lepasYangTerhapus } from '../kirim/gabung';
import type { Tier } from '../rekaman';
import type { RingkasanSesi } from '../rekaman-server';
import { tanyaServer } from './antrean';
import { QK_INSPEKSI } from './kunci';
import { useMuatSesi } from './pulihkan';
import { tampilkanYangTetapAda, useSesiInspeksi } from './sesi';
import { bagikanJawaban, useAntrean, useJawabanSegar } from './use-antrean';

/** The officer's own sessions, or those of their area. */
export type LingkupSesi = 'saya' | 'wilayah';

/** The server's rows of a period, and of the kept list those of all other days: one look at last month must not cost them. */
function denganHariLain(
  rows: readonly RingkasanSesi[],
  tersimpan: readonly RingkasanSesi[] | null,
  periode: PeriodeSesi,
): RingkasanSesi[] {
  const ditanya = new Set(rows.map(({ id }) => id));
  const hariLain = (tersimpan ?? []).filter((sesi) => !ditanya.has(sesi.id) && !dalamPeriode(sesi, periode));
  return [...rows, ...hariLain].sort(sesiTerbaruDulu);
}

async function tanyaDaftar(userId: string, lingkup: LingkupSesi, periode: PeriodeSesi) {
  const { dihapus } = useSesiInspeksi.getState();
  const rows = await (lingkup === 'wilayah'
    ? inspeksiRutinApi.daftarWilayah(periode)
    : inspeksiRutinApi.daftarSaya(periode));
  const utuh = periksaDaftar(rows);
  // The next start shows this list at once, but not to somebody else.
  if (utuh && useAuth.getState().user?.id === userId) {
    await tampilkanYangTetapAda(userId, dihapus, rows);
    const { simpanDaftarServer, simpanDaftarWilayah, daftarServer, daftarWilayah } = useSesiInspeksi.getState();
    if (lingkup === 'wilayah') await simpanDaftarWilayah(denganHariLain(rows, daftarWilayah, periode));
    else {
      await simpanDaftarServer(denganHariLain(rows, daftarServer, periode));
      await lepasYangTerhapus(userId, rows, periode).catch((failure: unknown) =>
        log.warn('[inspeksi-rutin] sesi yang terhapus masih di HP', { err: failureText(failure) }),
      );
    }
  }
  return rows;
}

/** The list that the phone has kept. Its user may have been given another unit since, and the server then names other patrols. */
function useDaftarTersimpan(userId: string, lingkup: LingkupSesi): readonly RingkasanSesi[] | null {
  const tersimpan = useSesiInspeksi((state) => (lingkup === 'wilayah' ? state.daftarWilayah : state.daftarServer));
  const scope = useUlpScope();
  return useMemo(() => {
    if (lingkup === 'saya' || !tersimpan?.length) return tersimpan;
    const seunit = tersimpan.filter((sesi) => terdaftar(sesi, { userId, scope }));
    return seunit.length > 0 ? seunit : null;
  }, [tersimpan, lingkup, userId, scope]);
}

/** The history of patrols: the server's list, and the sessions that only this phone has. */
export function useRiwayatSesi({ dari, sampai }: PeriodeSesi = {}, lingkup: LingkupSesi = 'saya', tier?: Tier) {
  useMuatSesi();
  const userId = useAuth((state) => state.user?.id ?? '');
  const terhubung = useTerhubung();
  const milikSaya = useSesiInspeksi((state) => state.siap && state.userId === userId);
  const tersimpan = useDaftarTersimpan(userId, lingkup);
  const riwayat = useSesiInspeksi((state) => state.riwayat);
  const dihapus = useSesiInspeksi((state) => state.dihapus);

  const kueri = useQuery({
    queryKey: [...QK_INSPEKSI.daftar, userId, lingkup, dari ?? '', sampai ?? ''],
    queryFn: () => tanyaServer(() => tanyaDaftar(userId, lingkup, { dari, sampai })),
    enabled: userId !== '' && terhubung,
    staleTime: MINUTE_MS,
    refetchOnWindowFocus: false,
    structuralSharing: bagikanJawaban,
  });
  const { data, isLoading, isFetching, refetch } = kueri;

  const cadangan = milikSaya ? tersimpan : null;
  const lokal = milikSaya ? riwayat : null;
  const segar = useJawabanSegar(kueri) && data !== undefined;
  const antrean = useAntrean(userId !== '')?.antrean;
  const tahu = useMemo(() => {
    const sebelum = segar ? data.sebelum : null;
    const kini = antrean ?? sebelum ?? ANTREAN_KOSONG;
    return belumDiketahui(sebelum ?? kini, kini);
  }, [data, segar, antrean]);
  const rows = useMemo(() => {
    const server = data?.isi ?? cadangan ?? [];
    return gabungRiwayatSesi({ server, tahu, segar, lokal: lokal ?? [], dihapus, dari, sampai, tier });
  }, [data, tahu, segar, cadangan, lokal, dihapus, dari, sampai, tier]);
  return {
    rows,
    isLoading: isLoading && !cadangan && !lokal?.length,
    isFetching,
    /** Why the last read failed, in words. */
    galat: pesanGalatDaftar(kueri),
    /** The rows are those of the last list that this phone has kept. */
    dariCache: data === undefined && cadangan !== null,
    /**
     * The phone has no row of this period from the server: nobody has ever looked at it here. The rows are only what this phone itself
     * has recorded.
     */
    belumDimuat: data === undefined && !cadangan?.some((sesi) => dalamPeriode(sesi, { dari, sampai })),
    refetch,
  };
}
