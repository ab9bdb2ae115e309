import { terbesarDulu, type KelompokNilai } from '@/shared/dashboard/kelompok';
import type { DimensiSaring } from '@/shared/dashboard/saring';
import { laporanSelesai, satuLaporan, type BarisLaporan } from '@/shared/laporan/baris-daftar';
import type { Pekerjaan } from '@/shared/laporan/rincian';
import { gabungTeks } from '@/shared/util/teks';

/** A row of a list whose reports have work items and materials. A draft has the lists, but not their counts. */
export interface BarisBerincian extends BarisLaporan {
  items?: readonly Pekerjaan[];
  materials?: readonly { kategori?: string | null; item?: string | null }[];
  itemCount?: number;
  materialCount?: number;
}

export const UKURAN_LAPORAN = { nilai: satuLaporan, satuan: 'laporan', perHari: 'Laporan/hari' };

export const jumlahMaterial = ({ materialCount }: BarisBerincian) => materialCount ?? null;

/** The labels of a report's entries, one for each entry. */
type BacaLabel = (row: BarisBerincian) => readonly string[];

const labelEntri =
  <Entri>(
    daftar: (row: BarisBerincian) => readonly Entri[] | undefined,
    label: (entri: Entri) => string | null | undefined,
  ): BacaLabel =>
  (row) =>
    (daftar(row) ?? []).map((entri) => label(entri)?.trim() || '(Tanpa label)');

const pekerjaan = ({ items }: BarisBerincian) => items;
const material = ({ materials }: BarisBerincian) => materials;

/** By the key of the dashboard's dimension. */
export const LABEL_RINCIAN = {
  pkjKategori: labelEntri(pekerjaan, ({ kategoriPkr }) => kategoriPkr),
  pkjJenis: labelEntri(pekerjaan, ({ jenisPkr }) => jenisPkr),
  pkjItem: labelEntri(pekerjaan, ({ item, jenisPkr }) => item ?? jenisPkr),
  material: labelEntri(material, ({ item, kategori }) => item ?? kategori),
};
export type KunciRincian = keyof typeof LABEL_RINCIAN;

/** A report matches when one of its entries does. `labelItem` is what a chip calls a work item. */
export function dimensiRincian(labelItem: string): DimensiSaring<BarisBerincian>[] {
  const label = { pkjKategori: 'Kategori', pkjJenis: 'Jenis', pkjItem: labelItem, material: 'Material' };
  return (Object.keys(label) as KunciRincian[]).map((key) => ({
    key,
    label: label[key],
    cocok: (row, nilai) => LABEL_RINCIAN[key](row).includes(nilai),
  }));
}

/** For each label: in how many reports it is, how often in all, and in how many approved ones. The first sorts. */
export function sebaranBarisItem(rows: readonly BarisBerincian[], label: BacaLabel): KelompokNilai[] {
  const perLabel = new Map<string, { kelompok: KelompokNilai; terakhir?: BarisBerincian }>();
  for (const row of rows) {
    const selesai = laporanSelesai(row);
    for (const nama of label(row)) {
      let satu = perLabel.get(nama);
      if (!satu) perLabel.set(nama, (satu = { kelompok: { label: nama, jumlah: 0, nilai: [0, 0, 0] } }));
      // Added up in place: 10,000 reports have some 50,000 entries, at each tap on the dashboard.
      const { kelompok } = satu;
      kelompok.nilai[1]! += 1;
      if (satu.terakhir === row) continue;
      satu.terakhir = row;
      kelompok.jumlah += 1;
      kelompok.nilai[0]! += 1;
      kelompok.nilai[2]! += selesai;
    }
  }
  return [...perLabel.values()].map(({ kelompok }) => kelompok).sort(terbesarDulu);
}

export type NamaPekerjaan = (pekerjaan: Pekerjaan) => string | null | undefined;

/** What was done, such as "Ganti NH fuse", each text once. */
export function daftarPekerjaan(
  { items = [] }: BarisBerincian,
  nama: NamaPekerjaan = ({ item, jenisPkr }) => item || jenisPkr,
): string[] {
  const teks = items.map((satu) => gabungTeks(' ', [satu.tindakan?.trim(), nama(satu)?.trim()]));
  return [...new Set(teks)].filter(Boolean);
}

/** The work in one line: "Ganti NH fuse +2". Empty without work. */
export function ringkasPekerjaan([pertama = '', ...lain]: readonly string[]): string {
  return lain.length > 0 ? `${pertama} +${lain.length}` : pertama;
}
