import { usePeriode } from '@/components/daftar/use-periode';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import { DasborPemeliharaan, type OpsiPemeliharaan } from '@/components/laporan/daftar/DasborPemeliharaan';
import { rekapPemeliharaan } from '@/components/laporan/daftar/rekap-pemeliharaan';
import { dimensiRincian, jumlahMaterial, UKURAN_LAPORAN } from '@/components/laporan/daftar/rincian';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';
import { dimensiAda } from '@/shared/dashboard/saring';
import type { Baris } from '@/shared/laporan/baris-daftar';
import type { PemeliharaanJtmr } from '@/shared/schemas/pemeliharaan-jtmr';

import { MODUL, pemeliharaanJtmrApi } from '../data';

type BarisJtmr = Baris<PemeliharaanJtmr>;

/** A draft has its work items, but no count of them. */
const jumlahPekerjaan = ({ itemCount, items }: BarisJtmr) => itemCount ?? items?.length ?? null;

const DASBOR: OpsiPemeliharaan<BarisJtmr> = {
  ukuran: UKURAN_LAPORAN,
  jumlahPekerjaan,
  kunciAda: { pekerjaan: 'ada', material: 'ada' },
  dimensi: [
    ...dimensiRincian('Item'),
    dimensiAda({ pekerjaan: ['Pekerjaan > 0', jumlahPekerjaan], material: ['Material > 0', jumlahMaterial] }),
  ],
};

const REKAP = rekapPemeliharaan<BarisJtmr>({
  nama: 'Pemeliharaan JTMR',
  judul: ({ segmen, zona }) => segmen || zona || '—',
  sampul: ({ fotoSebelumUrls }) => fotoSebelumUrls?.[0],
  namaPekerjaan: ({ item, jenisPkr }) => item ?? jenisPkr,
});

/** The line maintenance reports of a period, as a dashboard and as a list. */
export function PemeliharaanJtmrScreen() {
  const daftar = useDaftarLaporan(MODUL, pemeliharaanJtmrApi, usePeriode('BULAN_INI'));
  return (
    <DaftarLaporan
      judul="Pemeliharaan JTMR"
      daftar={daftar}
      dasbor={<DasborPemeliharaan daftar={daftar} opsi={DASBOR} />}
      rekap={REKAP}
    />
  );
}
