import { bagiPerLabel } from '@/shared/dashboard/kelompok';
import { gabungTeks } from '@/shared/util/teks';

import type { HasilInspeksi, ItemHasil } from '../rekaman';
import { itemTemuan } from './hasil';

interface Hitungan {
  /** How many results have such an item. */
  titik: number;
  /** How many pieces were found at all of them. */
  jumlah: number;
}

export interface JenisTemuanSesi extends Hitungan {
  jenis: string;
  /** How many of the results lie at a substation. */
  gardu: number;
  prioritas: readonly { nilai: string; n: number }[];
}

export interface KategoriTemuanSesi extends Hitungan {
  kategori: string;
  baris: readonly JenisTemuanSesi[];
}

export interface RekapTemuan extends Hitungan {
  kelompok: readonly KategoriTemuanSesi[];
}

interface Butir {
  hasil: HasilInspeksi;
  kategori: string;
  jenis: string;
  prioritas: string;
  jumlah: number;
}

function bacaButir(hasil: HasilInspeksi, item: ItemHasil): Butir {
  const kategori = item.kategori.trim() || 'Lainnya';
  const jumlah = item.jumlah && item.jumlah > 0 ? item.jumlah : 1;
  return { hasil, kategori, jenis: item.jenis?.trim() || kategori, prioritas: item.prioritas?.trim() ?? '', jumlah };
}

const hitung = (butir: readonly Butir[]): Hitungan => ({
  titik: new Set(butir.map(({ hasil }) => hasil.id)).size,
  jumlah: butir.reduce((total, { jumlah }) => total + jumlah, 0),
});

/** The items by a name, whatever its letter case, the most frequent first. */
function kelompokkan(butir: readonly Butir[], nama: 'kategori' | 'jenis') {
  return [...bagiPerLabel(butir, (satu) => satu[nama].toUpperCase()).values()]
    .map((isi) => ({ nama: isi[0]![nama], isi, ...hitung(isi) }))
    .sort((a, b) => b.jumlah - a.jumlah || b.titik - a.titik);
}

function hitungPrioritas(butir: readonly Butir[]): { nilai: string; n: number }[] {
  const per = new Map<string, number>();
  for (const { prioritas } of butir) if (prioritas) per.set(prioritas, (per.get(prioritas) ?? 0) + 1);
  return [...per].map(([nilai, n]) => ({ nilai, n })).sort((a, b) => b.n - a.n || a.nilai.localeCompare(b.nilai, 'id'));
}

/** What a session has found, by category and kind. Findings that were deleted since count too. */
export function rekapItemTemuan(hasil: readonly HasilInspeksi[]): RekapTemuan {
  const butir = hasil.flatMap((satu) => itemTemuan(satu).map((item) => bacaButir(satu, item)));
  const kelompok = kelompokkan(butir, 'kategori').map(({ nama: kategori, isi, titik, jumlah }) => ({
    kategori,
    titik,
    jumlah,
    baris: kelompokkan(isi, 'jenis').map((jenis) => ({
      jenis: jenis.nama,
      titik: jenis.titik,
      jumlah: jenis.jumlah,
      gardu: hitung(jenis.isi.filter((satu) => satu.hasil.objek === 'GARDU')).titik,
      prioritas: hitungPrioritas(jenis.isi),
    })),
  }));
  return { kelompok, ...hitung(butir) };
}

/** "P1×2 P3 · 4 gardu". Of a priority such as "P1 - Segera" only the code is shown. */
export function keteranganJenis({ prioritas, gardu }: JenisTemuanSesi): string {
  const kode = prioritas.map(({ nilai, n }) => {
    const pendek = /^\s*(p\d+)\b/i.exec(nilai)?.[1]?.toUpperCase() ?? nilai;
    return n > 1 ? `${pendek}×${n}` : pendek;
  });
  return gabungTeks(' · ', [kode.join(' '), gardu > 0 && `${gardu} gardu`]);
}
