import { fmtBulat } from '@/shared/util/angka';
import { ingat } from '@/shared/util/ingat';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { toInstant } from '@/shared/util/wita';

import type { JtmKatalog, JtmLine, KunciSegmen } from './rekaman';

type Teks = string | null | undefined;

/** A longer span probably joins the wrong poles. */
export const BENTANG_JANGGAL_METER = 150;

export const KATEGORI_KONSTRUKSI = [
  { nilai: 'SUTM', keterangan: 'saluran udara' },
  { nilai: 'SKUTM', keterangan: 'kabel udara' },
  { nilai: 'SKTM', keterangan: 'kabel tanah' },
] as const;

/** The one list of construction types from before each category had its own. */
export const NAMA_DROPDOWN_KONSTRUKSI_LAMA = 'jtm_konstruksi';

export const KONDUKTOR_KOSONG = 'Belum diisi';
export const KONDUKTOR_CAMPURAN = 'Campuran';
export const PENYULANG_KOSONG = 'Tanpa penyulang';
export const ZONA_KOSONG = 'Tanpa zona';

/** Joins the texts that aren't blank, each trimmed. */
export function rangkai(bagian: readonly (Teks | false)[], pemisah = ' · '): string {
  return bagian.flatMap((satu) => (satu && satu.trim()) || []).join(pemisah);
}

/** Puts the word before a name, unless the name begins with it: both "2" and "Zona 2" give "Zona 2". */
export function denganSebutan(sebutan: 'Zona' | 'Segmen', nama: Teks): string {
  const rapi = nama?.trim() ?? '';
  return !rapi || rapi.toUpperCase().startsWith(`${sebutan.toUpperCase()} `) ? rapi : `${sebutan} ${rapi}`;
}

/** Takes "Zona" off a name, for a sentence that already has that word. */
export const tanpaSebutanZona = (zona: string): string => zona.trim().replace(/^zona\s+/i, '');

export function kunciDariId(id: string): KunciSegmen {
  const [penyulangKey = '', zona = '', ...sisa] = id.split('|');
  return { penyulangKey, zona, segmen: sisa.join('|') };
}

export const idDariKunci = ({ penyulangKey, zona, segmen }: KunciSegmen): string => `${penyulangKey}|${zona}|${segmen}`;

export function kunciSegmenDariLine(
  line: Pick<JtmKatalog, 'id' | 'zona' | 'segmen'> & { penyulangKey?: Teks },
): KunciSegmen {
  if (typeof line.penyulangKey !== 'string') return kunciDariId(line.id);
  return { penyulangKey: line.penyulangKey, zona: line.zona ?? '', segmen: line.segmen ?? '' };
}

/** "Anggrek / Zona 1 / Segmen 2". */
export function namaSegmen({ penyulang, zona, segmen }: { penyulang?: Teks; zona?: Teks; segmen?: Teks }): string {
  return rangkai([penyulang, zona, segmen], ' / ');
}

/** Writes a line's id like `namaSegmen` writes its names. */
export const bacaIdSegmen = (id: string): string => id.split('|').filter(Boolean).join(' / ');

export const normalizeUlp = (ulp: Teks): string => kunciWilayah(ulp, 'ULP') || '—';

/** The ULP of a record, by its key where the record lacks the name. */
export const labelUlp = ({ ulp, ulpKey }: { ulp?: Teks; ulpKey?: Teks }): string => normalizeUlp(ulp ?? ulpKey);

export const tergambar = ({ coords }: Pick<JtmLine, 'coords'>): boolean => coords.length >= 2;

const formatDesimal = ingat(
  (desimal: number) =>
    new Intl.NumberFormat('id-ID', { minimumFractionDigits: desimal, maximumFractionDigits: desimal }),
);

/** 1500 as "1,50". */
export const kmDariMeter = (meter: number, desimal = 2): string => formatDesimal(desimal).format(meter / 1000);

/** "850 m", or from a kilometre on "1,50 km". */
export const formatPanjang = (meter: number): string =>
  meter >= 1000 ? `${kmDariMeter(meter)} km` : `${fmtBulat(meter)} m`;

/** "45,0 m". */
export const formatBentang = (meter: number): string =>
  meter >= 1000 ? formatPanjang(meter) : `${formatDesimal(1).format(meter)} m`;

const formatWaktu = ingat(
  (bahasa: string) =>
    new Intl.DateTimeFormat(bahasa, {
      day: 'numeric',
      month: 'short',
      year: 'numeric',
      hour: '2-digit',
      minute: '2-digit',
    }),
);

/** Writes date and time in the phone's time zone. Gives null for a value that is not a time. */
export function waktuAman(waktu: Teks | number): string | null {
  const tanggal = toInstant(waktu || NaN);
  return Number.isNaN(tanggal.getTime()) ? null : formatWaktu('id-ID').format(tanggal);
}

export const beroperasi = (status: Teks): boolean => status?.trim().toUpperCase() === 'OPERASI';

export function labelStatusOperasi(status: Teks): string {
  const rapi = status?.trim() || '—';
  return rapi.charAt(0).toUpperCase() + rapi.slice(1).toLowerCase();
}

export function labelJenisJalur(jenis: Teks): string {
  if (jenis === 'PERCABANGAN') return 'Percabangan';
  return jenis === 'MAINLINE' ? 'Mainline' : jenis || '—';
}

/** "AAAC 150 mm²". */
export function labelKonduktor(jenis: Teks, luas: number | string | null | undefined): string {
  return rangkai([jenis, (luas ?? '') !== '' && `${luas} mm²`], ' ');
}

export const labelKonstruksi = (kategori: Teks, tipe: Teks): string => rangkai([kategori, tipe], ' ');

export function kelompokKonduktor({ konduktor = [] }: Partial<Pick<JtmLine, 'konduktor'>>): string {
  return konduktor.length > 1 ? KONDUKTOR_CAMPURAN : (konduktor[0] ?? KONDUKTOR_KOSONG);
}

export const namaDropdownKonstruksi = (kategori: string): string => `jtm_konstruksi_${kategori.trim().toLowerCase()}`;
