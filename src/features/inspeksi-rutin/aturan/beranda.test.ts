/*
 * Checks the patrol home's pure rules in tables: which target a link carries, what the screen does
 * by itself, and what its subtitle says. Most rows change only a few fields, so the expected value
 * shows which condition wins.
 */
import { testHasil } from '@/testing/inspeksi-rutin';

import { langkahBeranda, subjudulBeranda, tujuanDariTautan } from './beranda';

const kosong = { up3: null, ulp: null, penyulang: null, zona: null, segmen: null };

// A part of the target counts only below its parent: without a feeder all is dropped, even the
// ULP, and without a zone the segment goes.
test.each([
  ['another link', {}, null],
  ['a bare start', { mulai: '1' }, kosong],
  ['a ULP without a feeder', { mulai: '1', ulp: 'Kota' }, kosong],
  ['a zone without a feeder', { mulai: '1', zona: 'Z1', segmen: 'S1' }, kosong],
  ['a segment without a zone', { mulai: '1', penyulang: 'MAWAR', segmen: 'S1' }, { ...kosong, penyulang: 'MAWAR' }],
  [
    'a whole target',
    { mulai: '1', ulp: 'Kota', penyulang: 'MAWAR', zona: 'Z1', segmen: 'S1' },
    { up3: null, ulp: 'Kota', penyulang: 'MAWAR', zona: 'Z1', segmen: 'S1' },
  ],
])('%s gives its target', (_, params, tujuan) => expect(tujuanDariTautan(params)).toEqual(tujuan));

/**
 * Certain, but with nothing to do; each row overrides only what it tests.
 */
const keadaan = { pasti: true, adaSesi: false, diminta: false, diperiksa: false, ditawarkan: false };
test.each([
  ['waits while the server is asked', { pasti: false, adaSesi: true, diminta: true }, 'diam'],
  ['goes to a running session', { adaSesi: true, diminta: true }, 'ke-sesi'],
  ['stays when a session starts later', { adaSesi: true, diperiksa: true }, 'diam'],
  ['offers a start that a link asks for', { diminta: true }, 'tawarkan'],
  ['offers it once', { diminta: true, ditawarkan: true }, 'diam'],
  ['offers nothing unasked', {}, 'diam'],
])('the home %s', (_, beda, langkah) => expect(langkahBeranda({ ...keadaan, ...beda })).toBe(langkah));

const jumlah = { sesi: 12, segmen: 30, hasil: 90, temuan: 4, petugas: 3 };
// The order of precedence: a running session beats the check for one, and both beat the month's
// figures.
test.each([
  [{ aktif: { hasil: [testHasil('a'), testHasil('b')] } }, 'Sesi aktif · 2 hasil · 1 segmen'],
  [{ melanjutkan: true }, 'Memeriksa sesi aktif…'],
  [{ wilayah: true }, '12 sesi · 3 petugas · 4 temuan'],
  [{}, '12 sesi · 4 temuan'],
  [{ jumlah: null }, undefined],
])('%j is told under the title', (beda, teks) => {
  expect(subjudulBeranda({ aktif: null, melanjutkan: false, wilayah: false, jumlah, ...beda })).toBe(teks);
});
