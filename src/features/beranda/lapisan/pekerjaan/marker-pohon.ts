/*
 * Builds the markers for work on trees: routine cutting, priority points and extra felling. The
 * first two share one builder and differ in colour, unit and the function that makes photo
 * addresses, while extra felling has its own title, diameter row and photo order. Photos are tried
 * from the most telling to the least, ending with the one before the work. Except for that last
 * one, a photo is shown only if the record has a stored address for it.
 */
import type { MapMarker } from '@/components/map/jenis';
import { buildFotoP0Url, buildFotoPenebanganUrl, buildFotoRowUrl, PHOTO_WIDTH, versiFoto } from '@/shared/foto/alamat';
import { ingatPerObjek } from '@/shared/util/ingat';
import { gabungTeks } from '@/shared/util/teks';

import { WARNA_PEKERJAAN, IDENTITAS } from '../../warna';
import { isDraf, markerLaporan, pembuatLaporan, unitLaporan, type FotoMarker, type LaporanPeta } from './umum';

type Teks = string | null | undefined;

interface Pohon extends LaporanPeta {
  segmen?: Teks;
  jenisPohon?: Teks;
  fotoSebelumUrls?: readonly string[];
  fotoSesudahUrls?: readonly string[];
  collageUrl?: Teks;
}

export interface EksekusiPeta extends Pohon {
  eksekusi?: Teks;
  jumlah?: number | null;
  thumbnailUrl?: Teks;
}

export interface TebangPeta extends Pohon {
  jumlahPohon?: number | null;
  diameter?: Teks;
  fotoBatangUrls?: readonly string[];
}

/**
 * Missing, zero and negative amounts give an empty text, so the title ends with the name of the
 * tree. 3 gives ' × 3'.
 */
const kali = (jumlah: number | null | undefined, tulis: (nilai: number) => string = String) =>
  jumlah && jumlah > 0 ? ` × ${tulis(jumlah)}` : '';

const infoPohon = (laporan: Pohon, unit: Teks) => [
  { label: 'Tanggal', value: laporan.tanggal },
  { label: 'Segmen', value: laporan.segmen },
  { label: 'Pembuat', value: pembuatLaporan(laporan, unit) },
];

/**
 * The builders for the three kinds of work are passed around under this one type, so their
 * parameters have to stay compatible.
 */
type BuatAlamat = typeof buildFotoRowUrl;

/** The photo before the work. Its address is known even when the list doesn't say that there is one. */
function fotoSebelum(laporan: Pohon, alamat: BuatAlamat): FotoMarker | null {
  if (isDraf(laporan)) return null;
  // Where the list holds no address to take a version from, the time of the last change stands in
  // for it.
  const version = versiFoto(laporan.fotoSebelumUrls?.[0]) ?? laporan.updatedAt;
  return { url: alamat(laporan.id, 'sebelum', { index: 0, version, width: PHOTO_WIDTH.MAP }), badge: 'SEBELUM' };
}

/**
 * `tersimpan` proves that the photo exists and supplies its version. The address itself is built
 * from the report's id and the group, for the first photo of that group.
 */
const fotoGrup = (laporan: Pohon, alamat: BuatAlamat, grup: string, tersimpan: string, badge?: string): FotoMarker => ({
  url: alamat(laporan.id, grup, { index: 0, version: versiFoto(tersimpan), width: PHOTO_WIDTH.MAP }),
  badge,
});

/**
 * The draft status is checked only in the last resort, fotoSebelum. A draft with a collage,
 * thumbnail or photo after the work therefore shows it, and one with none of these has no photo.
 */
function fotoEksekusi(laporan: EksekusiPeta, alamat: BuatAlamat): FotoMarker | null {
  const { collageUrl, thumbnailUrl, fotoSesudahUrls } = laporan;
  if (collageUrl) return fotoGrup(laporan, alamat, 'collage', collageUrl, 'COLLAGE');
  // A thumbnail has no badge, as it doesn't say which stage of the work it shows.
  if (thumbnailUrl) return fotoGrup(laporan, alamat, 'thumbnail', thumbnailUrl);
  const sesudah = fotoSesudahUrls?.[0];
  return sesudah ? fotoGrup(laporan, alamat, 'sesudah', sesudah, 'SESUDAH') : fotoSebelum(laporan, alamat);
}

/**
 * The same order as for the other work, but with the trunk in place of a thumbnail, and only after
 * the photo of the finished work.
 */
function fotoTebang(laporan: TebangPeta): FotoMarker | null {
  const { collageUrl, fotoSesudahUrls, fotoBatangUrls } = laporan;
  const alamat = buildFotoPenebanganUrl;
  if (collageUrl) return fotoGrup(laporan, alamat, 'collage', collageUrl, 'COLLAGE');
  const [sesudah, batang] = [fotoSesudahUrls?.[0], fotoBatangUrls?.[0]];
  if (sesudah) return fotoGrup(laporan, alamat, 'sesudah', sesudah, 'SESUDAH');
  return batang ? fotoGrup(laporan, alamat, 'batang', batang, 'BATANG') : fotoSebelum(laporan, alamat);
}

function markerEksekusi(laporan: EksekusiPeta, jenis: 'row' | 'p0'): MapMarker {
  const isRow = jenis === 'row';
  // 'TEBANG' and 'Bambu' become 'TEBANG Bambu'. If both are missing, the title is a dash and the
  // amount is left out too.
  const nama = gabungTeks(' ', [laporan.eksekusi, laporan.jenisPohon]);
  return markerLaporan(laporan, {
    jenis,
    warna: isRow ? WARNA_PEKERJAAN.row : IDENTITAS.merah.color,
    title: nama ? `${nama}${kali(laporan.jumlah)}` : '—',
    info: infoPohon(laporan, isRow ? laporan.ulp : unitLaporan(laporan)),
    foto: fotoEksekusi(laporan, isRow ? buildFotoRowUrl : buildFotoP0Url),
  });
}

export const markerRow = ingatPerObjek((laporan: EksekusiPeta) => markerEksekusi(laporan, 'row'));
export const markerP0 = ingatPerObjek((laporan: EksekusiPeta) => markerEksekusi(laporan, 'p0'));

/**
 * Amounts here may be fractions: 2.5 stays '2.5', while 3 is written without a decimal.
 */
const tulisPohon = (jumlah: number) => (Number.isInteger(jumlah) ? String(jumlah) : jumlah.toFixed(1));

export const markerTebang = ingatPerObjek((laporan: TebangPeta): MapMarker => {
  const { jenisPohon, jumlahPohon, diameter } = laporan;
  return markerLaporan(laporan, {
    jenis: 'ekstra',
    warna: IDENTITAS.cokelat.color,
    title: jenisPohon ? `${jenisPohon}${kali(jumlahPohon, tulisPohon)}` : '—',
    info: [
      ...infoPohon(laporan, unitLaporan(laporan)),
      { label: 'Diameter', value: diameter?.trim() ? `Ø ${diameter}` : null },
    ],
    foto: fotoTebang(laporan),
  });
});
