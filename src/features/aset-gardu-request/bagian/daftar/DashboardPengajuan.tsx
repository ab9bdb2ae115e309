import { useMemo } from 'react';
import { View } from 'react-native';

import { angkaPuncak } from '@/components/dasbor/angka-puncak';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GrafikWaktu } from '@/components/dasbor/GrafikWaktu';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { KartuBaris } from '@/components/dasbor/KartuBaris';
import { KepalaTerbaru } from '@/components/dasbor/KepalaTerbaru';
import { Menyusul } from '@/components/dasbor/Menyusul';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { Sebaran, tabBernilai, type Kolom, type TabSebaran } from '@/components/dasbor/Sebaran';
import { useDasbor, type Dasbor } from '@/components/dasbor/use-dasbor';
import { UP3_LEVEL_ROLES } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { statistikHarian } from '@/shared/dashboard/kelompok';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { dimensiWaktu, type DimensiSaring } from '@/shared/dashboard/saring';
import { fmtAngka, fmtDesimal, persen } from '@/shared/util/angka';

import type { ModePengajuan } from '../../aturan/model';
import {
  hariPengajuan,
  KARTU_TINDAKAN,
  KELOMPOK_DISETUJUI,
  KELOMPOK_STATUS,
  ringkasPengajuan,
  type BarisPengajuan,
} from '../../aturan/rekap';
import { BarisRekapPengajuan } from './BarisRekapPengajuan';
import { TanpaPengajuan } from './keadaan';

const TERBARU = 3;
const satu = () => 1;
const ulp = (row: BarisPengajuan) => row.ulp?.trim().toUpperCase();
const penyulang = (row: BarisPengajuan) => row.penyulang?.trim().toUpperCase();

const dimensi = (barisGrafik?: typeof ulp): readonly DimensiSaring<BarisPengajuan>[] => [
  { key: 'ulp', label: 'ULP', nilai: ulp },
  { key: 'penyulang', label: 'Penyulang', nilai: penyulang },
  dimensiWaktu(hariPengajuan, barisGrafik),
];
const DIMENSI = dimensi();
const DIMENSI_UP3 = dimensi(ulp);

const KOLOM: readonly Kolom<BarisPengajuan>[] = [
  { judul: 'Jumlah', nilai: satu },
  { judul: '%', nilai: satu, teks: (semua, jumlah) => persen(jumlah, semua) ?? '0%' },
];

/** Gives the column of shares the total of its own tab, since a tab also lists what its selection leaves out. */
function tabBagian(key: string): TabSebaran<BarisPengajuan> {
  return (d, nilai) => {
    const tab = tabBernilai<BarisPengajuan>(key)(d, nilai);
    if (!tab) return null;
    const semua = tab.baris.reduce((total, { jumlah }) => total + jumlah, 0);
    return { ...tab, baris: tab.baris.map((baris) => ({ ...baris, nilai: [baris.jumlah, semua] })) };
  };
}
const TAB_PENYULANG = [tabBagian('penyulang')];
const TAB_UNIT = [tabBagian('ulp'), ...TAB_PENYULANG];

export interface DaftarPengajuan {
  mode: ModePengajuan;
  /** The requests of the chosen period. */
  items: readonly BarisPengajuan[];
  memuat: boolean;
  gagal: boolean;
  segar: { berjalan: boolean; mulai: () => unknown };
  periode: { label: string; rentang: PeriodRange };
}

/** Whether the user looks after several ULPs, whose days the chart then shows apart. */
function useTingkatUp3(): boolean {
  return useAuth(({ user }) => {
    const role = (user?.role ?? '').toUpperCase();
    return UP3_LEVEL_ROLES.includes(role) || (user?.ulp ?? '').toUpperCase() === 'ALL';
  });
}

/** The requests of a period in figures. Whatever can be tapped in it narrows all the rest. */
export function DashboardPengajuan({ daftar }: { daftar: DaftarPengajuan }) {
  const { items, memuat, gagal, segar, periode } = daftar;
  const tingkatUp3 = useTingkatUp3();
  const d = useDasbor(items, tingkatUp3 ? DIMENSI_UP3 : DIMENSI, {
    kartu: KARTU_TINDAKAN,
    kelompok: KELOMPOK_STATUS,
  });
  return (
    <GulirDasbor segar={segar}>
      {items.length > 0 ? (
        <Isi d={d} daftar={daftar} tingkatUp3={tingkatUp3} />
      ) : memuat ? (
        <DashboardSkeleton />
      ) : (
        <TanpaPengajuan gagal={gagal} periode={periode.label} onCobaLagi={() => void segar.mulai()} />
      )}
    </GulirDasbor>
  );
}

interface IsiProps {
  d: Dasbor<BarisPengajuan>;
  daftar: DaftarPengajuan;
  tingkatUp3: boolean;
}

function Isi({ d, daftar, tingkatUp3 }: IsiProps) {
  const { mode, items, periode } = daftar;
  const { tersaring } = d;
  const ringkas = useMemo(() => ringkasPengajuan(tersaring), [tersaring]);
  const bagi = useMemo(() => new Set(items.map(ulp).filter(Boolean)).size > 1, [items]);
  return (
    <>
      <PanelRingkas
        {...d.panel}
        kpi={[
          { label: 'Pengajuan', nilai: fmtAngka(ringkas.total), onPress: d.reset },
          { label: 'Gardu', nilai: fmtAngka(ringkas.gardu) },
          { label: 'Penyulang', nilai: fmtAngka(ringkas.penyulang) },
          {
            label: 'Disetujui',
            nilai: persen(ringkas.disetujui, ringkas.total) ?? '0%',
            ...d.saklarKartu(KELOMPOK_DISETUJUI),
          },
        ]}
      />
      <ChipSaringAktif {...d.chips} />
      <Menyusul>
        <Statistik d={d} />
        <GrafikWaktu
          items={d.kecuali('waktu')}
          tanggal={hariPengajuan}
          nilai={satu}
          satuan="pengajuan"
          baris={tingkatUp3 ? ulp : undefined}
          rentang={periode.rentang}
          {...d.waktu}
        />
        <Sebaran d={d} kolom={KOLOM} tab={bagi ? TAB_UNIT : TAB_PENYULANG} lebarKolom={54} />
        {tersaring.length > 0 && (
          <View>
            <KepalaTerbaru />
            <KartuBaris rows={tersaring.slice(0, TERBARU)} kunci={({ id }) => id}>
              {(row) => <BarisRekapPengajuan mode={mode} row={row} />}
            </KartuBaris>
          </View>
        )}
      </Menyusul>
    </>
  );
}

function Statistik({ d }: { d: Dasbor<BarisPengajuan> }) {
  const { hari: aktif, rataPerHari, tertinggi } = useMemo(() => statistikHarian(d.tersaring, hariPengajuan, satu), [d]);
  return (
    <DeretStatistik
      sel={[
        { label: 'Pengajuan/hari', nilai: fmtDesimal(rataPerHari, 1) },
        angkaPuncak(d, tertinggi),
        { label: 'Hari aktif', nilai: fmtAngka(aktif) },
      ]}
    />
  );
}
