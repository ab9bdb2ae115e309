/*
 * Tests the book from the raw answer to the texts, map and choices that the screens are made of.
 * The fixtures are raw answers that go through bacaBuku or bacaDaftarBuku first, and they omit
 * many fields, so the defaults of the readers are tested along with the rest. The expected
 * sentences are computed from the numbers in the fixtures: changing one there means reworking the
 * texts below.
 */
import { renderPiece } from '@/testing/render';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { bagianTampil } from './bagian-buku';
import { barisGangguan } from './bagian/seksi/SeksiGangguan';
import { SeksiGangguan } from './bagian/seksi/SeksiGangguan';
import { SeksiGardu } from './bagian/seksi/SeksiGardu';
import { SeksiPemeliharaan } from './bagian/seksi/SeksiPemeliharaan';
import { barisWo } from './bagian/seksi/SeksiTemuanWo';
import { SeksiTemuanWo } from './bagian/seksi/SeksiTemuanWo';
import { SeksiZona } from './bagian/seksi/SeksiZona';
import { akhirBulan, labelPeriodeData, tglPendek } from './format';
import { bingkai, susunPeta } from './peta';
import { bacaPilihan, cariPenyulang, cariTerpilih, PILIHAN_AWAL, pilihUlp, potongPeriode, susunUlp } from './pilihan';
import { bacaBuku, bacaDaftarBuku } from './rekaman';
import { susunSorotan } from './sorotan';
import { susunUbin } from './ubin';

/** A book of a user who may see nothing but what every book has. */
const KOSONG = {
  penyulang: { key: 'ANGGREK', nama: 'ANGGREK', up3: 'LAWARO', ulp: ['KOTA'], jumlahZona: 2, jumlahSegmen: 4 },
  periode: { dari: '2023-12-01', sampai: '2024-06-15' },
  hariIni: '2024-06-15',
  jaringan: { segmenMaster: 4, segmenTerpetakan: 4, panjangMeter: 1500, jumlahTiang: 30 },
  temuan: { terbuka: 0, dicatatPeriode: 3 },
};
/**
 * The shares are taken from the total of 4 and not from the sum of the lists. The nameless zone
 * has the highest count, 5, yet the highlight has to name Zona 2. The outage has no time of
 * restoration, and its UTC time falls on the next day, and in the next year, in WITA.
 */
const GANGGUAN = {
  total: 4,
  totalMenit: 90,
  denganNyala: 2,
  perKategori: [
    { nama: 'POHON', n: 2 },
    { nama: 'HEWAN', n: 1 },
  ],
  perZona: [
    { zona: '', n: 5 },
    { zona: 'ZONA 2', n: 2, menit: 90 },
  ],
  perIndikasi: [{ label: 'OCR IS', n: 1 }],
  terbaru: [
    {
      id: 'g1',
      kategoriNama: 'POHON',
      segmen: 'SEGMEN 1',
      zona: 'ZONA 2',
      waktuKejadian: '2023-12-31T20:05:00Z',
      waktuNyala: null,
      indikasi: ['EFR IM', 'OCR IS'],
      jumlahFoto: 2,
    },
  ],
};
/**
 * Its findings replace those of the smaller book entirely, so the number recorded in the period is
 * missing here. ROW writes "zona 2" in small letters where the outages have capitals, and the two
 * must still be matched. The substation lies at 0, 0, which counts as having no place.
 */
const LENGKAP = {
  ...KOSONG,
  gangguan: GANGGUAN,
  temuan: {
    terbuka: 2,
    vegetasi: 1,
    tertua: [{ id: 't1', idLaporan: 'T-1', status: 'OPEN', item: 'ISOLATOR', jumlahItem: 3, umurHari: null }],
    perSegmen: [{ segmen: null, n: 2 }],
    titik: [{ id: 't1', lat: -0.9, lng: 122.7, klasifikasi: 'VEGETASI', objek: 'GARDU' }],
  },
  workOrder: { berjalan: 1, terlambat: 1, terbaru: [{ id: 'w1', kode: 'WO-1', modul: 'lain_lain' }] },
  row: {
    laporan: 3,
    menunggu: 1,
    perZona: [
      { zona: 'ZONA 1', laporan: 2 },
      { zona: 'zona 2', laporan: 1 },
    ],
  },
  p0: { laporan: 5, menunggu: 2, pohon: 7 },
  kms: { realisasiKms: 1.5, rencanaKms: 0, laporan: 2 },
  gardu: { total: 3, terukur: 2, beban: { super: 1 }, titik: [{ id: 'g', lat: 0, lng: 0 }] },
  inspeksi: { sesi: 1, segmenDikunjungi: 2, terakhir: { segmen: 'SEGMEN 1', tanggal: '2024-03-05' } },
  bulanan: [{ bulan: '2024-05', gangguan: 0 }, { bulan: '2024-06' }],
  perZona: [{ zona: 'ZONA 2', segmen: 2, gangguan: 1, menitPadam: 90 }],
};

// The callback runs the plain functions on the books made from spoilt answers. Blocks that can be
// null are reached with a question mark, since their absence is a valid outcome.
test('no spoilt book takes a screen down', () => {
  survivesSpoiltAnswers(LENGKAP, bacaBuku, (buku) => {
    susunSorotan(buku);
    susunUbin(buku);
    susunPeta(buku);
    buku.gangguan?.terbaru.forEach((satu) => barisGangguan(satu, '2024'));
    buku.workOrder?.terbaru.forEach((satu) => barisWo(satu, buku.hariIni, '2024'));
  });
  // The sections themselves are rendered once, from the full fixture. Nothing is compared: the
  // test fails if one of them throws.
  const buku = bacaBuku(LENGKAP);
  renderPiece(
    <>
      <SeksiGangguan buku={buku} />
      <SeksiTemuanWo buku={buku} />
      <SeksiPemeliharaan buku={buku} />
      <SeksiGardu buku={buku} />
      <SeksiZona buku={buku} />
    </>,
  );
});

// A missing list inside a block is filled in, but findings that are null make the whole book
// unreadable. The list of feeders likewise has to be an object and not a bare array.
test('a missing list is empty, and a book without one of its own blocks is none', () => {
  expect(bacaBuku(KOSONG).temuan.tertua).toEqual([]);
  expect(() => bacaBuku({ ...KOSONG, temuan: null })).toThrow();
  expect(() => bacaDaftarBuku([])).toThrow();
});

// The findings show a real 0, because their block is there, with 3 recorded in the period. The
// tiles for the absent blocks show a dash instead. The length of 1500 metres reads 1,5 km.
test('without access a figure is unknown, not 0', () => {
  const buku = bacaBuku(KOSONG);
  expect(susunUbin(buku).map(({ nilai, sub }) => `${nilai} ${sub}`)).toEqual([
    '1,5 km 4 dari 4 segmen · 30 tiang',
    '— Tanpa akses modul',
    '— Tanpa akses modul',
    '0 3 dicatat pada periode',
    ...Array<string>(4).fill('— Tanpa akses modul'),
  ]);
  // Sections whose block is missing aren't offered as tabs, and no highlight is made up from
  // unknown figures.
  expect(bagianTampil(buku).map(({ key }) => key)).toEqual(['ringkasan', 'peta', 'temuan', 'zona']);
  expect(susunSorotan(buku)).toEqual([]);
});

// Pohon 2 and Hewan 1 make 3 of 4, hence 75%, and Zona 2 has 2 of 4, hence 50%. Its single ROW
// report ranks second behind the 2 of Zona 1. The 3 reports that wait are 2 of P0 and 1 of ROW.
test('the highlights say where most outages come from, and how trees are cut there', () => {
  const kalimat = susunSorotan(bacaBuku(LENGKAP)).map(({ tebal, sisa }) => `${tebal} ${sisa}`);
  expect(kalimat.slice(0, 4)).toEqual([
    '75% gangguan berkategori Pohon dan Hewan. Pohon 2 · Hewan 1 dari 4 kejadian; indikasi relay terbanyak OCR IS (1 kejadian).',
    'Zona 2 paling sering padam. 2 dari 4 kejadian (50%). Laporan ROW di Zona 2: 1 (peringkat 2).',
    '2 temuan masih terbuka — terbanyak di temuan tanpa segmen (2).',
    '3 laporan pemeliharaan menunggu persetujuan. P0 2 dari 5 · ROW 1 dari 3.',
  ]);
  // In a book that is already about one zone, no highlight may point to the section that compares
  // zones.
  const sezona = { ...LENGKAP, penyulang: { ...LENGKAP.penyulang, zona: 'ZONA 2' } };
  expect(susunSorotan(bacaBuku(sezona)).some(({ ke }) => ke === 'zona')).toBe(false);
});

test('rows of outages and work orders', () => {
  const { gangguan, workOrder } = bacaBuku(LENGKAP);
  // The year passed in is 2023, so the date in January has to name 2024. The indications come out
  // in the order of bakukanIndikasi, not in that of the fixture.
  expect(barisGangguan(gangguan!.terbaru[0]!, '2023')).toMatchObject({
    judul: 'Pohon · Segmen 1',
    keterangan: '1 Jan 2024 04.05 · Zona 2 · OCR IS, EFR IM',
    kanan: '—',
  });
  // The fixture's order has no deadline, and the copy is due on the very day. The texts are
  // compared in full, which proves that neither is marked as late.
  const wo = workOrder!.terbaru[0]!;
  expect([barisWo(wo, '2024-06-15', '2024'), barisWo({ ...wo, tenggat: '2024-06-15' }, '2024-06-15', '2024')]).toEqual([
    expect.objectContaining({ keterangan: 'Lain_Lain', kananBawah: undefined }),
    expect.objectContaining({ keterangan: 'Lain_Lain', kananBawah: 'tenggat 15 Jun' }),
  ]);
  // One day earlier is enough for the mark, which comes last in the line.
  expect(barisWo({ ...wo, tenggat: '2024-06-14' }, '2024-06-15', '2024').keterangan).toMatch(/lewat tenggat$/);
});

// Without a second argument the year is left out too.
test('dates name the year only where it isn’t the book’s', () => {
  expect([tglPendek('2024-03-05', '2024'), tglPendek('2024-03-05', '2025'), tglPendek('2024-03-05')]).toEqual([
    '5 Mar',
    '5 Mar 2024',
    '5 Mar',
  ]);
  // The period runs across a new year, so both ends name theirs.
  expect(labelPeriodeData(bacaBuku(KOSONG))).toBe('1 Des 2023 – 15 Jun 2024');
  // February ends on the 29th in 2024 and on the 28th in 2023. A month that can't be read gets day
  // 28 and doesn't throw.
  expect(['2024-02', '2023-02', 'x'].map(akhirBulan)).toEqual(['2024-02-29', '2023-02-28', 'x-28']);
});

// With the substation at 0, 0 left out, the finding is the only point, and the map centres on it
// at zoom 17.
test('the map leaves out what has no place, and fits the rest', () => {
  const peta = susunPeta(bacaBuku(LENGKAP));
  expect([peta.gardu.length, peta.temuan[0]?.subtitle, peta.bingkai]).toEqual([
    0,
    'Temuan gardu',
    { lat: -0.9, lng: 122.7, zoom: 17 },
  ]);
  // No points give no frame. Two points that lie 5 degrees of latitude and 10 of longitude apart
  // need the much wider zoom 8.
  expect([
    bingkai([]),
    bingkai([
      [0, 100],
      [5, 110],
    ])?.zoom,
  ]).toEqual([null, 8]);
});

describe('the choice', () => {
  // Two feeders share the key AB-1 and differ only in their up3Key, so a feeder is identified by
  // the pair. The third one has no up3 name, just the key.
  const { penyulang: daftar } = bacaDaftarBuku({
    penyulang: [
      { key: 'KAB-2', nama: 'KAB-2', up3: 'Timur', up3Key: 'TIMUR', ulp: ['KOTA'], ulpKeys: ['KOTA'] },
      { key: 'AB-1', nama: 'AB-1', up3: 'Barat', up3Key: 'BARAT', ulpKeys: ['DESA', 'KOTA'] },
      { key: 'AB-1', nama: 'AB-1', up3Key: 'TIMUR', ulpKeys: ['KOTA'] },
    ],
  });

  test('names that begin with the text come first, and a key alone doesn’t name a feeder', () => {
    // The search ignores case and the space in front. Both AB-1 feeders begin with the text and
    // come before KAB-2, which only contains it, although KAB-2 is first in the list.
    expect(cariPenyulang(daftar, ' ab').map(({ up3Key }) => up3Key)).toEqual(['BARAT', 'TIMUR', 'TIMUR']);
    expect(cariTerpilih(daftar, { key: 'AB-1', up3: 'TIMUR' })).toBe(daftar[2]);
    // KOTA belongs to all three feeders but is listed once, with the up3 of the first of them. The
    // units are sorted, as DESA comes before KOTA.
    expect(susunUlp(daftar).map(({ key, up3 }) => [key, up3])).toEqual([
      ['DESA', 'Barat'],
      ['KOTA', 'Timur'],
    ]);
  });

  test('a unit outside which the feeder runs gives it up', () => {
    // KAB-2 runs only in KOTA. Choosing DESA therefore clears the feeder and its zone, while an
    // empty unit keeps them. If the feeder's record isn't at hand, nothing shows that it lies
    // outside, and it is kept as well.
    const pilihan = { penyulang: { key: 'KAB-2', up3: 'TIMUR' }, zona: 'A', ulp: '' };
    expect(pilihUlp(pilihan, 'DESA', daftar[0])).toEqual({ ...PILIHAN_AWAL, ulp: 'DESA' });
    expect(pilihUlp(pilihan, '', daftar[0])).toEqual(pilihan);
    expect(pilihUlp(pilihan, 'KOTA', undefined)).toEqual({ ...pilihan, ulp: 'KOTA' });
  });

  // Text that isn't a JSON object gives no choice at all. In one that can be parsed, only the bad
  // parts fall back: a feeder without its up3 and a range without a proper date become null, and
  // the period gets its default.
  test.each([
    [null, null],
    ['{', null],
    ['{"penyulang":{"key":"A"},"rentang":{"from":"x"}}', { penyulang: null, periode: 'TAHUN_INI', rentang: null }],
  ])('%j on the phone is read as %j', (teks, hasil) => {
    if (hasil) expect(bacaPilihan(teks)).toMatchObject(hasil);
    else expect(bacaPilihan(teks)).toBeNull();
  });

  // An end after today is pulled back to today. A range that lies wholly in the future shrinks to
  // today at both ends, so the start never comes after the end. An open range stays open.
  test.each([
    [
      { from: '2024-01-01', to: '2024-12-31' },
      { dari: '2024-01-01', sampai: '2024-05-10' },
    ],
    [
      { from: '2024-06-01', to: '2024-06-30' },
      { dari: '2024-05-10', sampai: '2024-05-10' },
    ],
    [{}, { dari: undefined, sampai: undefined }],
  ])('the period %j ends today', (rentang, hasil) => {
    expect(potongPeriode(rentang, '2024-05-10')).toEqual(hasil);
  });
});
