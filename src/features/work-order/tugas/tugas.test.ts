import { laporanMenungguUntuk } from '../data/laporan-menunggu';
import { chipStatusTema, WARNA_PRIORITAS_WO, WARNA_STATUS_TAMPIL } from '../warna';
import {
  chipUntukPeran,
  cocokItemTemuan,
  hitungTerlambatTugas,
  idTemuanDiKotakTugas,
  kelompokBawaan,
  kelompokTampil,
  kelompokTugasHp,
  saringTugasSaya,
  urutkanTugas,
} from './aturan';
import { itemTugasDariWorkOrder, normalisasiDaftarTugas, woRowDariItemTugas, type ItemTugas } from './item';
import { jumlahTerpotong, rencanaBuangCache, type HasilKotakTugas } from './potongan';
import { fotoPopupWo, ruteDetailTugas, ruteMulaiDariDaftar, urlFotoMini } from './rute';
import { statusTampilUntukServer } from './status';

const HARI_INI = '2025-03-10';
const tugas = (isi: object = {}): ItemTugas => normalisasiDaftarTugas([{ sumber: 'WO', id: 'a/b', ...isi }])[0]!;
const temuan = (isi: object = {}) => tugas({ sumber: 'TEMUAN', ...isi });

test('rows that are no tasks are dropped, and the others are read whatever is in them', () => {
  const rows = [null, 7, [], { id: 'x' }, { sumber: 'TUGAS', id: 'x' }, { sumber: 'WO', id: ' ' }];
  expect(normalisasiDaftarTugas([...rows, { sumber: ' wo ', id: '1', jenis: 'baru', prioritas: 'rendah' }])).toEqual([
    expect.objectContaining({
      sumber: 'WO',
      id: '1',
      kode: '1',
      jenis: null,
      jenisLabel: 'Work Order',
      prioritas: null,
      objek: '',
      latitude: null,
      statusTampil: 'DITUGASKAN',
      itemTemuan: [],
      foto: null,
    }),
  ]);
  expect(normalisasiDaftarTugas({ rows: [] })).toEqual([]);
  const item = temuan({
    tenggat: HARI_INI,
    segmen: 'S1',
    lain: 1,
    itemTemuan: [{ jenis: 'B', jumlah: 2.6 }, { jumlah: 3 }],
  });
  expect(item).toMatchObject({ tenggat: null, objek: 'S1', lain: 1, itemTemuan: [{ kategori: null, jumlah: 3 }] });
});

test.each([
  [{ statusTampil: 'DIKERJAKAN', statusAsli: 'REJECT' }, 'DIKEMBALIKAN'],
  [{ statusTampil: 'SELESAI', statusAsli: 'revision' }, 'REVISI'],
  [{ statusAsli: 'DIKERJAKAN', statusLaporan: 'revision' }, 'MENUNGGU_PERSETUJUAN'],
  [{ statusAsli: 'DIKERJAKAN', statusLaporan: 'DRAFT' }, 'DITUGASKAN'],
  [{ statusAsli: 'ON_PROGRESS' }, 'DITUGASKAN'],
  [{ sumber: 'TEMUAN', statusAsli: 'ON_PROGRESS' }, 'DIKERJAKAN'],
  [{ sumber: 'TEMUAN', statusAsli: 'OPEN' }, 'PERLU_DITUGASKAN'],
  [{ sumber: 'TEMUAN', statusAsli: 'BARU' }, 'DITUGASKAN'],
])('%j shows as %s', (isi, status) => expect(tugas(isi).statusTampil).toBe(status));

test('a box holds the open work for its role, and the urgent comes first', () => {
  const semua = [
    tugas({ id: 'siapa-saja', dibuatPada: '1' }),
    tugas({ id: 'baru', peran: 'YANTEK', dibuatPada: '2' }),
    tugas({ id: 'esok', tenggat: '2025-03-11' }),
    tugas({ id: 'darurat', prioritas: 'darurat' }),
    tugas({ id: 'lewat', tenggat: '2025-03-09', statusAsli: 'PENDING' }),
    tugas({ id: 'lain', peran: 'HAR_ROW' }),
    tugas({ id: 'selesai', statusAsli: 'CLOSED', tenggat: '2025-03-09' }),
  ];
  const milik = urutkanTugas(saringTugasSaya(semua, 'YANTEK'), HARI_INI);
  expect(milik.map(({ id }) => id)).toEqual(['lewat', 'darurat', 'esok', 'baru', 'siapa-saja']);
  expect(saringTugasSaya(semua, 'TL_ULP')).toEqual([]);
  expect([temuan({ terlambat: true }), semua[6]!].map((satu) => hitungTerlambatTugas(satu, HARI_INI))).toEqual([
    true,
    false,
  ]);
});

test('groups, kinds and findings are filtered by what a role receives', () => {
  expect([tugas(), temuan(), temuan({ kodeGardu: 'G' }), tugas({ jenis: 'eksekusi_p0' })].map(kelompokTugasHp)).toEqual(
    ['GARDU', 'JARINGAN', 'GARDU', 'JARINGAN'],
  );
  expect(chipUntukPeran('GARDU', 'YANTEK', false)).toEqual(['pengukuran_gardu']);
  expect(chipUntukPeran('GARDU', 'TL_ULP', true)).toHaveLength(4);
  expect(chipUntukPeran('GARDU', 'MANAGER_ULP', true)).toHaveLength(3);
  expect(kelompokTampil('HAR_ROW', false, {})).toEqual(['JARINGAN']);
  expect(kelompokBawaan(['JARINGAN', 'GARDU'], { JARINGAN: 3, GARDU: 3 })).toBe('JARINGAN');
  const item = temuan({ id: 't1', itemTemuan: [{ kategori: 'A', jenis: 'x' }, { kategori: 'B' }] });
  expect([['A'], ['B'], []].map((kategori) => cocokItemTemuan(item, kategori, ['x']))).toEqual([true, false, true]);
  expect([...idTemuanDiKotakTugas([item, tugas({ temuanId: 't2' }), tugas()])]).toEqual(['t1', 't2']);
});

describe('offline copies', () => {
  const rows = [tugas({ id: 'w' }), temuan({ id: 't' })];
  const hasil = (isi: Partial<HasilKotakTugas>): HasilKotakTugas => ({
    total: 2,
    rows,
    sumber: 'kotak-tugas',
    perSumber: { WO: { total: 1, jumlah: 1 }, TEMUAN: { total: 1, jumlah: 1 } },
    ...isi,
  });
  const hanyaWo = { kotak: [{ awalan: 'WO:', kunciAktif: ['WO:w'] }], idWoAktif: ['w'] };
  const tidakAda = { kotak: [], idWoAktif: null };
  test.each([
    ['both sources whole', {}, { kotak: [{ awalan: null, kunciAktif: ['WO:w', 'TEMUAN:t'] }], idWoAktif: ['w'] }],
    ['findings cut', { perSumber: { WO: { total: 1, jumlah: 1 }, TEMUAN: { total: 9, jumlah: 1 } } }, hanyaWo],
    ['findings unreadable', { perSumber: { WO: { total: 1, jumlah: 1 } } }, hanyaWo],
    ['an older server', { sumber: 'work-order-lama' as const }, tidakAda],
  ])('%s', (_, isi, rencana) => expect(rencanaBuangCache(hasil(isi))).toEqual(rencana));

  test('counts what the server has beyond the rows', () => {
    expect(jumlahTerpotong({ WO: { total: 250, jumlah: 200 }, TEMUAN: { total: 10, jumlah: 12 } })).toBe(50);
  });
});

test('a work order and its row in the box can be made from each other', () => {
  const row = { id: 'w1', kode: 'WO-1', modul: 'eksekusi_row', temuanId: 't1', segmen: 'S', prioritas: 'DARURAT' };
  const item = itemTugasDariWorkOrder(row);
  expect(item).toMatchObject({ jenis: 'eksekusi_row', objek: 'S', statusTampil: 'DITUGASKAN', peran: null });
  expect(woRowDariItemTugas(item)).toMatchObject({ ...row, jumlahLaporan: 0, status: 'DELEGASI' });
  expect(woRowDariItemTugas(temuan())).toBeNull();
});

test.each([
  [tugas({ jenis: 'pengukuran_gardu', asetGarduId: 'g' }), '/pengukuran-gardu/create?asetGarduId=g&workOrderId=a%2Fb'],
  [tugas({ statusAsli: 'PENDING' }), null],
  [tugas({ jenis: 'pengukuran_gardu', statusLaporan: 'DRAFT' }), null],
  [temuan({ jenis: 'temuan_vegetasi' }), '/eksekusi-p0/create?fromTemuan=a%2Fb'],
  [temuan({ peran: 'HAR_ROW' }), null],
  [temuan({ kodeGardu: 'G' }), null],
])('case %#: a service officer starts it at %s', (item, rute) => {
  expect(ruteMulaiDariDaftar(item, 'YANTEK')).toBe(rute);
});

test('a photo belongs to the finding, the work order or the substation', () => {
  const kondisi = { grup: 'kondisi', urutan: 0 };
  const jalur = (url: string | null | undefined) => url?.replace(/^.*\/api/, '');
  expect(jalur(urlFotoMini(temuan({ id: 't', foto: kondisi })))).toBe('/temuan/t/foto/0?grup=kondisi&w=160');
  expect(urlFotoMini(tugas({ temuanId: 't', foto: kondisi }))).toBeNull();
  expect(fotoPopupWo(tugas({ temuanId: 't', foto: kondisi }))).toMatchObject({ badge: 'KONDISI' });
  expect(jalur(urlFotoMini(tugas({ foto: { grup: 'rujukan', urutan: 2 } }), 159.6))).toBe(
    '/work-order/a%2Fb/foto/2?w=160',
  );
  expect(urlFotoMini(tugas({ asetGarduId: 'g', foto: { grup: 'gardu', urutan: 0, jenis: 'Gardu' } }))).toBeNull();
  expect(ruteDetailTugas(temuan())).toBe('/temuan/a%2Fb');
});

test('a report counts for its own work order or finding, not for another at the same substation', () => {
  const laporan = (wo: string | null, lain: string[], gagal = false) => ({
    modul: 'pemeliharaan-gardu' as const,
    id: 'r',
    gagal,
    diterima: false,
    kunci: { modul: 'pemeliharaan-gardu' as const, wo, lain },
  });
  const antre = [laporan('w1', ['gardu:pemeliharaan-gardu:g']), laporan(null, ['temuan:t1'], true)];
  const jawab = (workOrderId: string | null, temuanId: string | null = null) =>
    laporanMenungguUntuk(antre, { workOrderId, temuanId });
  expect([jawab('w1'), jawab('w2'), jawab('w2', 't1'), jawab(null, 't2')]).toEqual([
    'menunggu',
    'tidak-ada',
    'gagal',
    'tidak-ada',
  ]);
});

test('chips keep their colours apart in the dark theme too', () => {
  const chip = WARNA_STATUS_TAMPIL.DITUGASKAN;
  expect(chipStatusTema(chip, false)).toBe(chip);
  expect(chipStatusTema(chip, true)).toMatchObject({ bg: '#1D4ED82E' });
  expect(chipStatusTema(chip, true)).toBe(chipStatusTema(chip, true));
  expect(chipStatusTema(WARNA_PRIORITAS_WO.DARURAT!, true)).toBe(WARNA_PRIORITAS_WO.DARURAT);
  expect(statusTampilUntukServer(['REVISI', 'MENUNGGU_PERSETUJUAN', 'DIKEMBALIKAN'])).toEqual([
    'MENUNGGU_PERSETUJUAN',
    'DIKERJAKAN',
  ]);
});
