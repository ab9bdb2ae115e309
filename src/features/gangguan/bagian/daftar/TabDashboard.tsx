import { useMemo } from 'react';
import { View } from 'react-native';

import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { GrafikGaris } from '@/components/dasbor/GrafikGaris';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import { KepalaTerbaru } from '@/components/dasbor/KepalaTerbaru';
import { Menyusul } from '@/components/dasbor/Menyusul';
import { PerluTindakan } from '@/components/dasbor/status';
import { TabelSebaran, type DimensiTabel } from '@/components/dasbor/TabelSebaran';
import type { Dasbor } from '@/components/dasbor/use-dasbor';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { fmtAngka, persen } from '@/shared/util/angka';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import {
  hariGangguan,
  menungguEviden,
  namaZona,
  ringkasGangguan,
  SEBARAN_GANGGUAN,
  type Hitungan,
  type KunciSebaran,
} from '../../aturan/ringkas';
import { alihNama, terpilihNama } from '../../daftar';
import type { DaftarGangguan } from '../../data/daftar';
import type { BarisGangguan } from '../../rekaman';
import { WARNA_EVIDEN, WARNA_GANGGUAN } from '../../warna';
import { KartuDaftar } from './KartuDaftar';
import { KosongGangguan, Pemberitahuan } from './Pemberitahuan';

const TERBARU = 3;
const KARTU = [
  { key: 'eviden', label: 'Belum ada eviden', keterangan: 'Kejadian yang belum punya foto.', warna: WARNA_EVIDEN },
];

export interface TabProps {
  daftar: DaftarGangguan;
  /** The dashboard, whose filter narrows every tab. */
  d: Dasbor<BarisGangguan>;
  periode: { label: string; rentang: PeriodRange };
}

/** The outages of a period in figures. Whatever can be tapped in it narrows all the rest. */
export function TabDashboard({ daftar, d, periode }: TabProps) {
  return (
    <GulirDasbor segar={daftar.segar}>
      <Pemberitahuan daftar={daftar} />
      <ChipSaringAktif {...d.chips} />
      {d.tersaring.length === 0 ? (
        <KosongGangguan
          daftar={daftar}
          periode={periode.label}
          saranFilter="Lepas filter untuk melihat kejadian lain."
        />
      ) : (
        <Isi d={d} rentang={periode.rentang} />
      )}
    </GulirDasbor>
  );
}

function Isi({ d, rentang }: { d: Dasbor<BarisGangguan>; rentang: PeriodRange }) {
  const { total, penyulang, hari } = useMemo(() => ringkasGangguan(d.tersaring), [d]);
  const tanpaEviden = useMemo(() => d.kecuali('eviden').filter(menungguEviden).length, [d]);
  return (
    <>
      <PerluTindakan
        kartu={KARTU}
        jumlah={[tanpaEviden]}
        aktif={d.pilihan('eviden').length > 0 ? 'eviden' : undefined}
        onPilih={() => d.alih('eviden', 'ya')}
      />
      <DeretStatistik
        sel={[
          { label: 'Kejadian', nilai: fmtAngka(total), onPress: d.reset },
          { label: 'Penyulang', nilai: fmtAngka(penyulang) },
          { label: 'Hari gangguan', nilai: fmtAngka(hari) },
        ]}
      />
      <Menyusul>
        <Tren d={d} rentang={rentang} />
        <Sebaran d={d} />
        <Terbaru rows={d.tersaring.slice(0, TERBARU)} />
      </Menyusul>
    </>
  );
}

function Tren({ d, rentang }: { d: Dasbor<BarisGangguan>; rentang: PeriodRange }) {
  const titik = useMemo(() => d.kecuali('waktu').map((row) => ({ tanggal: hariGangguan(row), nilai: 1 })), [d]);
  return (
    <GrafikGaris
      judul="TREN KEJADIAN"
      titik={titik}
      satuan="kejadian"
      warna={WARNA_GANGGUAN.aksen}
      rentang={rentang}
      hariIni={useHariIniWita()}
      {...d.waktu}
    />
  );
}

const namaBaris = ({ nama, induk }: Hitungan) => (induk ? `${nama} / ${induk}` : nama);

/** One dimension of a table. What is chosen in it doesn't narrow it. */
function dimensiTabel(d: Dasbor<BarisGangguan>, key: KunciSebaran, label: string): DimensiTabel {
  const rows = d.kecuali(key);
  const hitungan = SEBARAN_GANGGUAN[key](rows);
  const nilaiSaring = ({ nama, induk = '' }: Hitungan) =>
    key === 'zona' ? namaZona({ zona: nama, penyulang: induk }) : nama;
  return {
    key,
    label,
    baris: hitungan.map(({ nama, induk, jumlah }) => ({
      label: nama,
      ...(induk && { labelKecil: ` / ${induk}` }),
      jumlah,
      nilai: [jumlah, rows.length],
    })),
    aktif: hitungan.filter((satu) => terpilihNama(d, key, [nilaiSaring(satu)])).map(namaBaris),
    onPilih(dipilih) {
      const satu = hitungan.find((baris) => namaBaris(baris) === dipilih);
      if (satu) alihNama(d, key, [nilaiSaring(satu)]);
    },
  };
}

function Sebaran({ d }: { d: Dasbor<BarisGangguan> }) {
  const { ulp, kategori, wilayah } = useMemo(
    () => ({
      ulp: dimensiTabel(d, 'ulp', 'ULP'),
      kategori: dimensiTabel(d, 'kategori', 'Kategori'),
      wilayah: [dimensiTabel(d, 'penyulang', 'Penyulang'), dimensiTabel(d, 'zona', 'Zona')],
    }),
    [d],
  );
  const tabel = {
    kolom: ['Jml', '%'],
    sel: ({ nilai: [jumlah = 0, total = 0] }: DimensiTabel['baris'][number]) => [
      fmtAngka(jumlah),
      persen(jumlah, total) ?? '—',
    ],
  };
  return (
    <>
      {ulp.baris.length > 1 && <TabelSebaran judul="ULP" dimensi={[ulp]} {...tabel} />}
      <TabelSebaran judul="KATEGORI" dimensi={[kategori]} {...tabel} />
      <TabelSebaran judul="WILAYAH" dimensi={wilayah} {...tabel} />
    </>
  );
}

function Terbaru({ rows }: { rows: readonly BarisGangguan[] }) {
  return (
    <View>
      <KepalaTerbaru />
      <KartuDaftar rows={rows} />
    </View>
  );
}
