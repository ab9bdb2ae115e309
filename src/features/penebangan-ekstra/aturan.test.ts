import { newPhoto } from '@/shared/form/photos';

import { pickThumbnail, ringkasPohon } from './aturan';
import { DRAF_TEBANG } from './form/draf';
import { isianBaru, periksaBaru, type IsianTebang, type Pelapor } from './form/isian';
import { headerTebang, perubahanTebang } from './kirim';

const foto = (uri: string) => [newPhoto({ uri, width: 3, height: 4, source: 'gallery' })];
const lengkap: IsianTebang = {
  ...isianBaru('2026-03-01'),
  up3: 'Lawaro',
  ulp: 'Kota',
  subUlp: 'Utara',
  penyulang: 'P1',
  zona: 'Z1',
  segmen: 'S1',
  latitude: '-0.87',
  longitude: '122.75',
  koordinatSource: 'MAP',
  jenisPohon: 'Mangga',
  diameter: '20 cm',
  jumlah: 3,
  kondisi: ['Luar Kota'],
  photos: { sebelum: foto('a'), sesudah: foto('b'), batang: foto('c') },
};
const regu: Pelapor = { role: 'HAR_ROW', subUlp: null };
const TANPA_SUB_ULP: Pelapor = { role: 'YANTEK', subUlp: ' ' };

test.each<[Partial<IsianTebang>, Pelapor, string | null]>([
  [{}, regu, null],
  [{ subUlp: '' }, { role: 'YANTEK', subUlp: 'Selatan' }, null],
  [{ subUlp: ' ' }, TANPA_SUB_ULP, 'Sub-ULP wajib'],
  [{ subUlp: '', ulp: '' }, TANPA_SUB_ULP, 'ULP wajib'],
  [{}, TANPA_SUB_ULP, null],
  [{ jumlah: 0 }, { role: 'ADMIN', subUlp: null }, 'Pilih eksekutor: YANTEK atau NON-YANTEK.'],
  [{ jumlah: 0, latitude: '' }, regu, 'Jumlah minimal 0.1'],
  [{ latitude: '' }, regu, 'Koordinat wajib diisi — pakai GPS Saat Ini, Peta, atau ketik manual'],
  [{ penyulang: ' ' }, regu, 'Penyulang wajib diisi'],
  [{ photos: { sebelum: foto('a'), sesudah: foto('b') } }, regu, 'Foto batang wajib diisi'],
])('the check, case %#', (beda, user, pesan) => {
  expect(periksaBaru({ ...lengkap, ...beda }, user)).toBe(pesan);
});

test("a service crew sends its account's sub-ULP, or else the form's; an edit sends none, and never half a point", () => {
  const header = headerTebang({ ...lengkap, subUlp: '', catatan: ' ' }, { role: 'YANTEK', subUlp: 'Selatan' });
  expect(header).toMatchObject({ subUlp: 'Selatan', keterangan: null });
  expect(headerTebang(lengkap, TANPA_SUB_ULP).subUlp).toBe('Utara');
  const perubahan = perubahanTebang({ ...lengkap, latitude: '', catatan: ' ' });
  expect(perubahan).toMatchObject({ jumlahPohon: 3, keterangan: null });
  expect(['subUlp', 'latitude', 'longitude'].filter((kolom) => kolom in perubahan)).toEqual([]);
});

test('a draft gives back all that was entered, the sub-ULP too', () => {
  const asli = { ...lengkap, eksekutor: 'NON-YANTEK', pelaksana: 'CV Maju', catatan: 'licin' };
  const kembali = { ...isianBaru('2026-01-01'), ...DRAF_TEBANG.fromDraft(DRAF_TEBANG.toDraft(asli)) };
  expect(kembali).toMatchObject({
    ...asli,
    photos: { sebelum: [{ uri: 'a' }], sesudah: [{ uri: 'b' }], batang: [{ uri: 'c' }] },
  });
});

test('a row of the list', () => {
  const row = {
    id: 'l1',
    jenisPohon: 'Mangga',
    diameter: '20 cm',
    jumlahPohon: 2.5,
    collageUrl: 'https://server/k.jpg',
    fotoBatangUrls: ['https://server/b.jpg'],
  };
  expect([ringkasPohon(row), ringkasPohon({ id: 'l2' })]).toEqual(['Mangga · Ø 20 cm × 2.5', '—']);
  expect(pickThumbnail(row, 200)).toMatch(/\/l1\/foto\/batang\/0\?w=200&v=/);
  expect(pickThumbnail(row, 200, { sebelum: 'file:///antre.jpg' })).toBe('file:///antre.jpg');
});
