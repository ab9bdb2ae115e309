/*
 * Checks how patrol results become what the map, the recap and the substation card show. Results
 * are first packed into a text of segment statuses, which is read back into a lookup that picks
 * and colours the lines and measures progress towards the target. The later tests build results
 * with `testHasil` and compare finished Indonesian texts, so wording, number format and order are
 * part of what is checked.
 */
import { env } from '@/config/env';
import { rapikanLine } from '@/features/aset-jtm/rekaman';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { testHasil } from '@/testing/inspeksi-rutin';

import {
  bacaSidikStatus,
  garisSesi,
  infoGaris,
  markerHasil,
  progresTujuan,
  sidikSegmen,
  sidikStatus,
  statusGarduSesi,
  titikBelumTerdekat,
} from './peta';
import { keteranganJenis, rekapItemTemuan } from './rekap-temuan';
import { fotoHasil, rincianHasil } from './teks-hasil';

/**
 * The overrides are spread after `rapikanLine` has run, so they stand exactly as given and nothing
 * it derived is worked out again from them.
 */
const garis = (segmen: string, beda: Partial<JtmLine> = {}): JtmLine => ({
  ...rapikanLine({
    id: segmen,
    penyulang: 'Mawar',
    zona: 'Z1',
    segmen,
    coords: [
      [-0.5, 117.1],
      [-0.5, 117.2],
    ],
  }),
  ...beda,
});
const LINES = [garis('Seksi 1'), garis('Seksi 2'), garis('Seksi 3', { penyulang: 'Melati' })];
const TUJUAN = { penyulangTujuan: 'mawar', zonaTujuan: null, segmenTujuan: null };
const item = (jenis: string, jumlah: number, prioritas: string, kategori = 'Tiang') => ({
  masterTemuanId: null,
  kategori,
  jenis,
  jumlah,
  prioritas,
});

test('a fingerprint gives back what it was made from, whatever the keys hold', () => {
  // One key ends in the very character that parts a key from its status, so reading has to split
  // at the last one. Of the three entries for b, the single finding wins although a result without
  // one follows it.
  const sidik = sidikStatus([
    ['b', false],
    ['a\u0001', false],
    ['b', true],
    ['b', false],
  ]);
  expect([...bacaSidikStatus(sidik)]).toEqual([
    ['a\u0001', false],
    ['b', true],
  ]);
  // Splitting an empty text still yields one entry, so `bacaSidikStatus` must test for it before
  // it splits.
  expect(bacaSidikStatus(sidikStatus([])).size).toBe(0);
});

test('the map shows what was walked, and while the patrol runs what is left of its target', () => {
  const status = bacaSidikStatus(sidikSegmen([testHasil('a', { kondisi: 'TEMUAN' }), testHasil('b')]));
  const label = (hanyaDisusuri: boolean) =>
    garisSesi(LINES, status, TUJUAN, { hanyaDisusuri }).map(({ id, statusLabel }) => `${id}: ${statusLabel}`);
  // Seksi 2 has no result but lies on the target feeder, which matches despite its small letters
  // in `TUJUAN`. Seksi 3 has no result and another feeder, so neither list holds it.
  expect(label(false)).toEqual(['Seksi 1: Disusuri · ada temuan', 'Seksi 2: Belum disusuri']);
  expect(label(true)).toEqual(['Seksi 1: Disusuri · ada temuan']);
  const warna = (petaGelap: boolean) => garisSesi(LINES, status, TUJUAN, { petaGelap }).map(({ color }) => color);
  expect([warna(false), warna(true)]).toEqual([
    ['#DC2626', '#111827'],
    ['#DC2626', '#E2E8F0'],
  ]);
  const progres = progresTujuan(LINES, status, TUJUAN)!;
  expect(progres).toMatchObject({ sudah: 1, total: 2 });
  // Only the points of Seksi 2 are left to choose from: 117.2 is 0.01 degrees away, 117.1 is 0.09.
  expect(titikBelumTerdekat(progres, { latitude: -0.5, longitude: 117.19 })).toEqual([-0.5, 117.2]);
  // A target without known lines gives null, not a progress of 0 out of 0.
  expect(progresTujuan(LINES, status, { ...TUJUAN, penyulangTujuan: 'Anggrek' })).toBeNull();
});

test('a line tells only what is known of it', () => {
  // A start at 0 metres is a known distance and has to show; only undefined empties that row. The
  // broken chain adds "(min.)".
  const line = garis('Seksi 1', {
    panjangMeter: 1250,
    dariPangkalMeter: 0,
    sampaiPangkalMeter: 1500,
    rantaiUtuh: false,
  });
  expect(infoGaris(line).filter(({ value }) => value)).toEqual([
    { label: 'Penyulang', value: 'Mawar' },
    { label: 'Zona', value: 'Z1' },
    { label: 'Panjang', value: '1,25 km' },
    { label: 'Jalur', value: 'Mainline' },
    { label: 'Dari pangkal', value: '0 m – 1,5 km (min.)' },
  ]);
});

test('the popup never asks a foreign host for a photo', () => {
  // A foreign address must end as null here, because the map would otherwise send the session's
  // token to that host.
  const marker = (fotoUrl: string) =>
    markerHasil({ ...testHasil('a', { fotoUrl }), latitude: 0, longitude: 0 }).photoUrl;
  expect([marker(`${env.apiUrl}/foto/a.jpg`) !== null, marker('https://asing.example/foto/a.jpg')]).toEqual([
    true,
    null,
  ]);
});

test('the recap counts items by category and kind, the most frequent first', () => {
  const hasil = [
    testHasil('a', { kondisi: 'TEMUAN', items: [item('Retak', 3, 'p1 - Segera'), item('retak', 4, 'P1 - Segera')] }),
    testHasil('b', {
      kondisi: 'TEMUAN',
      objek: 'GARDU',
      items: [item('Ranting', 0, '', ' '), item('Miring', 1, 'P3', 'TIANG')],
    }),
    testHasil('c', { items: [item('Retak', 9, 'P1')] }),
  ];
  const { kelompok, ...total } = rekapItemTemuan(hasil);
  // Result c has items but isn't marked TEMUAN, so its 9 pieces stay out. The rest give 3 + 4 + 1
  // + 1 = 9, as the quantity 0 of Ranting counts as one piece.
  expect(total).toEqual({ titik: 2, jumlah: 9 });
  // Groups ignore letter case and take the spelling of their first item. Priorities are counted by
  // their exact text and shortened afterwards, hence "P1 P1" and not "P1×2".
  expect(
    kelompok.map(({ kategori, jumlah, baris }) => [
      kategori,
      jumlah,
      ...baris.map((jenis) => `${jenis.jenis} ${jenis.jumlah} ${keteranganJenis(jenis)}`),
    ]),
  ).toEqual([
    ['Tiang', 8, 'Retak 7 P1 P1', 'Miring 1 P3 · 1 gardu'],
    ['Lainnya', 1, 'Ranting 1 1 gardu'],
  ]);
});

test('a photo of an instrument isn’t shown a second time as other evidence', () => {
  const termo = {
    alat: 'THERMOVISION',
    suhuTitikC: 70,
    titikUkur: '',
    tingkat: 'WASPADA',
    fotoUrls: ['u1', 'u2'],
  } as never;
  const hasil = testHasil('a', {
    kondisi: 'TEMUAN',
    items: [item('Retak', 3, 'P2'), item('Ranting', 1, 'P1')],
    diambilAt: new Date(0).toISOString(),
    fotoUrl: 'f',
    pengukuran: [termo],
    temuan: [{ id: 't', idLaporan: 'T-1', status: 'OPEN', fotoEvidenUrls: ['u1', 'e1'] }],
  });
  const { utama, eviden, ukur } = fotoHasil(hasil);
  // u1 belongs to both the measurement and the finding. It stays with the measurement, and e1
  // becomes the first of the other evidence.
  expect([utama, ...eviden, ...ukur].map((foto) => [foto?.url, foto?.label, foto?.meta])).toEqual([
    ['f', 'Foto hasil', ''],
    ['e1', 'Eviden lain 1', 'T-1'],
    ['u1', 'Foto termal 1', undefined],
    ['u2', 'Foto termal 2', undefined],
  ]);
  // The priorities come in order although the P2 item stands first, and a quantity of 1 isn't
  // written out.
  expect(rincianHasil(hasil)).toBe('P1/P2 · Retak (3), Ranting');
});

test('the card of a substation counts only its own results', () => {
  const diGardu = (id: string, kondisi: 'BAIK' | 'TEMUAN', asetGarduId: string) =>
    testHasil(id, { objek: 'GARDU', asetGarduId, kondisi });
  // Result e names substation g3 but wasn't recorded as a GARDU result, so g3 still counts as not
  // recorded.
  const hasil = [
    diGardu('a', 'TEMUAN', 'g1'),
    diGardu('b', 'TEMUAN', 'g1'),
    diGardu('c', 'BAIK', 'g1'),
    diGardu('d', 'BAIK', 'g2'),
    testHasil('e', { kondisi: 'TEMUAN', asetGarduId: 'g3' }),
  ];
  expect(['g1', 'g2', 'g3'].map((id) => statusGarduSesi(hasil, id).teks)).toEqual([
    '2 temuan di sesi ini',
    'Sudah diperiksa · baik',
    'Belum dicatat di sesi ini',
  ]);
});
