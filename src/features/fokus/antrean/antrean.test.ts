import { normalisasiItemTugas, type ItemTugas } from '@/features/work-order/tugas/item';
import { drafDariSimpanan } from '@/features/work-order/tugas/kunci';
import type { Alamat } from '@/shared/ui/alamat';
import { antreLaporan } from '@/testing/antre-eksekutor';

import { cocokCari, cocokSaringEksekutor, urutBerikutnya, urutkanJarak, urutkanTenggat, urutkanWaktu } from './baris';
import { ringkasKartu, susunKartuEksekutor, teksRingkasKartu } from './kartu';
import { drafLepas, susunAntrean, type OpsiAntrean } from './susun';
import { formatJarak, jamWitaTitik, judulTugas, labelDraf, labelKeadaan, sapaan, tanggalPendek } from './teks';

const HARI_INI = '2025-03-10';

const tugas = (id: string, isi: object = {}): ItemTugas =>
  normalisasiItemTugas({
    sumber: 'WO',
    id,
    jenis: 'pemeliharaan_gardu',
    statusTampil: 'DITUGASKAN',
    asetGarduId: `g-${id}`,
    dibuatPada: '2025-03-01T00:00:00Z',
    ...isi,
  })!;

const rute = ({ id, statusTampil }: ItemTugas): Alamat | null =>
  statusTampil === 'DITUGASKAN' ? `/pemeliharaan-gardu/create?asetGarduId=g-${id}&workOrderId=${id}` : null;

const draf = (id: string, savedAt: number, data: object) =>
  drafDariSimpanan('pemeliharaan-gardu', { id, title: ' ', savedAt, data: { ...data } });

const susun = (daftar: readonly ItemTugas[], opsi: Partial<OpsiAntrean> = {}) =>
  susunAntrean(daftar, { hariIni: HARI_INI, role: 'HAR_KONSTRUKSI', posisi: null, ruteMulai: rute, ...opsi });

describe('the queue', () => {
  test('lists what can be started or is in progress, the most urgent first', () => {
    const daftar = [
      tugas('tanpa-tenggat'),
      tugas('hari-ini', { tenggat: HARI_INI }),
      tugas('terlambat', { tenggat: '2025-03-07' }),
      tugas('orang-lain', { statusTampil: 'DIKERJAKAN', peran: 'YANTEK' }),
      tugas('dikembalikan', { statusAsli: 'REJECT' }),
      tugas('ditandai', { terlambat: true }),
      tugas('menunggu-tl', { statusTampil: 'MENUNGGU_PERSETUJUAN' }),
    ];
    expect(susun(daftar).map((item) => [item.tugas.id, labelKeadaan(item)])).toEqual([
      ['dikembalikan', 'Dikembalikan TL — perbaiki'],
      ['terlambat', 'Terlambat 3 hari'],
      ['ditandai', 'Terlambat'],
      ['hari-ini', 'Tenggat hari ini'],
      ['tanpa-tenggat', 'Tanpa tenggat'],
    ]);
    expect(susun(daftar, { pemantau: true }).filter(({ pantau }) => pantau)).toHaveLength(2);
  });

  test('one draft joins one task, and a task with a report on its way takes none', () => {
    const lama = draf('lama', 1, { workOrder: { id: '1' } });
    const baru = draf('baru', 2, { workOrder: { id: '1' } });
    const [menunggu] = susun([tugas('1')], { draf: [lama], antre: [antreLaporan({ workOrderId: '1' })!] });
    expect(menunggu).toMatchObject({ kelas: 'antre', draf: null, rute: '/work-order/1', form: false });
    expect(labelKeadaan(menunggu!)).toBe('Tersimpan · menunggu sinyal');
    expect(labelKeadaan(menunggu!, 'password')).toBe('Tersimpan · menunggu password');

    const antrean = susun([tugas('1'), tugas('1')], { draf: [lama, baru] });
    expect(antrean.map((item) => item.draf?.id)).toEqual(['baru', 'lama']);
    expect(antrean[0]?.rute).toBe('/pemeliharaan-gardu/create?draftId=baru');
    expect(drafLepas([lama, baru, draf('lain', 3, {})], antrean).map(({ id }) => id)).toEqual(['lain']);
  });

  test('an order takes its own draft before a newer one of its substation, which may be other work', () => {
    const milikWo = draf('wo', 1, { workOrder: { id: '1' }, asetGarduId: 'g-1' });
    const perbaikan = draf('perbaikan', 2, { asetGarduId: 'g-1' });
    expect(susun([tugas('1')], { draf: [milikWo, perbaikan] })[0]?.draf?.id).toBe('wo');
    expect(susun([tugas('1')], { draf: [perbaikan] })[0]?.draf?.id).toBe('perbaikan');
  });

  test('a repair that waits for a signal is no report of the order on the same substation, which stays to be done', () => {
    const antre = [antreLaporan({ asetGarduId: 'g-1' })!];
    const milikWo = draf('wo', 1, { workOrder: { id: '1' } });
    expect(susun([tugas('1')], { antre, draf: [milikWo] })[0]).toMatchObject({ menunggu: false, draf: { id: 'wo' } });
  });

  test('a task has failed only when all its reports have', () => {
    const gagal = antreLaporan({ workOrderId: '1' }, 'failed_permanent')!;
    const jalan = antreLaporan({ workOrderId: '1' })!;
    expect(susun([tugas('1')], { antre: [gagal, jalan] })[0]).toMatchObject({ gagal: false, rute: '/work-order/1' });
    const [semua] = susun([tugas('1')], { antre: [gagal] });
    expect([semua?.rute, labelKeadaan(semua!)]).toEqual(['/sync-status', 'Gagal terkirim — buka antrean']);
  });

  test('open findings go by priority, then those with a point by distance; their age is counted in WITA days', () => {
    const temuan = (id: string, prioritasTemuan: string | null, latitude: number | null, dibuatPada = '') =>
      tugas(id, { sumber: 'TEMUAN', temuanOpen: true, prioritasTemuan, latitude, longitude: latitude, dibuatPada });
    const daftar = [
      temuan('tanpa', null, 0),
      temuan('jauh', 'P1', 2),
      temuan('dekat', 'P1', 1, '2025-03-09T15:30:00Z'),
      temuan('di-mana', 'P1', null),
      temuan('p3', 'P3', 0, '2025-03-09T16:30:00Z'),
    ];
    const antrean = susun(daftar, { posisi: { lat: 0, lng: 0 } });
    expect(antrean.map((item) => [item.tugas.id, labelKeadaan(item)])).toEqual([
      ['dekat', 'Temuan open · 1 hari'],
      ['jauh', 'Temuan open'],
      ['di-mana', 'Temuan open'],
      ['p3', 'Temuan open · hari ini'],
      ['tanpa', 'Temuan open'],
    ]);
  });

  test('drafts that continue no task get cards among the others, and the summary leaves out what there is none of', () => {
    const antrean = susun([tugas('1'), tugas('2', { statusAsli: 'REJECT' }), tugas('3')], {
      draf: [draf('a', 5, { workOrderId: '1' })],
      antre: [antreLaporan({ workOrderId: '3' })!],
    });
    const lepas = draf('b', 9, { latitude: '0', longitude: 1 });
    const kartu = susunKartuEksekutor(antrean, [lepas], { lat: 0, lng: 1 });
    expect(kartu.map(({ kunci }) => kunci)).toEqual(['WO:2', 'draf:pemeliharaan-gardu:b', 'WO:1', 'WO:3']);
    expect(kartu[1]).toMatchObject({ judul: 'Tanpa judul', sub: 'Pemeliharaan Gardu', jarakM: 0 });
    expect(teksRingkasKartu(ringkasKartu(kartu))).toBe('2 tugas · 2 draf · 1 menunggu sinyal');
    expect(teksRingkasKartu(ringkasKartu([]))).toBe('');
  });
});

test('rows are sorted with what waits for the server last, and those without a value before it', () => {
  const baris = [
    { kelas: 'antre', jarakM: 1, tenggat: '2025-01-01', tugas: tugas('antre') },
    { kelas: 'lainnya', jarakM: null, tenggat: null, tugas: null },
    { kelas: 'lainnya', jarakM: 9, tenggat: '2025-03-01', tugas: tugas('lama', { dibuatPada: '2025-01-01' }) },
    { kelas: 'temuanOpen', jarakM: 5, tenggat: null, tugas: tugas('baru', { temuanOpen: true }) },
  ] as const;
  const urutan = (hasil: readonly { tugas: ItemTugas | null }[]) => hasil.map((satu) => satu.tugas?.id ?? 'draf');
  expect(urutan(urutkanJarak(baris))).toEqual(['baru', 'lama', 'draf', 'antre']);
  expect(urutan(urutkanTenggat(baris))).toEqual(['lama', 'draf', 'baru', 'antre']);
  expect(urutan(urutkanWaktu(baris, 'terlama'))).toEqual(['lama', 'baru', 'draf', 'antre']);
  expect(urutan(baris.filter((satu) => cocokSaringEksekutor(satu, 'workOrder')))).toEqual(['antre', 'lama']);
  expect([urutBerikutnya('terlama', false), urutBerikutnya('terlama', true), urutBerikutnya('tenggat', false)]).toEqual(
    ['terdekat', 'tenggat', 'terdekat'],
  );
  expect([cocokCari(['Gardu  LWK', null, 'Kota'], 'kota lwk'), cocokCari(['a'], 'b'), cocokCari([], ' ')]).toEqual([
    true,
    false,
    true,
  ]);
});

test('times, days and distances are short', () => {
  expect([jamWitaTitik(0), tanggalPendek('2024-03-05'), labelDraf(null)]).toEqual(['08.00', '5 Mar', 'Draf tersimpan']);
  expect([999.4, 1000, 9999, 12_345, NaN].map(formatJarak)).toEqual(['999 m', '1,0 km', '10,0 km', '12 km', null]);
  const jam = (waktu: string) => sapaan(Date.parse(`2025-03-10T${waktu}+08:00`));
  expect(['02:00', '10:59', '11:00', '15:00', '18:00'].map(jam)).toEqual([
    'Selamat pagi',
    'Selamat pagi',
    'Selamat siang',
    'Selamat sore',
    'Selamat malam',
  ]);
  expect([judulTugas(tugas('1')), judulTugas(tugas('1', { objek: 'LWK.1' }))]).toEqual([
    'Pemeliharaan Gardu',
    'Pemeliharaan Gardu · LWK.1',
  ]);
});
