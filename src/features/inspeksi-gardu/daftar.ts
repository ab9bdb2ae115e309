import { LABEL_TINGKAT } from '@/features/inspeksi-rutin/aturan/ukur';
import { dimensiWaktu } from '@/shared/dashboard/saring';
import type { DimensiSaring } from '@/shared/dashboard/saring';

import type { BarisAntrean } from './aturan/antrean';
import { diLokasi, komponenBertemuan } from './aturan/laporan';
import type { BuktiHadir, LaporanInspeksiGardu } from './rekaman';

type Baris = LaporanInspeksiGardu;

export const tanggalLaporan = ({ tanggalInspeksi }: Baris) => tanggalInspeksi;
export const ulpLaporan = ({ ulp }: Baris) => ulp;

export const LABEL_STATUS = { BAIK: 'Baik', TEMUAN: 'Temuan', DIBATALKAN: 'Dibatalkan' } as const;
export type StatusBaris = keyof typeof LABEL_STATUS;

export const statusBaris = ({ status, kondisi }: Baris): StatusBaris => (status === 'DIBATALKAN' ? status : kondisi);
export const labelKondisi = (baris: Baris): string => LABEL_STATUS[statusBaris(baris)];

const LABEL_BUKTI: Readonly<Record<BuktiHadir, string>> = {
  DI_LOKASI: 'Di lokasi',
  JAUH: 'Jauh dari gardu',
  TANPA_GPS: 'Tanpa GPS',
  TANGGAL_MUNDUR: 'Tanggal mundur',
  WEB: 'Dari web',
};
export const labelBukti = ({ buktiHadir }: Baris): string => (buktiHadir ? LABEL_BUKTI[buktiHadir] : 'Belum dihitung');

export const labelTingkat = ({ tingkatTerburuk }: Baris): string | null =>
  tingkatTerburuk && LABEL_TINGKAT[tingkatTerburuk];

/** The server has found that it wasn't recorded at the substation on its day. */
export const susulan = ({ buktiHadir }: Baris): boolean => buktiHadir !== null && !diLokasi(buktiHadir);

/** Each figure counts active inspections only, while the list shows the cancelled ones too. */
export const aktif = ({ status }: Baris): boolean => status === 'AKTIF';

const DIMENSI: readonly DimensiSaring<Baris>[] = [
  { key: 'ulp', label: 'ULP', nilai: ulpLaporan },
  { key: 'penyulang', label: 'Penyulang', nilai: ({ penyulang }) => penyulang },
  { key: 'petugas', label: 'Petugas', nilai: ({ petugas }) => petugas },
  { key: 'kondisi', label: 'Kondisi', nilai: labelKondisi },
  { key: 'bukti', label: 'Bukti hadir', nilai: labelBukti },
  { key: 'susulan', label: 'Bukti hadir', cocok: susulan, teks: () => 'Susulan' },
  { key: 'temuan', label: 'Temuan', cocok: ({ jumlahTemuan }) => jumlahTemuan > 0, teks: () => 'Ada' },
  {
    key: 'komponen',
    label: 'Komponen temuan',
    cocok: ({ komponen }, nilai) => komponenBertemuan(komponen).includes(nilai),
  },
  { key: 'tingkat', label: 'Tingkat', nilai: labelTingkat },
];

/** What the list can be narrowed by. At UP3 level, the time chart has a row for each ULP. */
export const DIMENSI_INSPEKSI: Readonly<Record<'up3' | 'ulp', readonly DimensiSaring<BarisAntrean>[]>> = {
  up3: [...DIMENSI, dimensiWaktu(tanggalLaporan, ulpLaporan, 'Tanggal')],
  ulp: [...DIMENSI, dimensiWaktu(tanggalLaporan, undefined, 'Tanggal')],
};
