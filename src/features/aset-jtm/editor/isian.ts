import { bagiPerLabel } from '@/shared/dashboard/kelompok';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import type { Koordinat, Letak } from '@/shared/geo/koordinat';

import {
  bacaIdSegmen,
  BENTANG_JANGGAL_METER,
  kunciSegmenDariLine,
  labelKonduktor,
  labelKonstruksi,
  rangkai,
} from '../format';
import type { JenisJalur } from '../rekaman';
import type { JtmSegmenDetail, JtmTiang, TiangBingkai } from '../rekaman-segmen';
import { letakTiang } from '../rincian';

export const STATUS_OPERASI = ['OPERASI', 'TIDAK OPERASI'] as const;
export const JENIS_AWAL = ['rise_pole', 'percabangan'] as const;
export type JenisAwal = (typeof JENIS_AWAL)[number];

/** The conductor of a span. Both parts are empty when it isn't recorded. */
export interface Konduktor {
  jenis: string;
  /** In mm². */
  luas: string;
}

/** How a pole carries its wires. Either part may be empty. */
export interface Konstruksi {
  kategori: string;
  konstruksi: string;
}

/** One pole of the line being edited. */
export interface TiangJalur extends Konstruksi {
  tiangId: string;
  nomorTiang: string;
  letak: Letak | null;
  /** The pole's kind and size, as a text. */
  bahan: string;
  /** The ids of the other lines that use the pole. */
  saluranLain: readonly string[];
  /** Another line has the pole in its middle, not at its start. */
  dipakaiTengah: boolean;
  /** The conductor of the span that ends here, where it isn't the line's default. The first pole never has one. */
  khusus: Konduktor | null;
  /** The pole was created in this editor, and no saved line uses it yet. */
  baru: boolean;
}

export interface IsianLine {
  penyulang: string;
  zona: string;
  segmen: string;
  statusOperasi: string;
  jenisJalur: JenisJalur;
  /** What the first pole is when another line shares it. Null until the user has chosen. */
  jenisAwal: JenisAwal | null;
  /** The type and size of the conductor of every span that has none of its own. */
  kondJenis: string;
  kondLuas: string;
  jalur: readonly TiangJalur[];
}

const LINE_BARU: IsianLine = {
  penyulang: '',
  zona: '',
  segmen: '',
  statusOperasi: 'OPERASI',
  jenisJalur: 'MAINLINE',
  jenisAwal: null,
  kondJenis: '',
  kondLuas: '',
  jalur: [],
};

const TANPA_KONDUKTOR: Konduktor = { jenis: '', luas: '' };

function konduktorTiang({ jenisKonduktor, luasPenampang }: JtmTiang): Konduktor {
  return { jenis: jenisKonduktor?.trim() ?? '', luas: String(luasPenampang ?? '') };
}

const kunciKonduktor = ({ jenis, luas }: Konduktor) => `${jenis.toUpperCase()}|${luas}`;

/** The most frequent conductor of the spans; of equals, the one met first. */
function konduktorBawaan(tiang: readonly JtmTiang[]): Konduktor {
  const terisi = tiang
    .slice(1)
    .map(konduktorTiang)
    .filter(({ jenis, luas }) => jenis || luas);
  const terbanyak = [...bagiPerLabel(terisi, kunciKonduktor).values()].sort((a, b) => b.length - a.length);
  return terbanyak[0]?.[0] ?? TANPA_KONDUKTOR;
}

/** What the editor opens with: a stored line, or without one a new line. */
export function muatLine(awal: JtmSegmenDetail | null): IsianLine {
  if (!awal) return LINE_BARU;
  const bawaan = konduktorBawaan(awal.tiang);
  return {
    penyulang: awal.penyulang || awal.penyulangKey || '',
    zona: awal.zona,
    segmen: awal.segmen,
    statusOperasi: awal.statusOperasi || 'OPERASI',
    jenisJalur: awal.jenisJalur === 'PERCABANGAN' ? 'PERCABANGAN' : 'MAINLINE',
    jenisAwal: awal.urutanAwal === 0 ? 'percabangan' : 'rise_pole',
    kondJenis: bawaan.jenis,
    kondLuas: bawaan.luas,
    jalur: awal.tiang.map((tiang, ke) => {
      const konduktor = konduktorTiang(tiang);
      return {
        tiangId: tiang.tiangId,
        nomorTiang: tiang.nomorTiang,
        letak: letakTiang(tiang),
        bahan: rangkai([tiang.jenis, tiang.ukuranTiang]),
        saluranLain: tiang.saluranLain ?? [],
        dipakaiTengah: (tiang.urutanLainMaks ?? 0) > 1,
        kategori: tiang.kategoriKonstruksi ?? '',
        konstruksi: tiang.konstruksi ?? '',
        khusus: ke === 0 || kunciKonduktor(konduktor) === kunciKonduktor(bawaan) ? null : konduktor,
        baru: false,
      };
    }),
  };
}

/** Makes a row of a register's pole. `lineId` is the edited line, which is left out of the pole's other lines. */
export function keTiangJalur(
  tiang: TiangBingkai,
  { lineId, bawaan, baru }: { lineId?: string; bawaan: Konstruksi; baru: boolean },
): TiangJalur {
  return {
    tiangId: tiang.id,
    nomorTiang: tiang.nomorTiang,
    letak: letakTiang(tiang),
    bahan: rangkai([tiang.jenis, tiang.ukuranTiang]),
    saluranLain: tiang.saluran.filter((id) => id !== lineId),
    dipakaiTengah: (tiang.urutanMaks ?? 0) > 1,
    kategori: bawaan.kategori,
    konstruksi: bawaan.konstruksi.trim(),
    khusus: null,
    baru,
  };
}

/**
 * How the line starts: null when no other line shares its first pole. Until the user chooses, a pole from the middle of
 * another line starts a branch.
 */
export function jenisAwalEfektif({ jalur: [pertama], jenisAwal }: IsianLine): JenisAwal | null {
  if (!pertama?.saluranLain.length) return null;
  return jenisAwal ?? (pertama.dipakaiTengah ? 'percabangan' : 'rise_pole');
}

/**
 * The number of the line's first pole. That of a branch belongs to the parent line: it has the number 0, and isn't
 * counted.
 */
export const nomorAwal = (isian: IsianLine): 0 | 1 => (jenisAwalEfektif(isian) === 'percabangan' ? 0 : 1);

/** For each pole, the span in metres from the last one before it that has a position. */
export function ukurBentang(jalur: readonly Pick<TiangJalur, 'letak'>[]): (number | null)[] {
  let dari: Koordinat | null = null;
  return jalur.map(({ letak }) => {
    if (!letak) return null;
    const ke = { latitude: letak.lat, longitude: letak.lng };
    const meter = dari && haversineDistanceMeters(dari, ke);
    dari = ke;
    return meter;
  });
}

export const bentangJanggal = (meter: number | null): boolean => (meter ?? 0) > BENTANG_JANGGAL_METER;

/** Warnings about the line. None keeps it from being saved. */
export function peringatanLine(jalur: readonly TiangJalur[]): string[] {
  const janggal = ukurBentang(jalur).filter(bentangJanggal).length;
  const tanpaLetak = jalur.filter(({ letak }) => !letak).length;
  return [
    janggal > 0 && `${janggal} bentang lebih dari ${BENTANG_JANGGAL_METER} m — periksa urutannya. Tetap bisa disimpan.`,
    tanpaLetak > 0 && `${tanpaLetak} tiang tanpa koordinat — garis melompatinya.`,
  ].filter((teks) => teks !== false);
}

const luasSah = (luas: string) => /^\d*$/.test(luas.trim());

/** The errors that must be mended before the line can be saved. */
export function galatLine({ penyulang, segmen, kondLuas, jalur }: IsianLine): string[] {
  const luasSalah = jalur.filter(({ khusus }) => khusus && !luasSah(khusus.luas)).map(({ nomorTiang }) => nomorTiang);
  return [
    !penyulang.trim() && 'Penyulang belum dipilih.',
    !segmen.trim() && 'Segmen line ini belum dipilih.',
    jalur.length < 2 && 'Jalur butuh paling sedikit dua tiang.',
    !luasSah(kondLuas) && `Penampang konduktor (${kondLuas} mm²) harus bilangan bulat.`,
    luasSalah.length > 0 && `Penampang bentang di tiang ${luasSalah.join(', ')} harus bilangan bulat.`,
  ].filter((teks) => teks !== false);
}

/** A text that is equal for two states with the same line, to find unsaved changes. */
export function sidikJari({
  penyulang,
  zona,
  segmen,
  statusOperasi,
  jenisJalur,
  jenisAwal,
  kondJenis,
  kondLuas,
  jalur,
}: IsianLine): string {
  return JSON.stringify([
    penyulang.trim(),
    zona.trim(),
    segmen.trim(),
    statusOperasi,
    jenisJalur,
    jenisAwal,
    kondJenis.trim(),
    kondLuas.trim(),
    jalur.map(({ tiangId, kategori, konstruksi, khusus }) => [tiangId, kategori, konstruksi.trim(), khusus]),
  ]);
}

/**
 * Builds the body of a save. Values of the stored record `awal` that the editor doesn't show are sent back unchanged.
 */
export function badanLine(isian: IsianLine, awal: JtmSegmenDetail | null) {
  const penyulang = isian.penyulang.trim();
  const penyulangSama = awal && penyulang === (awal.penyulang || awal.penyulangKey)?.trim();
  const [pangkalLama] = awal?.tiang ?? [];
  const pangkalSama = pangkalLama !== undefined && pangkalLama.tiangId === isian.jalur[0]?.tiangId;
  // The parent of a branch may be a line that this user can't see.
  const tetapCabang = pangkalSama && awal?.urutanAwal === 0 && isian.jenisAwal === 'percabangan';
  const konduktorPangkal = pangkalSama ? konduktorTiang(pangkalLama) : TANPA_KONDUKTOR;
  const bawaan = { jenis: isian.kondJenis, luas: isian.kondLuas };
  // Also of a pole that was taken out and put back.
  const keterangan = new Map(awal?.tiang.map((tiang) => [tiang.tiangId, tiang.keterangan]));

  return {
    penyulang,
    penyulangKey: penyulangSama ? kunciSegmenDariLine(awal).penyulangKey : penyulang.toUpperCase(),
    zona: isian.zona.trim(),
    segmen: isian.segmen.trim(),
    statusOperasi: isian.statusOperasi,
    jenisJalur: isian.jenisJalur,
    urutanAwal: tetapCabang ? 0 : nomorAwal(isian),
    tiang: isian.jalur.map(({ tiangId, kategori, konstruksi, khusus }, ke) => {
      const { jenis, luas } = ke === 0 ? konduktorPangkal : (khusus ?? bawaan);
      return {
        tiangId,
        kategoriKonstruksi: kategori || null,
        konstruksi: konstruksi.trim() || null,
        jenisKonduktor: jenis.trim() || null,
        luasPenampang: luas.trim() ? Number(luas) : null,
        keterangan: keterangan.get(tiangId) ?? null,
      };
    }),
  };
}

/** The description in a pole's row. `awal` is given for the first row only. */
export function uraianBaris(
  { kategori, konstruksi, khusus, bahan, baru, saluranLain }: TiangJalur,
  awal: JenisAwal | null,
): string {
  const lain = saluranLain.map(bacaIdSegmen);
  if (awal === 'percabangan') return `percabangan · dari ${lain[0]}`;
  const konduktor = khusus && (labelKonduktor(khusus.jenis, khusus.luas) || 'konduktor dikosongkan');
  const uraian = rangkai([labelKonstruksi(kategori, konstruksi), konduktor]) || bahan;
  return rangkai([awal === 'rise_pole' && `rise pole · bersama ${lain.join(', ')}`, baru && 'baru', uraian]) || '—';
}
