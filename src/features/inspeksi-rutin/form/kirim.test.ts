import { files } from '@/platform/files';
import { resetDbConnection } from '@/shared/db/sqlite';
import type { NewPhoto } from '@/shared/form/photos';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { DAY_MS } from '@/shared/util/durasi';
import { hasilBaru, sesiBaru, testHasil, testItem, testSesi } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { pengukuranLokal } from '../aturan/nilai-ukur';
import { AMBANG_BAWAAN } from '../aturan/ukur';
import { useSusulanDraft } from '../data/draf-susulan';
import { useSesiInspeksi } from '../data/sesi';
import { tutupSesiBasi } from '../kirim/gabung';
import { tambahHasil } from '../kirim/hasil';
import { koreksiHasil } from '../kirim/koreksi';
import { mulaiSesi, selesaiSesi } from '../kirim/sesi';
import type { HasilInspeksi } from '../rekaman';
import { detailDariHp } from '../rekaman-server';
import { isianAwal, lengkapiItems, periksaIsian, type IsianHasil } from './isian';
import { isiKoreksi, kirimHasil } from './kirim';
import { sasaranBaru, sasaranKoreksi, sasaranSusulan, type Sasaran } from './sasaran';
import type { TempatIsian } from './tempat';

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});
afterEach(() => {
  jest.restoreAllMocks();
  signIn(null);
});
afterAll(resetDbConnection);

const JALUR = testLine('MAWAR|Z1|Seksi 1', {
  penyulang: 'Mawar',
  penyulangKey: 'MAWAR',
  zona: 'Z1',
  segmen: 'Seksi 1',
});
const TIANG = { tiangId: 't1', kodeTiang: 'T-1', nomorTiang: '1', latitude: -0.5, longitude: 117.15 };
const TEMPAT = {
  segmen: { jenis: 'jalur', jalur: JALUR },
  jalurBertiang: JALUR.id,
  tiang: TIANG,
} satisfies Partial<TempatIsian>;
const TITIK = {
  lokasi: { latitude: -0.5, longitude: 117.151, accuracy: 5, sumber: 'GPS' },
  bacaan: null,
  membaca: null,
  tungguGps: false,
} as const;

async function foto(nama: string): Promise<NewPhoto> {
  const uri = `${files.cache}${nama}.jpg`;
  await files.writeText(uri, nama);
  return {
    key: nama,
    uri,
    width: 3,
    height: 4,
    source: 'camera',
    stage: 'ready',
    stampedAt: Date.parse('2025-04-10T02:00Z'),
  };
}

const payload = async () => {
  const baris = (await getMutations()).at(-1)!;
  return JSON.parse(baris.payload) as Record<string, unknown> & { hasil: Record<string, unknown> };
};

const item = (kategori: string, jumlah: string) => ({
  ...testItem(kategori),
  key: kategori,
  jenis: ' ',
  prioritas: '',
  jumlah,
});

async function isianBaru(sasaran: Sasaran, beda: Partial<IsianHasil> = {}): Promise<IsianHasil> {
  return {
    ...isianAwal(sasaran),
    ...TEMPAT,
    titik: TITIK,
    kondisi: 'BAIK',
    photos: { foto: [await foto('a')] },
    ...beda,
  };
}

test('a good point is stored once in the session that the form was opened for, and after its finish once that is reopened', async () => {
  const sesi = await mulaiSesi(sesiBaru());
  const isian = await isianBaru(sasaranBaru(sesi, '1') as Sasaran);
  expect(periksaIsian(isian)).toBeNull();
  await kirimHasil(isian, 'h1');
  await expect(kirimHasil(isian, 'h1')).rejects.toThrow();
  const { hasil } = await payload();
  const tempat = { penyulang: 'MAWAR', zona: 'Z1', segmen: 'Seksi 1', tiangId: 't1', kodeTiang: 'T-1' };
  expect(hasil).toMatchObject({ id: 'h1', urutan: 0, ...tempat, diambilAt: '2025-04-10T02:00:00.000Z', items: [] });
  expect(useSesiInspeksi.getState().aktifTier[1]!.hasil).toMatchObject([{ id: 'h1', jarakTiangM: 111 }]);

  const tigaHariLagi = Date.now() + 3 * DAY_MS;
  jest.spyOn(Date, 'now').mockReturnValue(tigaHariLagi);
  expect(await tutupSesiBasi()).toHaveLength(1);
  await kirimHasil({ ...isian, photos: { foto: [await foto('b')] } }, 'h2');
  expect(useSesiInspeksi.getState().aktifTier[1]!.hasil).toHaveLength(2);

  await selesaiSesi(sesi.id, null);
  const ketiga = { ...isian, photos: { foto: [await foto('c')] } };
  await expect(kirimHasil(ketiga, 'h3')).rejects.toThrow('Sesi aktif sudah berakhir');
  useDialogs.getState().waiting[0]!.buttons[1]!.onPress!();
  await until(() => useSesiInspeksi.getState().aktifTier[1] !== null);
  await kirimHasil(ketiga, 'h3');
  expect(useSesiInspeksi.getState().aktifTier[1]!.hasil).toHaveLength(3);
});

test.each(['', 'u2'])(
  'a point is stored as its officer’s when they are signed out while it is saved, for "%s"',
  async (lain) => {
    const sesi = await mulaiSesi(sesiBaru());
    const isian = await isianBaru(sasaranBaru(sesi, '1') as Sasaran);
    const menyimpan = kirimHasil(isian, 'h1', { userId: 'u1' });
    signIn(lain || null);
    await menyimpan;
    // The stamps of the next one's photos were still being made.
    await kirimHasil({ ...isian, photos: { foto: [await foto('b')] } }, 'h2', { userId: 'u1' });
    await koreksiHasil({ ...koreksi(testHasil('h1'), () => ({ catatan: 'Baru' })), sesiId: sesi.id }, { userId: 'u1' });
    const milik = (await getMutations({ userId: 'u1' })).map(({ resource_id: id }) => id);
    expect(milik).toEqual([sesi.id, 'h1', 'h2', 'h1']);
    signIn('u1');
    await useSesiInspeksi.getState().muat('u1');
    expect(useSesiInspeksi.getState().aktifTier[1]!.hasil).toMatchObject([
      { catatan: 'Baru' },
      { id: 'h2', urutan: 1 },
    ]);
  },
);

test('results added to another session are numbered behind those that still wait', async () => {
  const lain = testSesi('s2', { userId: 'u2' });
  const sasaran = {
    ...(sasaranBaru(lain, '1') as object),
    jenis: 'tambahan',
    idLaporan: null,
    pemilik: null,
    urutan: 4,
  };
  const isian = await isianBaru(sasaran as Sasaran, { alasan: 'Lupa dicatat' });
  const urutan = async () => (await payload()).hasil.urutan;
  await kirimHasil(isian, 'h1');
  expect(await urutan()).toBe(4);
  await kirimHasil(isian, 'h2');
  expect(await urutan()).toBe(5);
});

test.each<[string, Partial<IsianHasil>, string | null]>([
  ['no photo', { photos: {} }, 'Foto wajib'],
  ['no point', { titik: { ...TITIK, lokasi: null } }, 'Lokasi wajib'],
  ['no segment', { segmen: null }, 'Segmen wajib'],
  ['poles, but none chosen', { tiang: null }, 'Tiang wajib'],
  ['poles that aren’t on the phone', { tiang: null, jalurBertiang: null }, null],
  ['no condition', { kondisi: null }, 'Kondisi wajib'],
  ['a finding without a kind', { kondisi: 'TEMUAN', items: [item(' ', '1')] }, 'Item temuan wajib'],
  ['a quantity of nothing', { kondisi: 'TEMUAN', items: [item('Tiang', '0')] }, 'Jumlah item wajib lebih dari 0'],
  ['items that a good point doesn’t send', { items: [item('Tiang', '0')] }, null],
])('with %s, the form says what is missing', async (_, beda, pesan) => {
  expect(periksaIsian(await isianBaru(sasaranBaru(testSesi('s'), '1') as Sasaran, beda))).toBe(pesan);
});

test.each<[Partial<Sasaran>, string, string | null]>([
  [{ jenis: 'koreksi', denganAlasan: true }, ' ', 'Alasan koreksi wajib'],
  [{ jenis: 'koreksi', denganAlasan: true }, 'ok ', 'Alasan wajib (minimal 3 huruf)'],
  [{ jenis: 'koreksi', denganAlasan: true }, 'oke', null],
  [{ jenis: 'koreksi', denganAlasan: false }, '', null],
  [{ jenis: 'tambahan' }, 'ok', 'Alasan wajib (minimal 3 huruf)'],
])('the reason for %j is one that the server takes: "%s"', async (jenis, alasan, pesan) => {
  const baru = await isianBaru(sasaranBaru(testSesi('s'), '1') as Sasaran, { alasan });
  const sasaran = { ...baru.sasaran, asal: testHasil('h'), ...jenis } as Sasaran;
  expect(periksaIsian({ ...baru, sasaran })).toBe(pesan);
});

const TENANG = { menunggu: false, ditolak: false, koreksiDitolak: false, foto: [] };

function isianKoreksi(asal: HasilInspeksi) {
  const lokal = testSesi('s', { hasil: [asal], tier: asal.pengukuran ? 2 : 1 });
  const terbaca = {
    sesi: detailDariHp(lokal),
    segar: false,
    online: false,
    hariIni: '2025-04-10',
    user: { id: 'u1', role: 'INSPEKSI' },
  };
  const diminta = { hasil: asal.id, denganAlasan: false, antrean: TENANG };
  const sasaran = sasaranKoreksi({ ...terbaca, lokal }, diminta);
  if (sasaran.jenis !== 'koreksi') throw new Error(sasaran.jenis);
  return { ...isianAwal(sasaran), sasaran, segmen: TEMPAT.segmen };
}

function koreksi(asal: HasilInspeksi, beda: (isian: IsianHasil) => Partial<IsianHasil> = () => ({})) {
  const isian = isianKoreksi(asal);
  return isiKoreksi({ ...isian, ...beda(isian) }, isian.sasaran);
}

function diukur(...fotoUrls: string[]): Partial<HasilInspeksi> {
  const [entri] = pengukuranLokal([{ alat: 'PD', titikUkur: 'Klem', nilaiDb: 5 }], AMBANG_BAWAAN);
  return { kondisi: 'TEMUAN', pengukuran: [{ ...entri!, fotoUrls }] };
}

test.each<[string, Partial<HasilInspeksi>]>([
  ['its photo', {}],
  ['its photo and those of its measurement', diukur()],
  ['only those of its measurement', { ...diukur(), fotoUrl: '/foto/h.jpg' }],
])('a point that still lacks %s is corrected where it is, without a new one', async (_, beda) => {
  const isian = { ...isianKoreksi(testHasil('h', beda)), catatan: 'Baru' };
  expect(periksaIsian(isian)).toBeNull();
  await kirimHasil(isian, 'k1');
  expect(await payload()).toMatchObject({ catatan: 'Baru', latitude: -0.5, longitude: 117.15 });
});

test.each<[string, string[], (isian: IsianHasil) => Partial<IsianHasil>]>([
  [
    'is measured with another instrument',
    [],
    ({ ukur }) => ({ ukur: { ...ukur, alat: ['THERMOVISION', 'PD'], suhuTitik: '40' } }),
  ],
  ['loses the photos of its measurement', ['/foto/pd.jpg'], () => ({ photos: {} })],
])('a point that %s in its correction needs new ones', (_, foto, beda) => {
  const isian = isianKoreksi(testHasil('h', diukur(...foto)));
  expect(periksaIsian({ ...isian, ...beda(isian) })).toMatch(/^tambahkan foto .* \(minimal 1\)$/);
});

test('a corrected note leaves the pole, the evidence and the measurement alone', () => {
  const asal = testHasil('h', { kondisi: 'TEMUAN', items: [testItem('Tiang')], tiangId: 't9', kodeTiang: 'T-9' });
  const isi = koreksi(asal, () => ({ catatan: ' Baru ' }));
  expect(isi).toMatchObject({ catatan: 'Baru', lokasi: { latitude: -0.5, longitude: 117.15 }, evidenBaruUris: [] });
  for (const kolom of ['tiang', 'evidenUrls', 'gardu', 'pengukuran']) expect(isi).not.toHaveProperty(kolom);

  const pindah = { ...TEMPAT.segmen, jalur: { ...JALUR, id: 'MAWAR|Z1|Seksi 2', segmen: 'Seksi 2' } };
  expect(koreksi(asal, () => ({ segmen: pindah })).tiang).toMatchObject({ tiangId: null });
  expect(koreksi(asal, () => ({ tiang: TIANG })).tiang).toMatchObject({ tiangId: 't1' });
});

test('what the master data completes in the defects is no correction of them, and a priority that the officer picks is one', () => {
  const asal = testHasil('h', { kondisi: 'TEMUAN', items: [{ ...testItem('Tiang'), prioritas: null }] });
  const lengkapi = (isian: IsianHasil) =>
    lengkapiItems(isian.items.map((satu) => ({ ...satu, masterTemuanId: 'm1', prioritas: 'P2' })))(isian);
  expect(koreksi(asal, lengkapi).dilihat?.tetap).toContain('temuan');
  const pilih = (isian: IsianHasil) => ({ items: isian.items.map((satu) => ({ ...satu, prioritas: 'P1' })) });
  expect(koreksi(asal, pilih).dilihat?.tetap).not.toContain('temuan');
});

test('a result whose finding was taken up is sent with the place that it has', () => {
  const temuan = [{ id: 't', idLaporan: 'T-1', status: 'PENDING' }];
  const isi = koreksi(testHasil('h', { temuan, penyulang: ' ' }), () => ({ segmen: null }));
  expect(isi).toMatchObject({ lokasiTetap: true, segmen: { penyulangKey: '-', segmen: 'Seksi 1' } });
  expect(isi).not.toHaveProperty('lokasi');
});

test('a late result goes into its draft with copies of its photos, and opens from there again', async () => {
  await useSusulanDraft.getState().pastikan('u1');
  const sasaran = sasaranSusulan(useSusulanDraft.getState().draft, '') as Sasaran;
  const galeri = { ...(await foto('galeri')), source: 'gallery' as const };
  const lokasi = { latitude: -0.5, longitude: 117.16, accuracy: null, sumber: 'FOTO' as const };
  const isian = await isianBaru(sasaran, { photos: { foto: [galeri] }, titik: { ...TITIK, lokasi } });
  expect(periksaIsian({ ...isian, tiang: null, jalurBertiang: null })).toBeNull();
  await kirimHasil(isian, 'h1');
  await files.remove(galeri.uri);

  const { draft } = useSusulanDraft.getState();
  // The chosen pole holds over the photo's place, which is kept beside it.
  const titik = { latitude: -0.5, longitude: 117.16, sumber: 'EXIF' };
  expect(draft!.hasil).toMatchObject([{ id: 'h1', longitude: 117.15, titik, fotoUkuran: { width: 3, height: 4 } }]);
  const lagi = isianAwal(sasaranSusulan(draft, 'h1') as Sasaran);
  expect(lagi.titik.lokasi).toEqual(lokasi);
  expect(await files.readText(lagi.photos.foto![0]!.uri)).toBe('galeri');
});

test('of two open forms of a late result, the one saved last undoes nothing of the other and keeps its photos', async () => {
  await useSusulanDraft.getState().pastikan('u1');
  const buka = (id: string) => sasaranSusulan(useSusulanDraft.getState().draft, id) as Sasaran;
  const temuan = { kondisi: 'TEMUAN', items: [item('Tiang', '1')] } as const;
  await kirimHasil(await isianBaru(buka(''), { ...temuan, photos: { foto: [await foto('a')] } }), 'h1');
  const [pertama, kedua] = [buka('h1'), buka('h1')].map((sasaran) => ({ ...isianAwal(sasaran), ...TEMPAT }));
  const photos = { foto: [await foto('b')], eviden: [await foto('e1')] };
  await kirimHasil({ ...pertama!, catatan: 'baru', photos }, 'h1');
  await kirimHasil(
    { ...kedua!, items: [item('Kawat', '1')], photos: { ...kedua!.photos, eviden: [await foto('e2')] } },
    'h1',
  );

  const [hasil] = useSusulanDraft.getState().draft!.hasil;
  expect(hasil).toMatchObject({ catatan: 'baru', items: [{ kategori: 'Kawat' }] });
  const isi = await Promise.all([hasil!.fotoUri!, ...hasil!.evidenUris!].map(files.readText));
  expect(isi).toEqual(['b', 'e1', 'e2']);
});

test('what the master data completes in the defects of a late result stays with another note', async () => {
  await useSusulanDraft.getState().pastikan('u1');
  const buka = (id: string) => sasaranSusulan(useSusulanDraft.getState().draft, id) as Sasaran;
  await kirimHasil(await isianBaru(buka(''), { kondisi: 'TEMUAN', items: [item('Tiang', '1')] }), 'h1');
  const isian = { ...isianAwal(buka('h1')), ...TEMPAT };
  const lengkap = isian.items.map((satu) => ({ ...satu, masterTemuanId: 'm1', prioritas: 'P2' }));
  await kirimHasil({ ...isian, ...lengkapiItems(lengkap)(isian), catatan: 'baru' }, 'h1');
  const akhirnya = { catatan: 'baru', items: [{ masterTemuanId: 'm1', prioritas: 'P2' }] };
  expect(useSusulanDraft.getState().draft!.hasil).toMatchObject([akhirnya]);
});

test('a late result that is changed after its draft was sent doesn’t go into the next one', async () => {
  const toko = useSusulanDraft.getState();
  await toko.pastikan('u1');
  await kirimHasil(await isianBaru(sasaranSusulan(useSusulanDraft.getState().draft, '') as Sasaran), 'h1');
  const isian = await isianBaru(sasaranSusulan(useSusulanDraft.getState().draft, 'h1') as Sasaran);
  await toko.buang();
  await toko.pastikan('u1');
  await expect(kirimHasil({ ...isian, catatan: 'baru' }, 'h1')).rejects.toThrow('Draf susulan tidak ditemukan');
  expect(useSusulanDraft.getState().draft!.hasil).toEqual([]);
});

test.each(['', 'u2'])(
  'a late result reaches its officer’s draft when they are signed out before, for "%s"',
  async (lain) => {
    await useSusulanDraft.getState().pastikan('u1');
    const isian = await isianBaru(sasaranSusulan(useSusulanDraft.getState().draft, '') as Sasaran);
    signIn(lain || null);
    if (lain) await useSusulanDraft.getState().pastikan(lain);
    await kirimHasil(isian, 'h1', { userId: 'u1' });
    expect(useSusulanDraft.getState().draft?.hasil ?? []).toEqual([]);
    signIn('u1');
    await useSusulanDraft.getState().muat('u1');
    expect(useSusulanDraft.getState().draft!.hasil).toMatchObject([{ id: 'h1' }]);
  },
);

test('the evidence of a good point that turns bad goes with its correction', async () => {
  const sesi = await mulaiSesi(sesiBaru());
  await tambahHasil({ ...(await hasilBaru('h1')), sesiId: sesi.id });
  const asal = useSesiInspeksi.getState().aktifTier[1]!.hasil[0]!;
  const baru = await foto('eviden');
  const isi = koreksi(asal, ({ photos }) => ({
    kondisi: 'TEMUAN',
    items: [item('Tiang', '2,5')],
    photos: { ...photos, eviden: [baru] },
  }));
  const items = [{ ...testItem('Tiang'), jumlah: 2 }];
  expect(isi).toMatchObject({ kondisi: 'TEMUAN', items, evidenUrls: [], evidenBaruUris: [baru.uri], fotoBaru: null });
});
