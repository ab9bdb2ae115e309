import type { MapLine, MapMarker } from '@/components/map/jenis';
import { koordinatTerpakai, type LatLng } from '@/shared/geo/koordinat';
import { fmtAngka, fmtDesimal } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import type { BukuPenyulang } from './rekaman';
import { WARNA_PETA_BUKU as WARNA } from './warna';

type Baris<Daftar extends readonly unknown[]> = Daftar[number];
type GarduBuku = NonNullable<BukuPenyulang['gardu']>;

const LABEL_BEBAN = new Map([
  ['super', 'Super overload'],
  ['over', 'Overload'],
  ['normal', 'Normal'],
  ['under', 'Underload'],
]);

export const AWALAN_GARDU = 'g:';
export const AWALAN_TEMUAN = 't:';

function garis(line: Baris<BukuPenyulang['jaringan']['lines']>): MapLine {
  const cabang = line.jenisJalur === 'PERCABANGAN';
  return {
    id: line.id,
    coords: line.coords,
    color: cabang ? WARNA.percabangan : WARNA.mainline,
    dashed: line.statusOperasi !== 'OPERASI',
    title: gabungTeks(' / ', [namaRapi(line.zona), namaRapi(line.segmen)]) || 'Saluran JTM',
    subtitle: cabang ? 'Percabangan' : 'Jalur utama',
    info: [
      { label: 'Panjang', value: `${fmtDesimal(line.panjangMeter / 1000, 2)} km` },
      { label: 'Tiang', value: fmtAngka(line.jumlahTiang) },
    ],
  };
}

function markerGardu(titik: Baris<GarduBuku['titik']>): MapMarker {
  const { kapasitas, fasa, pctLoad, pctUnbalance, kategori } = titik;
  const beban = pctLoad === null ? 'Belum terukur' : gabungTeks(' · ', [`${pctLoad}%`, LABEL_BEBAN.get(kategori)]);
  return {
    id: AWALAN_GARDU + titik.id,
    kind: 'gardu',
    latitude: titik.lat,
    longitude: titik.lng,
    color: WARNA.gardu,
    title: titik.kodeGardu,
    subtitle: 'Gardu distribusi',
    info: [
      { label: 'Kapasitas', value: kapasitas === null ? '—' : `${fmtAngka(kapasitas)} kVA` },
      { label: 'Fasa', value: fasa ?? '—' },
      { label: 'Beban', value: beban },
      ...(pctUnbalance === null ? [] : [{ label: 'Unbalance', value: `${pctUnbalance}%` }]),
    ],
  };
}

function markerTemuan(titik: Baris<BukuPenyulang['temuan']['titik']>): MapMarker {
  const diGardu = titik.objek === 'GARDU';
  const vegetasi = titik.klasifikasi === 'VEGETASI' && !diGardu;
  return {
    id: AWALAN_TEMUAN + titik.id,
    latitude: titik.lat,
    longitude: titik.lng,
    color: vegetasi ? WARNA.vegetasi : WARNA.nonVegetasi,
    title: titik.idLaporan,
    subtitle: vegetasi ? 'Temuan vegetasi' : diGardu ? 'Temuan gardu' : 'Temuan non-vegetasi',
    statusLabel: namaRapi(titik.status),
  };
}

interface Bingkai {
  lat: number;
  lng: number;
  zoom: number;
}

/** Where the map starts, so that it shows all these places. Null without any. */
export function bingkai(titik: readonly LatLng[]): Bingkai | null {
  if (titik.length === 0) return null;
  let [selatan, barat, utara, timur] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [lat, lng] of titik) {
    selatan = Math.min(selatan, lat);
    utara = Math.max(utara, lat);
    barat = Math.min(barat, lng);
    timur = Math.max(timur, lng);
  }
  const rentang = 1.25 * Math.max(timur - barat, 1.3 * (utara - selatan), 0.0001);
  const zoom = Math.floor(Math.log2(122_400 / (256 * rentang)));
  return { lat: (selatan + utara) / 2, lng: (barat + timur) / 2, zoom: Math.max(8, Math.min(17, zoom)) };
}

const diPeta = ({ lat, lng }: { lat: number; lng: number }) => koordinatTerpakai(lat, lng);

/** All that a book can draw. What has no usable position is left out. */
export function susunPeta({ jaringan, gardu, temuan }: Pick<BukuPenyulang, 'jaringan' | 'gardu' | 'temuan'>) {
  const lines = jaringan.lines.filter(({ coords }) => coords.length >= 2).map(garis);
  const titikGardu = (gardu?.titik ?? []).filter(diPeta).map(markerGardu);
  const titikTemuan = temuan.titik.filter(diPeta).map(markerTemuan);
  const titik = [...titikGardu, ...titikTemuan].map(({ latitude, longitude }): LatLng => [latitude, longitude]);
  return {
    lines,
    gardu: titikGardu,
    temuan: titikTemuan,
    bingkai: bingkai([...lines.flatMap(({ coords }) => coords), ...titik]),
  };
}
