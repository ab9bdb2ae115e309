import { useMemo } from 'react';
import { StyleSheet } from 'react-native';

import type { OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { RekapPerHari } from '@/components/dasbor/RekapPerHari';
import type { BarisRekap } from '@/shared/dashboard/rekap-filter';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { hariGangguan, ringkasKategori } from '../../aturan/ringkas';
import { useKategoriGangguan } from '../../data/kategori';
import type { BarisGangguan, KategoriGangguan } from '../../rekaman';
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

/**
 * The categories as the pills of the filter, the most frequent first. A chosen one keeps its pill when no row has it any more, so the
 * names come from all of them.
 */
function pilKategori(rows: readonly BarisGangguan[], semua: readonly KategoriGangguan[]) {
  const terjadi = ringkasKategori(rows);
  const nama = new Map([...semua, ...terjadi].map((satu) => [String(satu.kode), satu.nama]));
  return {
    accent: WARNA_GANGGUAN.aksen,
    statusOptions: terjadi.map(({ kode }) => String(kode)),
    statusLabel: (status: string) => nama.get(status) ?? status,
    statusColor: Object.fromEntries([...nama.keys()].map((satu) => [satu, warnaKategori(Number(satu))])),
  };
}

const gambarBaris = (r: BarisGangguan) => <KartuGangguan r={r} />;

/** The outages day by day. */
export function TabRekap({ daftar, d, periode }: TabProps) {
  const { kategori } = useKategoriGangguan();
  const pil = useMemo(() => pilKategori(d.tersaring, kategori), [d.tersaring, kategori]);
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
