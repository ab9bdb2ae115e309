import { memo, useMemo } from 'react';

import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GrafikBatang } from '@/components/dasbor/GrafikBatang';
import { CatatanSaatOffline, GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { Menyusul } from '@/components/dasbor/Menyusul';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { Sebaran, tabBernilai, tabWilayah, type Kolom } from '@/components/dasbor/Sebaran';
import { useDasbor, type Dasbor } from '@/components/dasbor/use-dasbor';
import { kelompokkan } from '@/shared/dashboard/kelompok';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { fmtAngka, persen } from '@/shared/util/angka';
import { TANPA } from '@/shared/util/teks';

import {
  adaKapasitas,
  adaPenyulang,
  DIMENSI_DASBOR_GARDU,
  garduAktif,
  KELOMPOK_AKTIF,
  KELOMPOK_OPERASI_GARDU,
  kvaGardu,
  labelKapasitas,
  satuGardu,
  subUlpGardu,
  ulpGardu,
} from '../../aturan/dasbor';
import type { AsetGardu } from '../../rekaman';
import { KategoriTeganganChart, KategoriUnbalanceChart, LoadCategoryChart } from '../KategoriChart';
import { BelumAdaGardu, type SumberGardu } from './sumber';

const KOLOM: readonly Kolom<AsetGardu>[] = [
  { judul: 'Gardu', nilai: satuGardu },
  { judul: 'kVA', nilai: kvaGardu },
  { judul: 'Aktif', nilai: garduAktif, teks: (aktif, jumlah) => persen(aktif, jumlah) ?? '—' },
];

/** The register in figures. Whatever can be tapped in it narrows all the rest. */
export const DashboardTab = memo(function DashboardTab({ gardus, puncak, pengukuran, isLoading, segar }: SumberGardu) {
  const d = useDasbor<AsetGardu>(gardus, DIMENSI_DASBOR_GARDU, { kelompok: KELOMPOK_OPERASI_GARDU });
  const { isUp3Level: tingkatUp3 } = useUlpScope();
  const tab = useMemo(
    () => [
      tabWilayah({ tingkatUp3, ulp: ulpGardu, subUlp: subUlpGardu }),
      tabBernilai<AsetGardu>('penyulang'),
      tabBernilai<AsetGardu>('kapasitas'),
    ],
    [tingkatUp3],
  );
  if (gardus.length === 0) {
    return <GulirDasbor segar={segar}>{isLoading ? <DashboardSkeleton /> : <BelumAdaGardu />}</GulirDasbor>;
  }

  const total = d.tersaring.length;
  return (
    <GulirDasbor segar={segar}>
      <PanelRingkas
        {...d.panel}
        kpi={[
          { label: 'Total Gardu', nilai: fmtAngka(total), onPress: d.reset },
          { label: 'Kapasitas kVA', nilai: fmtAngka(d.total(kvaGardu)), ...d.saklar('kva', 'ada') },
        ]}
      />
      <ChipSaringAktif {...d.chips} />
      <DeretStatistik
        sel={[
          { label: 'Aktif', nilai: persen(d.total(garduAktif), total) ?? '—', ...d.saklarKartu(KELOMPOK_AKTIF) },
          { label: 'Ada data kVA', nilai: fmtAngka(d.total(adaKapasitas)), ...d.saklar('kva', 'ada') },
          { label: 'Ada penyulang', nilai: fmtAngka(d.total(adaPenyulang)), ...d.saklar('adaPenyulang', 'ada') },
        ]}
      />
      <Menyusul>
        <GrafikKapasitas d={d} />
        <Sebaran d={d} kolom={KOLOM} tab={tab} lebarKolom={56} />
        {(pengukuran === 'terbaca' || pengukuran === 'terbaru') && (
          <>
            <LoadCategoryChart puncak={puncak} gardus={d.tersaring} />
            <KategoriTeganganChart puncak={puncak} gardus={d.tersaring} />
            <KategoriUnbalanceChart puncak={puncak} gardus={d.tersaring} />
          </>
        )}
        <CatatanSaatOffline>Anda sedang offline · menampilkan data lokal</CatatanSaatOffline>
      </Menyusul>
    </GulirDasbor>
  );
});

function GrafikKapasitas({ d }: { d: Dasbor<AsetGardu> }) {
  const data = useMemo(
    () =>
      kelompokkan(d.kecuali('kapasitas'), labelKapasitas, [satuGardu])
        .filter(({ label }) => label !== TANPA)
        .map(({ label, jumlah }) => ({ kunci: label, nilai: jumlah })),
    [d],
  );
  return (
    <GrafikBatang
      judul="Gardu per kapasitas"
      satuan="gardu"
      data={data}
      urut="angka"
      batas={16}
      aktif={d.pilihan('kapasitas')}
      onPilih={(kunci) => d.alih('kapasitas', kunci)}
    />
  );
}
