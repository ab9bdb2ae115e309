/*
 * Exercises the pole register from a raw answer to a saved change. The readers turn answers into
 * records, the helpers group, filter and count them, and the form functions turn a record into
 * text entries and those back into a request body. One raw pole is read once, and the record and
 * its form entries are shared by the tests, which spread their changes into copies and so stay
 * independent of each other. Rendering, the query cache and mocked API calls come in only where a
 * screen or the saving itself is tested.
 */
import { QueryClient } from '@tanstack/react-query';

import { renderPiece } from '@/testing/render';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { asetTiangApi, asetTiangTulisApi, paramSaringan } from './api';
import { persenLengkap, seksiPerUlp } from './aturan';
import { badanTambah, ISIAN_KOSONG, isianDariTiang, periksaIsianTiang, ubahanTiang } from './form/isian';
import { simpanPerubahan } from './kirim';
import { IsiDetail } from './layar/DetailTiangScreen';
import { bacaDetail, bacaHalaman, bacaRingkasan, bacaTitik } from './rekaman';

/**
 * The raw form, before any reader has seen it. It serves as the detail answer and also as a row of
 * a page, so it has to satisfy both readers.
 */
const TIANG = {
  id: 't1',
  kodeTiang: 'LWK-00012',
  nomorTiang: '00012',
  kategori: 'JTM',
  jenis: 'BETON',
  ukuranTiang: '12/350',
  jumlahTiang: 1,
  jumlahSirkuit: 2,
  latitude: -0.9,
  longitude: 122.7,
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  ulpKey: 'LAWARO KOTA',
  ssotNumberEam: null,
  keterangan: null,
  dibuat: '2024-01-08T01:00:00Z',
  saluranJtm: [{ id: 'A|1|2', penyulang: null, penyulangKey: 'ANGGREK', zona: '1', segmen: '2', urutan: 0 }],
  saluranJtr: [{ kodeGardu: 'LWK0001', jurusan: 'A', segmen: '1', urutan: 4, konstruksi: 'TR-1' }],
};
const tiang = bacaDetail(TIANG);
/**
 * These entries match the record exactly, so a test that spreads one entry over them changes that
 * one and nothing else.
 */
const isian = isianDariTiang(tiang);
/**
 * Texts, because the form holds what was typed; badanTambah turns '-0.9' into the number -0.9.
 */
const TITIK = { latitude: '-0.9', longitude: '122.7' };

// Each call gives a sound answer, its reader, and a piece of code that uses what was read. The
// last part matters: a reader may accept a value on which the screen or the grouping would still
// throw.
test('no spoilt answer takes a screen down', () => {
  survivesSpoiltAnswers(TIANG, bacaDetail, (t) => renderPiece(<IsiDetail t={t} />).unmount());
  survivesSpoiltAnswers(
    { total: 1, count: 1, tiang: [TIANG] },
    (isi) => bacaHalaman(isi, 0),
    ({ rows }) => seksiPerUlp(rows),
  );
  survivesSpoiltAnswers({ total: 1, perJenis: [{ jenis: 'BESI', jumlah: 1 }] }, bacaRingkasan, (isi) =>
    persenLengkap(isi, isi.tanpaKoordinat, false),
  );
});

// Only 'a' stays: 'b' lies at 0,0, 'c' has no latitude and 'd' is not a list. The total of 9 and
// the count of 4 are kept as answered and not recounted from the one point that is left.
test('only points that a map can show are read', () => {
  const titik = [['a', -0.9, 122.7, '1', 'JTM', 'X', 1], ['b', 0, 0], ['c', null, 122], 'd'];
  expect(bacaTitik({ total: 9, count: 4, titik })).toMatchObject({ total: 9, count: 4, titik: [titik[0]] });
});

// Values are trimmed before they are judged, so '  ' drops out like an empty text and ' 12 ' is
// sent as '12'. Without this, equal questions would differ in their parameters.
test('an empty filter and one of blanks ask the same question', () => {
  expect(paramSaringan({ kategori: '', ulp: '', status: '', q: '  ' })).toEqual({});
  expect(paramSaringan({ kategori: 'JTR', q: ' 12 ' })).toEqual({ kategori: 'JTR', q: '12' });
});

// Row 'c' has the key of row 'a' but comes after 'b', so it gets a section of its own. The number
// in the title keeps the two X sections apart. Both show the 9 from the second argument, while Y,
// which is missing there, shows 1 for its single row.
test('a later page opens a new group and never moves a row into an earlier one', () => {
  const baris = (id: string, ulpKey: string) => ({ ...tiang, id, ulpKey });
  const seksi = seksiPerUlp(
    [baris('a', 'X'), baris('b', 'Y'), baris('c', 'X')],
    [{ ulpKey: 'X', ulp: 'x', jumlah: 9 }],
  );
  expect(seksi.map(({ title, data, jumlah }) => [title, data.length, jumlah])).toEqual([
    ['X:0', 1, 9],
    ['Y:1', 1, 1],
    ['X:2', 1, 9],
  ]);
});

// With 1 of 200 missing the share is 99.5%, shown as 100%; with 3 missing it is 98.5%, shown as
// 99%. A total of 0 has no share, and a filtered list gives a dash even for the numbers of the
// first row.
test.each([
  [{ total: 200 }, 1, false, '100%'],
  [{ total: 200 }, 3, false, '99%'],
  [{ total: 0 }, 0, false, '—'],
  [{ total: 200 }, 1, true, '—'],
])('the complete part of %j without %i, filtered: %s', (ringkas, kurang, tersaring, hasil) => {
  expect(persenLengkap(bacaRingkasan(ringkas), kurang, tersaring)).toBe(hasil);
});

describe('the form', () => {
  // The number may be left out when adding but not when changing, and six digits are too many. A
  // decimal comma is taken, two commas are not. With both coordinates out of range the latitude is
  // told first, and 0,0 is refused although each half is in range.
  test.each([
    ['tambah', {}, /^Koordinat wajib/],
    ['tambah', TITIK, null],
    ['ubah', TITIK, /^Nomor tiang/],
    ['tambah', { ...TITIK, nomorTiang: '123456' }, /^Nomor tiang/],
    ['tambah', { latitude: '-0,9', longitude: '122.7' }, null],
    ['tambah', { latitude: '-0,9,1', longitude: '122.7' }, /^Koordinat wajib/],
    ['tambah', { latitude: '95', longitude: '200' }, /^Latitude/],
    ['tambah', { latitude: '0', longitude: '200' }, /^Longitude/],
    ['tambah', { latitude: '0', longitude: '0' }, /^Koordinat 0,0/],
    ['tambah', { ...TITIK, jumlahSirkuit: '2.5' }, /^Jumlah sirkuit/],
    ['tambah', { ...TITIK, jumlahTiang: '0' }, /^Jumlah tiang/],
    ['tambah', { ...TITIK, jumlahTiang: ' ' }, null],
  ] as const)('%s %j is answered with %s', (mode, ubahan, pesan) => {
    const jawaban = periksaIsianTiang({ ...ISIAN_KOSONG, ...ubahan }, mode);
    // Null means that the entries are accepted. The patterns check just the start of a message, so
    // the rest of its wording can change freely.
    if (pesan) expect(jawaban).toMatch(pesan);
    else expect(jawaban).toBeNull();
  });

  // The key itself has to be absent, which toMatchObject would not show, hence the look with
  // Object.hasOwn. A number that is given is trimmed and filled up to five digits: ' 7 ' becomes
  // '00007'.
  test('a new pole without a number leaves it to the server', () => {
    const unit = { up3Key: 'LAWARO', ulpKey: 'TOMPEHA' };
    const badan = badanTambah({ ...ISIAN_KOSONG, ...TITIK, jenis: ' ' }, unit);
    expect(badan).toMatchObject({ ...unit, kategori: 'JTM', latitude: -0.9, jumlahTiang: 1, jumlahSirkuit: null });
    expect([badan.nomorTiang, Object.hasOwn(badan, 'nomorTiang')]).toEqual([undefined, false]);
    expect(badanTambah({ ...ISIAN_KOSONG, ...TITIK, nomorTiang: ' 7 ' }, unit).nomorTiang).toBe('00007');
  });

  // '12' is no change because it is filled up to the stored '00012'. A new longitude takes the old
  // latitude along, so a point is sent as a pair. Emptied entries become null, and texts are
  // trimmed before they are compared and sent.
  test.each([
    [{}, {}],
    [{ nomorTiang: '12' }, {}],
    [{ longitude: '122.8' }, { latitude: -0.9, longitude: 122.8 }],
    [
      { jenis: ' ', jumlahSirkuit: '' },
      { jenis: null, jumlahSirkuit: null },
    ],
    [
      { jumlahTiang: '3', keterangan: ' Miring ' },
      { keterangan: 'Miring', jumlahTiang: 3 },
    ],
  ])('the entries %j change %j', (ubahan, hasil) => {
    expect(ubahanTiang(tiang, { ...isian, ...ubahan })).toEqual(hasil);
  });

  // The stored '' and ' 12 m ' differ from their tidied forms, yet nobody has touched them. Only
  // the remark may be sent.
  test('a text that is stored as an empty one is no change, which would undo what a colleague has entered since', () => {
    const kosong = { ...tiang, jenis: '', ukuranTiang: ' 12 m ' };
    expect(ubahanTiang(kosong, { ...isianDariTiang(kosong), keterangan: 'Miring' })).toEqual({ keterangan: 'Miring' });
  });

  test('a saved change stands in the record before that is read again', async () => {
    // A fresh read would still bring the old number, so the '00013' expected below can come only
    // from the save writing into the cache.
    jest.spyOn(asetTiangApi, 'detail').mockResolvedValue(tiang);
    jest.spyOn(asetTiangTulisApi, 'ubah').mockResolvedValue();
    const client = new QueryClient();
    // The save has to find the record under this same key; otherwise the old number would still
    // stand there.
    client.setQueryData(['aset-tiang', 'detail', 't1'], tiang);
    expect(await simpanPerubahan(client, [tiang], { ...isian, nomorTiang: '13' }, () => {})).toBe(true);
    expect(client.getQueryData(['aset-tiang', 'detail', 't1'])).toEqual({ ...tiang, nomorTiang: '00013' });
    // Drops the cached queries together with their clean-up timers, which could keep the test run
    // open.
    client.clear();
  });
});
