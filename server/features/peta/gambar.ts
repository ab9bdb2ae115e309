import { DAFTAR_ULP } from '../../demo/wilayah';
import { type Kuas, melalui, type Titik } from '../../gambar/kuas';
import { buatSimpanan, lukis, sekaliSaja } from '../../gambar/lukis';
import { CORAK, type Corak, type Tinta } from './corak';
import { type Jalur, type JenisJalur, rumahSepanjang, semuaJalur } from './jalan';
import { METER, type Tempat, tempatDari } from './medan';
import { type AlamatTile, pikselTanah, SISI } from './tanah';

/** From which zoom a kind of line shows, its true width in metres, and its least width in pixels. */
const RUPA: Record<JenisJalur, { dariZoom: number; meter: number; piksel: number }> = {
  sungai: { dariZoom: 10, meter: 32, piksel: 1 },
  kecil: { dariZoom: 13, meter: 6, piksel: 0.8 },
  utama: { dariZoom: 11, meter: 11, piksel: 1.3 },
  poros: { dariZoom: 7, meter: 17, piksel: 2.2 },
};
const ZOOM_RUMAH = 15;
const ZOOM_NAMA_JALAN = 16;
const ZOOM_NAMA_ULP = 10;
const ZOOM_NAMA_UP3 = 7;

const UKURAN = { lebar: SISI, tinggi: SISI };
const simpanan = buatSimpanan<Promise<Buffer>>(3000);

const gambarSekali = (kunci: string, gambar: (kuas: Kuas) => void) =>
  simpanan(kunci, () => sekaliSaja(kunci, () => lukis(UKURAN, 'PNG', gambar)));

/** Land, water, forests, roads and houses. */
export function gambarTile(alamat: AlamatTile, nama: keyof typeof CORAK): Promise<Buffer> {
  const corak: Corak = CORAK[nama];
  return gambarSekali(`${nama} ${alamat.join('/')}`, (kuas) => {
    kuas.piksel(pikselTanah(alamat, corak), SISI);
    gambarJalur(kuas, alamat, corak);
    if (corak.nama) tulisNama(kuas, alamat, corak.nama);
  });
}

/** Only the names of places, to be laid over a tile without them. */
export function gambarNama(alamat: AlamatTile, tinta: Tinta): Promise<Buffer> {
  return gambarSekali(`${tinta.warna} ${alamat.join('/')}`, (kuas) => tulisNama(kuas, alamat, tinta));
}

const kePiksel = ([z, x, y]: AlamatTile, [timur, selatan]: Tempat): Titik => [
  (timur * 2 ** z - x) * SISI,
  (selatan * 2 ** z - y) * SISI,
];

const pikselPerMeter = ([zoom]: AlamatTile) => METER * SISI * 2 ** zoom;

const svg = (alamat: AlamatTile, titik: readonly Tempat[]) => melalui(titik.map((satu) => kePiksel(alamat, satu)));

/** Also the lines just outside the tile, whose houses and names reach into it. */
function jalurDi(alamat: AlamatTile): Jalur[] {
  const tepi = 60 + 70 * pikselPerMeter(alamat);
  return semuaJalur().filter(({ jenis, batas }) => {
    const [[kiri, atas], [kanan, bawah]] = [kePiksel(alamat, batas[0]), kePiksel(alamat, batas[1])];
    return (
      alamat[0] >= RUPA[jenis].dariZoom && kanan > -tepi && bawah > -tepi && kiri < SISI + tepi && atas < SISI + tepi
    );
  });
}

function gambarJalur(kuas: Kuas, alamat: AlamatTile, corak: Corak) {
  const [zoom] = alamat;
  const perMeter = pikselPerMeter(alamat);
  const semua = jalurDi(alamat);
  const bentuk = (cocok: (jalur: Jalur) => boolean) =>
    semua
      .filter(cocok)
      .map(({ titik }) => svg(alamat, titik))
      .join('');
  const tebal = (jenis: JenisJalur) =>
    Math.max(RUPA[jenis].piksel * 1.25 ** Math.max(0, Math.min(4, zoom - 12)), RUPA[jenis].meter * perMeter);

  kuas.garis(
    bentuk(({ padat }) => padat > 0.45),
    corak.permukiman,
    130 * perMeter,
  );
  if (zoom >= ZOOM_RUMAH) gambarRumah(kuas, alamat, corak, semua);
  kuas.garis(
    bentuk(({ jenis }) => jenis === 'sungai'),
    corak.air,
    tebal('sungai'),
  );

  // All edges come before all surfaces, so that roads join without a seam.
  const jalan = (['kecil', 'utama', 'poros'] as const).map((jenis) => ({
    jenis,
    garis: bentuk((satu) => satu.jenis === jenis),
  }));
  for (const { jenis, garis } of jalan) kuas.garis(garis, corak.tepiJalan, tebal(jenis) + (zoom >= 14 ? 1.6 : 0.8));
  for (const { jenis, garis } of jalan) kuas.garis(garis, corak[jenis], tebal(jenis));
}

/** The houses along the roads. All roofs of one colour are filled at once. */
function gambarRumah(kuas: Kuas, alamat: AlamatTile, { atap }: Corak, jalan: readonly Jalur[]) {
  const jangkauan = SISI / 2 + 25 * pikselPerMeter(alamat);
  const perAtap = atap.map(() => '');
  for (const jalur of jalan) {
    rumahSepanjang(jalur).forEach((sudut, ke) => {
      const [x, y] = kePiksel(alamat, sudut[0]!);
      const terlihat = Math.max(Math.abs(x - SISI / 2), Math.abs(y - SISI / 2)) < jangkauan;
      if (terlihat) perAtap[ke % perAtap.length] += `${svg(alamat, sudut)}Z`;
    });
  }
  perAtap.forEach((rumah, ke) => kuas.isi(rumah, atap[ke]!));
}

/** A name that crosses the tile's edge is written on both tiles, at the same place. */
function tulisNama(kuas: Kuas, alamat: AlamatTile, tinta: Tinta) {
  const [zoom] = alamat;
  if (zoom >= ZOOM_NAMA_JALAN) tulisNamaJalan(kuas, alamat, tinta);
  else if (zoom >= ZOOM_NAMA_UP3) tulisNamaUnit(kuas, alamat, tinta);
}

/** Along every third stretch of a road. */
function tulisNamaJalan(kuas: Kuas, alamat: AlamatTile, tinta: Tinta) {
  for (const { nama, titik } of jalurDi(alamat)) {
    for (let ke = 1; nama && ke < titik.length - 1; ke += 3) {
      const [[x1, y1], [x2, y2]] = [kePiksel(alamat, titik[ke]!), kePiksel(alamat, titik[ke + 1]!)];
      const putar = (Math.atan((y2 - y1) / (x2 - x1)) * 180) / Math.PI;
      kuas.di({ asal: [(x1 + x2) / 2, (y1 + y2) / 2], putar }, () => kuas.teks(nama, [0, 3], { ukuran: 9, ...tinta }));
    }
  }
}

function tulisNamaUnit(kuas: Kuas, alamat: AlamatTile, tinta: Tinta) {
  const perUlp = alamat[0] >= ZOOM_NAMA_ULP;
  const tempat = new Map(DAFTAR_ULP.map(({ up3, ulp, pusat }) => [perUlp ? ulp : up3, pusat]));
  for (const [nama, pusat] of tempat) {
    const [x, y] = kePiksel(alamat, tempatDari(pusat));
    kuas.teks(nama, [x, y - 10], { ukuran: 13, ...tinta });
  }
}
