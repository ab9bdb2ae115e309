import { terbesarDulu, type KelompokNilai } from '@/shared/dashboard/kelompok';
import type { DimensiSaring } from '@/shared/dashboard/saring';
import { laporanSelesai, satuLaporan, type BarisLaporan } from '@/shared/laporan/baris-daftar';
import type { Pekerjaan } from '@/shared/laporan/rincian';
import { ingatPerObjek } from '@/shared/util/ingat';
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

/** How often each label occurs in one report. */
type HitungLabel = (row: BarisBerincian) => ReadonlyMap<string, number>;

/** Counts once for each row: a dashboard asks again at every tap. */
function hitungLabel<Entri>(
  daftar: (row: BarisBerincian) => readonly Entri[] | undefined,
  label: (entri: Entri) => string | null | undefined,
): HitungLabel {
  return ingatPerObjek((row) => {
    const kali = new Map<string, number>();
    for (const entri of daftar(row) ?? []) {
      const nama = label(entri)?.trim() || '(Tanpa label)';
      kali.set(nama, (kali.get(nama) ?? 0) + 1);
    }
    return kali;
  });
}

const pekerjaan = ({ items }: BarisBerincian) => items;
const material = ({ materials }: BarisBerincian) => materials;

/** By the key of the dashboard's dimension. */
export const LABEL_RINCIAN = {
  pkjKategori: hitungLabel(pekerjaan, ({ kategoriPkr }) => kategoriPkr),
  pkjJenis: hitungLabel(pekerjaan, ({ jenisPkr }) => jenisPkr),
  pkjItem: hitungLabel(pekerjaan, ({ item, jenisPkr }) => item ?? jenisPkr),
  material: hitungLabel(material, ({ item, kategori }) => item ?? kategori),
};
export type KunciRincian = keyof typeof LABEL_RINCIAN;

/** A report matches when one of its entries does. `labelItem` is what a chip calls a work item. */
export function dimensiRincian(labelItem: string): DimensiSaring<BarisBerincian>[] {
  const label = { pkjKategori: 'Kategori', pkjJenis: 'Jenis', pkjItem: labelItem, material: 'Material' };
  return (Object.keys(label) as KunciRincian[]).map((key) => ({
    key,
    label: label[key],
    cocok: (row, nilai) => LABEL_RINCIAN[key](row).has(nilai),
  }));
}

/** For each label: in how many reports it is, how often in all, and in how many approved ones. The first sorts. */
export function sebaranBarisItem(rows: readonly BarisBerincian[], label: HitungLabel): KelompokNilai[] {
  // Added up in place, and without a pair for each entry: 10,000 reports have some 50,000, at each tap on the dashboard.
  const perLabel = new Map<string, KelompokNilai>();
  for (const row of rows) {
    const selesai = laporanSelesai(row);
    label(row).forEach((kali, nama) => {
      let kelompok = perLabel.get(nama);
      if (!kelompok) perLabel.set(nama, (kelompok = { label: nama, jumlah: 0, nilai: [0, 0, 0] }));
      const { nilai } = kelompok;
      kelompok.jumlah += 1;
      nilai[0]! += 1;
      nilai[1]! += kali;
      nilai[2]! += selesai;
    });
  }
  return [...perLabel.values()].sort(terbesarDulu);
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
