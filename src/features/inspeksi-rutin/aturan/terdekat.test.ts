/*
 * Checks the ranking of segments and poles by distance, and the length of line that a session's
 * results cover. Places are given in metres north of the equator on one meridian and turned into
 * degrees, so the expected numbers can be read straight from the input.
 */
import { METER_PER_DERAJAT_LINTANG } from '@/shared/geo/jarak';
import { testHasil } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';

import { hitungPanjangSesi } from './panjang';
import { pilihSegmenOtomatis, tiangTerdekat, urutkanSegmenTerdekat, urutkanTiangTerdekat } from './terdekat';

const DI_SINI = { latitude: 0, longitude: 117 };
const utara = (meter: number) => meter / METER_PER_DERAJAT_LINTANG;
const sejauh = (id: string, meter: number) => testLine(id, { coords: [[utara(meter), 117]] });

test('the nearest segments are offered, and one within 300 metres is chosen', () => {
  // 1001 lies outside the radius of 1000, and 1000 would be the sixth of at most five. 'A' and
  // 'm500' tie at 500 metres, so the smaller id goes first.
  const lines = [...[900, 1000, 1001, 700, 500, 300.4].map((meter) => sejauh(`m${meter}`, meter)), sejauh('A', 500)];
  const calon = urutkanSegmenTerdekat(DI_SINI, [...lines, testLine('kosong')]);
  expect(calon.map(({ line }) => line.id)).toEqual(['m300.4', 'A', 'm500', 'm700', 'm900']);
  // The radius is compared before rounding: 300.4 is refused although it would show as 300, while
  // 299.9 is chosen and shows as 300.
  expect(pilihSegmenOtomatis(DI_SINI, lines)).toBeNull();
  expect(pilihSegmenOtomatis(DI_SINI, [...lines, sejauh('dekat', 299.9)])).toMatchObject({ jarakMeter: 300 });
  expect(urutkanSegmenTerdekat(null, lines)).toEqual([]);
});

test('poles come by their distance, those without a position last', () => {
  const tiang = [{ latitude: 0.001 }, { latitude: 0.002, longitude: 117 }, { latitude: 0, longitude: 117 }];
  const urutan = (titik: typeof DI_SINI | null) =>
    urutkanTiangTerdekat(titik, tiang).map((satu) => [tiang.indexOf(satu.tiang as never), satu.jarakMeter]);
  expect(urutan(DI_SINI)).toEqual([
    [2, 0],
    [1, 222],
    [0, null],
  ]);
  expect(urutan(null).map(([nomor]) => nomor)).toEqual([0, 1, 2]);
  expect([tiangTerdekat(DI_SINI, tiang)?.jarakMeter, tiangTerdekat(null, tiang)]).toEqual([0, null]);
});

test('a stretch counts as walked between points that follow each other closely', () => {
  const garis = (dari: number, sampai: number, beda = {}) =>
    testLine(`${dari}`, {
      penyulang: 'Mawar',
      penyulangKey: 'MAWAR',
      zona: 'z1',
      segmen: 'Seksi 1',
      coords: [
        [utara(dari), 117],
        [utara(sampai), 117],
      ],
      panjangMeter: sampai - dari,
      ...beda,
    });
  const di = (meter: number | null, beda = {}) =>
    testHasil(`${meter}`, { latitude: meter === null ? null : utara(meter), longitude: 117, ...beda });
  const panjang = (titik: readonly (number | null)[], lines = [garis(0, 1200)]) => {
    const { totalDisusuri, totalPenuh, tanpaGaris } = hitungPanjangSesi(
      titik.map((meter) => di(meter)),
      lines,
      500,
    );
    return [Math.round(totalDisusuri), totalPenuh, tanpaGaris];
  };
  // Order of recording doesn't matter: 100 to 300 gives 200 metres, and the gap of 700 up to 1000
  // is too wide to count.
  expect(panjang([100, 1000, 300])).toEqual([200, 1200, 0]);
  expect(panjang([100, null])).toEqual([0, 1200, 0]);
  // Both points lie beyond the line's end at 1200, so no stretch of it lies between them.
  expect(panjang([1300, 1400])).toEqual([0, 1200, 0]);
  expect(panjang([100, 300, 2100, 2200], [garis(0, 1200), garis(2000, 3000)])).toEqual([300, 2200, 0]);
  // The 400 metres between the points are capped at the line's stated length of 350.
  expect(panjang([0, 400], [garis(0, 1200, { panjangMeter: 350 })])).toEqual([350, 350, 0]);
  expect(panjang([0, 400], [garis(0, 1200, { segmen: 'SEKSI 1' })])).toEqual([0, 0, 1]);
  expect(panjang([])).toEqual([0, 0, 0]);
});
