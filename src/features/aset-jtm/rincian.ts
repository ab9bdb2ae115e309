import { koordinatTerpakai, type LatLng, type Letak } from '@/shared/geo/koordinat';

import {
  bacaIdSegmen,
  formatBentang,
  formatPanjang,
  labelJenisJalur,
  labelKonduktor,
  labelKonstruksi,
  rangkai,
  tergambar,
} from './format';
import type { TitikJalur } from './jalur-peta';
import { segmenPangkal } from './posisi';
import type { JtmLine } from './rekaman';
import type { JtmRiwayat, JtmSegmenDetail, JtmTiang } from './rekaman-segmen';
import { WARNA_PETA } from './warna';

/** The position of a pole that has a usable one. */
export function letakTiang({ latitude, longitude }: Pick<JtmTiang, 'latitude' | 'longitude'>): Letak | null {
  return latitude !== null && longitude !== null && koordinatTerpakai(latitude, longitude)
    ? { lat: latitude, lng: longitude }
    : null;
}

function titikSegmen({ tiang }: JtmSegmenDetail): TitikJalur[] {
  return tiang.flatMap((satu) => {
    const letak = letakTiang(satu);
    if (!letak) return [];
    const sambung = satu.urutan === 0;
    return {
      id: satu.id,
      ...letak,
      label: `Tiang ${satu.nomorTiang}`,
      sub: rangkai([sambung ? 'Percabangan' : `Urutan ${satu.urutan}`, satu.jenis, satu.ukuranTiang]),
      color: sambung ? WARNA_PETA.lain : WARNA_PETA.tiang,
    };
  });
}

/** The content of the card "Jalur": the map's points, or a text in its place. */
export interface JalurSegmen {
  coords: readonly LatLng[];
  titik?: readonly TitikJalur[];
  keterangan?: string;
  /** The text that is shown instead of the map when there is nothing to draw. */
  kosong?: string;
}

/** A summary has only the course of the line. The full record has its poles too. */
export function jalurSegmen(segmen: JtmSegmenDetail | JtmLine): JalurSegmen {
  if (!('tiang' in segmen)) {
    const { coords } = segmen;
    return tergambar(segmen) ? { coords } : { coords, kosong: 'Belum ada jalur untuk digambar di segmen ini.' };
  }
  const titik = titikSegmen(segmen);
  if (titik.length === 0) return { coords: [], kosong: 'Belum ada tiang berkoordinat di segmen ini.' };
  const keterangan = `${titik.length}/${segmen.tiang.length} titik tergambar`;
  return { coords: titik.map(({ lat, lng }) => [lat, lng]), titik, keterangan };
}

/** The note of the card "Segmen". The full record reads like its summary, which stands there first. */
export const jenisSegmen = ({ jenisJalur, urutanAwal }: Pick<JtmLine, 'jenisJalur' | 'urutanAwal'>): string =>
  rangkai([labelJenisJalur(jenisJalur), urutanAwal === 0 && 'bercabang']);

/** A figure of the detail, with the small line under it. Both are left out where the figure can't be known. */
export interface Ukuran {
  nilai?: string | null;
  sub?: string;
}

export function ukuranBentang({ tiang, panjangMeter }: JtmSegmenDetail): { rataRata: Ukuran; terpanjang: Ukuran } {
  const bentang = tiang.flatMap(({ bentangMeter: meter, nomorTiang }) =>
    typeof meter === 'number' ? { meter, nomorTiang } : [],
  );
  if (bentang.length === 0) return { rataRata: {}, terpanjang: {} };
  const terpanjang = bentang.reduce((juara, satu) => (satu.meter > juara.meter ? satu : juara));
  return {
    rataRata: { nilai: formatBentang(panjangMeter / bentang.length) },
    terpanjang: { nilai: formatBentang(terpanjang.meter), sub: `tiang ${terpanjang.nomorTiang}` },
  };
}

export function ukuranDariPangkal(record: JtmSegmenDetail): Ukuran {
  const { dariPangkalMeter: dari, sampaiPangkalMeter, panjangMeter, rantaiUtuh, kedalaman } = record;
  if (typeof dari !== 'number') return {};
  const nilai = `${rantaiUtuh === false ? '≥ ' : ''}${formatPanjang(dari)} → ${formatPanjang(sampaiPangkalMeter ?? panjangMeter)}`;
  if (kedalaman === 0) return { nilai, sub: 'saluran pangkal penyulang' };
  const pangkal = segmenPangkal(record);
  return { nilai, sub: pangkal ? `pangkal: ${pangkal}` : 'segmen pangkalnya tidak terbaca' };
}

export function uraianTiang({
  urutan,
  kategoriKonstruksi,
  konstruksi,
  jenis,
  ukuranTiang,
  jumlahSirkuit,
}: JtmTiang): string {
  if (urutan === 0) return 'titik sambung';
  const sirkuit = typeof jumlahSirkuit === 'number' && `${jumlahSirkuit} sirkuit`;
  return rangkai([labelKonstruksi(kategoriKonstruksi, konstruksi), jenis, ukuranTiang, sirkuit]);
}

/** The note under the list of poles. */
export function catatanTiang(tiang: readonly JtmTiang[]): string {
  return rangkai(
    [
      'Konduktor dan bentang dicatat di tiang yang menerima kawatnya, jadi tiang pertama tidak punya bentang.',
      labelKonduktor(tiang[0]?.jenisKonduktor, tiang[0]?.luasPenampang) &&
        'Tiang pertama segmen ini memuat konduktor — periksa apakah berkasnya memakai konvensi sebaliknya (kawat keluar).',
      tiang.some(({ melompati = 0 }) => melompati > 0) &&
        'Tanda * berarti bentang itu garis lurus yang melompati tiang tanpa koordinat.',
    ],
    ' ',
  );
}

/** A field that isn't listed here is shown under its key. */
const LABEL_BIDANG = new Map([
  ['statusOperasi', 'status operasi'],
  ['jenisJalur', 'jenis jalur'],
]);

function barisPerubahan({ meta }: JtmRiwayat, bidang: string): string {
  const label = LABEL_BIDANG.get(bidang) ?? bidang;
  const { before = null, after = null } = meta.changes[bidang] ?? {};
  if (before === null || after === null) return `${label} diubah`;
  const tulis = (nilai: string | number | boolean) => (bidang === 'nama' ? bacaIdSegmen(String(nilai)) : String(nilai));
  return `${label}: ${tulis(before)} → ${tulis(after)}`;
}

export function ringkasRiwayat(entri: JtmRiwayat): { judul: string; rincian: string[] } {
  const { kind, kode, reason, fields } = entri.meta;
  if (kind === 'create') return { judul: 'Segmen dibuat', rincian: kode ? [kode] : [] };
  if (kind === 'delete') return { judul: 'Segmen dihapus', rincian: reason ? [reason] : [] };
  if (kind !== 'edit') return { judul: entri.action || 'Perubahan', rincian: [] };
  const rincian = fields.map((bidang) => barisPerubahan(entri, bidang));
  return { judul: rincian.length > 0 ? 'Segmen diubah' : 'Disimpan tanpa perubahan', rincian };
}
