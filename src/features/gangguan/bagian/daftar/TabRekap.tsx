import { useMemo } from 'react';
import { StyleSheet } from 'react-native';

import type { OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { RekapPerHari } from '@/components/dasbor/RekapPerHari';
import type { BarisRekap } from '@/shared/dashboard/rekap-filter';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { hariGangguan, ringkasKategori } from '../../aturan/ringkas';
import type { BarisGangguan } from '../../rekaman';
import { WARNA_GANGGUAN, warnaKategori } from '../../warna';
import { KartuGangguan } from '../KartuGangguan';
import { KosongGangguan, Pemberitahuan } from './Pemberitahuan';
import type { TabProps } from './TabDashboard';

const FILTER: OpsiFilter<BarisGangguan> = {
  dimensions: ['ulp', 'penyulang', 'zona', 'pembuat'],
  cari: {
    placeholder: 'Cari nomor, penyulang, sebab…',
    teks: ({ idLaporan, penyulang, zona, segmen, kategoriNama, rincianSebab, deskripsi }) => [
      ...[idLaporan, penyulang, zona, segmen],
      ...[kategoriNama, rincianSebab, deskripsi],
    ],
  },
  bidang: (row): BarisRekap => ({
    status: String(row.kategoriKode),
    ulp: row.ulp,
    penyulang: row.penyulang,
    zona: row.zona,
    createdByName: row.createdByName,
  }),
};

/** The categories as the pills of the filter, the most frequent first. */
function pilKategori(rows: readonly BarisGangguan[]) {
  const kategori = new Map(ringkasKategori(rows).map(({ kode, nama }) => [String(kode), nama]));
  const kode = [...kategori.keys()];
  return {
    accent: WARNA_GANGGUAN.aksen,
    statusOptions: kode,
    statusLabel: (status: string) => kategori.get(status) ?? status,
    statusColor: Object.fromEntries(kode.map((satu) => [satu, warnaKategori(Number(satu))])),
  };
}

const gambarBaris = (r: BarisGangguan) => <KartuGangguan r={r} />;

/** The outages day by day. */
export function TabRekap({ daftar, d, periode }: TabProps) {
  const pil = useMemo(() => pilKategori(d.tersaring), [d.tersaring]);
  return (
    <RekapPerHari
      d={d}
      filter={FILTER}
      pil={pil}
      hari={hariGangguan}
      baris={gambarBaris}
      satuan="kejadian · WITA"
      kabar={<Pemberitahuan daftar={daftar} />}
      kosong={
        <KosongGangguan
          daftar={daftar}
          periode={periode.label}
          saranFilter="Ubah atau hapus filter untuk melihat kejadian lain."
        />
      }
      kaki={
        daftar.dibatalkan > 0 ? (
          <Text variant="keterangan" style={gaya.kaki}>
            {`${fmtAngka(daftar.dibatalkan)} kejadian dibatalkan tidak ditampilkan.`}
          </Text>
        ) : null
      }
      segar={daftar.segar}
    />
  );
}

const gaya = StyleSheet.create({ kaki: { padding: spacing.lg, textAlign: 'center' } });
