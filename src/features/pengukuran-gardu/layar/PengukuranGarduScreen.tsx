import Scale from 'lucide-react-native/icons/scale';
import Sparkles from 'lucide-react-native/icons/sparkles';

import { TeksBaris } from '@/components/daftar/Baris';
import { usePeriode } from '@/components/daftar/use-periode';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import type { Rekap } from '@/components/laporan/daftar/rekap';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';

import { DasborPengukuran } from '../bagian/DasborPengukuran';
import { fotoPengukuran, kodeKelasBeban, ukuranLaporan, type BarisPengukuran } from '../daftar';

const LEBAR_FOTO = { baris: 42, kartu: 180 };

const REKAP: Rekap<BarisPengukuran> = {
  isi(row) {
    const { kodeLabel, ringkasan } = ukuranLaporan(row);
    return { judul: kodeLabel, teks: ringkasan, rincian: <TeksBaris baris={2}>{ringkasan}</TeksBaris> };
  },
  foto: { alamat: (row, untuk) => fotoPengukuran(row, LEBAR_FOTO[untuk]), Icon: Scale },
  filter: {
    dimensions: ['up3', 'ulp', 'waktu', 'kategoriBeban'],
    bidang: (row) => ({
      status: row.status,
      up3: row.up3,
      ulp: row.ulp,
      waktu: row.waktu,
      kategoriBeban: kodeKelasBeban(row),
    }),
    cari: {
      placeholder: 'Cari kode gardu, alamat, atau petugas',
      teks: ({ kodeGardu, garduSnapshot, idLaporan, createdByName }) => [
        kodeGardu,
        garduSnapshot?.kodeGardu,
        garduSnapshot?.alamat,
        idLaporan,
        createdByName,
      ],
    },
  },
  kosong: { Icon: Sparkles, teks: 'Belum ada laporan Pengukuran Gardu pada periode yang dipilih' },
};

/** The load measurements of a period, as a dashboard and as a list. */
export function PengukuranGarduScreen() {
  const daftar = useDaftarLaporan('pengukuran_gardu', pengukuranGarduApi, usePeriode('BULAN_INI'));
  return (
    <DaftarLaporan
      judul="Pengukuran Gardu"
      daftar={daftar}
      dasbor={<DasborPengukuran daftar={daftar} />}
      rekap={REKAP}
    />
  );
}
