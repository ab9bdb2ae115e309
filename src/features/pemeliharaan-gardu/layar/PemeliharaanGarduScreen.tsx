import { usePeriode } from '@/components/daftar/use-periode';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import { DasborPemeliharaan } from '@/components/laporan/daftar/DasborPemeliharaan';
import { rekapPemeliharaan } from '@/components/laporan/daftar/rekap-pemeliharaan';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';

import { alamatSnapshot, DASBOR, fotoSampul, judulBaris } from '../daftar';
import { MODUL, pemeliharaanGarduApi } from '../data';

const REKAP = rekapPemeliharaan({
  nama: 'Pemeliharaan Gardu',
  judul: judulBaris,
  sampul: fotoSampul,
  tanpaPekerjaan: alamatSnapshot,
  filter: { dimensions: ['up3', 'ulp'] },
});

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
