import { useMemo } from 'react';

import { pilihanTab, Sebaran, tabDenganBaris, type Kolom, type TabSebaran } from '@/components/dasbor/Sebaran';
import { DasborLaporan } from '@/components/laporan/daftar/DasborLaporan';
import { LABEL_RINCIAN } from '@/components/laporan/daftar/rincian';
import type { Daftar } from '@/components/laporan/daftar/use-daftar-laporan';
import {
  KOLOM_LAP,
  KOLOM_SLS,
  useDasborLaporan,
  type OpsiDasbor,
} from '@/components/laporan/daftar/use-dasbor-laporan';
import { kelompokkan } from '@/shared/dashboard/kelompok';
import { KELOMPOK_PENDING, KELOMPOK_SELESAI } from '@/shared/dashboard/status-laporan';
import { laporanSelesai, satuLaporan, subUlpLaporan } from '@/shared/laporan/baris-daftar';
import { fmtAngka } from '@/shared/util/angka';

import type { BarisSeimbang } from '../daftar';

const DASBOR: OpsiDasbor<BarisSeimbang> = {
  subUlp: subUlpLaporan,
  ukuran: { nilai: satuLaporan, satuan: 'laporan', perHari: 'Lap/hari' },
  dimensi: [{ key: 'material', label: 'Material', cocok: (row, label) => LABEL_RINCIAN.material(row).includes(label) }],
};

const laporanPending = (row: BarisSeimbang) => Number(KELOMPOK_PENDING.cocok(row));

const KOLOM: Kolom<BarisSeimbang>[] = [KOLOM_LAP, { judul: 'Pend', nilai: laporanPending }, KOLOM_SLS];

/** Each material row counts with its report, so a report that lists one material twice counts twice. */
const TAB_MATERIAL: TabSebaran<BarisSeimbang> = (d, nilai) => {
  const rows = d.kecuali('material');
  if (!rows.some((row) => LABEL_RINCIAN.material(row).length > 0)) return null;
  return tabDenganBaris({ ...pilihanTab(d, 'material'), label: 'Material' }, () => {
    const pemakaian = rows.flatMap((row) => LABEL_RINCIAN.material(row).map((label) => ({ row, label })));
    const kolom = nilai.map((baca) => (satu: { row: BarisSeimbang }) => baca(satu.row));
    return kelompokkan(pemakaian, ({ label }) => label, kolom);
  });
};

/** How many balancings were made, and how many of them are approved or still wait. */
export function DasborSeimbang({ daftar }: { daftar: Daftar<BarisSeimbang> }) {
  const d = useDasborLaporan(daftar, DASBOR);
  const tab = useMemo(() => [...d.tabUnit, TAB_MATERIAL], [d.tabUnit]);
  const kpi = [
    { label: 'Selesai', nilai: fmtAngka(d.total(laporanSelesai)), ...d.saklarKartu(KELOMPOK_SELESAI) },
    { label: 'Pending', nilai: fmtAngka(d.total(laporanPending)), ...d.saklarKartu(KELOMPOK_PENDING) },
  ];
  return (
    <DasborLaporan d={d} kpi={kpi}>
      {d.tersaring.length > 0 && <Sebaran d={d} kolom={KOLOM} tab={tab} />}
    </DasborLaporan>
  );
}
