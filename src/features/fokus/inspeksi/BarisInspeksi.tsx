import { router } from 'expo-router';
import { memo } from 'react';

import { bukaNavigasi } from '@/shared/map/google-maps';

import { formatJarak } from '../antrean/teks';
import { BarisAntrean, barisSama } from '../bagian/daftar/BarisAntrean';
import { UNGU_TEMUAN, WARNA_FOKUS } from '../warna';
import { bukaItemInspeksi } from './buka';
import { bebanTinggi } from './marker';
import { PenandaInspeksi } from './PenandaInspeksi';
import type { ItemAntreanInspeksi } from './susun';

interface BarisInspeksiProps {
  item: ItemAntreanInspeksi;
  foto: string | null;
  pertama: boolean;
  terakhir: boolean;
}

function warnaKeadaan(item: ItemAntreanInspeksi): string | null {
  const { kelas } = item;
  if (kelas === 'temuan') return UNGU_TEMUAN;
  if (kelas === 'lewat' || bebanTinggi(item)) return WARNA_FOKUS.merah;
  return kelas === 'ukur' ? WARNA_FOKUS.amber : null;
}

/** One thing to inspect or to measure, in the queue of inspectors and in that of executors. */
export const BarisInspeksi = memo(function BarisInspeksi({ item, ...letak }: BarisInspeksiProps) {
  const { lat, lng, ruteDetail, aksiLain } = item;
  return (
    <BarisAntrean
      {...letak}
      kunci={item.kunci}
      penanda={<PenandaInspeksi item={item} />}
      judul={item.judul}
      keadaan={item.keterangan}
      warnaKeadaan={warnaKeadaan(item)}
      baris3={item.baris3}
      jarak={formatJarak(item.jarakM)}
      aksi={item.aksi}
      onAksi={() => bukaItemInspeksi(item)}
      aksiKedua={aksiLain && { label: aksiLain.aksi, onPress: () => bukaItemInspeksi(item, aksiLain.rute) }}
      onDetail={ruteDetail ? () => router.push(ruteDetail) : undefined}
      onRute={lat !== null && lng !== null ? () => bukaNavigasi(lat, lng) : undefined}
    />
  );
}, barisSama);
