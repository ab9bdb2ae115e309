import { keyValueStore } from '@/platform/key-value';

import {
  bacaSaringTersimpan,
  idGarduDariKunci,
  labelEntri,
  labelSaring,
  labelSaringRingkas,
  LOKASI_SELALU,
  lokasiAtauGardu,
  pencocokSaring,
  pusatTitik,
  rapikanSaring,
  sahkanSaring,
  SARING_JARINGAN_KOSONG,
  saringLokasi,
  teksTanpaData,
} from './aturan';
import { cariTujuanJaringan } from './cari';
import { bisaTambah, hapusEntri, mulaiIsian, pilihTujuan, tambahEntri } from './isian';
import { useSaringJaringanFokus } from './toko';

const entri = (penyulang: string | null, zona: string | null = null, segmen: string | null = null) => ({
  penyulang,
  zona,
  segmen,
});
const saring = (...daftar: ReturnType<typeof entri>[]) => rapikanSaring({ daftar });

test('a filter keeps six places, each once, and a part only together with what it belongs to', () => {
  expect(saring(entri('P1', 'Zona 1'), entri(' p1 ', 'zona  1'), entri(null, 'Zona 2')).daftar).toHaveLength(1);
  expect(saring(entri(' P1 ', ' ', 'S1'))).toEqual({ daftar: [entri('P1')] });
  expect(rapikanSaring({ daftar: [1, 2, 3, 4, 5, 6, 7, 8].map((ke) => entri(`P${ke}`)) }).daftar).toHaveLength(6);
  expect(bacaSaringTersimpan('{"penyulang":"P1"}')).toEqual({ daftar: [entri('P1')] });
  for (const rusak of [null, '{rusak', '7', '{"daftar":[null,3]}']) {
    expect(bacaSaringTersimpan(rusak)).toBe(SARING_JARINGAN_KOSONG);
  }
});

test('a place matches, lies elsewhere, or does not tell enough', () => {
  const cocok = pencocokSaring(saring(entri('P1', 'Zona 2'), entri('P3', 'ZONA1', 'Segmen 4')));
  expect(
    [
      { penyulang: 'p1', zona: '2', segmen: 'x' },
      { penyulang: 'P1', zona: null },
      { penyulang: 'P2' },
      { penyulang: 'P3', zona: 'Zona 1' },
      { penyulang: 'P3', zona: 'zona1', segmen: '4' },
      {},
      null,
      LOKASI_SELALU,
    ].map((lokasi) => cocok(lokasi as Parameters<typeof cocok>[0])),
  ).toEqual(['cocok', 'tanpaData', 'tidak', 'tidak', 'cocok', 'tanpaData', 'tanpaData', 'cocok']);

  const items = [entri('P1', '2'), entri('P2'), entri('P1')];
  expect(saringLokasi(items, (satu) => satu, { cocok, aktif: true })).toEqual({
    items: [items[0]],
    tanpaData: [items[2]],
  });
  expect(saringLokasi(items, (satu) => satu, { cocok, aktif: false }).items).toBe(items);
  expect(lokasiAtauGardu({ penyulang: ' ' }, entri('P9'))).toEqual(entri('P9'));
  expect([idGarduDariKunci(['temuan:1', 'gardu:', 'gardu:ukur:a:b']), idGarduDariKunci([])]).toEqual(['a:b', null]);
});

test('a stored filter takes the names that the phone knows, and widens where a part is gone', () => {
  const sumber = [entri('Anggrek', 'Zona 1', 'S1'), entri('Anggrek', 'Zona 2', 'S2'), entri('Mawar', 'Zona 1', 'S1')];
  const benar = saring(entri('Anggrek', 'Zona 1'));
  expect(sahkanSaring(benar, sumber)).toBe(benar);
  expect(sahkanSaring(saring(entri('hilang')), [])).toEqual(saring(entri('hilang')));
  const lama = saring(entri('hilang'), entri('ANGGREK', 'zona 2', 'S9'), entri('mawar', 'Zona 7', 'S1'));
  expect(sahkanSaring(lama, sumber).daftar).toEqual([entri('Anggrek', 'Zona 2'), entri('Mawar')]);
});

test('labels name the places in full and in short', () => {
  const tiga = saring(entri('P1', '1', 'S3'), entri('P2', 'Zona 1'), entri('P3'));
  expect(tiga.daftar.map(labelEntri)).toEqual(['P1 › Zona 1 › S3', 'P2 › Zona 1', 'P3']);
  expect(labelSaring(tiga)).toBe('P1 › Zona 1 › S3 + P2 › Zona 1 + P3');
  expect([tiga, saring(entri('P2', '1')), SARING_JARINGAN_KOSONG].map(labelSaringRingkas)).toEqual([
    'S3 +2',
    'Zona 1',
    '',
  ]);
  expect([teksTanpaData(saring(entri('P1', '1')), 3), teksTanpaData(tiga, 1), teksTanpaData(tiga, 0)]).toEqual([
    '3 item tanpa data zona disembunyikan',
    '1 item tanpa data lokasi disembunyikan',
    '',
  ]);
});

test.each([
  [[[1, 2]], 15],
  [
    [
      [0, 0],
      [0.01, 0],
    ],
    14,
  ],
  [
    [
      [0, 0],
      [1, 0],
    ],
    11,
  ],
  [
    [
      [0, 0],
      [0.001, 0],
    ],
    16,
  ],
  [[[NaN, 1]], undefined],
] as [[number, number][], number | undefined][])('the map shows %j at zoom %s', (titik, zoom) => {
  expect(pusatTitik(titik)?.zoom).toBe(zoom);
});

test('the search finds parts by all words of their path, those named so first', () => {
  const sumber = [
    entri('P1', 'Zona 2', 'S 7'),
    entri('P2', 'Zona 1'),
    entri(' P1 ', 'Zona 2', 'S 8'),
    entri(null, 'P1'),
  ];
  const cari = (teks: string) => cariTujuanJaringan(sumber, teks).map(({ label, jalur }) => `${jalur}>${label}`);
  expect(cari(' ')).toEqual([]);
  expect(cari('p1 2')).toEqual(['P1>Zona 2', 'P1 › Zona 2>S 7', 'P1 › Zona 2>S 8']);
  expect(cari('p1')).toEqual(['>P1', 'P1>Zona 2', 'P1 › Zona 2>S 7', 'P1 › Zona 2>S 8']);
});

test('in the sheet, a hit goes into the entry of its feeder or a free one, and there is always one to fill in', () => {
  const kosong = mulaiIsian(SARING_JARINGAN_KOSONG);
  expect([kosong.diubah, bisaTambah(kosong)]).toEqual([0, false]);
  const satu = pilihTujuan(kosong, entri('P1'))!;
  const dua = pilihTujuan(satu, entri('P2'))!;
  expect(pilihTujuan(dua, entri('p2', 'Zona 1'))).toEqual({ daftar: [entri('P1'), entri('p2', 'Zona 1')], diubah: 1 });
  expect(hapusEntri(dua, 0)).toEqual({ daftar: [entri('P2')], diubah: 0 });
  expect(hapusEntri(hapusEntri(dua, 1), 0)).toEqual(kosong);
  const penuh = mulaiIsian(saring(...[1, 2, 3, 4, 5, 6].map((ke) => entri(`P${ke}`))));
  expect([pilihTujuan(penuh, entri('P7')), bisaTambah(penuh), tambahEntri(satu).diubah]).toEqual([null, false, 1]);
});

test('each user finds their own filter again, and what they choose while it is read holds', async () => {
  const { muat, terapkan, koreksi } = useSaringJaringanFokus.getState();
  const nama = () => useSaringJaringanFokus.getState().nilai.daftar.map(({ penyulang }) => penyulang);
  await muat('a');
  terapkan(saring(entri('P1')));
  const { versiTerapkan } = useSaringJaringanFokus.getState();
  koreksi(saring(entri('P1', 'Zona 1')));
  expect(useSaringJaringanFokus.getState().versiTerapkan).toBe(versiTerapkan);
  await muat('b');
  expect(nama()).toEqual([]);
  await muat('a');
  expect(useSaringJaringanFokus.getState().nilai).toEqual(saring(entri('P1', 'Zona 1')));

  await muat('b');
  const membaca = muat('a');
  terapkan(SARING_JARINGAN_KOSONG);
  await membaca;
  expect(nama()).toEqual([]);
  expect(await keyValueStore.get('dorirur.fokus.saring-jaringan.a')).toBeNull();
});
