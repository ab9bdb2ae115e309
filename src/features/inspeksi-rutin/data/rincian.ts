import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { galatKueri } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { rincianPenyulangApi } from '../api';
import { segmenPenyulang } from '../aturan/rincian';
import { segmenMasterWilayah, type SegmenSemesta } from '../aturan/segmen';
import { QK_INSPEKSI } from './kunci';

/** What the server knows of a feeder's patrols in a period. It is asked only with a connection. */
export function useRincianPenyulang(penyulang: string | null, { from, to }: PeriodRange) {
  const terhubung = useTerhubung();
  const nama = penyulang ?? '';
  const permintaan = { penyulang: nama, dari: from, sampai: to };
  const opsi = { enabled: nama !== '' && terhubung, staleTime: MINUTE_MS };
  const rincian = useQuery({
    ...opsi,
    queryKey: QK_INSPEKSI.rincian(nama, from, to),
    queryFn: () => rincianPenyulangApi.rincian(permintaan),
  });
  const riwayat = useQuery({
    ...opsi,
    queryKey: QK_INSPEKSI.riwayatPenyulang(nama, from, to),
    queryFn: () => rincianPenyulangApi.riwayat(permintaan),
  });

  const { sibuk, mulai } = useSatuPerSatu(async () => {
    if (opsi.enabled) await Promise.all([rincian.refetch(), riwayat.refetch()]);
  });
  return {
    rincian: rincian.data,
    riwayat: riwayat.data,
    memuat: rincian.isLoading || riwayat.isLoading,
    gagal: rincian.isError,
    // A history that was never read must not pass for an empty one.
    riwayatGagal: galatKueri(riwayat) !== null || riwayat.data === undefined,
    // Without a network the queries pause, and the pull ends only when it is back.
    segar: { berjalan: sibuk && (rincian.isFetching || riwayat.isFetching), mulai },
  };
}

/** The segments of a feeder that the phone knows, drawn or not. */
export function useSegmenPenyulang(penyulang: string | null): SegmenSemesta[] {
  const { katalog } = useKatalogJtm();
  const master = isiDaftar(useMasterPenyulang().data?.penyulang);
  const user = useAuth((state) => state.user);
  return useMemo(() => {
    const akun = { role: user?.role, up3: user?.up3, ulp: user?.ulp };
    return penyulang ? segmenPenyulang(penyulang, katalog, segmenMasterWilayah(master, akun)) : [];
  }, [penyulang, katalog, master, user]);
}
