import Sparkles from 'lucide-react-native/icons/sparkles';

import { usePeriode } from '@/components/daftar/use-periode';
import { BarisPekerjaan } from '@/components/laporan/daftar/BarisPekerjaan';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import { DasborPemeliharaan } from '@/components/laporan/daftar/DasborPemeliharaan';
import type { Rekap } from '@/components/laporan/daftar/rekap';
import { daftarPekerjaan, ringkasPekerjaan } from '@/components/laporan/daftar/rincian';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';
import { teksEksekutor } from '@/shared/dashboard/status-laporan';
import { fotoKecil } from '@/shared/foto/foto-kecil';

import { alamatSnapshot, DASBOR, fotoSampul, judulBaris, type BarisPemeliharaan } from '../daftar';
import { MODUL, pemeliharaanGarduApi } from '../data';

const LEBAR_FOTO = { baris: 42, kartu: 180 };

const REKAP: Rekap<BarisPemeliharaan> = {
  isi(row) {
    const pekerjaan = daftarPekerjaan(row);
    return {
      judul: judulBaris(row),
      teks: ringkasPekerjaan(pekerjaan) || alamatSnapshot(row),
      rincian: pekerjaan.length > 1 ? <BarisPekerjaan pekerjaan={pekerjaan} /> : undefined,
      catatan: teksEksekutor(row.eksekutor),
    };
  },
  foto: { alamat: (row, untuk) => fotoKecil(fotoSampul(row), LEBAR_FOTO[untuk]) },
  filter: { dimensions: ['up3', 'ulp'] },
  kosong: { Icon: Sparkles, teks: 'Belum ada laporan Pemeliharaan Gardu pada periode yang dipilih' },
};

/** The substation maintenance reports of a period, as a dashboard and as a list. */
export function PemeliharaanGarduScreen() {
  const daftar = useDaftarLaporan(MODUL, pemeliharaanGarduApi, usePeriode('BULAN_INI'));
  return (
    <DaftarLaporan
      judul="Pemeliharaan Gardu"
      daftar={daftar}
      dasbor={<DasborPemeliharaan daftar={daftar} opsi={DASBOR} />}
      rekap={REKAP}
    />
  );
}
