import { useMemo, type ReactNode } from 'react';

import { angkaPuncak } from '@/components/dasbor/angka-puncak';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { DeretStatistik, type ItemAngka } from '@/components/dasbor/DeretStatistik';
import { GrafikWaktu } from '@/components/dasbor/GrafikWaktu';
import { CatatanSaatOffline, GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { Menyusul } from '@/components/dasbor/Menyusul';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { statistikHarian } from '@/shared/dashboard/kelompok';
import { KELOMPOK_SELESAI } from '@/shared/dashboard/status-laporan';
import { laporanSelesai, tanggalLaporan, type BarisLaporan } from '@/shared/laporan/baris-daftar';
import { isRefusedRow } from '@/shared/offline/merge-pending';
import { Text } from '@/shared/ui/Text';
import { fmtAngka, fmtDesimal, persen } from '@/shared/util/angka';

import type { DasborModul } from './use-dasbor-laporan';

interface Props<T> {
  d: DasborModul<T>;
  /** The headline figures that follow "Laporan". */
  kpi: readonly ItemAngka[];
  sebelumGrafik?: ReactNode;
  /** The tables under the time chart. */
  children: ReactNode;
}

/** The tab "Dashboard" of a report module. Whatever can be tapped in it narrows all the rest. */
export function DasborLaporan<T extends BarisLaporan>({ d, kpi, sebelumGrafik, children }: Props<T>) {
  const { rows, memuat, segar, periode } = d.daftar;
  if (memuat && rows.every(isRefusedRow)) {
    return (
      <GulirDasbor segar={segar}>
        <DashboardSkeleton />
      </GulirDasbor>
    );
  }
  const laporan = { label: 'Laporan', nilai: fmtAngka(d.tersaring.length), onPress: d.reset };
  return (
    <GulirDasbor segar={segar}>
      <PanelRingkas {...d.panel} kpi={[laporan, ...kpi]} />
      <ChipSaringAktif {...d.chips} />
      <Menyusul>
        <KabarBelumDisetujui d={d} />
        <StatistikHarian d={d} />
        {sebelumGrafik}
        <GrafikWaktu
          items={d.kecuali('waktu')}
          tanggal={tanggalLaporan}
          nilai={d.ukuran.nilai}
          satuan={d.ukuran.satuan}
          format={d.ukuran.format}
          baris={d.barisGrafik}
          rentang={periode.rentang}
          {...d.waktu}
        />
        {children}
        <CatatanSaatOffline>Anda sedang offline · data mungkin tidak terbaru</CatatanSaatOffline>
      </Menyusul>
    </GulirDasbor>
  );
}

/** Leads pass the figures of a month on, and those above also count drafts and what was returned. */
function KabarBelumDisetujui<T extends BarisLaporan>({ d }: { d: DasborModul<T> }) {
  const selesai = d.total(laporanSelesai);
  const belum = d.tersaring.length - selesai;
  if (selesai === 0 || belum === 0) return null;
  return (
    <Text variant="keterangan" warna="sekunder">
      {`Termasuk ${fmtAngka(belum)} laporan yang belum disetujui. Untuk yang disetujui saja, ketuk “Selesai”.`}
    </Text>
  );
}

function StatistikHarian<T extends BarisLaporan>({ d }: { d: DasborModul<T> }) {
  const { tersaring, ukuran } = d;
  const { hari, rataPerHari, tertinggi } = useMemo(
    () => statistikHarian(tersaring, tanggalLaporan, ukuran.nilai),
    [tersaring, ukuran],
  );
  const disetujui = persen(d.total(laporanSelesai), tersaring.length) ?? '—';
  return (
    <DeretStatistik
      sel={[
        { label: ukuran.perHari, nilai: fmtDesimal(rataPerHari, 1) },
        angkaPuncak(d, tertinggi),
        { label: 'Hari kerja', nilai: fmtAngka(hari) },
        { label: 'Disetujui', nilai: disetujui, ...d.saklarKartu(KELOMPOK_SELESAI) },
      ]}
    />
  );
}
