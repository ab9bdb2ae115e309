import { UP3_LEVEL_ROLES } from '@/shared/auth/roles';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import { titikNolSemu, type Koordinat } from '@/shared/geo/koordinat';
import { tambahHari } from '@/shared/util/hari-teks';
import { kunciWilayah, stripPrefix } from '@/shared/util/kunci-wilayah';
import { ISO_DATE_PATTERN, toInstant } from '@/shared/util/wita';
import { putuskanBentrok } from '@/shared/versi/bentrok';
import { akunDi } from '@/shared/wilayah/scope';

import type { HasilInspeksi, StatusSesi } from '../rekaman';
import { besar } from './segmen';
import type { TempatTujuan } from './tujuan';

/** How many days back a patrol may be recorded after the fact. */
export const MUNDUR_SUSULAN_HARI = 60;
/** From this distance on, the form warns that a photo lies far from the chosen pole. */
export const AMBANG_FOTO_JAUH_METER = 300;

type Teks = string | null | undefined;

/** Where the point of a late result comes from. It is never a GPS fix. */
export interface TitikSusulan extends Koordinat {
  /** The chosen pole, the photo's position, its stamp read by OCR, or a pin on the map. */
  sumber: 'TIANG' | 'EXIF' | 'OCR' | 'PETA';
  /** How sure the OCR was. */
  keyakinan?: 'HIGH' | 'MEDIUM' | 'LOW' | null;
}

/** A result of a late entry, as the draft keeps it. */
export interface HasilSusulan extends HasilInspeksi {
  /** The units of the chosen segment. */
  up3Segmen: string | null;
  ulpSegmen: string | null;
  titik: TitikSusulan | null;
  fotoUkuran: { width: number; height: number } | null;
}

const terbaca = (tanggal: string) => !Number.isNaN(toInstant(`${tanggal.slice(0, 10)}T00:00:00Z`).getTime());

/** So many days later. A text that is no date comes back as it is. */
export const geserTanggal = (tanggal: string, hari: number): string =>
  terbaca(tanggal) ? tambahHari(tanggal, hari) : tanggal;

export const batasTanggalSusulan = (hariIni: string): { min: string; max: string } => ({
  min: geserTanggal(hariIni, -MUNDUR_SUSULAN_HARI),
  max: hariIni,
});

/** What is wrong with the day of a late entry, or null. */
export function periksaTanggalSusulan(tanggal: Teks, hariIni: string): string | null {
  if (!tanggal) return 'Tanggal patroli wajib dipilih';
  if (!ISO_DATE_PATTERN.test(tanggal) || !terbaca(tanggal)) return 'Tanggal patroli tidak valid';
  if (tanggal > hariIni) return 'Tanggal patroli tidak boleh di masa depan';
  return tanggal < batasTanggalSusulan(hariIni).min
    ? `Tanggal patroli paling lama ${MUNDUR_SUSULAN_HARI} hari ke belakang`
    : null;
}

export const statusSusulanLokal = (tanggal: string, hariIni: string): StatusSesi =>
  tanggal === hariIni ? 'SELESAI' : 'DITUTUP_OTOMATIS';

export interface AkunWilayah {
  role?: Teks;
  up3?: Teks;
  ulp?: Teks;
}

export interface Wilayah {
  up3: string | null;
  ulp: string | null;
}

/** A unit's name without "ULP " or "UP3 ", in its own letter case. Empty without a name. */
export const namaWilayah = (nama: Teks, jenis: 'ULP' | 'UP3'): string => stripPrefix(nama?.trim(), jenis);

const peran = ({ role }: AkunWilayah) => (role ?? '').toUpperCase();

/** Whether an account chooses the ULP of each patrol. The others always work in their own. */
export const akunTingkatUp3 = (akun: AkunWilayah): boolean =>
  UP3_LEVEL_ROLES.includes(peran(akun)) || ['', 'ALL'].includes(namaWilayah(akun.ulp, 'ULP').toUpperCase());

/** The account as it counts for a late entry. One that has results goes on in the ULP in which it was begun. */
export const akunSusulan = (akun: AkunWilayah, { hasil, up3, ulp }: Partial<Wilayah> & { hasil: readonly unknown[] }) =>
  hasil.length > 0 ? akunDi(akun, { up3, ulp }) : akun;

/** The area under which a late entry is saved. Null while it can't be: a ULP has still to be chosen. */
export function wilayahSusulan(
  akun: AkunWilayah,
  pilihan: Partial<Wilayah> | null,
): { up3: string; ulp: string } | null {
  const up3Akun = namaWilayah(akun.up3, 'UP3');
  if (!akunTingkatUp3(akun)) return up3Akun ? { up3: up3Akun, ulp: namaWilayah(akun.ulp, 'ULP') } : null;
  const up3 = namaWilayah(pilihan?.up3, 'UP3') || up3Akun;
  const ulp = namaWilayah(pilihan?.ulp, 'ULP');
  return up3 && ulp ? { up3, ulp } : null;
}

/** The area whose segments may be chosen. Null means any. */
export function batasSegmenSusulan(akun: AkunWilayah, pilihan: Partial<Wilayah> | null): Wilayah {
  const up3 = namaWilayah(akun.up3, 'UP3') || null;
  if (!akunTingkatUp3(akun)) return { up3, ulp: namaWilayah(akun.ulp, 'ULP') || null };
  return wilayahSusulan(akun, pilihan) ?? { up3: peran(akun) === 'ADMIN' ? null : up3, ulp: null };
}

/** The rows inside an area. A row without a UP3 stays as long as only the UP3 is asked for. */
export function saringSegmenWilayah<Baris extends { up3?: Teks; ulp?: Teks }>(
  baris: readonly Baris[],
  batas: Wilayah,
): Baris[] {
  const ulp = kunciWilayah(batas.ulp, 'ULP');
  if (ulp) return baris.filter((satu) => kunciWilayah(satu.ulp, 'ULP') === ulp);
  const up3 = kunciWilayah(batas.up3, 'UP3');
  return baris.filter((satu) => !up3 || !satu.up3 || kunciWilayah(satu.up3, 'UP3') === up3);
}

/** Names the first result that lies outside the session's ULP. One whose ULP was never known is passed over. */
export function periksaWilayahHasilSusulan(
  sesi: { ulp: Teks },
  hasil: readonly { segmen: string; ulp?: string | null }[],
): string | null {
  const kunci = kunciWilayah(sesi.ulp, 'ULP');
  const luar = hasil.find(({ ulp }) => ulp !== undefined && kunciWilayah(ulp, 'ULP') !== kunci);
  if (!luar) return null;
  const ulp = namaWilayah(luar.ulp, 'ULP');
  const letak = ulp ? `ada di ULP ${ulp}` : 'tidak ber-ULP';
  const milikSesi = namaWilayah(sesi.ulp, 'ULP');
  return `Segmen "${luar.segmen.trim()}" ${letak}, bukan ULP ${milikSesi} (wilayah sesi). Ubah segmen hasil itu.`;
}

type Tempat = { [kolom in keyof TempatTujuan]?: Teks };

/** Whether a result lies on the planned target. Without a planned feeder every one does. */
export function cocokTujuan(hasil: Tempat, tujuan: Tempat): boolean {
  if (!besar(tujuan.penyulang)) return true;
  if (besar(hasil.penyulang) !== besar(tujuan.penyulang)) return false;
  if (!besar(tujuan.zona)) return true;
  if (besar(hasil.zona) !== besar(tujuan.zona)) return false;
  return !besar(tujuan.segmen) || besar(hasil.segmen) === besar(tujuan.segmen);
}

/** How many results a new choice leaves outside, and how many of these lie in another ULP. */
export function hasilLuarPilihanSusulan(
  hasil: readonly (Tempat & { ulpSegmen?: Teks })[],
  pilihan: Tempat & { ulp?: Teks },
): { beda: number; bedaUlp: number } {
  const ulp = kunciWilayah(pilihan.ulp, 'ULP');
  const diUlpLain = ({ ulpSegmen }: { ulpSegmen?: Teks }) => ulp !== '' && kunciWilayah(ulpSegmen, 'ULP') !== ulp;
  return {
    beda: hasil.filter((satu) => diUlpLain(satu) || !cocokTujuan(satu, pilihan)).length,
    bedaUlp: hasil.filter(diUlpLain).length,
  };
}

/** Asks before another area or target, when it would leave results of the draft outside. Null when there are none. */
export function tanyaGantiTujuan(
  { ulp, hasil }: { ulp?: Teks; hasil: readonly (Tempat & { ulpSegmen?: Teks })[] },
  pilihan: Tempat & { ulp?: Teks },
): { judul: string; pesan: string } | null {
  const { beda, bedaUlp } = hasilLuarPilihanSusulan(hasil, pilihan);
  if (beda === 0) return null;
  const ulpBaru = pilihan.ulp && kunciWilayah(pilihan.ulp, 'ULP') !== kunciWilayah(ulp, 'ULP');
  return {
    judul: ulpBaru ? `Ganti ke ULP ${pilihan.ulp}?` : 'Ganti tujuan?',
    pesan:
      bedaUlp > 0
        ? `${bedaUlp} hasil di draf bukan segmen ULP ${pilihan.ulp}. Hasil itu tetap di draf, tapi susulan baru bisa disimpan setelah segmennya diubah atau hasilnya dihapus.`
        : `${beda} hasil di draf di luar tujuan baru. Hasil tetap disimpan apa adanya — tujuan hanya rencana patroli.`,
  };
}

/** Puts what lies on the target first. Within both groups the order stays. @public The app itself doesn't call it. */
export function urutkanMenurutTujuan<Isi>(daftar: readonly Isi[], tempat: (isi: Isi) => Tempat, tujuan: Tempat): Isi[] {
  const cocok = (isi: Isi) => cocokTujuan(tempat(isi), tujuan);
  return [...daftar.filter(cocok), ...daftar.filter((isi) => !cocok(isi))];
}

type MungkinTitik = { latitude?: unknown; longitude?: unknown } | null | undefined;

/** Whether a point can be where somebody was. */
export function titikSah<Titik extends MungkinTitik>(titik: Titik): titik is Titik & Koordinat {
  const { latitude, longitude } = titik ?? {};
  if (typeof latitude !== 'number' || typeof longitude !== 'number') return false;
  return Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 && !titikNolSemu(latitude, longitude);
}

/** A new photo's position replaces every point but a pin that was set by hand. */
export const bolehTimpaDariFoto = (titik: TitikSusulan | null | undefined): boolean => titik?.sumber !== 'PETA';

interface PilihanTitik {
  tiang: MungkinTitik;
  titik: TitikSusulan | null;
}

/** The point of a late result. The chosen pole's own position comes first. */
export function titikHasilSusulan({ tiang, titik }: PilihanTitik): TitikSusulan | null {
  if (titikSah(tiang)) return { latitude: tiang.latitude, longitude: tiang.longitude, sumber: 'TIANG' };
  return titikSah(titik) ? titik : null;
}

export function periksaLokasiSusulan({ tiangTersedia, ...pilihan }: PilihanTitik & { tiangTersedia: boolean }) {
  if (tiangTersedia && !pilihan.tiang) return 'Tiang wajib';
  return titikHasilSusulan(pilihan) ? null : 'Titik lokasi wajib — dari foto atau peta';
}

const KATA_KEYAKINAN = { HIGH: 'tinggi', MEDIUM: 'sedang', LOW: 'rendah' } as const;

/** What the form says about a point. Nothing for a source that another version of the app has stored. */
export function labelSumberTitik({ sumber, keyakinan }: Pick<TitikSusulan, 'sumber' | 'keyakinan'>): string | null {
  const yakin = KATA_KEYAKINAN[keyakinan ?? 'LOW'];
  const label: Readonly<Record<string, string>> = {
    TIANG: 'Titik = koordinat tiang terpilih',
    EXIF: 'Titik dari lokasi foto',
    OCR: `Titik dibaca dari watermark foto (yakin ${yakin}) — periksa`,
    PETA: 'Titik dipilih di peta',
  };
  return label[sumber] ?? null;
}

/** How far a photo was taken from the chosen pole, in whole metres. Null while that is near enough. */
export function jarakFotoJauhDariTiang(
  tiang: MungkinTitik,
  titik: TitikSusulan | null | undefined,
  ambangMeter = AMBANG_FOTO_JAUH_METER,
): number | null {
  const dariFoto = titik?.sumber === 'EXIF' || titik?.sumber === 'OCR';
  if (!dariFoto || !titikSah(tiang) || !titikSah(titik)) return null;
  const jarak = Math.round(haversineDistanceMeters(tiang, titik));
  return jarak > ambangMeter ? jarak : null;
}

/** Numbers the results by their place. One that already has its number stays the same record. */
export const nomoriHasil = <Hasil extends { urutan: number }>(hasil: readonly Hasil[]): Hasil[] =>
  hasil.map((satu, urutan) => (satu.urutan === urutan ? satu : { ...satu, urutan }));

export function gantiAtauTambahHasil<Hasil extends { id: string; urutan: number }>(
  daftar: readonly Hasil[],
  hasil: Hasil,
): Hasil[] {
  const ada = daftar.some(({ id }) => id === hasil.id);
  return nomoriHasil(ada ? daftar.map((satu) => (satu.id === hasil.id ? hasil : satu)) : [...daftar, hasil]);
}

/** The fields of a late result that make sense only together. */
const SEHIMPUN: readonly (readonly (keyof HasilSusulan)[])[] = [
  ['penyulang', 'zona', 'segmen', 'segmenTerdaftar', 'up3Segmen', 'ulpSegmen', 'tiangId', 'kodeTiang'],
  ['latitude', 'longitude', 'titik'],
  ['kondisi', 'items'],
  ['objek', 'asetGarduId', 'kodeGardu'],
  ['fotoUri', 'fotoUkuran'],
];

/**
 * A late result with only what its form has changed since it was opened (`semula`), over the result as the draft has it now:
 * another form of it may have been saved meanwhile.
 */
export function gabungHasilSusulan(semula: HasilSusulan, baru: HasilSusulan, kini: HasilSusulan): HasilSusulan {
  const [seen, mine, theirs] = [{ ...semula }, { ...baru }, { ...kini }];
  const { changes } = putuskanBentrok({ seen, mine, theirs, groups: SEHIMPUN });
  const { evidenUris: dulu = [] } = semula;
  const { evidenUris: milik = [] } = baru;
  const tetap = (kini.evidenUris ?? []).filter((uri) => milik.includes(uri) || !dulu.includes(uri));
  return { ...kini, ...changes, evidenUris: [...tetap, ...milik.filter((uri) => !dulu.includes(uri))] };
}
