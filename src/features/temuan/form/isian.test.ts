import { titikDari } from '@/components/form/titik/aturan';
import { rowToAsetGardu } from '@/features/gardu/rekaman';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { newPhoto } from '@/shared/form/photos';

import { itemsDari } from './dari-rekaman';
import { DRAF_TEMUAN } from './draf';
import {
  isianBaru,
  itemsKirim,
  pilihGardu,
  pilihTier,
  sidikTetap,
  titikIsian,
  titikTemuan,
  titikTerkunci,
  type IsianTemuan,
  type TemuanDimuat,
} from './isian';
import { periksaIsian } from './periksa';

const foto = (nama: string) => newPhoto({ uri: `file:///${nama}.jpg`, width: 3, height: 4, source: 'gallery' });
const KOSONG = isianBaru('2026-01-05', 'JARINGAN');
const LENGKAP: IsianTemuan = {
  ...KOSONG,
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  latitude: '-8,65',
  longitude: '115.2',
  klasifikasi: 'VEGETASI',
  items: itemsDari([{ kategori: 'Vegetasi', jenis: 'Pohon', jumlah: 2 }]),
};
const UKUR: Partial<IsianTemuan> = {
  tier: 2,
  items: [],
  ukur: { ...KOSONG.ukur, alat: ['PD'], titikUkur: 'Kubikel', nilaiDb: '9' },
  photos: { pd: [foto('pd')] },
};
const DIMUAT: TemuanDimuat = {
  ubahSemua: false,
  dariPatroli: false,
  pengukuran: null,
  adaDeskripsi: true,
  adaTitik: false,
  items: [],
  sidikUkur: '1',
  sidikTetap: '',
};
const GARDU_TANPA_UNIT = rowToAsetGardu({ id: 'g0', kode_gardu: 'T', latitude: -3.5, longitude: 114.5 });

test.each<[Partial<IsianTemuan>, string | null | RegExp]>([
  [{}, null],
  [{ tanggal: '', latitude: '' }, 'Tanggal temuan wajib diisi'],
  [{ latitude: '', longitude: '', ulp: '' }, 'Koordinat wajib diisi'],
  [{ latitude: '-8.65x' }, 'Koordinat tidak valid'],
  [{ latitude: '115.2', longitude: '-8.65' }, 'Koordinat tidak valid'],
  [{ ulp: '', items: [] }, 'ULP wajib diisi'],
  [{ objek: 'GARDU', items: [] }, 'Gardu wajib dipilih'],
  [{ ...pilihGardu(GARDU_TANPA_UNIT, KOSONG, null), objek: 'GARDU' }, /belum punya UP3 atau ULP/],
  [{ items: [], klasifikasi: null }, /minimal 1 jenis temuan/],
  [{ items: [] }, null],
  [{ items: itemsDari([{ jenis: 'Pohon', jumlah: 0 }]) }, /jumlah wajib minimal 1/],
  [UKUR, null],
  [{ ...UKUR, photos: {} }, /^Pengukuran: tambahkan/],
  [{ ...UKUR, items: LENGKAP.items }, /tidak bisa berisi item vegetasi/],
  [{ deskripsi: 'x'.repeat(2001) }, 'Deskripsi maksimal 2000 karakter'],
  [{ dimuat: DIMUAT, latitude: '', longitude: '', deskripsi: 'Baru' }, null],
  [{ dimuat: DIMUAT, deskripsi: 'Baru', up3: '', ulp: '' }, null],
  [{ dimuat: DIMUAT, deskripsi: ' ' }, /tidak bisa dikosongkan/],
  [{ dimuat: DIMUAT, deskripsi: 'ab' }, 'Deskripsi minimal 3 huruf'],
])('the check names the first rule that fails, case %#', (ubahan, pesan) => {
  const hasil = periksaIsian({ ...LENGKAP, ...ubahan }, AMBANG_BAWAAN);
  if (pesan instanceof RegExp) expect(hasil).toMatch(pesan);
  else expect(hasil).toBe(pesan);
});

test('a decimal comma is a point, and a quantity counts whole things', () => {
  expect(titikIsian(LENGKAP)).toEqual({ latitude: -8.65, longitude: 115.2 });
  const items = itemsDari([{ jenis: 'Pohon' }, { prioritas: 'P1' }]).map((item) => ({ ...item, jumlah: '2,5' }));
  expect(itemsKirim(items)).toEqual([
    { masterTemuanId: null, kategori: null, jenis: 'Pohon', prioritas: null, jumlah: 2 },
  ]);
});

test('a substation brings its area and its point, and one without a point takes the old one’s away', () => {
  const awal = { ...isianBaru('2026-01-05', 'GARDU'), latitude: '-3.1', longitude: '114.1' };
  const bertitik = rowToAsetGardu({ id: 'g1', kode_gardu: 'A', ulp: 'ULP Kota', latitude: -3.5, longitude: 114.5 });
  const pertama = { ...awal, ...pilihGardu(bertitik, awal, null) };
  expect(pertama).toMatchObject({ ulp: 'Kota', latitude: '-3.5', titikSaran: { latitude: -3.1 } });
  expect([titikTerkunci(pertama), titikTemuan({ jenis: 'kamera' }, pertama, { latitude: 1, longitude: 2 })]).toEqual([
    true,
    null,
  ]);
  const kedua = { ...pertama, ...pilihGardu(rowToAsetGardu({ id: 'g2', kode_gardu: 'B' }), pertama, null) };
  expect(kedua).toMatchObject({ latitude: '', titikSaran: { latitude: -3.1 }, gardu: { id: 'g2' } });
});

test.each([
  ['are swapped', 114.5, -3.5],
  ['were never taken', 0, 0],
])('a substation whose coordinates %s leaves the point to the officer', (_, latitude, longitude) => {
  const awal = { ...isianBaru('2026-01-05', 'GARDU'), latitude: '-3.1', longitude: '114.1' };
  const gardu = rowToAsetGardu({ id: 'g3', kode_gardu: 'C', latitude, longitude });
  const hasil = { ...awal, ...pilihGardu(gardu, awal, null) };
  expect([hasil.latitude, titikTerkunci(hasil)]).toEqual(['-3.1', false]);
});

test.each([
  ['no point', KOSONG, ''],
  ['the point of an earlier photo', { ...KOSONG, ...titikDari({ latitude: -3.5, longitude: 114.5 }, 'EXIF') }, ''],
  ['a point that was set', { ...KOSONG, ...titikDari({ latitude: -3.5, longitude: 114.5 }, 'GPS') }, '-3.5'],
])('in a form with %s, a gallery photo without a readable stamp leaves the latitude %j', (_, isian, latitude) => {
  const patch = titikTemuan({ jenis: 'tak-terbaca', galat: null }, isian, { latitude: 1, longitude: 2 });
  expect({ ...isian, ...patch }).toMatchObject({ latitude, ocrStatus: { state: 'failed' } });
});

test('back in tier 1, a finding without a defect forgets its class', () => {
  expect(pilihTier(1)({ ...LENGKAP, items: [] }).klasifikasi).toBeNull();
  expect(pilihTier(1)(LENGKAP).klasifikasi).toBe('VEGETASI');
});

test('a draft gives back all that was in the form', () => {
  function isi({ photos, items, dimuat: _, titikSaran: __, ...lain }: IsianTemuan) {
    const alamat = Object.entries(photos).flatMap(([tempat, daftar]) => daftar.map(({ uri }) => `${tempat} ${uri}`));
    return { ...lain, items: items.map((item) => ({ ...item, key: '' })), alamat };
  }
  const penuh = { ...LENGKAP, ...UKUR, items: LENGKAP.items, photos: { kondisi: [foto('k')], pd: [foto('pd')] } };
  const data = JSON.parse(JSON.stringify(DRAF_TEMUAN.toDraft(penuh))) as Record<string, unknown>;
  expect(isi({ ...KOSONG, ...DRAF_TEMUAN.fromDraft(data) })).toEqual(isi(penuh));
  expect(DRAF_TEMUAN.title(penuh)).toBe('VEGETASI · 2026-01-05');
  // Tier 1 may have been chosen by mistake.
  const dilihat = { ...penuh, tier: 1 as const };
  expect(isi({ ...KOSONG, ...DRAF_TEMUAN.fromDraft(DRAF_TEMUAN.toDraft(dilihat)) })).toEqual(isi(dilihat));

  const gardu = { ...KOSONG, objek: 'GARDU' as const };
  expect(DRAF_TEMUAN.fromDraft(DRAF_TEMUAN.toDraft(gardu))).toMatchObject({ objek: 'GARDU', gardu: null });
  expect(DRAF_TEMUAN.fromDraft({ gardu: { id: 'g1', kodeGardu: 'A' } }).objek).toBe('GARDU');
});

test('units and photos tell two forms apart', () => {
  const sidik = sidikTetap(LENGKAP);
  expect(sidikTetap({ ...LENGKAP, deskripsi: 'lain' })).toBe(sidik);
  for (const beda of [{ ulp: 'x' }, { photos: { eviden: [foto('e')] } }]) {
    expect(sidikTetap({ ...LENGKAP, ...beda })).not.toBe(sidik);
  }
});
