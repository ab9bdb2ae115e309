import { normalisasiItemTugas, type ItemTugas } from '@/features/work-order/tugas/item';
import { drafDariSimpanan, type AntreEksekutor } from '@/features/work-order/tugas/kunci';
import type { Role } from '@/shared/auth/roles';

import { hitungSaringEksekutor } from '../antrean/baris';
import { waktuBaris } from '../antrean/teks';
import { normalisasiTemuanOpen } from '../data/rekaman-temuan-open';
import { markerBarisFokus } from './marker';
import { hitungSisaTugas, ringkasBaris, susunBarisEksekutor, tugasDiingatkan, type SumberEksekutor } from './susun';
import type { BarisFokus } from './tampil';
import { garduWo, infoBaris, judulBarisFokus, lokasiBaris } from './teks';
import { kodePrioritas, tugasDariTemuanOpen, tugasTemuanOpen } from './temuan-open';

const HARI_INI = '2025-03-10';

const tugas = (id: string, isi: object = {}): ItemTugas =>
  normalisasiItemTugas({
    sumber: 'WO',
    id,
    jenis: 'pemeliharaan_gardu',
    statusTampil: 'DITUGASKAN',
    statusAsli: 'DELEGASI',
    asetGarduId: `g-${id}`,
    kodeGardu: 'GT01',
    dibuatPada: '2025-03-10T00:05:00Z',
    ...isi,
  })!;

const antre = (wo: string, beda: Partial<AntreEksekutor> = {}): AntreEksekutor => ({
  modul: 'pemeliharaan-gardu',
  id: 'r1',
  gagal: false,
  diterima: false,
  kunci: { modul: 'pemeliharaan-gardu', wo, lain: [] },
  ...beda,
});

const susun = (sumber: Partial<SumberEksekutor>): BarisFokus[] =>
  susunBarisEksekutor({
    kotak: [],
    temuanOpen: [],
    draf: [],
    antre: [],
    role: 'HAR_KONSTRUKSI',
    pemantau: false,
    posisi: null,
    hariIni: HARI_INI,
    ...sumber,
  });

const temuan = (id: string, isi: object = {}) => ({
  id,
  klasifikasi: 'VEGETASI',
  status: 'OPEN',
  createdAt: `2025-03-0${id.length}T00:00:00Z`,
  ...isi,
});
const open = (daftar: object[], pilihan: Partial<Parameters<typeof tugasTemuanOpen>[1]> = {}) =>
  tugasTemuanOpen(normalisasiTemuanOpen(daftar), {
    kotak: [],
    role: 'YANTEK',
    pemantau: false,
    posisi: null,
    ...pilihan,
  });

test.each<[string, Partial<SumberEksekutor>, string, string]>([
  [
    'a task that can be started opens its form',
    {},
    'Mulai',
    '/pemeliharaan-gardu/create?asetGarduId=g-1&workOrderId=1&fokus=1&fokusLat=-8.500000&fokusLng=115.000000',
  ],
  ['one whose report waits is only looked at', { antre: [antre('1')] }, 'Lihat', '/work-order/1'],
  [
    'one whose report was refused leads to the outbox',
    { antre: [antre('1', { gagal: true })] },
    'Buka antrean',
    '/sync-status',
  ],
  ['one that somebody only follows', { role: 'TL_UP3', pemantau: true }, 'Lihat detail', '/work-order/1'],
])('%s', (_, sumber, aksi, rute) => {
  const [baris] = susun({ kotak: [tugas('1', { latitude: -8.5, longitude: 115 })], ...sumber });
  expect(baris).toMatchObject({ aksi, rute });
});

test('a draft is shown with its task or by itself, and both open its form', () => {
  const simpanan = (id: string, workOrderId: string) =>
    drafDariSimpanan('pemeliharaan-gardu', {
      id,
      title: 'Ganti FCO',
      savedAt: 5,
      data: { workOrderId, latitude: -8.5 },
    });
  const baris = susun({ kotak: [tugas('1')], draf: [simpanan('d1', '1'), simpanan('d2', '9')] });
  expect(baris.map(({ kunci, aksi, rute, titik }) => [kunci, aksi, rute, titik])).toEqual([
    ['WO:1', 'Lanjutkan draf', '/pemeliharaan-gardu/create?draftId=d1&fokus=1', null],
    ['draf:pemeliharaan-gardu:d2', 'Lanjutkan draf', '/pemeliharaan-gardu/create?draftId=d2&fokus=1', null],
  ]);
});

test('nobody is reminded of work that only waits for a signal, and it is no longer counted', () => {
  const tenggat = '2025-03-11';
  const kotak = [tugas('1', { tenggat }), tugas('2', { tenggat }), tugas('3', { tenggat }), tugas('4')];
  const baris = susun({ kotak, antre: [antre('1'), antre('2', { gagal: true })] });
  expect(tugasDiingatkan(baris).map(({ kunci }) => kunci)).toEqual(['WO:3', 'WO:2']);
  expect([true, false].map((kotakTerjawab) => hitungSisaTugas({ baris, kotakTerjawab }))).toEqual([2, undefined]);
});

test('the top card tells refused reports from those that wait for a signal', () => {
  const kotak = ['1', '2', '3'].map((id) => tugas(id));
  const baris = susun({ kotak, antre: [antre('1'), antre('2', { gagal: true })] });
  expect(ringkasBaris(baris).filter(({ nilai }) => nilai)).toEqual([
    { label: 'tugas', nilai: 1 },
    { label: 'gagal terkirim', nilai: 1, nada: 'merah' },
    { label: 'menunggu sinyal', nilai: 1, nada: 'abu' },
  ]);
});

test('a finding that nobody was given is no work order, also where a team lead’s task box has it', () => {
  const terbuka = tugas('t', { sumber: 'TEMUAN', jenis: 'temuan_vegetasi', statusTampil: 'PERLU_DITUGASKAN' });
  const baris = susun({ kotak: [tugas('1'), terbuka], role: 'TL_ULP', pemantau: true });
  expect(hitungSaringEksekutor(baris)).toMatchObject({ semua: 2, workOrder: 1, temuanOpen: 1 });
  expect(ringkasBaris(baris).filter(({ nilai }) => nilai)).toEqual([
    { label: 'tugas', nilai: 1 },
    { label: 'temuan open', nilai: 1 },
  ]);
});

test('a task at 0, 0 has neither a marker nor a distance', () => {
  const kotak = [tugas('1', { latitude: 0, longitude: 0 })];
  expect(susun({ kotak, posisi: { lat: -8, lng: 115 } })[0]).toMatchObject({ titik: null, jarakM: null });
});

describe('what a row says', () => {
  const satu = (isi: object) => susun({ kotak: [tugas('1', isi)] })[0]!;
  const item = [{ jenis: 'Pohon', jumlah: 3 }, { kategori: 'Pohon' }, { jenis: 'Layang', jumlah: 0 }];

  test.each([
    ['a substation named like its code', { namaGardu: 'Gt01' }, 'GT01 · Pemeliharaan Gardu', null, null],
    [
      'a substation whose name is only in the object',
      { objek: 'GT01 — Pasar' },
      'GT01 · Pemeliharaan Gardu',
      'Pasar',
      null,
    ],
    [
      'defects',
      { itemTemuan: item, objek: 'Segmen 11', zona: '1' },
      '4 Pohon, 1 Layang',
      'Pemeliharaan Gardu',
      'Gardu GT01 · 11 · 1',
    ],
    ['a segment', { kodeGardu: null, objek: 'Segmen 7', zona: '-' }, '7', 'Pemeliharaan Gardu', null],
  ])('%s', (_, isi, judul, info, lokasi) => {
    const baris = satu(isi);
    const gardu = garduWo(baris);
    expect(judulBarisFokus(baris, true)).toBe(judul);
    expect(gardu ? gardu.nama : infoBaris(baris)).toBe(info);
    expect(gardu ? null : lokasiBaris(baris)).toBe(lokasi);
  });

  test('with several kinds in the queue, a title keeps the word before its segment', () => {
    expect(judulBarisFokus(satu({ kodeGardu: null, objek: 'Segmen 7' }), false)).toBe('Segmen 7');
  });

  test('a time of today is the hour, an older one has its day', () => {
    expect([waktuBaris('2025-03-10T00:05:00Z', HARI_INI), waktuBaris('2025-03-03T00:05:00Z', HARI_INI)]).toEqual([
      '08.05',
      '3 Mar 08.05',
    ]);
    expect([waktuBaris('besok', HARI_INI), waktuBaris(null, HARI_INI)]).toEqual([null, null]);
  });

  test('the popup on the map tells the rest, with long notes cut short', () => {
    const baris = satu({
      latitude: -8.5,
      longitude: 115,
      ringkasan: 'x'.repeat(130),
      prioritas: 'DARURAT',
      objek: 'GT01',
    });
    const marker = markerBarisFokus({ ...baris, titik: baris.titik! });
    expect(marker.info?.map(({ label, value }) => [label, value])).toEqual([
      ['Modul', 'Pemeliharaan Gardu'],
      ['Lokasi', 'Gardu GT01'],
      ['Prioritas', 'Darurat'],
      ['Catatan', `${'x'.repeat(117)}…`],
      ['Dibuat', '10 Mar, 08.05'],
    ]);
  });
});

describe('open findings', () => {
  test('only those that the role mends, and that nobody has, are offered', () => {
    const daftar = [
      temuan('a'),
      temuan('bb', { klasifikasi: 'non_vegetasi' }),
      temuan('gardu', { kodeGardu: 'GT01' }),
      temuan('objek', { objek: 'GARDU' }),
      temuan('milik', { delegatedToRole: 'YANTEK' }),
      temuan('tutup', { status: 'CLOSED' }),
      temuan('kotak'),
    ];
    const kotak = [tugas('9', { temuanId: 'kotak' })];
    const ids = (role: Role, pemantau = false) => open(daftar, { kotak, role, pemantau }).map(({ id }) => id);
    expect([ids('YANTEK'), ids('HAR_ROW'), ids('HAR_KONSTRUKSI'), ids('TL_ULP', true)]).toEqual([
      ['a', 'bb'],
      ['a'],
      ['bb'],
      ['a', 'bb'],
    ]);
  });

  test('the nearest come first, then the oldest of those without a point, and no more than asked for', () => {
    const daftar = [
      temuan('aaa'),
      temuan('bb'),
      temuan('c', { latitude: 1, longitude: 1 }),
      temuan('dddd', { latitude: '0.5', longitude: 1 }),
    ];
    const posisi = { lat: 0.4, lng: 1 };
    expect(open(daftar, { posisi, maks: 3 }).map(({ id }) => id)).toEqual(['dddd', 'c', 'bb']);
  });

  test('each becomes a task that names where it is and how urgent', () => {
    const jadi = (isi: object) => tugasDariTemuanOpen(normalisasiTemuanOpen([temuan('a', isi)])[0]!);
    expect(['12', 'Segmen 12'].map((segmen) => jadi({ segmen }).objek)).toEqual(['Segmen 12', 'Segmen 12']);
    expect([jadi({ penyulang: 'F1', zona: 'Z2' }).objek, jadi({}).objek]).toEqual(['F1 · Z2', 'Lokasi tidak tercatat']);
    const items = ['P3', 'p 1 lain', 'Prioritas 0'].map((prioritas) => ({ prioritas }));
    expect(jadi({ items, deskripsi: 'x'.repeat(200) })).toMatchObject({
      prioritasTemuan: 'P1',
      ringkasan: 'x'.repeat(160),
    });
    expect([kodePrioritas('p 2 (tinggi)'), kodePrioritas('Prioritas 1')]).toEqual(['P2', null]);
  });
});
