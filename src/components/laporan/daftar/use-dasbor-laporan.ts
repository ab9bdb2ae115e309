import { useMemo } from 'react';

import { tabWilayah, type Kolom, type TabSebaran } from '@/components/dasbor/Sebaran';
import { useDasbor, type Dasbor } from '@/components/dasbor/use-dasbor';
import { useAuth } from '@/shared/auth/store';
import type { BacaTeks } from '@/shared/dashboard/kelompok';
import { dimensiSubUlp, dimensiWaktu, type DimensiSaring } from '@/shared/dashboard/saring';
import { kartuAksiLaporan, KELOMPOK_STATUS_LAPORAN } from '@/shared/dashboard/status-laporan';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { laporanSelesai, satuLaporan, tanggalLaporan, type BarisLaporan } from '@/shared/laporan/baris-daftar';
import { persen } from '@/shared/util/angka';

import type { Daftar } from './use-daftar-laporan';

/** What a module measures its work in. */
export interface UkuranKerja<T> {
  nilai: (row: T) => number;
  /** The time chart's unit word: "pohon". */
  satuan: string;
  /** The label of the daily average: "Pohon/hari". */
  perHari: string;
  /** For the time chart, where not whole numbers. */
  format?: (nilai: number) => string;
}

/** What differs between the dashboards of the report modules. Make it a constant. */
export interface OpsiDasbor<T> {
  /** Where not the ULP as it is stored. */
  ulp?: BacaTeks<T>;
  /** Adds the sub-ULPs to the filter, the unit table and the heat map. */
  subUlp?: BacaTeks<T>;
  /** The module's own. They stand between "zona" and "waktu". */
  dimensi: readonly DimensiSaring<T>[];
  ukuran: UkuranKerja<T>;
}

export interface DasborModul<T> extends Dasbor<T> {
  daftar: Daftar<T>;
  ukuran: UkuranKerja<T>;
  /** Names the heat map's rows. */
  barisGrafik: BacaTeks<T> | undefined;
  /** The tabs of the unit table: the units that this user has several of, then "Penyulang" and "Zona". */
  tabUnit: readonly (string | TabSebaran<T>)[];
}

/** The two columns that every unit table has: the number of reports, and the approved share of them. */
export const KOLOM_LAP: Kolom<BarisLaporan> = { judul: 'Lap', nilai: satuLaporan };
export const KOLOM_SLS: Kolom<BarisLaporan> = {
  judul: 'Sls',
  nilai: laporanSelesai,
  teks: (selesai, laporan) => persen(selesai, laporan) ?? '—',
};

function susunDasbor<T extends BarisLaporan>(opsi: OpsiDasbor<T>, { tingkatUp3 }: { tingkatUp3: boolean }) {
  const { ulp = (row: T) => row.ulp, subUlp, ukuran } = opsi;
  const barisGrafik = tingkatUp3 ? ulp : subUlp;
  const dimensi: DimensiSaring<T>[] = [
    { key: 'ulp', label: 'ULP', nilai: ulp },
    ...(subUlp ? [dimensiSubUlp(ulp, subUlp)] : []),
    { key: 'penyulang', label: 'Penyulang', nilai: (row) => row.penyulang },
    { key: 'zona', label: 'Zona', nilai: (row) => row.zona },
    ...opsi.dimensi,
    dimensiWaktu(tanggalLaporan, barisGrafik),
  ];
  const wilayah = subUlp ? [tabWilayah({ tingkatUp3, ulp, subUlp })] : tingkatUp3 ? ['ulp'] : [];
  return { dimensi, ukuran, barisGrafik, tabUnit: [...wilayah, 'penyulang', 'zona'] };
}

/** The filter of a report dashboard, with the user's action cards and the five statuses. */
export function useDasborLaporan<T extends BarisLaporan>(daftar: Daftar<T>, opsi: OpsiDasbor<T>): DasborModul<T> {
  const { id, role } = useAuth(({ user }) => user) ?? {};
  const tingkatUp3 = useUlpScope().isUp3Level;
  const kartu = useMemo(() => kartuAksiLaporan(role, id, daftar.modul), [role, id, daftar.modul]);
  const susunan = useMemo(() => susunDasbor(opsi, { tingkatUp3 }), [opsi, tingkatUp3]);
  const dasbor = useDasbor<T>(daftar.rows, susunan.dimensi, { kartu, kelompok: KELOMPOK_STATUS_LAPORAN });
  return useMemo(() => ({ ...dasbor, ...susunan, daftar }), [dasbor, susunan, daftar]);
}
