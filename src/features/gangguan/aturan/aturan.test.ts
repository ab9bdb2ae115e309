import type { MutasiAntre } from '@/shared/laporan/antrean-rekaman';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { bacaBarisServer, bacaDetail, bacaKategoriServer, type BarisGangguan } from '../rekaman';
import { warnaKategori } from '../warna';
import { terapkanAntrean } from './antrean';
import {
  alihIndikasi,
  bacaArus,
  bacaKoordinat,
  bakukanIndikasi,
  formatArus,
  formatDurasi,
  menitPadam,
  namaLokasi,
} from './dasar';
import { CEK_MUTU, rekapEviden, type KunciCek } from './eviden';
import { bolehUbah } from './hak';
import {
  isiDariBaris,
  isianTeknisLengkap,
  payloadBatal,
  payloadUbah,
  pilihanKategori,
  ubahBerisi,
  validasiForm,
  type IsianDiperiksa,
} from './isian';
import { dalamPeriode, namaZona, ringkasGangguan, SEBARAN_GANGGUAN } from './ringkas';

const KINI = Date.parse('2026-01-05T02:00:00Z');
const POHON = { id: 'k1', kode: 1, nama: 'Pohon', wajibRincian: false, aktif: true };
const LAIN = { id: 'k9', kode: 9, nama: 'Lain-lain', wajibRincian: true, aktif: false };

const baris = (isi: object = {}): BarisGangguan =>
  bacaBarisServer({
    id: 'a',
    waktuKejadian: '2026-01-04T02:00:00Z',
    up3: 'Lawaro',
    ulp: 'Kota',
    penyulang: 'Anggrek',
    zona: 'Z1',
    kategoriId: 'k1',
    kategoriKode: 1,
    kategoriNama: 'Pohon',
    indikasi: ['OCR IS'],
    arusR: 12.5,
    arusS: 1,
    arusT: 1,
    arusN: 0,
    ...isi,
  })!;

test('indications keep their order, and the one for none excludes the others', () => {
  expect(bakukanIndikasi(['OVERLOAD', 'X', 'OCR IS', ' ', 'OCR IS'])).toEqual(['OCR IS', 'OVERLOAD', 'X']);
  expect(bakukanIndikasi('OCR IS')).toEqual([]);
  expect(alihIndikasi(['OCR IS'], 'TANPA INDIKASI')).toEqual(['TANPA INDIKASI']);
  expect(alihIndikasi(['TANPA INDIKASI'], 'EFR IM')).toEqual(['EFR IM']);
  expect(alihIndikasi(['EFR IM'], 'EFR IM')).toEqual([]);
});

test.each([
  ['12,5', 12.5, null],
  [' ', null, null],
  ['100000', 100_000, null],
  ['100000,1', null, 'paling besar 100000 A'],
  ['-1', null, 'harus angka ≥ 0'],
  ['1e3', null, 'harus angka ≥ 0'],
  ['12,5,0', null, 'harus angka ≥ 0'],
  ['1.200', null, 'harus ditulis 1200 atau 1,2'],
  ['12,877', null, 'harus ditulis 12877 atau 12,88'],
  ['0.125', 0.125, null],
])('the current %j is read as %j', (teks, nilai, galat) => {
  expect(bacaArus(teks)).toEqual({ nilai, galat });
});

test.each([
  [' ', '', null],
  ['-3,5', '', 'Latitude dan longitude harus diisi berpasangan'],
  ['91', '120', 'Latitude tidak valid'],
  ['-3,5', 'x', 'Longitude tidak valid'],
  ['-3,5', '120', null],
])('the point %j, %j has the error %j', (lat, lng, galat) => {
  expect(bacaKoordinat(lat, lng).galat).toBe(galat);
});

test('days are those of WITA, and lengths and places are written for people', () => {
  const larut = '2024-05-31T16:30:00Z';
  const dalam = (waktuKejadian: string, from: string, to: string) =>
    dalamPeriode(baris({ waktuKejadian }), { from, to });
  expect([dalam(larut, '2024-06-01', '2024-06-01'), dalam(larut, '', '2024-05-31')]).toEqual([true, false]);
  expect(dalam('x', '', '')).toBe(false);
  expect([0, 45, 59.6, 135].map(formatDurasi)).toEqual(['0 mnt', '45 mnt', '1 jam', '2 jam 15 mnt']);
  expect(menitPadam({ waktuKejadian: larut, waktuNyala: '2024-05-31T16:00:00Z' })).toBe(0);
  expect(menitPadam({ waktuKejadian: larut })).toBeNull();
  expect([1, 10, 11, 0, -10, NaN].map(warnaKategori)).toEqual([
    '#2563eb',
    '#ef4444',
    '#2563eb',
    '#ef4444',
    '#ef4444',
    '#2563eb',
  ]);
  expect(namaLokasi({ penyulang: 'Anggrek', zona: null, segmen: ' ' })).toBe('Anggrek');
  expect([12.345, 100, null].map(formatArus)).toEqual(['12,35 A', '100 A', '—']);
});

describe('the form', () => {
  const ISIAN: IsianDiperiksa = {
    tanggal: '2026-01-05',
    jam: '10:00',
    up3: 'Lawaro',
    ulp: 'Kota',
    penyulang: 'Anggrek',
    latitude: '',
    longitude: '',
    kategori: POHON,
    kategoriLamaId: null,
    rincianSebab: '',
    deskripsi: '',
    indikasi: ['OCR IS'],
    arus: { R: '1', S: '2', T: '3', N: '0' },
  };
  test.each<[Partial<IsianDiperiksa>, string | null]>([
    [{}, null],
    [{ tanggal: '', up3: '' }, 'Tanggal kejadian wajib diisi'],
    [{ jam: '24:00' }, 'Jam kejadian wajib diisi'],
    [{ jam: '10:14' }, null],
    [{ jam: '10:16' }, 'Waktu kejadian tidak boleh di masa depan'],
    [{ tanggal: '2024-12-01' }, null],
    [{ tanggal: '2024-12-01', jam: '09:59' }, 'Waktu kejadian paling lama 400 hari ke belakang'],
    [{ penyulang: ' ' }, 'Penyulang wajib dipilih'],
    [{ latitude: '1', kategori: null }, 'Latitude dan longitude harus diisi berpasangan'],
    [{ kategori: null }, 'Pilih kategori gangguan'],
    [{ kategori: LAIN }, 'Kategori "Lain-lain" sudah tidak aktif'],
    [{ kategori: LAIN, kategoriLamaId: 'k9' }, 'Rincian sebab wajib diisi untuk kategori "Lain-lain"'],
    [{ indikasi: [] }, 'Pilih indikasi relay (minimal satu)'],
    [{ arus: { R: '', S: '1', T: ' ', N: '0' } }, 'Isi arus gangguan fasa R, T'],
    [{ indikasi: ['TANPA INDIKASI'], arus: { R: '', S: '', T: '', N: '' } }, null],
    [{ indikasi: ['TANPA INDIKASI'], arus: { R: 'abc', S: '', T: '', N: '' } }, 'Arus fasa R harus angka ≥ 0'],
    [{ deskripsi: 'x'.repeat(2001) }, 'Deskripsi terlalu panjang (maks 2000 huruf)'],
  ])('with %j says %j', (beda, pesan) => {
    expect(validasiForm({ ...ISIAN, ...beda }, KINI)).toBe(pesan);
  });

  test('offers the active categories by code, and the record’s own', () => {
    expect(pilihanKategori([LAIN, POHON], null)).toEqual([POHON]);
    expect(pilihanKategori([LAIN, POHON], 'k9')).toEqual([POHON, LAIN]);
  });
});

test('a change has only what differs, and never empties what the server must have', () => {
  const lama = isiDariBaris(baris());
  const ubah = (beda: object) =>
    payloadUbah({ id: 'a', lama, baru: { ...lama, ...beda }, foto: [], ubahAt: '2026-01-05T02:00:00Z' });
  const sama = ubah({ waktuKejadian: '2026-01-04T10:00:00+08:00', zona: ' z1 ' });
  expect(ubahBerisi(sama)).toBe(false);
  expect(ubahBerisi({ ...sama, evidenUrls: [] })).toBe(true);
  expect(ubah({ indikasi: [], arusR: null }).perubahan).toEqual({});
  expect(ubah({ indikasi: ['TANPA INDIKASI'], arusR: null }).perubahan).toEqual({
    indikasi: ['TANPA INDIKASI'],
    arusR: null,
  });
  expect(() => payloadBatal('a', ' ab ', '')).toThrow('Alasan pembatalan wajib diisi (minimal 3 huruf).');
  expect([baris(), baris({ arusN: null }), baris({ indikasi: [] })].map(isianTeknisLengkap)).toEqual([
    true,
    false,
    false,
  ]);
});

test('a row is read as far as it can be', () => {
  const row = baris({
    status: 'dibatalkan',
    sumber: 'APP',
    arusR: '12.5',
    arusS: '',
    kategoriKode: 'x',
    fotoEvidenUrls: [1, 'a'],
  });
  expect(row).toMatchObject({
    status: 'AKTIF',
    sumber: 'HP',
    arusR: 12.5,
    arusS: null,
    kategoriKode: 0,
    fotoEvidenUrls: ['a'],
  });
  expect(bacaBarisServer({ id: 'a' })).toBeNull();
  expect(bacaKategoriServer({ id: 'a', nama: 'A', kode: '7' })).toMatchObject({
    kode: 7,
    aktif: true,
    wajibRincian: false,
  });
});

describe('the outbox over the server’s rows', () => {
  const mutasi = (type: string, payload: object, isi: Partial<MutasiAntre> = {}): MutasiAntre => ({
    type: `gangguan.${type}`,
    resourceId: 'a',
    payload,
    snapshot: null,
    status: 'pending',
    lastError: null,
    clientActionAt: KINI,
    diterimaPada: null,
    ...isi,
  });
  const tolak = { status: 'failed_permanent', lastError: 'Di luar unit' } as const;
  const catat = mutasi('catat', { gangguan: { ...isiDariBaris(baris()), id: 'b' } }, { resourceId: 'b' });
  const lapis = (rows: BarisGangguan[], ...antrean: MutasiAntre[]) =>
    terapkanAntrean(rows, antrean, [POHON, LAIN], { id: 'eko', name: 'Eko' });

  test('a new outage shows until the server has it', () => {
    const [baru] = lapis([], catat);
    expect(baru).toMatchObject({
      id: 'b',
      lokal: true,
      kategoriNama: 'Pohon',
      createdByName: 'Eko',
      kirim: { keadaan: 'antre' },
    });
    expect(bolehUbah(baru!, false, { id: 'eko' })).toBe(true);
    expect(bolehUbah(baru!, true, { id: 'citra' })).toBe(false);
    expect(lapis([baris({ id: 'b' })], catat)).toMatchObject([{ lokal: false, kirim: null }]);
  });

  test('a refused one keeps its reason, whatever follows, and can’t be changed', () => {
    const ubah = { gangguanId: 'b', perubahan: { deskripsi: 'Baru' } };
    const [baru] = lapis(
      [],
      { ...catat, ...tolak },
      mutasi('ubah', ubah),
      mutasi('ubah', ubah, { ...tolak, lastError: 'x' }),
    );
    expect(baru).toMatchObject({
      deskripsi: 'Baru',
      kirim: { keadaan: 'gagal', aksi: 'catat', pesan: 'Di luar unit' },
    });
    expect(bolehUbah(baru!, true, { id: 'eko' })).toBe(false);
  });

  test('changes are laid over their outage until its copy has them', () => {
    const berfoto = baris({ fotoEvidenUrls: ['1', '2'], updatedAt: '2026-01-05T01:00:00Z' });
    const ubah = mutasi('ubah', { perubahan: { kategoriId: 'k9', zona: null, arusR: 7 }, evidenUrls: ['2'] });
    const [diubah] = lapis([berfoto], ubah);
    expect(diubah).toMatchObject({
      kategoriNama: 'Lain-lain',
      zona: '',
      arusR: 7,
      fotoEvidenUrls: ['2'],
      kirim: { aksi: 'ubah' },
    });
    const sampai = { ...ubah, status: 'sync_scheduled', diterimaPada: KINI } as const;
    expect(lapis([berfoto], sampai)[0]!.kirim).toMatchObject({ keadaan: 'antre' });
    expect(lapis([baris({ updatedAt: '2026-01-05T02:00:00Z' })], sampai)[0]!.kirim).toBeNull();
    expect(lapis([berfoto], { ...ubah, ...tolak })).toMatchObject([{ arusR: 12.5, kirim: { pesan: 'Di luar unit' } }]);
    expect(lapis([], ubah)).toEqual([]);
    const batal = mutasi('batal', { alasan: ' Ganda ' });
    expect(lapis([berfoto], batal)).toMatchObject([
      { status: 'DIBATALKAN', alasanBatal: 'Ganda', kirim: { aksi: 'batal' } },
    ]);
  });

  test('an accepted change counts as waiting only until the outage was read after it, whatever the server’s clock says', () => {
    const ubah = mutasi('ubah', { perubahan: { arusR: 7 } }, { status: 'sync_scheduled', diterimaPada: KINI });
    const dibaca = (pada: number, salinan?: number) => {
      const server = { ...baris({ updatedAt: new Date(KINI - 1000).toISOString() }), __dibaca: salinan };
      return terapkanAntrean([server], [ubah], [], { dibaca: pada })[0]!.kirim?.keadaan;
    };
    expect([dibaca(KINI - 1), dibaca(KINI), dibaca(KINI, KINI - 1)]).toEqual(['antre', undefined, 'antre']);
  });

  test('the last change counts, also when the clock was set back before it', () => {
    const lalu = mutasi('ubah', { perubahan: { deskripsi: 'Lama' } });
    const akhir = mutasi('ubah', { perubahan: { deskripsi: 'Baru' } }, { clientActionAt: KINI - DAY_MS });
    expect(lapis([baris()], lalu, akhir)).toMatchObject([{ deskripsi: 'Baru' }]);
    // The server has accepted both, and was read right after that.
    const dibaca = KINI - DAY_MS;
    const diterima = [lalu, akhir].map((satu, ke) => ({ ...satu, diterimaPada: ke === 0 ? KINI : dibaca }));
    expect(terapkanAntrean([baris({ deskripsi: 'Baru' })], diterima, [], { dibaca })).toMatchObject([
      { deskripsi: 'Baru', kirim: null },
    ]);
  });

  test('the latest comes first, and of one time the one that was recorded later', () => {
    const urut = lapis([
      baris({ id: '1', waktuKejadian: '2026-01-04T10:00:00+08:00', createdAt: '2026-01-04T03:00:00Z' }),
      baris({ id: '2', createdAt: '2026-01-04T04:00:00Z' }),
      baris({ id: '3', waktuKejadian: '2026-01-04T11:00:00+08:00' }),
    ]);
    expect(urut.map(({ id }) => id)).toEqual(['3', '2', '1']);
  });
});

test('the dashboard counts names whatever their case, and zones by their feeder', () => {
  const rows = [
    baris(),
    baris({ penyulang: ' anggrek ' }),
    baris({ penyulang: 'Melati', waktuKejadian: '2026-01-04T16:00:00Z' }),
  ];
  expect(ringkasGangguan(rows)).toEqual({ total: 3, penyulang: 2, hari: 2 });
  const zona = SEBARAN_GANGGUAN.zona(rows);
  expect(zona).toEqual([
    { nama: 'Z1', induk: 'Anggrek', jumlah: 2 },
    { nama: 'Z1', induk: 'Melati', jumlah: 1 },
  ]);
  expect(namaZona(rows[2]!)).toBe('Z1 / Melati');
});

test('evidence is late after three days, and recent for seven', () => {
  const lalu = (ms: number) => new Date(KINI - ms).toISOString();
  const tepat = baris({ waktuKejadian: lalu(3 * DAY_MS) });
  const lewat = baris({ waktuKejadian: lalu(3 * DAY_MS + MINUTE_MS), ulp: 'ULP kota ' });
  const berfoto = (sejak: number) => baris({ fotoTindakLanjutUrls: ['a'], evidenPertamaAt: lalu(sejak), ulp: 'Utara' });
  const rows = [tepat, lewat, berfoto(7 * DAY_MS), berfoto(7 * DAY_MS + MINUTE_MS), { ...lewat, lokal: true }];
  const { baris: grup, total } = rekapEviden(rows, ({ ulp }) => ulp, KINI);
  expect(total).toMatchObject({ kejadian: 5, berfoto: 3, menunggu: 2, terlambat: 1, tertuaHari: 3, dilengkapi: 1 });
  expect(grup).toMatchObject([
    { label: 'Kota', ejaan: ['Kota', 'ULP kota'], kejadian: 3, terlambat: 1 },
    { label: 'Utara', kejadian: 2, tertuaHari: undefined },
  ]);
  const gagal = (key: KunciCek) =>
    rows.filter((row) => CEK_MUTU.find((cek) => cek.key === key)!.gagal(row, KINI)).length;
  expect(CEK_MUTU.map(({ key }) => gagal(key))).toEqual([2, 1, 5, 5, 0]);
});

test('an answer with a spoilt field harms neither the figures nor the form', () => {
  const {
    kirim: _,
    lokal: __,
    ...utuh
  } = baris({ fotoEvidenUrls: ['/foto/a.jpg'], waktuNyala: '2026-01-04T03:00:00Z' });
  survivesSpoiltAnswers({ ...utuh, bolehKelola: true, kategoriAktif: true }, bacaDetail, (detail) => {
    const rows = terapkanAntrean(detail ? [detail] : [], [], [POHON], { id: 'u1' });
    ringkasGangguan(rows);
    rekapEviden(rows, ({ ulp }) => ulp, KINI);
    rows.forEach((satu) => [isiDariBaris(satu), menitPadam(satu), namaZona(satu), namaLokasi(satu)]);
  });
});
