import { UP3_LEVEL_ROLES } from '@/shared/auth/roles';
import { urutkan } from '@/shared/util/urutan';

type Teks = string | null;

/** What the recap's filter reads of a row. */
export interface BarisRekap {
  status?: Teks;
  up3?: Teks;
  ulp?: Teks;
  penyulang?: Teks;
  zona?: Teks;
  segmen?: Teks;
  klasifikasi?: Teks;
  kodeGardu?: Teks;
  waktu?: Teks;
  diameter?: Teks;
  createdByName?: Teks;
  kategoriBeban?: Teks;
  kategoriTegangan?: Teks;
  kategoriUnbalance?: Teks;
  kapasitas?: Teks | number;
  fasa?: Teks | number;
  items?: readonly { jenis?: Teks; item?: Teks; jenisPkr?: Teks }[] | null;
}

export interface OpsiRekap {
  key: string;
  count: number;
}

export interface DimensiRekap {
  judul: string;
  /** The row's keys: upper-cased, but unlike on the dashboard not trimmed. Only work items have several. */
  kunci: (row: BarisRekap) => string | readonly string[];
  label?: (kunci: string) => string;
  /** Instead of the most frequent first. */
  urut?: (opsi: OpsiRekap[]) => OpsiRekap[];
}

const bidang = (nama: Exclude<keyof BarisRekap, 'items'>) => (row: BarisRekap) => String(row[nama] ?? '').toUpperCase();

function jenisItem({ items }: BarisRekap): string[] {
  const jenis = (items ?? []).map((satu) => (satu.jenis ?? satu.item ?? satu.jenisPkr ?? '').trim().toUpperCase());
  return [...new Set(jenis)];
}

const awalBesar = (kata: string) => kata.charAt(0) + kata.slice(1).toLowerCase();

/** "BELUM_TERUKUR" as "Belum Terukur". */
export function labelKategori(kunci: string): string {
  return kunci.split('_').filter(Boolean).map(awalBesar).join(' ');
}

const terbanyakDulu = (opsi: OpsiRekap[]) => opsi.sort((a, b) => b.count - a.count);

/** What isn't a number comes last. */
function menurutAngka(opsi: OpsiRekap[]): OpsiRekap[] {
  const nilai = ({ key }: OpsiRekap) => (Number.isNaN(Number(key)) ? Number.MAX_VALUE : Number(key));
  return terbanyakDulu(opsi).sort((a, b) => nilai(a) - nilai(b));
}

/** In the order of the filter sheet. */
const DIMENSI = {
  up3: { judul: 'UP3', kunci: bidang('up3') },
  ulp: { judul: 'ULP', kunci: bidang('ulp') },
  penyulang: { judul: 'Penyulang', kunci: bidang('penyulang') },
  zona: { judul: 'Zona', kunci: bidang('zona') },
  segmen: { judul: 'Segmen', kunci: bidang('segmen') },
  klasifikasi: { judul: 'Klasifikasi', kunci: bidang('klasifikasi'), label: (kunci) => kunci.replaceAll('_', ' ') },
  itemPekerjaan: { judul: 'Item Pekerjaan', kunci: jenisItem, urut: (opsi) => terbanyakDulu(urutkan(opsi, ['key'])) },
  kodeGardu: { judul: 'Kode Gardu', kunci: bidang('kodeGardu') },
  waktu: { judul: 'Waktu Pengukuran', kunci: bidang('waktu'), label: awalBesar },
  diameter: { judul: 'Diameter Batang', kunci: bidang('diameter') },
  pembuat: { judul: 'Pembuat', kunci: bidang('createdByName'), label: (kunci) => kunci.replace(/[^ ]+/g, awalBesar) },
  kategoriBeban: { judul: 'Kategori Beban', kunci: bidang('kategoriBeban'), label: labelKategori },
  kategoriTegangan: { judul: 'Kategori Tegangan', kunci: bidang('kategoriTegangan'), label: labelKategori },
  kategoriUnbalance: { judul: 'Kategori Unbalance', kunci: bidang('kategoriUnbalance'), label: labelKategori },
  kapasitas: { judul: 'Kapasitas', kunci: bidang('kapasitas'), label: (kunci) => `${kunci} kVA`, urut: menurutAngka },
  fasa: { judul: 'Fasa', kunci: bidang('fasa'), label: (kunci) => `${kunci} Fasa`, urut: menurutAngka },
} satisfies Record<string, DimensiRekap>;

export type KunciRekap = keyof typeof DIMENSI;
export const DIMENSI_REKAP: Readonly<Record<KunciRekap, DimensiRekap>> = DIMENSI;
const SEMUA_KUNCI = Object.keys(DIMENSI) as KunciRekap[];

export const DIMENSI_BAKU: readonly KunciRekap[] = ['up3', 'ulp', 'penyulang', 'zona', 'segmen'];

/** Only those who see several units can choose among them. */
const PERAN_DIMENSI: Partial<Record<KunciRekap, readonly string[]>> = {
  up3: ['ADMIN'],
  ulp: UP3_LEVEL_ROLES,
};

/** Of the dimensions that a screen offers, those that this role gets, in the sheet's order. */
export function dimensiTampil(diminta: readonly KunciRekap[], role: string | undefined): KunciRekap[] {
  const peran = (role ?? '').toUpperCase();
  return SEMUA_KUNCI.filter((key) => diminta.includes(key) && (PERAN_DIMENSI[key]?.includes(peran) ?? true));
}

/** The chosen keys by dimension. No list is empty. */
export type PilihanRekap = Readonly<Partial<Record<KunciRekap, readonly string[]>>>;

/** Whether a row has one of the chosen keys in every dimension. */
export function ujiPilihan(pilihan: PilihanRekap, kecuali?: KunciRekap): (row: BarisRekap) => boolean {
  const uji = SEMUA_KUNCI.filter((key) => key !== kecuali && pilihan[key]).map((key) => {
    const dicari = new Set(pilihan[key]);
    return (row: BarisRekap) => {
      const kunci = DIMENSI_REKAP[key].kunci(row);
      return typeof kunci === 'string' ? dicari.has(kunci) : kunci.some((satu) => dicari.has(satu));
    };
  });
  return (row) => uji.every((lolos) => lolos(row));
}

/** How many rows have each key, in the order in which the keys are met. Empty keys aren't counted. */
export function hitungKunci(rows: readonly BarisRekap[], kunci: DimensiRekap['kunci']): Map<string, number> {
  const jumlah = new Map<string, number>();
  const tambah = (satu: string) => satu && jumlah.set(satu, (jumlah.get(satu) ?? 0) + 1);
  for (const row of rows) {
    const milik = kunci(row);
    if (typeof milik === 'string') tambah(milik);
    else milik.forEach(tambah);
  }
  return jumlah;
}

/** The values that can still be reached under the choices of the other dimensions. */
export function opsiDimensi(rows: readonly BarisRekap[], key: KunciRekap, pilihan: PilihanRekap): OpsiRekap[] {
  const { kunci, urut = terbanyakDulu } = DIMENSI_REKAP[key];
  const jumlah = hitungKunci(rows.filter(ujiPilihan(pilihan, key)), kunci);
  return urut([...jumlah].map(([satu, count]) => ({ key: satu, count })));
}

export const kunciStatus = bidang('status');

/** The text of each row that a search looks into. Values that aren't texts are not searched. */
export function bangunIndeksCari<T>(rows: readonly T[], teks: (row: T) => readonly unknown[]): string[] {
  return rows.map((row) =>
    teks(row)
      .filter((satu) => typeof satu === 'string' && satu !== '')
      .join(' ')
      .toLowerCase(),
  );
}
