import Sparkles from 'lucide-react-native/icons/sparkles';

import { teksEksekutor } from '@/shared/dashboard/status-laporan';
import { alamatBerversi } from '@/shared/foto/alamat';
import { fotoKecil } from '@/shared/foto/foto-kecil';

import { BarisPekerjaan } from './BarisPekerjaan';
import type { Rekap } from './rekap';
import { daftarPekerjaan, ringkasPekerjaan, type BarisBerincian, type NamaPekerjaan } from './rincian';

const LEBAR_FOTO = { baris: 42, kartu: 180 };

interface OpsiRekap<T> extends Pick<Rekap<T>, 'filter'> {
  /** The module's name, for the empty list. */
  nama: string;
  judul: (row: T) => string;
  /** The stored address of the photo that stands for a report. */
  sampul: (row: T) => string | null | undefined;
  namaPekerjaan?: NamaPekerjaan;
  /** The line of a report without work items. */
  tanpaPekerjaan?: (row: T) => string;
}

/** The recap of the reports that list work items. */
export function rekapPemeliharaan<T extends BarisBerincian & { eksekutor?: string | null }>(
  opsi: OpsiRekap<T>,
): Rekap<T> {
  const { nama, judul, sampul, namaPekerjaan, tanpaPekerjaan = () => '—', filter } = opsi;
  return {
    isi(row) {
      const pekerjaan = daftarPekerjaan(row, namaPekerjaan);
      return {
        judul: judul(row),
        teks: ringkasPekerjaan(pekerjaan) || tanpaPekerjaan(row),
        rincian: pekerjaan.length > 1 ? <BarisPekerjaan pekerjaan={pekerjaan} /> : undefined,
        catatan: teksEksekutor(row.eksekutor),
      };
    },
    foto: {
      alamat(row, untuk) {
        const tersimpan = sampul(row);
        return tersimpan ? fotoKecil(alamatBerversi(tersimpan), LEBAR_FOTO[untuk]) : null;
      },
    },
    filter,
    kosong: { Icon: Sparkles, teks: `Belum ada laporan ${nama} pada periode yang dipilih` },
  };
}
