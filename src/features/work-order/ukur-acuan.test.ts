import { survivesSpoiltAnswers } from '@/testing/spoil';

import { normalisasiWorkOrder } from './rekaman';
import {
  angkaUkur,
  bacaUkurAcuan,
  susunUkurAcuan,
  tanggalWitaDariIso,
  tingkatUkur,
  woPakaiUkurAcuan,
} from './ukur-acuan';

const entri = (isi: object) => bacaUkurAcuan({ acuan: { siang: { idLaporan: 'U-1', ...isi } } }).acuan.siang!;

test.each([
  ['all at their limits', { pctUnbalance: 20, pctLoad: 79.9, pctDeviasiFN: -10 }, [null, null, null]],
  ['close to the transformer’s capacity', { pctLoad: 80 }, [null, 'waspada', null]],
  ['at its capacity', { pctLoad: 100 }, [null, 'waspada', null]],
  ['beyond all limits', { pctUnbalance: 20.1, pctLoad: 100.1, pctDeviasiFN: -10.5 }, ['buruk', 'buruk', 'buruk']],
  ['a limit met with floating point', { pctUnbalance: 20.000000000000004 }, [null, null, null]],
  ['figures of another kind', { pctUnbalance: '99', pctLoad: null }, [null, null, null]],
])('%s', (_, isi, tingkat) => {
  expect(Object.values(tingkatUkur(entri(isi)))).toEqual(tingkat);
});

test('a measurement that was the reference isn’t listed again as the newest', () => {
  const data = bacaUkurAcuan({
    acuan: { siang: { idLaporan: 'U-1' } },
    terbaru: { siang: { idLaporan: 'U-1' }, malam: { idLaporan: 'U-2' } },
  });
  const { acuan, terbaru } = susunUkurAcuan(data);
  expect([acuan, terbaru].map((daftar) => daftar.map(({ label, b }) => `${label} ${b.idLaporan}`))).toEqual([
    ['Siang U-1'],
    ['Malam U-2'],
  ]);
  expect(susunUkurAcuan(bacaUkurAcuan({ acuan: 'rusak' }))).toEqual({ acuan: [], terbaru: [] });
});

test('no answer of the server can stop the card', () => {
  const ukur = { idLaporan: 'U-1', tanggal: '2025-03-04', ukur: { r: 1, s: 2, t: 3, n: 0 }, pctLoad: 50 };
  survivesSpoiltAnswers({ acuan: { siang: ukur }, terbaru: { malam: ukur }, kapasitas: 100 }, bacaUkurAcuan, (data) =>
    Object.values(susunUkurAcuan(data))
      .flat()
      .forEach(({ b }) => [tingkatUkur(b), angkaUkur(b.ukur.r), b.tanggal?.slice(0, 10)]),
  );
});

test('a work order of the evening rests on what was known on its own day in WITA', () => {
  expect(tanggalWitaDariIso('2026-03-05T17:30:00Z')).toBe('2026-03-06');
  expect([tanggalWitaDariIso(''), tanggalWitaDariIso('kemarin')]).toEqual([null, null]);
});

test('only work that rests on a substation’s load shows it', () => {
  const pakai = (isi: object) => woPakaiUkurAcuan(normalisasiWorkOrder(isi as never));
  expect(pakai({ modul: 'pengukuran_gardu', asetGarduId: 'g1' })).toBe(true);
  expect(pakai({ modul: 'pengukuran_gardu', asetGarduId: ' ' })).toBe(false);
  expect(pakai({ modul: 'pemeliharaan_gardu', asetGarduId: 'g1' })).toBe(false);
});

test('figures are written as people read them', () => {
  expect([angkaUkur(12.345, 1, '%'), angkaUkur(150.6), angkaUkur(null, 0, ' V'), angkaUkur(NaN)]).toEqual([
    '12,3%',
    '151',
    '—',
    '—',
  ]);
});
