import { rapatkan } from '@/shared/util/teks';

// Suggestions for the note of a work order, and their place in it.

type Teks = string | null | undefined;

const kunci = (teks: Teks) => rapatkan(teks).toLowerCase();
const BATAS_BAGIAN = /[\n;]/;
const PANJANG_RIWAYAT = 120;

interface TemuanBercatatan {
  deskripsi?: Teks;
  items?: readonly { jenis?: Teks; kategori?: Teks; jumlah?: number | null }[] | null;
}

/** The finding's description and its defects, such as "Andongan kendor 3×". */
export function saranCatatanDariTemuan({ deskripsi, items }: TemuanBercatatan): string[] {
  const cacat = (items ?? []).map(({ jenis, kategori, jumlah }) => {
    const nama = rapatkan(jenis) || rapatkan(kategori);
    return nama && typeof jumlah === 'number' && jumlah > 1 ? `${nama} ${jumlah}×` : nama;
  });
  return [rapatkan(deskripsi), ...cacat].filter(Boolean);
}

/** What this person has written most often in earlier work orders. */
export function saranCatatanRiwayat(
  riwayat: readonly { createdByName?: Teks; catatan?: Teks }[],
  nama: Teks,
  maks = 6,
): string[] {
  const penulis = kunci(nama);
  if (!penulis) return [];
  const hitungan = new Map<string, { teks: string; kali: number }>();
  for (const { createdByName, catatan } of riwayat) {
    const teks = rapatkan(catatan);
    if (!teks || teks.length > PANJANG_RIWAYAT || kunci(createdByName) !== penulis) continue;
    const ada = hitungan.get(kunci(teks)) ?? { teks, kali: 0 };
    ada.kali += 1;
    hitungan.set(kunci(teks), ada);
  }
  return [...hitungan.values()]
    .sort((a, b) => b.kali - a.kali)
    .slice(0, maks)
    .map(({ teks }) => teks);
}

/** One list of several, without repeats. */
export function gabungSaran(daftar: readonly (readonly string[])[], maks = 8): string[] {
  const terpilih = new Map<string, string>();
  for (const saran of daftar.flat()) {
    if (terpilih.size >= maks) break;
    if (kunci(saran) && !terpilih.has(kunci(saran))) terpilih.set(kunci(saran), rapatkan(saran));
  }
  return [...terpilih.values()];
}

export function tambahKeCatatan(catatan: string, saran: string): string {
  const isi = catatan.trim();
  if (!isi) return rapatkan(saran);
  return kunci(catatan).includes(kunci(saran)) ? catatan : `${isi}\n${rapatkan(saran)}`;
}

const bagianCatatan = (catatan: string) => catatan.split(BATAS_BAGIAN).map(rapatkan).filter(Boolean);

export function saranAdaDiCatatan(catatan: string, saran: string): boolean {
  return kunci(saran) !== '' && bagianCatatan(catatan).some((bagian) => kunci(bagian) === kunci(saran));
}

/** Puts a suggestion into the note, or takes it out again. */
export function alihSaranCatatan(catatan: string, saran: string): string {
  if (!saranAdaDiCatatan(catatan, saran)) return tambahKeCatatan(catatan, saran);
  return bagianCatatan(catatan)
    .filter((bagian) => kunci(bagian) !== kunci(saran))
    .join('\n');
}
