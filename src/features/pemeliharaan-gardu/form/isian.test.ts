import { materialBaru, pekerjaanBaru, pekerjaanDari, materialDari } from '@/components/laporan/form/rincian/baris';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { normalisasiWorkOrder } from '@/features/work-order/rekaman';
import { tautanDariDraft } from '@/features/work-order/tautan';
import { newPhoto, storedPhoto } from '@/shared/form/photos';

import { DRAF_PEMELIHARAAN } from './draf';
import { evidenBaru, pilihanJenis, tanpaEviden } from './eviden';
import { galeriForm } from './galeri';
import {
  adaIsian,
  isianBaru,
  itemFormDariPekerjaan,
  periksaIsian,
  titikPemeliharaan,
  type IsianPemeliharaan,
} from './isian';

const foto = (nama: string) => newPhoto({ uri: `file:///${nama}.jpg`, width: 3, height: 4, source: 'gallery' });
const KOSONG = isianBaru('2026-01-05', isianGarduBaru(null, { kind: 'new' }, { asetGarduId: '', workOrderId: '' }));
const eviden = (key: string, jenis = '', keterangan = '') => ({ ...evidenBaru(key), jenis, keterangan });

const LENGKAP: IsianPemeliharaan = {
  ...KOSONG,
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  asetGarduId: 'g1',
  kodeGardu: 'LWK0001',
  namaGardu: 'Jl. Muara',
  garduSnapshot: { id: 'g1', penyulang: 'Mawar' },
  latitude: '-3.3',
  longitude: '114.6',
  eksekutor: 'NON-YANTEK',
  pelaksana: 'CV Terang',
  catatan: 'Selesai ',
  workOrder: tautanDariDraft({ id: 'wo-7', kode: 'WO-7', asetGarduId: 'G1', kodeGardu: 'LWK0001' }),
  items: pekerjaanDari([{ kategoriPkr: 'PHBTR', item: 'NH fuse', tindakan: 'Ganti', jumlah: '1,5', satuan: 'bh' }]),
  materials: materialDari([{ kategori: 'Proteksi', item: 'NH fuse 160 A', jumlah: '2', pemilik: 'NON JMK' }]),
  eviden: [eviden('e1', 'Nameplate', 'pudar')],
  photos: { sebelum: [foto('a'), foto('b')], sesudah: [foto('c')], 'e1|sesudah': [foto('d')] },
};

test.each<[Partial<IsianPemeliharaan>, string | RegExp | null]>([
  [{}, null],
  [{ tanggal: '', asetGarduId: null }, 'Tanggal wajib diisi'],
  [{ eksekutor: '', asetGarduId: null }, 'Pilih eksekutor: YANTEK atau NON-YANTEK.'],
  [{ asetGarduId: null, ulp: '' }, 'Aset Gardu wajib dipilih'],
  [{ asetGarduId: 'g2', ulp: '' }, 'Gardu harus sama dengan gardu Work Order WO-7 (LWK0001)'],
  [{ ulp: ' ' }, 'ULP wajib diisi (auto dari aset)'],
  [{ longitude: '', items: [] }, 'Koordinat wajib diisi'],
  [{ items: [pekerjaanBaru({ kategoriPkr: 'Trafo' })] }, 'Minimal 1 item pekerjaan wajib diisi'],
  [{ items: [...LENGKAP.items, pekerjaanBaru({ kategoriPkr: 'Trafo', jumlah: '30' })] }, /^Item #2: cari atau pilih/],
  [{ items: [pekerjaanBaru({ item: 'NH fuse' })] }, 'Jumlah tiap item pekerjaan wajib diisi'],
  [{ materials: [materialBaru({ kategori: 'Kabel' })] }, /^Material #1: cari atau pilih/],
  [{ materials: [materialBaru({ item: 'Cat', jumlah: '2x' })], photos: {} }, 'Jumlah tiap material wajib diisi'],
  [{ materials: [materialBaru({ item: 'Kabel', jumlah: '1.500' })] }, 'Material #1: tulis jumlahnya 1500 atau 1,5'],
  [{ materials: [materialBaru({ item: 'Kabel', jumlah: 1.125 })] }, null],
  [{ photos: { sebelum: [storedPhoto('https://x/a.jpg', 0)] } }, 'Foto sesudah wajib diisi'],
  [{ eviden: [eviden('e0', '', ' '), eviden('e1')] }, 'Eviden #2: pilih jenis'],
  [{ eviden: [eviden('e0', '', 'hanya catatan')] }, 'Eviden #1: pilih jenis'],
  [{ eviden: [eviden('e1', 'Nameplate', 'x'.repeat(2001))] }, 'Eviden #1: Keterangan maksimal 2000 karakter'],
])('the check names the first rule that fails, case %#', (ubahan, pesan) => {
  const hasil = periksaIsian({ ...LENGKAP, ...ubahan }, 'ADMIN');
  if (pesan instanceof RegExp) expect(hasil).toMatch(pesan);
  else expect(hasil).toBe(pesan);
});

test.each<[Partial<IsianPemeliharaan>, boolean]>([
  [{ asetGarduId: 'g1', tanggal: '2026-01-04', eksekutor: 'YANTEK' }, false],
  [{ catatan: 'Selesai' }, true],
  [{ items: LENGKAP.items }, true],
  [{ materials: LENGKAP.materials }, true],
  [{ eviden: LENGKAP.eviden }, true],
])('leaving a new report with %j asks: %s', (isi, tanya) => {
  expect(adaIsian({ ...KOSONG, ...isi })).toBe(tanya);
});

test('an old report without a point can be corrected, since its form shows none', () => {
  expect(periksaIsian({ ...LENGKAP, latitude: '', longitude: '' }, undefined)).toBeNull();
});

test('a correction isn’t held back for a photo that its report still waits for', () => {
  const tanpaSesudah = { ...LENGKAP, photos: { sebelum: LENGKAP.photos.sebelum! } };
  expect(periksaIsian(tanpaSesudah, undefined, new Set(['sesudah']))).toBeNull();
  expect(periksaIsian({ ...LENGKAP, photos: {} }, undefined, new Set(['sesudah']))).toBe('Foto sebelum wajib diisi');
});

test('a draft gives back all that was in the form', () => {
  /** Rows and photos get new keys, and a place without photos is the same as none. */
  function isi({ photos, items, materials, ...lain }: IsianPemeliharaan) {
    const tanpaKey = ({ key: _key, ...baris }: { key: string }) => baris;
    const alamat = Object.entries(photos).flatMap(([tempat, daftar]) => daftar.map(({ uri }) => `${tempat} ${uri}`));
    return { ...lain, items: items.map(tanpaKey), materials: materials.map(tanpaKey), foto: alamat.sort() };
  }
  const data = JSON.parse(JSON.stringify(DRAF_PEMELIHARAAN.toDraft(LENGKAP))) as Record<string, unknown>;

  expect(isi({ ...KOSONG, ...DRAF_PEMELIHARAAN.fromDraft(data) })).toEqual(isi(LENGKAP));
  expect(data).toMatchObject({
    penyulang: 'Mawar',
    keterangan: 'Selesai ',
    dokumentasiSesudah: [{ uri: 'file:///c.jpg' }],
  });
  expect(DRAF_PEMELIHARAAN.title(LENGKAP)).toBe('LWK0001 · 2026-01-05');
});

test('the jobs of a work order become folded rows, unless the officer has added one already', () => {
  const wo = normalisasiWorkOrder({ pekerjaan: [{ kategoriPkr: 'K', jumlah: 2 }, { satuan: 'bh' }, null] });
  expect(itemFormDariPekerjaan(wo, KOSONG).items).toMatchObject([
    { kategoriPkr: 'K', item: '', jumlah: '2', terlipat: true },
  ]);
  expect(itemFormDariPekerjaan(wo, LENGKAP)).toEqual({});
});

test('a photo moves the point unless that is the chosen substation’s', () => {
  const dariFoto = { ...KOSONG, latitude: '1', longitude: '2', koordinatSource: 'EXIF' } as const;
  expect(titikPemeliharaan({ jenis: 'dihapus' }, dariFoto, { latitude: 3, longitude: 4 })).toMatchObject({
    latitude: '3',
  });
  expect(titikPemeliharaan({ jenis: 'tak-terbaca', galat: null }, dariFoto, null)).toBeNull();
  expect(titikPemeliharaan({ jenis: 'exif', titik: { latitude: 3, longitude: 4 } }, LENGKAP, null)).toBeNull();

  const tanpaTitik = { ...LENGKAP, koordinatSource: 'GPS' } as const;
  expect(titikPemeliharaan({ jenis: 'kamera' }, tanpaTitik, { latitude: 3, longitude: 4 })).toMatchObject({
    latitude: '3',
  });
});

test('an evidence row is offered the kinds that no other row has, and its own', () => {
  const baris = [eviden('a', 'A'), eviden('b', 'Lama'), eviden('c')];
  expect(baris.map((satu) => pilihanJenis(['A', 'B'], baris, satu))).toEqual([['A', 'B'], ['B', 'Lama'], ['B']]);
});

test('the viewer labels every photo, and loses those of a removed row', () => {
  expect(galeriForm(LENGKAP).map(({ label }) => label)).toEqual([
    'Sebelum 1',
    'Sebelum 2',
    'Sesudah',
    'Nameplate · sesudah (baru)',
  ]);
  expect(Object.keys(tanpaEviden(LENGKAP, 'e1').photos)).toEqual(['sebelum', 'sesudah']);
});
