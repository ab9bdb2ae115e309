/*
 * Checks how the form proposes a segment and a pole near a point, and when it must leave them as
 * they are. Lines and poles are laid due north of one point at distances given in metres, so each
 * case can be read as plain numbers. The functions under test return just the fields to change, or
 * null for no change, and the tests spread that over the previous state, as a chain of steps in
 * which order matters.
 */
import { METER_PER_DERAJAT_LINTANG } from '@/shared/geo/jarak';
import { testHasil } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';

import {
  calonTempat,
  gantiSegmen,
  ikutiAsal,
  ikutiSegmen,
  ikutiTiang,
  pilihTiang,
  segmenAsal,
  segmenDisimpan,
  TANPA_TEMPAT,
  tawarkanJalur,
  tiangTersedia,
} from './tempat';

const DI_SINI = { latitude: 0, longitude: 117 };
/**
 * All points share one longitude, so the distance between two of them is simply the difference of
 * their metres.
 */
const utara = (meter: number) => meter / METER_PER_DERAJAT_LINTANG;
/**
 * 'A|Z|1' becomes feeder 'P A' with key 'A', zone 'Z' and segment '1'. The line has a single
 * point, so its distance is exactly the metres given.
 */
const jalur = (id: string, meter: number) => {
  const [penyulang = '', zona = '', segmen = ''] = id.split('|');
  return testLine(id, {
    penyulang: `P ${penyulang}`,
    penyulangKey: penyulang,
    zona,
    segmen,
    coords: [[utara(meter), 117]],
  });
};
const tiang = (tiangId: string, meter: number) => ({
  tiangId,
  kodeTiang: tiangId,
  nomorTiang: '',
  latitude: utara(meter),
  longitude: 117,
});

// A segment at 299 m still counts as near, one at 400 m doesn't. The planned feeder may be given
// by name in any case ('p a' for 'P A') or by key ('A'). In the fourth row feeder A at 90 m is
// planned but B is at 60 m, so nothing is chosen and B is reported instead.
test.each([
  ['the only near one is chosen', { 'A|Z|1': 299, 'A|Z|2': 400 }, null, 'A|Z|1', null],
  ['of two near ones neither is', { 'A|Z|1': 20, 'A|Z|2': 280 }, null, undefined, null],
  ['the planned feeder’s segment is chosen beside a farther one', { 'A|Z|1': 50, 'B|Z|1': 60 }, 'p a', 'A|Z|1', null],
  ['nothing is chosen where another feeder is nearer', { 'A|Z|1': 90, 'B|Z|1': 60 }, 'A', undefined, 'B|Z|1'],
  ['a planned feeder that isn’t drawn limits nothing', { 'B|Z|1': 60 }, 'C', 'B|Z|1', null],
])('segments around the point: %s', (_, jarak, tujuan, dipilih, lain) => {
  const lines = Object.entries(jarak).map(([id, meter]) => jalur(id, meter));
  const calon = calonTempat(DI_SINI, lines, tawarkanJalur(lines, tujuan, false));
  expect([calon.otomatis?.id, calon.lain?.line.id ?? null]).toEqual([dipilih, lain]);
  // Once all feeders are offered, there is no other one to warn of.
  expect(calonTempat(DI_SINI, lines, tawarkanJalur(lines, tujuan, true)).lain).toBeNull();
});

test('segment and pole follow the point until the inspector has chosen', () => {
  const [a, b] = [jalur('A|Z|1', 0), jalur('A|Z|2', 0)];
  // The nearer pole stands second, so taking the first of the list would fail.
  const daftar = [tiang('jauh', 201), tiang('dekat', 150)];
  const ikut = (isian: typeof TANPA_TEMPAT, titik = DI_SINI) => ({
    ...isian,
    ...ikutiTiang(isian, { lineId: 'A|Z|1', tiang: daftar, titik, asal: null }),
  });
  const awal = ikut({ ...TANPA_TEMPAT, ...ikutiSegmen(TANPA_TEMPAT, a) });
  expect([awal.tiang?.tiangId, tiangTersedia(awal)]).toEqual(['dekat', true]);
  // Too far from any pole, one has to be named.
  const jauh = ikut(awal, { latitude: utara(500), longitude: 117 });
  // From 500 m the nearest pole, at 201 m, is 299 m away: near enough for a segment, too far for a
  // pole. The list of poles still counts as available.
  expect([jauh.tiang, tiangTersedia(jauh)]).toEqual([null, true]);

  // The poles followed so far were those of 'A|Z|1', so a change to 'A|Z|2' must drop both the
  // pole and its availability.
  const lain = { ...awal, ...ikutiSegmen(awal, b) };
  expect([lain.tiang, tiangTersedia(lain)]).toEqual([null, false]);
  // The farther pole is picked on purpose: following the point again would otherwise return to
  // 'dekat'.
  const dipilih = { ...awal, ...pilihTiang(daftar[0]!) };
  expect([ikutiSegmen(dipilih, b), ikut(dipilih).tiang?.tiangId]).toEqual([null, 'jauh']);
});

test('a stored result keeps its segment and its pole, and another segment has neither', () => {
  const asal = testHasil('h', { penyulang: 'a', zona: 'z ', segmen: '1', tiangId: 'jauh' });
  const [a, b] = [jalur('A|Z|1', 900), jalur('A|Z|2', 0)];
  const daftar = { tiang: [tiang('dekat', 0), tiang('jauh', 900)], titik: DI_SINI, asal };
  // 'a' and 'z ' must match 'A' and 'Z' despite case and the trailing space. The other line is
  // nearer and comes first, so neither distance nor order may decide.
  const isian = { ...TANPA_TEMPAT, segmenDipilih: true, segmen: segmenAsal(asal, [b, a], []) };
  expect(ikutiSegmen(isian, b)).toBeNull();
  expect(ikutiTiang(isian, { ...daftar, lineId: a.id })).toMatchObject({ tiang: { tiangId: 'jauh' } });
  const pindah = { ...isian, ...gantiSegmen(isian, { jenis: 'jalur', jalur: b }) };
  // Even 'dekat', at 0 m, isn't proposed once the segment was changed by hand.
  expect(ikutiTiang(pindah, { ...daftar, lineId: b.id })).toMatchObject({ tiang: null });
});

test('a stored segment that was found in the master data alone gets its line once the lines are there', () => {
  const asal = { penyulang: 'A', zona: 'Z', segmen: '1' };
  const master = [asal, { ...asal, segmen: '2' }].map((satu) => ({ up3: 'U', ulp: 'K', ...satu }));
  const lines = [jalur('A|Z|1', 0), jalur('A|Z|2', 0)];
  const tanpaJalur = ikutiAsal(TANPA_TEMPAT, asal, { lines: [], master })!;
  expect(tanpaJalur).toMatchObject({ segmen: { jenis: 'master' } });
  expect(ikutiAsal({ segmen: tanpaJalur.segmen! }, asal, { lines, master })).toEqual({
    segmen: { jenis: 'jalur', jalur: lines[0] },
  });
  // Segment '2' isn't the stored one, so it must stay as chosen although its line is there.
  const dipilih = { jenis: 'master', segmen: master[1]! } as const;
  expect(ikutiAsal({ segmen: dipilih }, asal, { lines, master })).toBeNull();
});

test('a line is stored under its feeder’s key, and a segment of the master data as it stands there', () => {
  const master = { up3: 'U', ulp: 'K', penyulang: 'MAWAR', zona: 'Z1', segmen: 'Seksi 9' };
  const asal = { penyulang: 'mawar', zona: 'Z1', segmen: 'SEKSI 9' };
  // The spelling comes from the master data, 'MAWAR' and 'Seksi 9', and not from the stored
  // result, which differs in case.
  expect(segmenDisimpan(segmenAsal(asal, [jalur('A|Z|1', 0)], [master])!)).toEqual({ ...master, terdaftar: false });
  // Without a key the feeder must still be stored as 'A', not under its full name 'P A'.
  const tanpaKunci = { ...jalur('A|Z|1', 0), penyulangKey: undefined };
  expect(segmenDisimpan({ jenis: 'jalur', jalur: tanpaKunci })).toMatchObject({ penyulang: 'A', terdaftar: true });
});
