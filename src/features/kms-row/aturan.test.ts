import type { Role } from '@/shared/auth/roles';
import { startOf } from '@/shared/form/edit-start';
import type { KmsRow } from '@/shared/schemas/kms-row';

import { fmtKm, kmsValue, ringkasKms, tawaranKms } from './aturan';
import { DRAF_KMS } from './form/draf';
import { isianDariLaporan, periksaKms, pilihUnit, type IsianKms } from './form/isian';
import { penyusunEditKms, perubahanKms } from './kirim';
import { judulBarisKms, ruasDari, ruasKosong, tambahkanSegmen } from './ruas';

const ruas = (segmen: string, penyulang = 'P1', zona = 'Z1') => ruasKosong({ penyulang, zona, segmen });
const laporan = {
  id: 'l1',
  idLaporan: 'KMS-1',
  status: 'REJECT',
  tanggal: '2026-03-01',
  tahap: 'Realisasi',
  up3: 'Lawaro',
  ulp: 'Kota',
  penyulang: 'P1',
  zona: 'Z1',
  segmen: 'S1',
  rencanaKms: 1.5,
  realisasiKms: 1,
  catatan: 'aman ',
} as KmsRow;
const isian = (beda: Partial<IsianKms> = {}) => ({ ...isianDariLaporan(laporan), ...beda });

test.each<[Partial<IsianKms>, unknown]>([
  [{ rencanaKms: '0', realisasiKms: '12,5' }, null],
  [{ ulp: '' }, 'Wilayah wajib lengkap: UP3 dan ULP'],
  [{ ruas: [ruas('S1', 'P1', '')] }, 'Zona belum dipilih'],
  [{ ruas: [ruas('S1'), ruas(' ')] }, 'Segmen 2: Segmen belum dipilih'],
  [{ ruas: [ruas('S 1'), ruas('s  1'), ruas('S 1')] }, 'Segmen s  1 tercantum dua kali'],
  [{ rencanaKms: '1,000.5' }, 'Rencana KMS belum diisi'],
  [{ rencanaKms: '100000' }, 'Rencana KMS maksimal 99.999'],
  [{ realisasiKms: '' }, 'Realisasi KMS belum diisi'],
  [{ realisasiKms: '', tahap: 'Rencana' }, null],
  [{ catatan: 'x'.repeat(2001) }, expect.stringContaining('Catatan')],
])('the check, case %#', (beda, pesan) => {
  expect(periksaKms(isian(beda))).toEqual(pesan);
});

test.each<[Partial<IsianKms>, object]>([
  [{ rencanaKms: '1,5', catatan: ' aman' }, {}],
  [
    { tahap: 'Rencana', catatan: '' },
    { tahap: 'Rencana', realisasiKms: null, catatan: null },
  ],
  [
    { ruas: [ruas('S2'), ruas('S1')] },
    {
      up3: 'Lawaro',
      ulp: 'Kota',
      penyulang: 'P1',
      zona: 'Z1',
      segmen: 'S2',
      ruas: [ruas('S2'), ruas('S1')].map(ruasDari),
    },
  ],
])('an edit sends only what has changed, and what belongs to it: %j', (beda, perubahan) => {
  expect(perubahanKms(laporan, isian(beda))).toEqual(perubahan);
});

test('a stage that only a newer version of the app knows stays when the note is corrected, and so does its length', () => {
  const baru = { ...laporan, tahap: 'Sebagian' };
  expect(perubahanKms(baru, { ...isianDariLaporan(baru), catatan: 'Lanjut besok' })).toEqual({
    catatan: 'Lanjut besok',
  });
});

test('an edit that Android has ended finds the same start again', () => {
  expect(startOf(isian()).text).toBe(startOf(isian()).text);
});

test('what an earlier save of the dialog has sent is sent again when it is put back', () => {
  const susun = penyusunEditKms(laporan);
  susun(isian({ realisasiKms: '9', ruas: [ruas('S2')] }));
  const segmen = ruasDari(ruas('S1'));
  const semula = { tahap: 'Realisasi', realisasiKms: 1, up3: 'Lawaro', ulp: 'Kota', ruas: [segmen], ...segmen };
  expect(susun(isian({ catatan: 'baru' }))).toEqual({ ...semula, catatan: 'baru' });
});

test('a picked segment fills an empty row even of a full list, and is never there twice', () => {
  const hampirPenuh = [ruas(''), ...Array.from({ length: 29 }, (_, nomor) => ruas(`S${nomor}`))];
  const penuh = tambahkanSegmen(hampirPenuh, ruas('Baru'));
  expect(penuh.ruas[0]).toMatchObject({ key: hampirPenuh[0]!.key, segmen: 'Baru' });
  expect([ruas('baru'), ruas('Lain')].map((satu) => tambahkanSegmen(penuh.ruas, satu).hasil)).toEqual([
    'kembar',
    'penuh',
  ]);
});

test('another UP3 empties the ULP and the rows', () => {
  expect(pilihUnit(isian(), 'up3', 'Lain')).toMatchObject({
    up3: 'Lain',
    ulp: '',
    ruas: [{ penyulang: '', segmen: '' }],
  });
});

test('a draft gives back what was typed, and an old one the sum of its segments', () => {
  const asli = isian({ ruas: [ruas('S1'), ruas('', 'P2'), ruas('S3')] });
  const kembali = DRAF_KMS.fromDraft(JSON.parse(JSON.stringify(DRAF_KMS.toDraft(asli))) as Record<string, unknown>);
  expect(kembali).toMatchObject({ ...asli, ruas: asli.ruas.map(ruasDari) });
  expect(DRAF_KMS.title(asli)).toBe('S1 +1 segmen · 2026-03-01 · Realisasi');
  expect(DRAF_KMS.fromDraft({ ruas: [{ rencanaKms: 1.2 }, { rencanaKms: '0,3' }] })).toMatchObject({
    rencanaKms: '1.5',
    realisasiKms: '',
  });
});

test('a row of the list', () => {
  const row = {
    id: 'l1',
    tahap: 'Realisasi',
    rencanaKms: 3,
    realisasiKms: 2.5,
    ruas: ['P1', 'P2', 'P1', 'P3'].map((nama) => ruasDari(ruas('S', nama))),
  };
  expect([judulBarisKms(row), ringkasKms(row)]).toEqual(['P1, P2 +1 · 4 segmen', 'Realisasi · 2.50 / 3.00 km']);
  expect([kmsValue(row), kmsValue({ ...row, realisasiKms: 0 }), 12.34, 123.456].map(fmtKm)).toEqual([
    '2.50',
    '3.00',
    '12.3',
    '123',
  ]);
});

test.each<[Role, string, string, string]>([
  ['TL_ULP', 'saya', 'pending', '| withdraw'],
  ['TL_ULP', 'lain', 'REJECT', '|'],
  ['TL_ULP', 'saya', 'REJECT', 'submit_revision | edit edit-submit hapus'],
  ['TL_UP3', 'lain', 'REVISION', 'reject approve |'],
  ['ADMIN', 'lain', 'PENDING', 'reject approve | edit hapus'],
])('%s, report by %s, %s: %s', (role, createdBy, status, harapan) => {
  const { bilah, menu } = tawaranKms('kms_row', { status, createdBy }, { id: 'saya', role, ulp: 'Kota' });
  expect([...bilah, '|', ...menu].join(' ')).toBe(harapan);
});
