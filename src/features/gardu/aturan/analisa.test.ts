/*
 * Pins the advice, badges and number formats of the measurement analysis, mostly at the edges of
 * its bands. The first tests call the balance functions directly; the later ones go through
 * `analisaPengukuran`, which joins load, balance and voltage. Expected advice is compared word for
 * word, so a changed text or order fails here.
 */
import { fmtTetap } from '@/shared/util/angka';

import { analisaPengukuran, type BacaanAnalisa } from './analisa';
import { analisaUnbalance, hitungUnbalancePra, teksUnbalanceSeimbang } from './unbalance';

const NETRAL = '% dari rata-rata). Cek instalasi grounding dan distribusi beban 1-fase.';
const RATA = { r: 100, s: 100, t: 100 };

// The load to move is half the gap between the phases named: (12 - 6) / 2 = 3 A. With N at 50 %
// the level stays balanced, but the neutral advice replaces the line that nothing needs repair.
test.each([
  [
    { r: 120, s: 80, t: 100, n: 40 },
    'waspada',
    ['Alihkan ± 20.0 A beban dari Fasa R (120.0 A) ke Fasa S (80.0 A).', `Arus netral tinggi (40${NETRAL}`],
  ],
  [{ r: 12, s: 12, t: 6 }, 'tidak_seimbang', ['Alihkan ± 3.0 A beban dari Fasa S (12.0 A) ke Fasa T (6.0 A).']],
  [{ ...RATA, n: 0 }, 'seimbang', ['Beban sudah seimbang. Tidak perlu perbaikan.']],
  // Exactly 30 %, which floating point puts a hair above.
  [{ r: 36, s: 36, t: 36, n: 10.8 }, 'seimbang', ['Beban sudah seimbang. Tidak perlu perbaikan.']],
  [{ ...RATA, n: 50 }, 'seimbang', [`Arus netral tinggi (50${NETRAL}`]],
])('the advice for %j', (arus, tingkat, saran) => {
  expect(analisaUnbalance(arus)).toMatchObject({ tingkat, saran });
});

test('unbalance needs three numbers, and figures round their halves up', () => {
  // A numeric string is refused, not converted, and three zeros give no percentage.
  expect([hitungUnbalancePra(1, 2, null), hitungUnbalancePra(1, 2, '3'), hitungUnbalancePra(0, 0, 0)]).toEqual([
    null,
    null,
    null,
  ]);
  expect([teksUnbalanceSeimbang(null, 7.5), teksUnbalanceSeimbang(null, undefined)]).toEqual([
    'Unbalance — → 8%',
    null,
  ]);
  // Plain `toFixed` would give 1.1 for 1.15 and keep the minus sign of -0.04.
  expect([1.15, -0.04, 1234.55].map((angka) => fmtTetap(angka))).toEqual(['1.2', '0.0', '1234.6']);
});

// Each band's lower edge belongs to the harsher class: 220 V × 100 A is 22 kVA, 80 % of 27.5 and
// already high. Likewise 231 V is exactly +5 % and needs watching. A single phase without a
// voltage gets no load class.
test.each<[BacaanAnalisa, string | undefined, string | undefined]>([
  [{ ...RATA, kapasitasKva: 100 }, 'NORMAL', 'NORMAL'],
  [{ ...RATA, kapasitasKva: 60 }, 'TIDAK SEIMBANG', 'OVERLOAD'],
  [{ ...RATA, kapasitasKva: 400 }, 'PERLU PANTAUAN', 'BEBAN RINGAN'],
  [{ ...RATA, kapasitasKva: 60, fn: 150, unbalanceOnly: true }, 'NORMAL', undefined],
  [{ fasa: 1, r: 100, fn: 220, ff: 999, kapasitasKva: 27.5 }, 'PERLU PANTAUAN', 'BEBAN TINGGI'],
  [{ fasa: 1, r: 100, fn: 220, kapasitasKva: 22 }, 'PERLU TINDAKAN', 'OVERLOAD'],
  [{ fasa: 1, r: 40, kapasitasKva: 25 }, 'NORMAL', undefined],
  [{ fn: 231 }, 'PERLU PANTAUAN', undefined],
  [{ r: 1, s: 1, kapasitasKva: 25 }, undefined, undefined],
  [{ fasa: 1, t: 40, ff: 380, kapasitasKva: 25 }, undefined, undefined],
])('%j gets the badge %s and the class %s', (bacaan, lencana, kelas) => {
  const analisa = analisaPengukuran(bacaan);
  // Both are undefined when the analysis itself is null.
  expect([analisa?.lencana.label, analisa?.kapasitas?.statusLabel]).toEqual([lencana, kelas]);
});

test('advice runs from the load over the balance to the voltages', () => {
  expect(analisaPengukuran({ ...RATA, ff: 400, fn: 198, kapasitasKva: 100 })?.saran).toEqual([
    'Beban 69% dari kapasitas — dalam range optimal (20–80%). Tidak perlu tindakan.',
    'Beban sudah seimbang. Tidak perlu perbaikan.',
    'Tegangan FF = 400 V (+5.3%) lebih tinggi dari nominal 380 V. Masih dalam toleransi ±10% tapi > ±5% — pantau lebih ketat.',
    'Tegangan FN = 198 V (-10.0%) lebih rendah dari nominal 220 V. Di luar toleransi ±10% SJMK — perlu koordinasi dgn operator sistem.',
  ]);
});
