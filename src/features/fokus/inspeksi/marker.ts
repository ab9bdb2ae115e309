import type { BarisInfo, MapMarker } from '@/components/map/jenis';

import { formatJarak } from '../antrean/teks';
import { WARNA_FOKUS, type WarnaFokus } from '../warna';
import { BEBAN_TINGGI_PERSEN, type ItemAntreanInspeksi } from './susun';

export const bebanTinggi = ({ bebanPersen }: ItemAntreanInspeksi): boolean => (bebanPersen ?? 0) >= BEBAN_TINGGI_PERSEN;

/** The colour that tells how much an item matters, on the map and in its row. */
export function nadaInspeksi(item: ItemAntreanInspeksi): WarnaFokus {
  const { jenis, kelas } = item;
  if (jenis === 'sesi') return 'biru';
  if (jenis === 'temuan') return 'ungu';
  if (kelas === 'belumPernah') return 'abu';
  return jenis === 'ukur' && !bebanTinggi(item) ? 'amber' : 'merah';
}

function labelMarker(item: ItemAntreanInspeksi): string {
  const { jenis, kelas, draf, keterangan } = item;
  switch (jenis) {
    case 'ukur':
      if (kelas === 'belumPernah') return 'Belum pernah diukur';
      return bebanTinggi(item) ? 'Perlu diukur · beban tinggi' : 'Perlu diukur';
    case 'gardu':
      return kelas === 'lewat' ? 'Inspeksi lewat tempo' : 'Belum pernah diinspeksi';
    case 'temuan':
      return draf ? 'Draf temuan' : 'Temuan';
    case 'segmen':
    case 'sesi':
      return keterangan;
    default:
      return jenis satisfies never;
  }
}

/** "Terakhir diukur 3 bln lalu" as a line of the popup. */
function infoTerakhir(teks: string | undefined): BarisInfo[] {
  const [, kata, sisa] = /^Terakhir (\S+) (.+)$/.exec(teks ?? '') ?? [];
  return kata && sisa ? [{ label: `Terakhir ${kata}`, value: sisa }] : [];
}

export function markerItemInspeksi(
  item: ItemAntreanInspeksi & { lat: number; lng: number },
  photoUrl: string | null,
): MapMarker {
  const { jenis, kelas, keterangan, baris3, aksi, aksiLain } = item;
  const statusLabel = labelMarker(item);
  const terakhir = infoTerakhir(baris3);
  const jarak = formatJarak(item.jarakM);
  const info = [
    ...(terakhir.length === 0 && jenis === 'gardu' && kelas === 'lewat' ? infoTerakhir(keterangan) : terakhir),
    ...(jarak ? [{ label: 'Jarak', value: `${jarak} dari Anda` }] : []),
  ];
  return {
    id: item.kunci,
    latitude: item.lat,
    longitude: item.lng,
    color: WARNA_FOKUS[nadaInspeksi(item)],
    ...((jenis === 'gardu' || jenis === 'ukur') && { kind: 'gardu' }),
    ...(photoUrl && { photoUrl }),
    statusLabel,
    title: item.judul,
    ...(keterangan !== statusLabel && !keterangan.startsWith('Terakhir ') && { subtitle: keterangan }),
    ...(info.length > 0 && { info }),
    secondaryAction: { label: aksi, kind: 'mulai', color: WARNA_FOKUS.biru },
    ...(aksiLain && { extraAction: { label: aksiLain.aksi, kind: 'lain' } }),
    hideDetail: !item.ruteDetail,
  };
}
