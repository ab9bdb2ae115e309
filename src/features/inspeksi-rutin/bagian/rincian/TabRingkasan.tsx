import { View } from 'react-native';

import { JARAK } from '@/components/daftar/ukuran';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { KartuBaris } from '@/components/dasbor/KartuBaris';
import { JudulBagian } from '@/components/dasbor/KartuDashboard';
import { PanelRingkas } from '@/components/dasbor/PanelRingkas';
import { Text } from '@/shared/ui/Text';
import { fmtAngka, persen } from '@/shared/util/angka';

import { TARGET_HARI, type KategoriCakupan } from '../../aturan/cakupan';
import { perluDisusuri, ringkasSegmen, URUT_KATEGORI, type BarisUmurSegmen } from '../../aturan/rincian';
import type { RingkasanRincian } from '../../rekaman-rincian';
import { KATEGORI_UMUR } from '../../warna';
import { BarisSegmenUI } from './BarisSegmen';

const KELOMPOK = URUT_KATEGORI.map((key) => ({ key, ...KATEGORI_UMUR[key] }));

interface TabRingkasanProps {
  ringkasan: RingkasanRincian;
  baris: readonly BarisUmurSegmen[];
  /** Shows the segments of a class. */
  onKategori: (kategori: KategoriCakupan) => void;
}

/** How well a feeder is covered, and which of its segments are due. */
export function TabRingkasan({ ringkasan, baris, onKategori }: TabRingkasanProps) {
  const { sesi, hasil, hasilBaik, hasilTemuan, petugas, temuan } = ringkasan;
  const { perKategori, total, sudahPeriode } = ringkasSegmen(baris);
  const perlu = perluDisusuri(baris);
  return (
    <>
      <PanelRingkas
        kpi={[
          { label: 'Cakupan', nilai: persen(sudahPeriode, total) ?? '0%' },
          { label: 'Patroli', nilai: fmtAngka(sesi) },
          { label: 'Titik', nilai: fmtAngka(hasil) },
          { label: 'Temuan', nilai: fmtAngka(temuan) },
        ]}
        kartu={[]}
        jumlahKartu={[]}
        kelompok={KELOMPOK}
        jumlahStatus={perKategori}
        onPilih={(key) => onKategori(key as KategoriCakupan)}
      />
      <DeretStatistik
        sel={[
          { label: 'Segmen disusuri', nilai: `${fmtAngka(sudahPeriode)}/${fmtAngka(total)}` },
          { label: 'Petugas', nilai: fmtAngka(petugas) },
          { label: 'Titik baik', nilai: fmtAngka(hasilBaik) },
          { label: 'Bermasalah', nilai: fmtAngka(hasilTemuan) },
        ]}
      />
      <Text variant="keterangan">
        {`Umur = kunjungan terakhir sepanjang masa; target ≤ ${TARGET_HARI} hari per segmen. Ketuk legenda untuk melihat segmennya.`}
      </Text>
      {perlu.length > 0 && (
        <View style={{ gap: JARAK }}>
          <JudulBagian>PERLU DISUSURI</JudulBagian>
          <KartuBaris rows={perlu} kunci={({ kunci }) => kunci}>
            {(satu) => <BarisSegmenUI baris={satu} />}
          </KartuBaris>
        </View>
      )}
    </>
  );
}
