import { nilaiUkurKosong, type NilaiUkur } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';

import { alasanTier2Belum, PESAN_TINGKAT_NORMAL, ringkasTierBaris, sidikUkur, snapshotUkurTemuan } from './tier';

const foto = (uri: string) => ({ uri }) as NilaiUkur['fotoBaru']['PD'][number];
const nilai = (isi: Partial<NilaiUkur> = {}): NilaiUkur => ({
  ...nilaiUkurKosong(['THERMOVISION']),
  titikUkur: 'Isolator',
  suhuTitik: '72,5',
  fotoBaru: { THERMOVISION: [foto('a')], PD: [foto('b')] },
  ...isi,
});

test('the copy of a measurement has its level and the photos of its own instrument in their order', () => {
  const refs = [
    { group: 'termal', index: 1, uri: 't1' },
    { group: 'pd', index: 0, uri: 'p0' },
    { group: 'termal', index: 0, uri: 't0' },
  ];
  const ukur = [{ alat: 'THERMOVISION', suhuTitikC: 60, titikUkur: 'FCO', tingkatManual: 'WASPADA' }] as const;
  expect(snapshotUkurTemuan(ukur, AMBANG_BAWAAN, refs)).toMatchObject({
    tier: 2,
    tingkatUkur: 'WASPADA',
    alatUkur: ['THERMOVISION'],
    pengukuran: [{ tingkatManual: null, fotoUrls: ['t0', 't1'] }],
  });
});

test('only what is sent of a measurement tells two forms apart', () => {
  const sidik = sidikUkur(2, nilai());
  const sama = nilai({ suhuTitik: ' 72,5 ', nilaiDb: '9', fotoBaru: { THERMOVISION: [foto('a')], PD: [] } });
  expect(sidikUkur(2, sama)).toBe(sidik);
  expect(sidikUkur(2, nilai({ suhuTitik: '73' }))).not.toBe(sidik);
  expect(sidikUkur(2, nilai({ fotoBaru: { THERMOVISION: [foto('c')], PD: [] } }))).not.toBe(sidik);
  expect(sidikUkur(1, sama)).toBe('1');
});

test.each([
  [{}, null],
  [{ suhuTitik: '' }, 'Pengukuran: isi suhu titik'],
  [{ suhuTitik: '20' }, PESAN_TINGKAT_NORMAL],
])('a measurement with %j is held back by %s', (isi, alasan) => {
  expect(alasanTier2Belum(nilai(isi), AMBANG_BAWAAN)).toBe(alasan);
});

test('a row shows its level, or what its measurements say', () => {
  const pengukuran = [{ alat: 'PD', nilaiDb: 9, tingkat: 'KRITIS' }];
  expect(ringkasTierBaris({ tingkatUkur: 'WASPADA', alatUkur: ['pd', 'thermovision'] })).toEqual({
    tingkat: 'WASPADA',
    alat: ['THERMOVISION', 'PD'],
  });
  expect(ringkasTierBaris({ tingkatUkur: 'kritis', pengukuran })).toEqual({ tingkat: 'KRITIS', alat: ['PD'] });
  expect(ringkasTierBaris({})).toBeNull();
});
