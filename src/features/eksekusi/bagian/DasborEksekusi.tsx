import { useMemo } from 'react';

import { Sebaran, tabDimensi, type Kolom } from '@/components/dasbor/Sebaran';
import { DasborLaporan } from '@/components/laporan/daftar/DasborLaporan';
import type { Daftar } from '@/components/laporan/daftar/use-daftar-laporan';
import {
  KOLOM_LAP,
  KOLOM_SLS,
  useDasborLaporan,
  type OpsiDasbor,
} from '@/components/laporan/daftar/use-dasbor-laporan';
import { dimensiAda } from '@/shared/dashboard/saring';
import { ulpBesar } from '@/shared/laporan/baris-daftar';
import { fmtAngka } from '@/shared/util/angka';

import { jenisEksekusi, jumlahPohon, pohonDipangkas, pohonDitebang, type BarisEksekusi } from '../daftar';
import type { VarianEksekusi } from '../varian';

const DASBOR_ROW: OpsiDasbor<BarisEksekusi> = {
  ulp: ulpBesar,
  ukuran: { nilai: jumlahPohon, satuan: 'pohon', perHari: 'Pohon/hari' },
  dimensi: [
    {
      key: 'eksekusi',
      label: 'Eksekusi',
      nilai: jenisEksekusi,
      teks: (jenis) => (jenis === 'PANGKAS' ? 'Pangkas' : 'Tebang'),
    },
    dimensiAda({ pohon: ['Pohon > 0', jumlahPohon] }),
  ],
};

const DASBOR_P0: OpsiDasbor<BarisEksekusi> = {
  ...DASBOR_ROW,
  subUlp: (row) => row.subUlp,
  dimensi: [{ key: 'jenisPohon', label: 'Jenis Pohon', nilai: (row) => row.jenisPohon }, ...DASBOR_ROW.dimensi],
};

const TAB_JENIS = tabDimensi<BarisEksekusi>('jenisPohon', 'Jenis');

const KOLOM: Kolom<BarisEksekusi>[] = [
  { judul: 'Pohon', nilai: jumlahPohon },
  KOLOM_LAP,
  { judul: 'Pgks', nilai: pohonDipangkas },
  { judul: 'Tbg', nilai: pohonDitebang },
  KOLOM_SLS,
];

/** The trees that were pruned and felled. P0 also tells them apart by sub-ULP and by kind of tree. */
export function DasborEksekusi({ varian, daftar }: { varian: VarianEksekusi; daftar: Daftar<BarisEksekusi> }) {
  const p0 = varian.denganSubUlp;
  const d = useDasborLaporan(daftar, p0 ? DASBOR_P0 : DASBOR_ROW);
  const tab = useMemo(() => (p0 ? [...d.tabUnit, TAB_JENIS] : d.tabUnit), [p0, d.tabUnit]);
  const kpi = [
    { label: 'Pohon', nilai: fmtAngka(d.total(jumlahPohon)), ...d.saklar('ada', 'pohon') },
    { label: 'Pangkas', nilai: fmtAngka(d.total(pohonDipangkas)), ...d.saklar('eksekusi', 'PANGKAS') },
    { label: 'Tebang', nilai: fmtAngka(d.total(pohonDitebang)), ...d.saklar('eksekusi', 'TEBANG') },
  ];
  return (
    <DasborLaporan d={d} kpi={kpi}>
      <Sebaran d={d} kolom={KOLOM} tab={tab} />
    </DasborLaporan>
  );
}
