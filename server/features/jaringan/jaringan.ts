/** A pole of the register. It exists whether or not a line uses it. */
export interface Tiang {
  id: string;
  up3: string;
  ulp: string;
  nomorTiang: string;
  latitude: number | null;
  longitude: number | null;
  /** Of the medium or the low voltage. */
  kategori: 'JTM' | 'JTR';
  jenis: string | null;
  ukuranTiang: string | null;
  jumlahSirkuit: number | null;
  /** Several poles may stand at one point. */
  jumlahTiang: number;
  ssotNumberEam: string | null;
  assetNumberEam: string | null;
  keterangan: string | null;
  dibuat: string;
  diperbarui: string;
}

/** A low-voltage line. It leaves a substation in one of its directions. */
export interface SaluranJtr {
  kodeGardu: string;
  jurusan: string;
  segmen: string;
  tiang: { tiangId: string; konstruksi: string | null }[];
}

/** A pole's place in one line. The conductor is that of the span that arrives at it. */
export interface TiangSaluran {
  tiangId: string;
  kategoriKonstruksi: string | null;
  konstruksi: string | null;
  jenisKonduktor: string | null;
  luasPenampang: number | null;
  keterangan: string | null;
}

export interface KunciSaluran {
  penyulangKey: string;
  zona: string;
  segmen: string;
}

export interface RiwayatSaluran {
  id: string;
  timestamp: string;
  userName: string;
  byRole: string;
  action: string;
  meta: object;
}

/** A line as it is stored. Lengths and its place in the tree are derived from its poles. */
export interface Saluran extends KunciSaluran {
  penyulang: string;
  up3: string;
  ulp: string;
  subUlp: string | null;
  statusOperasi: string;
  jenisJalur: string;
  /** 0 when its first pole is its parent's. */
  urutanAwal: number;
  tiang: TiangSaluran[];
  dibuat: string;
  diperbarui: string;
  /** The newest first. */
  riwayat: RiwayatSaluran[];
}

export interface Jaringan {
  tiang: Map<string, Tiang>;
  /** Every save replaces the whole list, so that what was derived from it can be kept until then. */
  saluran: readonly Saluran[];
  saluranJtr: readonly SaluranJtr[];
}

/** A pole's number as it is painted on it. */
export const formatNomor = (nomor: number): string => String(nomor).padStart(5, '0');

export const idSaluran = ({ penyulangKey, zona, segmen }: KunciSaluran) => `${penyulangKey}|${zona}|${segmen}`;

const METER_PER_DERAJAT = 111_195;

/** In metres. Near the equator a degree is equally long in both directions. */
export function jarak([latA, lngA]: readonly [number, number], [latB, lngB]: readonly [number, number]): number {
  return Math.hypot(latB - latA, lngB - lngA) * METER_PER_DERAJAT;
}
