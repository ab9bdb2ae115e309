import { useMemo } from 'react';

import type { BarisSebaran } from '@/components/dasbor/BarisTabel';
import type { ItemAngka } from '@/components/dasbor/DeretStatistik';
import { pilihanTab, Sebaran, tabDenganBaris, type Kolom } from '@/components/dasbor/Sebaran';
import { TabelSebaran } from '@/components/dasbor/TabelSebaran';
import type { Dasbor } from '@/components/dasbor/use-dasbor';
import { totalNilai, type BacaAngka } from '@/shared/dashboard/kelompok';
import { KELOMPOK_SELESAI } from '@/shared/dashboard/status-laporan';
import { laporanSelesai } from '@/shared/laporan/baris-daftar';
import { fmtAngka, persen } from '@/shared/util/angka';

import { DasborLaporan } from './DasborLaporan';
import { jumlahMaterial, LABEL_RINCIAN, sebaranBarisItem, type BarisBerincian, type KunciRincian } from './rincian';
import type { Daftar } from './use-daftar-laporan';
import { KOLOM_LAP, KOLOM_SLS, useDasborLaporan, type OpsiDasbor } from './use-dasbor-laporan';

/** Its dimensions are those of `dimensiRincian`, and the ones that `kunciAda` names. Make it a constant. */
export interface OpsiPemeliharaan<T> extends OpsiDasbor<T> {
  jumlahPekerjaan: BacaAngka<T>;
  /** The dimensions that have the values "pekerjaan" and "material". In one they are alternatives, in two both must hold. */
  kunciAda: { pekerjaan: string; material: string };
}

/** The dashboard of the reports that list work items and materials. */
export function DasborPemeliharaan<T extends BarisBerincian>({
  daftar,
  opsi,
}: {
  daftar: Daftar<T>;
  opsi: OpsiPemeliharaan<T>;
}) {
  const { jumlahPekerjaan, kunciAda } = opsi;
  const d = useDasborLaporan(daftar, opsi);
  const kolom = useMemo<Kolom<T>[]>(
    () => [KOLOM_LAP, { judul: 'Pkj', nilai: jumlahPekerjaan }, { judul: 'Mat', nilai: jumlahMaterial }, KOLOM_SLS],
    [jumlahPekerjaan],
  );

  function angkaAda(label: string, fakta: keyof typeof kunciAda, jumlah: BacaAngka<T>): ItemAngka {
    const total = totalNilai(d.tersaring, jumlah);
    return total === null
      ? { label, nilai: '—' }
      : { label, nilai: fmtAngka(total), ...d.saklar(kunciAda[fakta], fakta) };
  }
  const kpi = [
    angkaAda('Pekerjaan', 'pekerjaan', jumlahPekerjaan),
    angkaAda('Material', 'material', jumlahMaterial),
    {
      label: 'Selesai',
      nilai: persen(d.total(laporanSelesai), d.tersaring.length) ?? '0%',
      ...d.saklarKartu(KELOMPOK_SELESAI),
    },
  ];
  return (
    <DasborLaporan d={d} kpi={kpi}>
      <Sebaran d={d} kolom={kolom} tab={d.tabUnit} />
      <TabelRincian d={d} judul="PEKERJAAN" tab={TAB_PEKERJAAN} />
      <TabelRincian d={d} judul="MATERIAL" tab={TAB_MATERIAL} />
    </DasborLaporan>
  );
}

type Tab = readonly (readonly [key: KunciRincian, label: string])[];

const TAB_PEKERJAAN: Tab = [
  ['pkjKategori', 'Kategori'],
  ['pkjJenis', 'Jenis'],
  ['pkjItem', 'Item'],
];
const TAB_MATERIAL: Tab = [['material', 'Material']];
const KOLOM_RINCIAN = ['Kali', 'Lap', 'Sls'];

function selRincian({ nilai: [laporan = 0, kali = 0, selesai = 0] }: BarisSebaran): string[] {
  return [fmtAngka(kali), fmtAngka(laporan), persen(selesai, laporan) ?? '—'];
}

function TabelRincian<T extends BarisBerincian>({ d, judul, tab }: { d: Dasbor<T>; judul: string; tab: Tab }) {
  const dimensi = useMemo(
    () =>
      tab.map(([key, label]) =>
        tabDenganBaris({ ...pilihanTab(d, key), label }, () => sebaranBarisItem(d.kecuali(key), LABEL_RINCIAN[key])),
      ),
    [d, tab],
  );
  return <TabelSebaran judul={judul} dimensi={dimensi} kolom={KOLOM_RINCIAN} sel={selRincian} />;
}
