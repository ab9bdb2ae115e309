import { rapatkan } from '@/shared/util/teks';

// Suggestions for the note of a work order, and their place in it.

type Teks = string | null | undefined;

const kunci = (teks: Teks) => rapatkan(teks).toLowerCase();
const BATAS_BAGIAN = /[\n;]/;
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
