import { dimensiSubUlp } from '@/shared/dashboard/saring';
import type { DimensiSaring } from '@/shared/dashboard/saring';
import type { KelompokStatus } from '@/shared/dashboard/status-laporan';
import { ingat } from '@/shared/util/ingat';

import type { AsetGardu } from '../rekaman';
import { WARNA_KELAS } from '../warna';
import { positif } from './beban';

/**
 * The register holds free text here. "Tidak Aktif" contains "aktif", so the denials are looked for first. Thousands of
 * substations share a few texts, so each text is looked at once.
 */
export const isAktifStatus = ingat((statusOperasi: string | null | undefined): boolean => {
  const status = (statusOperasi ?? '').trim().toLowerCase();
  return !/^(tidak|non|off)|padam|mati/.test(status) && /operasi|aktif|^normal$/.test(status);
});

export const ulpGardu = ({ ulp }: AsetGardu) => (ulp ?? '').toUpperCase();
export const subUlpGardu = ({ subUlp }: AsetGardu) => subUlp;

// What a substation adds to the dashboard's sums.
export const satuGardu = () => 1;
export const kvaGardu = ({ kapasitas }: AsetGardu) => (positif(kapasitas) ? kapasitas : 0);
export const garduAktif = ({ statusOperasi }: AsetGardu) => Number(isAktifStatus(statusOperasi));
export const adaKapasitas = ({ kapasitas }: AsetGardu) => Number(positif(kapasitas));
export const adaPenyulang = ({ penyulang }: AsetGardu) => Number(!!penyulang);

const labelPenyulang = ({ penyulang }: AsetGardu) => (penyulang ?? '').toUpperCase();
export const labelKapasitas = ({ kapasitas }: AsetGardu) => (positif(kapasitas) ? `${kapasitas} kVA` : '');

export const KELOMPOK_AKTIF: KelompokStatus<AsetGardu> = {
  key: 'AKTIF',
  label: 'Aktif',
  warna: WARNA_KELAS.normal,
  cocok: ({ statusOperasi }) => isAktifStatus(statusOperasi),
};

export const KELOMPOK_OPERASI_GARDU: readonly KelompokStatus<AsetGardu>[] = [
  KELOMPOK_AKTIF,
  { key: 'TIDAK_AKTIF', label: 'Tidak Aktif', warna: WARNA_KELAS.terburuk, cocok: (gardu) => !garduAktif(gardu) },
];

export const DIMENSI_DASBOR_GARDU: readonly DimensiSaring<AsetGardu>[] = [
  { key: 'ulp', label: 'ULP', nilai: ulpGardu },
  dimensiSubUlp(ulpGardu, subUlpGardu),
  { key: 'penyulang', label: 'Penyulang', nilai: labelPenyulang },
  { key: 'kapasitas', label: 'Kapasitas', nilai: labelKapasitas },
  { key: 'kva', label: 'Data', cocok: ({ kapasitas }) => positif(kapasitas), teks: () => 'Ada data kVA' },
  { key: 'adaPenyulang', label: 'Data', cocok: ({ penyulang }) => !!penyulang, teks: () => 'Ada penyulang' },
];
