/*
 * Defines an outage and its categories, decides who may see or manage one, and shapes it for
 * answers. terlihat is the base rule: bolehKelola adds the recording roles to it, and bukaGangguan
 * turns a refusal into a 404. Stored outages carry only the id of their category; lengkap joins
 * the words on each read.
 */
import { type Account } from '../../accounts/accounts';
import { dalamLingkup } from '../../accounts/lingkup';
import { type Role } from '../../accounts/roles';
import { found } from '../../core/checks';
import { fixedId } from '../../demo/ids';
import { type Pemanggil } from '../laporan/hak';

export const PEMBACA: readonly Role[] = ['ADMIN', 'TL_UP3', 'TL_ULP', 'MANAGER_UP3', 'MANAGER_ULP', 'KOORDINATOR'];
/**
 * Each of these roles is also in PEMBACA, so whoever records can read too.
 */
export const PENCATAT: readonly Role[] = ['ADMIN', 'TL_UP3', 'TL_ULP'];

export interface KategoriGangguan {
  id: string;
  kode: number;
  nama: string;
  wajibRincian: boolean;
  /**
   * An inactive category stays in the list so that old outages can still be shown, but a new one
   * cannot choose it.
   */
  aktif: boolean;
}

/** The content that users write. */
export interface IsiGangguan {
  waktuKejadian: string;
  up3: string;
  ulp: string;
  penyulang: string;
  zona: string | null;
  segmen: string | null;
  latitude: number | null;
  longitude: number | null;
  kategoriId: string;
  rincianSebab: string | null;
  deskripsi: string | null;
  indikasi: string[];
  arusR: number | null;
  arusS: number | null;
  arusT: number | null;
  arusN: number | null;
}

/** An outage of a feeder. */
export interface Gangguan extends IsiGangguan {
  id: string;
  idLaporan: string;
  status: 'AKTIF' | 'DIBATALKAN';
  sumber: 'HP' | 'WEB' | 'SPREADSHEET';
  idSumber: string | null;
  waktuNyala: string | null;
  cuaca: string | null;
  sheetHilangAt: string | null;
  fotoEvidenUrls: string[];
  fotoTindakLanjutUrls: string[];
  /**
   * Null until the first photo is attached, then left as it is.
   */
  evidenPertamaAt: string | null;
  alasanBatal: string | null;
  dibatalkanAt: string | null;
  createdBy: string | null;
  createdByName: string | null;
  createdAt: string;
  updatedAt: string;
  /**
   * Lets other fields be read by name as unknown, so a misspelt field name is no type error here.
   */
  [isi: string]: unknown;
}

const RINCIAN = 'Lain-lain';
const NONAKTIF = 'Layang-layang';
const NAMA = ['Pohon', 'Hewan', 'Peralatan', 'Petir', 'Cuaca', 'Pihak ketiga', NONAKTIF, 'Beban lebih', RINCIAN];

/**
 * The code is the position plus one: Pohon is 1, Lain-lain 9, Tidak diketahui 10. A name put in
 * the middle would shift the codes after it, and a changed name gives fixedId another input.
 */
export const KATEGORI: readonly KategoriGangguan[] = [...NAMA, 'Tidak diketahui'].map((nama, urutan) => ({
  id: fixedId('kategori-gangguan', nama),
  kode: urutan + 1,
  nama,
  wajibRincian: nama === RINCIAN,
  aktif: nama !== NONAKTIF,
}));

/** Users see the outages of their units, and their own ones wherever those are. */
export const terlihat = (user: Account, gangguan: Gangguan): boolean =>
  gangguan.createdBy === user.id || dalamLingkup(user, gangguan);

/**
 * An author who lost the recording role still sees the outage but no longer manages it.
 */
export const bolehKelola = (user: Account, gangguan: Gangguan): boolean =>
  PENCATAT.includes(user.role) && terlihat(user, gangguan);

export const tanpaFoto = ({ fotoEvidenUrls, fotoTindakLanjutUrls }: Gangguan): boolean =>
  fotoEvidenUrls.length + fotoTindakLanjutUrls.length === 0;

/** The outage, or a 404 also for one outside the caller's units. */
export function bukaGangguan({ state, user }: Pemanggil, id: string): Gangguan {
  const gangguan = state.gangguan.get(id);
  // Missing and hidden outages both become undefined, so the caller cannot tell them apart.
  return found(gangguan && terlihat(user, gangguan) ? gangguan : undefined, 'Gangguan');
}

/** The outage as every answer has it, with its category in words. */
export function lengkap(gangguan: Gangguan) {
  // Relies on kategoriId being in KATEGORI; an unknown id would throw here.
  const { kode, nama, wajibRincian, aktif } = KATEGORI.find(({ id }) => id === gangguan.kategoriId)!;
  // The extra fields go on a copy, so they never get into the stored outage.
  return {
    ...gangguan,
    penyulangKey: gangguan.penyulang.toUpperCase(),
    kategoriKode: kode,
    kategoriNama: nama,
    kategoriWajibRincian: wajibRincian,
    kategoriAktif: aktif,
  };
}
