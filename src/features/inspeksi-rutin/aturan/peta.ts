import type { BarisInfo, MapLine, MapMarker, MapTitik } from '@/components/map/jenis';
import { labelJenisJalur } from '@/features/aset-jtm/format';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { jarakTitikMeter } from '@/features/gardu/aturan/terdekat';
import { isTrustedApiUrl } from '@/shared/api/trusted-host';
import { PHOTO_WIDTH, urlFotoLebar } from '@/shared/foto/alamat';
import type { Koordinat, LatLng } from '@/shared/geo/koordinat';
import { fmtBulat, fmtDesimal } from '@/shared/util/angka';
import { ingatDengan } from '@/shared/util/ingat';
import { gabungTeks } from '@/shared/util/teks';

import type { HasilInspeksi } from '../rekaman';
import { WARNA, WARNA_GARDU_BELUM, WARNA_GARIS_BELUM, WARNA_GARIS_BELUM_GELAP, WARNA_TEKS_BELUM } from '../warna';
import { besar, kunciSegmen, kunciSegmenGaris } from './segmen';
import { denganJarak, LABEL_KONDISI, ringkasUkurBaris, tanggalHasil, tempatHasil, teksItem } from './teks-hasil';
import type { TujuanSesiTerencana } from './tujuan-terencana';
import { LABEL_TINGKAT, tingkatTerburuk } from './ukur';

/** "1,25 km", or below a kilometre "850 m". */
const teksPanjang = (meter: number): string =>
  meter >= 1000 ? `${fmtDesimal(meter / 1000, 2)} km` : `${fmtBulat(meter)} m`;

function dariPangkal({ dariPangkalMeter, sampaiPangkalMeter, rantaiUtuh }: JtmLine): string {
  if (dariPangkalMeter === undefined || sampaiPangkalMeter === undefined) return '';
  const jarak = `${teksPanjang(dariPangkalMeter)} – ${teksPanjang(sampaiPangkalMeter)}`;
  return rantaiUtuh === false ? `${jarak} (min.)` : jarak;
}

/** What is known of a line. Whoever shows it leaves out the rows with an empty value. */
export function infoGaris(line: JtmLine): { label: string; value: string }[] {
  const { jumlahTiang, tanpaKoordinat } = line;
  const tanpa = tanpaKoordinat > 0 ? ` (${tanpaKoordinat} tanpa koordinat)` : '';
  return [
    { label: 'Penyulang', value: line.penyulang ?? '' },
    { label: 'Zona', value: line.zona ?? '' },
    { label: 'Panjang', value: line.panjangMeter > 0 ? teksPanjang(line.panjangMeter) : '' },
    { label: 'Tiang', value: jumlahTiang > 0 ? `${jumlahTiang}${tanpa}` : '' },
    { label: 'Konduktor', value: line.konduktor.join(', ') },
    { label: 'Jalur', value: line.jenisJalur ? labelJenisJalur(line.jenisJalur) : '' },
    { label: 'Dari pangkal', value: dariPangkal(line) },
    { label: 'Operasi', value: line.statusOperasi ?? '' },
  ];
}

const ANTARA_KUNCI = '\u0002';
const ANTARA_STATUS = '\u0001';

/** Which keys have a finding, as a text: a map redraws only when that text changes. */
export function sidikStatus(pasangan: readonly (readonly [kunci: string, adaTemuan: boolean])[]): string {
  const status = new Map<string, boolean>();
  for (const [kunci, adaTemuan] of pasangan) status.set(kunci, adaTemuan || status.get(kunci) === true);
  return [...status]
    .map(([kunci, adaTemuan]) => kunci + ANTARA_STATUS + (adaTemuan ? 'T' : 'B'))
    .sort()
    .join(ANTARA_KUNCI);
}

export function bacaSidikStatus(sidik: string): Map<string, boolean> {
  const entri = sidik ? sidik.split(ANTARA_KUNCI) : [];
  return new Map(
    entri.map((satu) => {
      const batas = satu.lastIndexOf(ANTARA_STATUS);
      return [satu.slice(0, batas), satu.slice(batas + 1) === 'T'];
    }),
  );
}

/** Which segments have a result, and which of them a finding, as `sidikStatus` writes it. */
export const sidikSegmen = (hasil: readonly HasilInspeksi[]): string =>
  sidikStatus(hasil.map((satu) => [kunciSegmen(satu), satu.kondisi === 'TEMUAN']));

/** The same for the substations. */
export const sidikGardu = (hasil: readonly HasilInspeksi[]): string =>
  sidikStatus(
    hasil.flatMap(({ objek, asetGarduId, kondisi }) =>
      objek === 'GARDU' && asetGarduId ? [[asetGarduId, kondisi === 'TEMUAN'] as const] : [],
    ),
  );

type StatusPer = ReadonlyMap<string, boolean>;

const warnaKondisi = (adaTemuan: boolean) => (adaTemuan ? WARNA.temuan : WARNA.baik);

/** Tells which lines belong to a session's target. Without a target feeder, all do. */
function ujiGarisTujuan({ penyulangTujuan, zonaTujuan, segmenTujuan }: TujuanSesiTerencana) {
  const penyulang = besar(penyulangTujuan);
  const zona = penyulang && besar(zonaTujuan);
  const segmen = zona && besar(segmenTujuan);
  return (line: JtmLine) =>
    (!penyulang || besar(line.penyulang) === penyulang || besar(line.penyulangKey) === penyulang) &&
    (!zona || besar(line.zona) === zona) &&
    (!segmen || besar(line.segmen) === segmen);
}

/** A line on the map. It stays the same object while its colour does, so that the map writes only the changed ones anew. */
const garisPeta = ingatDengan((line: JtmLine, adaTemuan: boolean | undefined, warnaBelum: string): MapLine => {
  const tampilan =
    adaTemuan === undefined
      ? { color: warnaBelum, statusLabel: 'Belum disusuri', statusColor: WARNA_TEKS_BELUM }
      : { color: warnaKondisi(adaTemuan), statusLabel: `Disusuri · ${adaTemuan ? 'ada temuan' : 'baik'}` };
  return {
    id: line.id,
    coords: line.coords,
    title: line.segmen || line.penyulang || 'Segmen',
    // Only its popup needs them, and there are thousands of lines.
    get info() {
      return infoGaris(line);
    },
    ...tampilan,
  };
});

/** The lines to draw: those with a result, and unless `hanyaDisusuri` those of the target. */
export function garisSesi(
  lines: readonly JtmLine[],
  status: StatusPer,
  tujuan: TujuanSesiTerencana,
  { hanyaDisusuri = false, petaGelap = false }: { hanyaDisusuri?: boolean; petaGelap?: boolean } = {},
): MapLine[] {
  const warnaBelum = petaGelap ? WARNA_GARIS_BELUM_GELAP : WARNA_GARIS_BELUM;
  const diTujuan = ujiGarisTujuan(tujuan);
  return lines.flatMap((line) => {
    const adaTemuan = status.get(kunciSegmenGaris(line));
    const terpakai = adaTemuan !== undefined || (!hanyaDisusuri && diTujuan(line));
    return terpakai ? garisPeta(line, adaTemuan, warnaBelum) : [];
  });
}

export const titikGarduSesi = (gardu: readonly MapTitik[], status: StatusPer): MapTitik[] =>
  gardu.map(({ id, lat, lng }) => {
    const adaTemuan = status.get(id);
    return { id, lat, lng, color: adaTemuan === undefined ? WARNA_GARDU_BELUM : warnaKondisi(adaTemuan) };
  });

export interface ProgresTujuan {
  total: number;
  sudah: number;
  /** The points of each segment that has no result yet. */
  belum: readonly (readonly LatLng[])[];
}

/** How far a session has got with its target. Null without a target feeder, or while none of its lines is known. */
export function progresTujuan(
  lines: readonly JtmLine[],
  status: StatusPer,
  tujuan: TujuanSesiTerencana,
): ProgresTujuan | null {
  if (!besar(tujuan.penyulangTujuan)) return null;
  const titikPer = new Map<string, LatLng[]>();
  for (const line of lines.filter(ujiGarisTujuan(tujuan))) {
    const kunci = kunciSegmenGaris(line);
    titikPer.set(kunci, [...(titikPer.get(kunci) ?? []), ...line.coords]);
  }
  if (titikPer.size === 0) return null;
  const belum = [...titikPer].flatMap(([kunci, titik]) => (status.has(kunci) ? [] : [titik]));
  return { total: titikPer.size, sudah: titikPer.size - belum.length, belum };
}

/** The nearest recorded point of the segments that have no result yet. */
export function titikBelumTerdekat({ belum }: ProgresTujuan, posisi: Koordinat): LatLng | null {
  let terdekat: { titik: LatLng; jarak: number } | null = null;
  for (const titik of belum.flat()) {
    const jarak = jarakTitikMeter(posisi, { latitude: titik[0], longitude: titik[1] });
    if (!terdekat || jarak < terdekat.jarak) terdekat = { titik, jarak };
  }
  return terdekat?.titik ?? null;
}

function statusMarker({ kondisi, pengukuran }: HasilInspeksi): string {
  if (!pengukuran?.length) return LABEL_KONDISI[kondisi];
  const terburuk = tingkatTerburuk(pengukuran.map(({ tingkat }) => tingkat));
  return `${LABEL_TINGKAT[terburuk]} · ${ringkasUkurBaris(pengukuran)}`;
}

function infoHasil(hasil: HasilInspeksi): BarisInfo[] {
  const { kondisi, objek, kodeGardu, kodeTiang } = hasil;
  const temuan = hasil.temuanDihapus
    ? 'dihapus'
    : gabungTeks(
        ', ',
        hasil.temuan.map(({ idLaporan }) => idLaporan),
      );
  return [
    { label: 'Waktu', value: tanggalHasil(hasil) },
    { label: 'Gardu', value: objek === 'GARDU' && kodeGardu ? denganJarak(kodeGardu, hasil.jarakGarduM) : '' },
    { label: 'Tiang', value: kodeTiang ? denganJarak(kodeTiang, hasil.jarakTiangM) : '' },
    { label: 'Item', value: kondisi === 'TEMUAN' ? teksItem(hasil.items) : '' },
    { label: 'Catatan', value: hasil.catatan?.trim() ?? '' },
    { label: 'Temuan', value: temuan },
  ];
}

/** A result with a position as it is on the map. The map sends the session's token along with each photo. */
export function markerHasil(hasil: HasilInspeksi & Koordinat): MapMarker {
  const { id, latitude, longitude, fotoUrl } = hasil;
  return {
    id,
    latitude,
    longitude,
    color: warnaKondisi(hasil.kondisi === 'TEMUAN'),
    title: hasil.segmen || 'Tanpa segmen',
    subtitle: tempatHasil(hasil.penyulang, hasil.zona) || null,
    statusLabel: statusMarker(hasil),
    // Only its popup needs the rest, and there may be hundreds of results.
    get photoUrl() {
      return fotoUrl && isTrustedApiUrl(fotoUrl) ? urlFotoLebar(fotoUrl, PHOTO_WIDTH.TILE) : null;
    },
    get info() {
      return infoHasil(hasil);
    },
  };
}

export const adaPosisi = <Hasil extends Pick<HasilInspeksi, 'latitude' | 'longitude'>>(
  hasil: Hasil,
): hasil is Hasil & Koordinat => hasil.latitude !== null && hasil.longitude !== null;

/** What a session has found at a substation, and the tone of that. */
export function statusGarduSesi(
  hasil: readonly HasilInspeksi[],
  garduId: string,
): { teks: string; nada: 'netral' | 'baik' | 'temuan' } {
  const milik = hasil.filter(({ objek, asetGarduId }) => objek === 'GARDU' && asetGarduId === garduId);
  const temuan = milik.filter(({ kondisi }) => kondisi === 'TEMUAN').length;
  if (temuan > 0) return { teks: `${temuan} temuan di sesi ini`, nada: 'temuan' };
  return milik.length > 0
    ? { teks: 'Sudah diperiksa · baik', nada: 'baik' }
    : { teks: 'Belum dicatat di sesi ini', nada: 'netral' };
}
