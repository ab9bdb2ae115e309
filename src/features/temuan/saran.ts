import type { HasilInspeksi } from '@/features/inspeksi-rutin/rekaman';
import { isPlainObject } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';

import { kunciJenis, type SaranTemuan } from './item';

/** A patrol result, or a record that counts like one. */
export type SumberSaran = Pick<HasilInspeksi, 'kondisi' | 'diambilAt'> & {
  items: readonly { kategori?: string | null; jenis?: string | null }[];
};

const BOBOT_UTAMA = 3;

/**
 * The kinds of finding that are recorded most, the most useful first. Each item of the weighted records, such as those of
 * the running patrol, counts three times.
 */
export function saranJenisTemuan(
  berbobot: readonly SumberSaran[],
  lainnya: readonly SumberSaran[],
  batas = 8,
): SaranTemuan[] {
  const terhitung = new Map<string, SaranTemuan & { skor: number; terakhir: string }>();
  const hitung = (sumber: readonly SumberSaran[], bobot: number) => {
    for (const { kondisi, items, diambilAt } of sumber) {
      if (kondisi !== 'TEMUAN') continue;
      for (const item of items) {
        const kategori = item.kategori?.trim();
        const jenis = item.jenis?.trim();
        if (!kategori || !jenis) continue;
        const kunci = kunciJenis({ kategori, jenis });
        const satu = terhitung.get(kunci) ?? { kategori, jenis, n: 0, skor: 0, terakhir: '' };
        satu.n += 1;
        satu.skor += bobot;
        if (diambilAt > satu.terakhir) satu.terakhir = diambilAt;
        terhitung.set(kunci, satu);
      }
    }
  };
  hitung(lainnya, 1);
  hitung(berbobot, BOBOT_UTAMA);
  return [...terhitung.values()]
    .sort((a, b) => b.skor - a.skor || b.terakhir.localeCompare(a.terakhir))
    .slice(0, batas)
    .map(({ kategori, jenis, n }) => ({ kategori, jenis, n }));
}

/** The user's own findings among the list rows that the phone keeps. */
export function bacaDariTemuan(rows: readonly unknown[], userId: string): SumberSaran[] {
  return rows.flatMap((row) => {
    if (!isPlainObject(row) || row.createdBy !== userId || !Array.isArray(row.items)) return [];
    const items = row.items.map((item: unknown) => {
      const { kategori, jenis } = objekAtauKosong(item);
      return { kategori: sebagaiTeks(kategori), jenis: sebagaiTeks(jenis) };
    });
    return [{ kondisi: 'TEMUAN', diambilAt: sebagaiTeks(row.createdAt), items }];
  });
}
