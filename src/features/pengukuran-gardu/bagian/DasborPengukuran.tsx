import { useMemo } from 'react';

import { Sebaran, type Kolom } from '@/components/dasbor/Sebaran';
import { DasborLaporan } from '@/components/laporan/daftar/DasborLaporan';
import type { Daftar } from '@/components/laporan/daftar/use-daftar-laporan';
import {
  KOLOM_LAP,
  KOLOM_SLS,
  useDasborLaporan,
  type DasborModul,
  type OpsiDasbor,
} from '@/components/laporan/daftar/use-dasbor-laporan';
import { KategoriBarCard } from '@/features/gardu/bagian/KategoriChart';
import { satuLaporan, subUlpLaporan } from '@/shared/laporan/baris-daftar';
import { fmtAngka, persen } from '@/shared/util/angka';
import { toProperCase } from '@/shared/util/teks';

import {
  computeLoadBuckets,
  diukurMalam,
  diukurSiang,
  kelasBeban,
  KOSONG,
  labelKelasBeban,
  waktuUkur,
  type BarisPengukuran,
} from '../daftar';

const DASBOR: OpsiDasbor<BarisPengukuran> = {
  subUlp: subUlpLaporan,
  ukuran: { nilai: satuLaporan, satuan: 'laporan', perHari: 'Lap/hari' },
  dimensi: [
    { key: 'waktuUkur', label: 'Waktu ukur', nilai: waktuUkur, teks: toProperCase },
    { key: 'beban', label: 'Beban', nilai: kelasBeban, teks: labelKelasBeban },
  ],
};

const KOLOM: Kolom<BarisPengukuran>[] = [
  KOLOM_LAP,
  { judul: 'Siang', nilai: diukurSiang },
  { judul: 'Malam', nilai: diukurMalam },
  KOLOM_SLS,
];

/** The measurements by day and by night, and how heavily they found their substations loaded. */
export function DasborPengukuran({ daftar }: { daftar: Daftar<BarisPengukuran> }) {
  const d = useDasborLaporan(daftar, DASBOR);
  const jumlah = { Siang: d.total(diukurSiang), Malam: d.total(diukurMalam) };
  const kpi = Object.entries(jumlah).map(([waktu, laporan]) => ({
    label: `${waktu} ${persen(laporan, jumlah.Siang + jumlah.Malam) ?? '0%'}`,
    nilai: fmtAngka(laporan),
    ...d.saklar('waktuUkur', waktu.toUpperCase()),
  }));
  return (
    <DasborLaporan d={d} kpi={kpi} sebelumGrafik={<GrafikBeban d={d} />}>
      {d.tersaring.length > 0 && <Sebaran d={d} kolom={KOLOM} tab={d.tabUnit} />}
    </DasborLaporan>
  );
}

function GrafikBeban({ d }: { d: DasborModul<BarisPengukuran> }) {
  const rows = d.kecuali('beban');
  const { buckets, measured, skipped } = useMemo(() => computeLoadBuckets(rows), [rows]);
  if (rows.length === 0) return null;
  const terlewat = `${fmtAngka(skipped)} laporan belum lengkap (arus/kapasitas kosong) — tidak masuk perhitungan.`;
  return (
    <KategoriBarCard
      title="KATEGORI BEBAN"
      meta={`${fmtAngka(measured)} laporan · SJMK`}
      buckets={buckets}
      total={measured}
      catatan={skipped > 0 ? terlewat : null}
      saring={{ aktif: d.pilihan('beban'), onPilih: (kelas) => d.alih('beban', kelas), kunciCatatan: KOSONG }}
    />
  );
}
