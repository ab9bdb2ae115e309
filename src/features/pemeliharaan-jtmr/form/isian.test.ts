import { materialBaru, materialDari, pekerjaanBaru, pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { newPhoto } from '@/shared/form/photos';

import { DRAF_JTMR } from './draf';
import { isianBaru, isianDariTemuan, periksaIsian, titikJtmr, type IsianJtmr, type Keadaan } from './isian';

const foto = (nama: string) => newPhoto({ uri: `file:///${nama}.jpg`, width: 3, height: 4, source: 'gallery' });
const KOSONG = isianBaru('2026-01-05');

const LENGKAP: IsianJtmr = {
  ...isianBaru('2026-01-04', 't1'),
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  penyulang: 'Mawar',
  zona: 'Z1',
  segmen: ' S12',
  latitude: '-3.3',
  longitude: '114.6',
  koordinatSource: 'MAP',
  eksekutor: 'NON-YANTEK',
  pelaksana: 'CV Terang',
  catatan: 'Selesai ',
  items: pekerjaanDari([{ kategoriPkr: 'Tiang', item: 'Tiang 12 m', tindakan: 'Ganti', jumlah: '1,5', satuan: 'btg' }]),
  materials: materialDari([{ kategori: 'Tiang', item: 'Tiang beton', jumlah: '2', pemilik: 'NON JMK' }]),
  photos: { sebelum: [foto('a'), foto('b')], sesudah: [foto('c')], sementara: [foto('d')] },
};
const TANPA_TEMPAT = { penyulang: '', zona: '', segmen: '', latitude: '', longitude: '' };

test.each<[Partial<IsianJtmr>, Partial<Keadaan>, string | RegExp]>([
  [{ tanggal: '', eksekutor: '' }, {}, 'Tanggal wajib diisi'],
  [{ eksekutor: '', photos: {} }, {}, 'Pilih eksekutor: YANTEK atau NON-YANTEK.'],
  [{ photos: { sesudah: [foto('c')] } }, {}, 'Foto sebelum wajib diisi'],
  [TANPA_TEMPAT, {}, 'Koordinat wajib diisi'],
  [{ longitude: '' }, {}, 'Koordinat tidak valid'],
  [{ latitude: '114.6', longitude: '-3.3' }, { baru: false }, 'Koordinat tidak valid'],
  [{ ulp: '', items: [] }, {}, 'ULP wajib diisi'],
  [{ ulp: '' }, { dariTemuan: true }, /^Wilayah temuan belum termuat/],
  [{ items: [pekerjaanBaru({ kategoriPkr: 'Tiang' })] }, {}, 'Minimal 1 item pekerjaan wajib diisi'],
  [{ items: [pekerjaanBaru({ jenisPkr: 'Isolator flek' })] }, {}, /^Item #1: cari atau pilih/],
  [{ materials: [materialBaru({ item: 'Cat', jumlah: '0' })] }, {}, 'Jumlah tiap material wajib diisi'],
  [{ catatan: 'x'.repeat(2001) }, {}, 'Keterangan maksimal 2000 karakter'],
])('the check names the first rule that fails, case %#', (ubahan, keadaan, pesan) => {
  const isian = { ...LENGKAP, ...ubahan };
  expect(periksaIsian(isian, { baru: true, dariTemuan: false, role: 'ADMIN', ...keadaan })).toMatch(pesan);
});

test('neither a finding that could not be read nor the gaps of an old report hold a save back', () => {
  const isian = { ...LENGKAP, ...TANPA_TEMPAT };
  expect(periksaIsian(isian, { baru: true, dariTemuan: true, role: 'HAR_KONSTRUKSI' })).toBeNull();
  const lama = { ...isian, eksekutor: '', photos: {} };
  expect(periksaIsian(lama, { baru: false, dariTemuan: false, role: 'ADMIN' })).toBeNull();
});

test('a draft gives back all that was in the form', () => {
  /** Rows and photos get new keys. */
  function isi({ photos, items, materials, ...lain }: IsianJtmr) {
    const baris = [...items, ...materials].map((satu) => ({ ...satu, key: '' }));
    const alamat = Object.entries(photos).flatMap(([tempat, daftar]) => daftar.map(({ uri }) => `${tempat} ${uri}`));
    return { ...lain, baris, alamat };
  }
  const data = JSON.parse(JSON.stringify(DRAF_JTMR.toDraft(LENGKAP))) as Record<string, unknown>;

  expect(isi({ ...KOSONG, ...DRAF_JTMR.fromDraft(data) })).toEqual(isi(LENGKAP));
  expect(data).toMatchObject({ keterangan: 'Selesai ', fotoSesudah: [{ uri: 'file:///c.jpg', label: 'SESUDAH' }] });
  expect(DRAF_JTMR.title(LENGKAP)).toBe('S12 · 2026-01-04');
});

test('a finding gives its place, and its kind to the first item unless the officer has chosen one', () => {
  const items = [{ kategori: 'Isolator', jenis: 'Isolator flek' }] as never;
  const temuan = { id: 't1', ulp: 'Muara', segmen: 'S7', latitude: 1, longitude: 2, items };
  expect(isianDariTemuan(temuan, { ...isianBaru('2026-01-05', 't1'), up3: 'Lawaro' })).toMatchObject({
    up3: 'Lawaro',
    ulp: 'Muara',
    segmen: 'S7',
    latitude: '1',
    koordinatSource: 'MANUAL',
    items: [{ kategoriPkr: 'Isolator', jenisPkr: 'Isolator flek', terlipat: false }],
  });
  expect(isianDariTemuan(temuan, LENGKAP).items).toEqual(LENGKAP.items);
});

test('the position in a photo moves the point, and a stamp that is not read leaves it', () => {
  expect(titikJtmr({ jenis: 'exif', titik: { latitude: 3, longitude: 4 } }, LENGKAP, null)).toMatchObject({
    latitude: '3',
    koordinatSource: 'EXIF',
    ocrStatus: { message: 'Koordinat dari EXIF foto utama' },
  });
  expect(titikJtmr({ jenis: 'tak-terbaca', galat: 'OCR error: x' }, LENGKAP, null)).toEqual({
    ocrStatus: { state: 'failed', message: 'OCR error: x' },
  });
});

test.each([{ jenis: 'dihapus' }, { jenis: 'tak-terbaca', galat: null }] as const)(
  'the point of a photo that is gone doesn’t stay, and the phone’s position takes no place of it: $jenis',
  (acara) => {
    const dariFoto = { ...LENGKAP, koordinatSource: 'EXIF' } as const;
    expect(titikJtmr(acara, dariFoto, { latitude: 3, longitude: 4 })).toMatchObject({ latitude: '', longitude: '' });
  },
);
