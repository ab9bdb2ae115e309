import { survivesSpoiltAnswers } from '@/testing/spoil';

import { kelompokkanPerSegmen } from './aturan/kelompok';
import { fotoHasil, teksItem } from './aturan/teks-hasil';
import { bacaAktifPerTier, bacaDetail, bacaKunjungan, bacaRingkasan, sesiDariServer } from './rekaman-server';

const hasil = (isi: object) =>
  bacaDetail({ inspeksi: { id: 's1' }, hasil: [{ id: 'h1', kondisi: 'BAIK', segmen: 'S', ...isi }] }).hasil[0];

test.each([
  [
    { latitude: '1.5', longitude: 2.25, jarakTiangM: '' },
    { latitude: 1.5, longitude: 2.25, jarakTiangM: 0 },
  ],
  [{ jarakTiangM: '1,5' }, { jarakTiangM: null }],
  [
    { objek: 'gardu', asetGarduId: 'g' },
    { objek: 'JARINGAN', asetGarduId: null },
  ],
  [
    { objek: 'GARDU', asetGarduId: 'g', jarakGarduM: '5' },
    { objek: 'GARDU', asetGarduId: 'g', jarakGarduM: 5 },
  ],
  [{ penyulangKey: 'K' }, { penyulang: 'K' }],
  [{ penyulang: '', penyulangKey: 'K' }, { penyulang: '' }],
  [{}, { diambilAt: '1970-01-01T00:00:00.000Z', urutan: 0, temuan: [], items: [], pengukuran: null, fotoUri: null }],
])('a result with %j is read as %j', (isi, terbaca) => {
  expect(hasil(isi)).toMatchObject(terbaca);
});

test('an answer that is no session fails the read', () => {
  for (const jawaban of ['<h1>Masuk ke Wi-Fi</h1>', null, {}, { inspeksi: {} }]) {
    expect(() => bacaDetail(jawaban)).toThrow();
  }
});

test('a session without its optional fields can run on the phone', () => {
  const detail = bacaDetail({ inspeksi: { id: 's1', tier: '2', alat: ['pd'] } });
  expect(sesiDariServer(detail, 'u1')).toMatchObject({
    id: 's1',
    userId: 'u1',
    status: 'AKTIF',
    up3: '',
    ulp: '',
    tier: 2,
    alat: ['PD'],
    hasil: [],
    mulaiAt: expect.stringMatching(/^20/) as string,
  });
});

test.each([
  [{ aktifPerTier: { 1: { inspeksi: { id: 'a' } } } }, ['a', null]],
  [{ aktif: { inspeksi: { id: 'b', tier: '2' } } }, [null, 'b']],
  [{}, [null, null]],
])('of %j the tiers run %j', (jawaban, ids) => {
  const slot = bacaAktifPerTier(jawaban);
  expect([slot[1], slot[2]].map((detail) => detail?.inspeksi.id ?? null)).toEqual(ids);
});

test('rows that can’t be read are dropped', () => {
  expect(bacaRingkasan([{ id: 's1', tier: '2' }, { status: 'AKTIF' }, null])).toMatchObject([{ id: 's1', tier: 2 }]);
  const kunjungan = bacaKunjungan([
    { saluranId: 'a', terakhir: { tanggalInspeksi: '2025-03-04T02:00:00.000Z' } },
    { saluranId: 5, terakhir: { tanggalInspeksi: '2025-03-04' } },
    { saluranId: 'b' },
  ]);
  expect(kunjungan).toEqual([{ saluranId: 'a', tanggalTerakhir: '2025-03-04' }]);
  // The phone's copy of the same list.
  expect(bacaKunjungan(kunjungan)).toEqual(kunjungan);
});

test('a session with a spoilt field still shows its results', () => {
  const item = { masterTemuanId: 'm', kategori: 'Isolator', jenis: 'Pecah', prioritas: 'P1', jumlah: 1 };
  const jawaban = {
    inspeksi: { id: 's1', status: 'AKTIF', tier: 2, alat: ['PD'], tanggalInspeksi: '2025-03-04', up3: 'U', ulp: 'K' },
    hasil: [
      {
        id: 'h1',
        urutan: 1,
        kondisi: 'TEMUAN',
        penyulang: 'P',
        zona: 'Z',
        segmen: 'S',
        latitude: -3,
        longitude: 114,
        items: [item],
        temuan: [{ id: 't1', idLaporan: 'TMN-1', fotoEvidenUrls: ['/foto/a.jpg'] }],
        pengukuran: [{ alat: 'PD', nilaiDb: 3, tingkat: 'WASPADA', fotoUrls: ['/foto/pd.jpg'] }],
      },
    ],
    segmen: [{ penyulang: 'P', zona: 'Z', segmen: 'S', terbukti: true }],
    temuan: [{ id: 't1', idLaporan: 'TMN-1', items: [item] }],
  };
  survivesSpoiltAnswers(jawaban, bacaDetail, (detail) => {
    const { hasil } = sesiDariServer(detail, 'u1');
    kelompokkanPerSegmen(hasil, { terbaruDulu: true });
    hasil.forEach((satu) => [fotoHasil(satu), teksItem(satu.items)]);
  });
});
