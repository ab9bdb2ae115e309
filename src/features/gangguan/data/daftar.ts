import { useCallback, useMemo } from 'react';

import type { KeadaanDaftar } from '@/components/daftar/KabarSalinan';
import type { Segar } from '@/components/daftar/segar';
import { useDaftarServer } from '@/components/daftar/use-daftar-server';
import { useAuth } from '@/shared/auth/store';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { UNSETTLED } from '@/shared/mutation-queue/row';

import { gangguanApi } from '../api';
import { terapkanAntrean } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import { dalamPeriode } from '../aturan/ringkas';
import { QK_GANGGUAN } from '../kunci';
import { bacaBarisServer, type BarisGangguan, type KategoriGangguan } from '../rekaman';
import { useAntreanGangguan } from './antrean';
import { useKategoriGangguan } from './kategori';

/** The outages of a period, as this phone knows them. */
export interface DaftarGangguan extends KeadaanDaftar {
  /** The active ones, the latest first. */
  rows: readonly BarisGangguan[];
  dibatalkan: number;
  /** The server has said that the user may not record outages. */
  catatDitutup: boolean;
  /** The server is asked for the first time, and there is nothing to show yet. */
  memuat: boolean;
  /** How many changes wait for the server. */
  antre: number;
  segar: Segar;
}

const TANPA_KATEGORI: readonly KategoriGangguan[] = [];

export function useDaftarGangguan({ from: dari = '', to: sampai = '' }: PeriodRange): DaftarGangguan {
  const user = useAuth((state) => state.user);
  const semuaKategori = useKategoriGangguan().kategori;
  const mutasi = useAntreanGangguan();
  // Only queued changes name their category by its id. Otherwise the categories' arrival would draw all anew.
  const kategori = mutasi.length > 0 ? semuaKategori : TANPA_KATEGORI;

  const termasuk = useCallback(
    (baris: BarisGangguan) => dalamPeriode(baris, { from: dari, to: sampai }),
    [dari, sampai],
  );
  const { items, jawaban, memuat, keadaan, segar } = useDaftarServer({
    kind: RESOURCE_GANGGUAN,
    queryKey: [...QK_GANGGUAN, 'daftar', dari, sampai],
    ambil: () => gangguanApi.daftar({ dari, sampai }),
    termasuk,
    bacaSalinan: bacaBarisServer,
  });
  const { rows, dibatalkan } = useMemo(() => {
    // A change may have moved an outage out of the period.
    const semua = terapkanAntrean(items, mutasi, kategori, { ...user, dibaca: jawaban?.dibaca }).filter(termasuk);
    const aktif = semua.filter(({ status }) => status === 'AKTIF');
    return { rows: aktif, dibatalkan: semua.length - aktif.length };
  }, [items, mutasi, kategori, user, jawaban, termasuk]);

  return {
    ...keadaan,
    rows,
    dibatalkan,
    catatDitutup: jawaban?.bolehCatat === false,
    memuat: memuat && rows.length === 0,
    antre: mutasi.filter(({ status }) => UNSETTLED.includes(status)).length,
    segar,
  };
}
