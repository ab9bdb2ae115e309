import type { ItemAntreanInspeksi, JenisInspeksi, KelasInspeksi } from './susun';

export const SARING_INSPEKSI = [
  { kunci: 'semua', label: 'Semua' },
  { kunci: 'sesi', label: 'Sesi' },
  { kunci: 'temuan', label: 'Temuan' },
  { kunci: 'ukur', label: 'Pengukuran' },
  { kunci: 'segmen', label: 'Segmen' },
  { kunci: 'gardu', label: 'Gardu' },
] as const satisfies readonly { kunci: 'semua' | JenisInspeksi; label: string }[];
export type KunciSaringInspeksi = (typeof SARING_INSPEKSI)[number]['kunci'];

/** Nearly every substation of a new register was never visited. They would hide what is overdue. */
export const masukSemua = ({ jenis, kelas }: ItemAntreanInspeksi): boolean =>
  kelas !== 'belumPernah' || (jenis !== 'gardu' && jenis !== 'ukur');

export const cocokSaringInspeksi = (item: ItemAntreanInspeksi, kunci: KunciSaringInspeksi): boolean =>
  kunci === 'semua' ? masukSemua(item) : item.jenis === kunci;

export function hitungSaringInspeksi(items: readonly ItemAntreanInspeksi[]): Record<KunciSaringInspeksi, number> {
  const jumlah = { semua: 0, sesi: 0, temuan: 0, ukur: 0, segmen: 0, gardu: 0 };
  for (const item of items) {
    jumlah[item.jenis] += 1;
    if (masukSemua(item)) jumlah.semua += 1;
  }
  return jumlah;
}

/** What has to be done, without what was never done before. */
export function ringkasInspeksi(items: readonly ItemAntreanInspeksi[]) {
  const hitung = (jenis: JenisInspeksi, kelas: KelasInspeksi) =>
    items.filter((item) => item.jenis === jenis && item.kelas === kelas).length;
  return {
    segmenLewat: hitung('segmen', 'lewat'),
    gardu: hitung('gardu', 'lewat'),
    ukur: hitung('ukur', 'ukur'),
    temuan: hitung('temuan', 'temuan'),
  };
}

export const LABEL_URUT_INSPEKSI = {
  terdekat: 'Terdekat',
  prioritas: 'Prioritas',
  terlama: 'Terlama',
  terbaru: 'Terbaru',
} as const;
export type UrutInspeksi = keyof typeof LABEL_URUT_INSPEKSI;

const PUTARAN = Object.keys(LABEL_URUT_INSPEKSI) as UrutInspeksi[];

export const urutInspeksiBerikutnya = (urut: UrutInspeksi): UrutInspeksi =>
  PUTARAN[PUTARAN.indexOf(urut) + 1] ?? 'terdekat';

const KELOMPOK: Readonly<Record<KelasInspeksi, number>> = { sesi: 0, lewat: 1, ukur: 1, belumPernah: 2, temuan: 3 };

/** Sorts by a figure, the smallest first and items without one last. Equal ones keep their order. */
function urutkanMenurut(
  items: readonly ItemAntreanInspeksi[],
  angka: (item: ItemAntreanInspeksi) => number | null,
): ItemAntreanInspeksi[] {
  return items
    .map((item) => ({ item, angka: angka(item) ?? Infinity }))
    .sort((a, b) => (a.angka === b.angka ? 0 : a.angka - b.angka))
    .map(({ item }) => item);
}

function urutkanLewat(items: readonly ItemAntreanInspeksi[], arah: 1 | -1): ItemAntreanInspeksi[] {
  return [0, 1, 2, 3].flatMap((kelompok) => {
    const isi = items.filter(({ kelas }) => KELOMPOK[kelas] === kelompok);
    return kelompok === 1 ? urutkanMenurut(isi, ({ lewatHari }) => arah * (lewatHari ?? 0)) : isi;
  });
}

/** The queue, which comes by priority, in another order. */
export function urutkanInspeksi(items: readonly ItemAntreanInspeksi[], urut: UrutInspeksi): ItemAntreanInspeksi[] {
  switch (urut) {
    case 'prioritas':
      return [...items];
    case 'terdekat':
      return urutkanMenurut(items, ({ jenis, jarakM }) => (jenis === 'sesi' ? -1 : jarakM));
    case 'terlama':
      return urutkanLewat(items, -1);
    case 'terbaru':
      return urutkanLewat(items, 1);
    default:
      return urut satisfies never;
  }
}
