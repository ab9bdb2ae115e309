import { useMemo } from 'react';
import { View } from 'react-native';

import { angkaPuncak } from '@/components/dasbor/angka-puncak';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GrafikWaktu } from '@/components/dasbor/GrafikWaktu';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { KartuBaris } from '@/components/dasbor/KartuBaris';
import { KepalaTerbaru } from '@/components/dasbor/KepalaTerbaru';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { TabelSebaran, type DimensiTabel } from '@/components/dasbor/TabelSebaran';
import type { Dasbor } from '@/components/dasbor/use-dasbor';
import { kelompokkan, statistikHarian, type BacaTeks } from '@/shared/dashboard/kelompok';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { fmtAngka, fmtDesimal, persen } from '@/shared/util/angka';

import type { BarisAntrean } from '../../aturan/antrean';
import { komponenBertemuan } from '../../aturan/laporan';
import { aktif, labelBukti, labelKondisi, labelTingkat, susulan, tanggalLaporan, ulpLaporan } from '../../daftar';
import type { DaftarInspeksi } from '../../data/daftar';
import type { Tier } from '../../rekaman';
import { WARNA_STATUS } from '../../warna';
import { BarisLaporan } from './BarisLaporan';
import { KosongInspeksi, Pemberitahuan } from './Pemberitahuan';

const TERBARU = 5;

const KELOMPOK = [
  { key: 'Baik', label: 'Baik', warna: WARNA_STATUS.BAIK },
  { key: 'Temuan', label: 'Temuan', warna: WARNA_STATUS.TEMUAN },
];

const satu = () => 1;
const temuan = ({ jumlahTemuan }: BarisAntrean) => jumlahTemuan;
const baik = ({ kondisi }: BarisAntrean) => (kondisi === 'BAIK' ? 1 : 0);
const idGardu = ({ asetGarduId, kodeGardu }: BarisAntrean) => asetGarduId ?? kodeGardu;

interface TabDashboardProps {
  tier: Tier;
  daftar: DaftarInspeksi;
  d: Dasbor<BarisAntrean>;
  periode: { label: string; rentang: PeriodRange };
  tingkatUp3: boolean;
}

/** The inspections of a period in figures. Whatever can be tapped in it narrows all the rest. */
export function TabDashboard(props: TabDashboardProps) {
  const { tier, daftar, d, periode } = props;
  const tampil = useMemo(() => d.tersaring.filter(aktif), [d]);
  const adaAktif = useMemo(() => daftar.rows.some(aktif), [daftar.rows]);
  return (
    <GulirDasbor segar={daftar.segar}>
      <Pemberitahuan daftar={daftar} />
      <ChipSaringAktif {...d.chips} />
      {tampil.length === 0 ? (
        <KosongInspeksi
          tier={tier}
          daftar={daftar}
          periode={periode.label}
          saranFilter={adaAktif && 'Lepas filter untuk melihat laporan lain.'}
        />
      ) : (
        <Isi {...props} tampil={tampil} />
      )}
    </GulirDasbor>
  );
}

type IsiProps = TabDashboardProps & { tampil: readonly BarisAntrean[] };

function Isi(props: IsiProps) {
  const { d, periode, tingkatUp3, tampil } = props;
  const waktu = useMemo(() => d.kecuali('waktu').filter(aktif), [d]);
  return (
    <>
      <Ringkasan {...props} />
      <Statistik {...props} />
      <GrafikWaktu
        items={waktu}
        tanggal={tanggalLaporan}
        nilai={satu}
        satuan="laporan"
        baris={tingkatUp3 ? ulpLaporan : undefined}
        rentang={periode.rentang}
        {...d.waktu}
      />
      <SebaranInspeksi {...props} />
      <KomponenBertemuan {...props} />
      <Terbaru rows={tampil.slice(0, TERBARU)} />
    </>
  );
}

/** A figure that is 0 can't be chosen, but a chosen one can be taken back. */
function saklarBila(d: Dasbor<BarisAntrean>, jumlah: number, [key, nilai]: [key: string, nilai: string]) {
  const saklar = d.saklar(key, nilai);
  return jumlah > 0 || saklar.aktif ? saklar : {};
}

function Ringkasan({ d, tampil }: IsiProps) {
  const { gardu, jumlahTemuan, jumlahSusulan } = useMemo(
    () => ({
      gardu: new Set(tampil.map(idGardu)).size,
      jumlahTemuan: tampil.reduce((jumlah, row) => jumlah + row.jumlahTemuan, 0),
      jumlahSusulan: tampil.filter(susulan).length,
    }),
    [tampil],
  );
  const jumlahStatus = useMemo(() => {
    const semua = d.kecuali('kondisi').filter(aktif);
    return KELOMPOK.map(({ key }) => semua.filter((row) => labelKondisi(row) === key).length);
  }, [d]);
  const kondisi = d.pilihan('kondisi');
  return (
    <PanelRingkas
      kpi={[
        { label: 'Laporan', nilai: fmtAngka(tampil.length), onPress: d.reset },
        { label: 'Gardu', nilai: fmtAngka(gardu) },
        { label: 'Temuan', nilai: fmtAngka(jumlahTemuan), ...saklarBila(d, jumlahTemuan, ['temuan', 'ada']) },
        { label: 'Susulan', nilai: fmtAngka(jumlahSusulan), ...saklarBila(d, jumlahSusulan, ['susulan', 'ya']) },
      ]}
      kartu={[]}
      jumlahKartu={[]}
      kelompok={KELOMPOK}
      jumlahStatus={jumlahStatus}
      aktif={kondisi.length === 1 ? kondisi[0] : undefined}
      onPilih={(key) => d.alih('kondisi', key)}
    />
  );
}

function Statistik({ d, tampil }: IsiProps) {
  const { hari, rataPerHari, tertinggi } = useMemo(() => statistikHarian(tampil, tanggalLaporan, satu), [tampil]);
  const jumlahBaik = useMemo(() => tampil.reduce((jumlah, row) => jumlah + baik(row), 0), [tampil]);
  return (
    <DeretStatistik
      sel={[
        { label: 'Lap/hari', nilai: fmtDesimal(rataPerHari, 1) },
        angkaPuncak(d, tertinggi),
        { label: 'Hari kerja', nilai: fmtAngka(hari) },
        {
          label: 'Baik',
          nilai: persen(jumlahBaik, tampil.length) ?? '—',
          ...saklarBila(d, jumlahBaik, ['kondisi', 'Baik']),
        },
      ]}
    />
  );
}

interface TabSebaran {
  key: string;
  label: string;
  nilai: BacaTeks<BarisAntrean>;
}

const TAB_ULP: TabSebaran = { key: 'ulp', label: 'ULP', nilai: ulpLaporan };
const TAB: readonly TabSebaran[] = [
  { key: 'penyulang', label: 'Penyulang', nilai: ({ penyulang }) => penyulang },
  { key: 'petugas', label: 'Petugas', nilai: ({ petugas }) => petugas },
  { key: 'bukti', label: 'Bukti hadir', nilai: labelBukti },
];
const TAB_TINGKAT: TabSebaran = { key: 'tingkat', label: 'Tingkat', nilai: labelTingkat };

function SebaranInspeksi({ d, tier, tingkatUp3 }: IsiProps) {
  const dimensi = useMemo(() => {
    const semua = [...(tingkatUp3 ? [TAB_ULP] : []), ...TAB, ...(tier === 2 ? [TAB_TINGKAT] : [])];
    return semua.map(({ key, label, nilai }): DimensiTabel => ({
      key,
      label,
      baris: kelompokkan(d.kecuali(key).filter(aktif), nilai, [satu, temuan, baik]),
      aktif: d.pilihan(key),
      onPilih: (dipilih) => d.alih(key, dipilih),
    }));
  }, [d, tier, tingkatUp3]);
  // One unit alone tells nothing, unless it is the one that was chosen.
  const berguna = dimensi.filter(
    ({ key, baris, aktif: dipilih = [] }) => key !== 'ulp' || baris.length + dipilih.length > 1,
  );
  return (
    <TabelSebaran
      dimensi={berguna}
      kolom={['Lap', 'Tmn', 'Baik']}
      sel={({ nilai: [jumlah = 0, jumlahTemuan = 0, jumlahBaik = 0] }) => [
        fmtAngka(jumlah),
        fmtAngka(jumlahTemuan),
        persen(jumlahBaik, jumlah) ?? '—',
      ]}
    />
  );
}

function KomponenBertemuan({ d }: IsiProps) {
  const { jumlah, baris } = useMemo(() => {
    const rows = d.kecuali('komponen').filter(aktif);
    const bertemuan = rows.flatMap(({ komponen }) => komponenBertemuan(komponen));
    return { jumlah: rows.length, baris: kelompokkan(bertemuan, (label) => label, [satu]) };
  }, [d]);
  if (baris.length === 0) return null;
  return (
    <TabelSebaran
      judul="KOMPONEN BERTEMUAN"
      dimensi={[
        {
          key: 'komponen',
          label: 'Komponen',
          baris,
          aktif: d.pilihan('komponen'),
          onPilih: (nilai) => d.alih('komponen', nilai),
        },
      ]}
      kolom={['Lap', '%']}
      sel={({ nilai: [bertemuan = 0] }) => [fmtAngka(bertemuan), persen(bertemuan, jumlah) ?? '—']}
    />
  );
}

function Terbaru({ rows }: { rows: readonly BarisAntrean[] }) {
  return (
    <View>
      <KepalaTerbaru />
      <KartuBaris rows={rows} kunci={({ id }) => id}>
        {(r) => <BarisLaporan r={r} />}
      </KartuBaris>
    </View>
  );
}
