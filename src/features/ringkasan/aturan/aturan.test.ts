import type { ItemTugas } from '@/features/work-order/tugas/item';
import { STATUS_TAMPIL_DITUGASKAN_KE_SAYA } from '@/features/work-order/tugas/status';

import { bacaRingkasanModul, bacaRingkasanTemuan, type TemuanRingkas } from '../rekaman';
import { lebarKolomAngka, pct, titel } from './angka';
import { cakupanPerPenyulang, km, segmenBelum, susunSegmen } from './cakupan';
import { ringkasGangguan, type GangguanRingkas } from './gangguan';
import { kalimatTugas, susunTugas } from './kerja';
import { jumlahPemeliharaan, MODUL_PEMELIHARAAN } from './modul';
import { susunPerhatian, type DataRingkasan } from './perhatian';
import { nasibTemuan, temuanTerbuka, umurHari } from './temuan';
import { kerjakanDulu, tenggatDekat } from './tugas';

const SEKARANG = Date.parse('2026-03-10T04:00:00Z');

interface Isi extends Partial<Omit<DataRingkasan, 'temuan'>> {
  temuan?: object;
}
const data = ({ temuan, ...lain }: Isi = {}): DataRingkasan => ({
  temuan: bacaRingkasanTemuan({ status: {}, ...temuan }),
  daftarUlp: null,
  tugas: null,
  menunggu: null,
  gangguan: null,
  modul: [],
  ...lain,
});
const penyulang = (belum: number, ditugaskan = 0, selesai = 0) => ({
  perPenyulang: [{ ulpKey: 'K', penyulang: 'MELATI', terbuka: belum + ditugaskan, belum, ditugaskan, selesai }],
});
const ulp = (belum: number, ditugaskan = 0, selesai = 0) => ({
  perUlp: [{ ulpKey: 'K', ulp: 'KOTA', belum, ditugaskan, selesai }, { ulpKey: 'B' }],
});
const tugas = (statusTampil = {}, terlambat = 0) => ({ total: 9, terlambat, statusTampil });
const menunggu = (statusSejak: string | null, nama = 'KOTA') => ({
  statusSejak,
  diperbarui: null,
  ulp: nama,
  penyulang: nama,
});
const modul = (...isi: object[]) =>
  isi.map((satu, ke) => ({ ...MODUL_PEMELIHARAAN[ke]!, data: bacaRingkasanModul(satu) }));

test.each<[string, Isi, (string | RegExp)[]]>([
  ['9 open findings of a feeder', { temuan: penyulang(9) }, []],
  ['10 of which none was given out', { temuan: penyulang(10) }, ['Melati belum menindaklanjuti satu pun temuan']],
  ['20 of 25 not given out', { temuan: ulp(20, 5) }, ['ULP Kota: 80% temuan belum ditugaskan']],
  ['1 of 26 worked on', { temuan: ulp(5, 25, 1) }, [/25 temuan ditugaskan tetapi belum dikerjakan/]],
  ['2 of 27 worked on', { temuan: ulp(5, 25, 2) }, []],
  ['old findings', { temuan: { umur: { gt90: 2 } } }, ['2 temuan berumur lebih dari 90 hari']],
  ['late work orders', { tugas: tugas({}, 3) }, ['3 Work Order lewat tenggat']],
  [
    'a server that counts none waiting, whatever the rows',
    { tugas: tugas({ MENUNGGU_PERSETUJUAN: 0 }), menunggu: [menunggu(null)] },
    [],
  ],
  [
    'waiting rows without a count',
    { tugas: tugas(), menunggu: [menunggu('2026-03-07T03:00:00Z'), menunggu('x')] },
    ['2 laporan tindak lanjut menunggu persetujuan sejak 3 hari lalu'],
  ],
  [
    'a unit without reports where others have some',
    { temuan: ulp(0), modul: modul({ total: 10, byUlp: [{ key: 'k', count: 4 }] }, { total: 9 }) },
    ['ULP  belum melapor 1 modul pemeliharaan'],
  ],
])('what needs attention: %s', (_nama, isi, judul) => {
  const item = susunPerhatian(data(isi), SEKARANG);
  expect(item.map((satu) => satu.judul)).toEqual(
    judul.map((teks) => (typeof teks === 'string' ? teks : (expect.stringMatching(teks) as string))),
  );
});

test('the gravest things come first, and at most eight of them', () => {
  const perPenyulang = Array.from({ length: 9 }, (_, ke) => ({
    ...penyulang(10 + ke).perPenyulang[0],
    penyulang: `P${ke}`,
  }));
  const item = susunPerhatian(
    data({ temuan: { perPenyulang }, modul: modul({ byStatus: { PENDING: 900 } }) }),
    SEKARANG,
  );
  expect(item.map(({ bobot }) => bobot)).toEqual([318, 317, 316, 315, 314, 313, 312, 311]);
});

test('figures are written for the reader', () => {
  expect([pct(2, 3), pct(1, 3, 1), pct(3, 3, 1), pct(5, 0)]).toEqual(['67%', '33,3%', '100,0%', '—']);
  expect([titel('ULP SELATAN'), titel('KOTA-2'), titel(null)]).toEqual(['Ulp Selatan', 'Kota-2', '']);
  expect([lebarKolomAngka('Umur', []), lebarKolomAngka('Buka', ['1.234', '7'])]).toEqual([26, 34]);
  expect([800, 9940, 9990, 12_345, 1_234_567].map(km)).toEqual(['0,8 km', '9,9 km', '10 km', '12 km', '1.235 km']);
});

test('modules without figures count as unknown, and not as 0', () => {
  const kosong = MODUL_PEMELIHARAAN.map((satu) => ({ ...satu, data: null }));
  expect(jumlahPemeliharaan(kosong)).toBeNull();
  expect(jumlahPemeliharaan([])).toMatchObject({ total: 0 });
  expect(jumlahPemeliharaan([...modul({ total: 3, byStatus: { REVISION: 2 } }), kosong[1]!])).toMatchObject({
    total: 3,
    menunggu: 2,
  });
});

test('outages count for their unit and feeder, however these are written', () => {
  const kejadian = (id: string, lain: Partial<GangguanRingkas> = {}): GangguanRingkas => ({
    id,
    status: 'AKTIF',
    ulp: 'ULP Selatan ',
    penyulang: 'Melati',
    waktuKejadian: id,
    kategoriNama: 'Pohon',
    ...lain,
  });
  const rows = [
    kejadian('1'),
    kejadian('3', { ulp: 'selatan', penyulang: ' MELATI' }),
    kejadian('2', { ulp: 'ULPSELATAN' }),
    kejadian('4', { status: 'DIBATALKAN' }),
  ];
  const ringkas = ringkasGangguan(rows, 'SELATAN');
  expect(ringkas.kejadian.map(({ id }) => id)).toEqual(['3', '1']);
  expect(ringkas).toMatchObject({ penyulangTerdampak: 1, berulang: [{ label: 'MELATI', n: 2 }] });
});

test('late tasks are done first, then returned ones, then those with a deadline', () => {
  const satu = (id: string, isi: Partial<ItemTugas>) => ({ id, statusTampil: 'DITUGASKAN', dibuatPada: '', ...isi });
  const rows = [
    satu('tanpa', {}),
    satu('besok', { tenggat: '2026-03-11' }),
    satu('kembali', { statusTampil: 'DIKEMBALIKAN' }),
    satu('lapor', { statusTampil: 'MENUNGGU_PERSETUJUAN', terlambat: true }),
    satu('lapor lagi', { statusTampil: 'REVISI', terlambat: true }),
    satu('lewat-2', { terlambat: true, tenggat: '2026-03-03' }),
    satu('lewat-1', { terlambat: true, tenggat: '2026-03-01' }),
  ] as ItemTugas[];
  expect(kerjakanDulu(rows).map(({ id }) => id)).toEqual(['lewat-1', 'lewat-2', 'kembali', 'besok', 'tanpa']);
  expect([tenggatDekat(rows, '2026-03-04'), tenggatDekat(rows, '2026-03-03')]).toEqual([1, 0]);
});

test.each([
  ['apart', { DIKERJAKAN: 1, DIKEMBALIKAN: 1, MENUNGGU_PERSETUJUAN: 1, REVISI: 1 }],
  ['as work in progress and as waiting', { DIKERJAKAN: 2, MENUNGGU_PERSETUJUAN: 2 }],
])('returned and corrected reports count once each when the server counts them %s', (_, statusTampil) => {
  const rows = STATUS_TAMPIL_DITUGASKAN_KE_SAYA.map((status) => ({ statusTampil: status }));
  const isi = susunTugas(rows as ItemTugas[], tugas({ DITUGASKAN: 1, SELESAI: 3, ...statusTampil }));
  expect(kalimatTugas(isi, '2026-03-10').filter(Boolean)).toEqual([
    'Anda memegang 5 tugas aktif: 1 baru ditugaskan, 1 sedang dikerjakan, 2 menunggu persetujuan.',
    'Tidak ada tugas yang lewat tenggat.',
    '1 laporan dikembalikan TL dan perlu diperbaiki.',
    'Sudah 3 tugas selesai dan disetujui.',
  ]);
});

test('a finding of today is 0 days old, also before 8 in the morning', () => {
  const pagi = Date.parse('2026-03-10T07:00:00+08:00');
  expect(['2026-03-10', '2026-03-08', '', null, 'kemarin'].map((hari) => umurHari(pagi, hari))).toEqual([
    0,
    1,
    null,
    null,
    null,
  ]);
});

test('findings that were given out are neither open nor closed', () => {
  const rows = ['OPEN', 'DELEGASI', 'REJECT', 'CLOSED'].map((status, ke) => ({
    id: status,
    status,
    tanggalTemuan: ke === 1 ? null : `2026-03-0${ke + 2}`,
    createdAt: '2026-03-01',
  })) as TemuanRingkas[];
  expect(nasibTemuan(rows)).toEqual({ total: 4, belum: 1, ditugaskan: 2, selesai: 1 });
  expect(temuanTerbuka(rows).map(({ id }) => id)).toEqual(['DELEGASI', 'OPEN', 'REJECT']);
});

describe('coverage', () => {
  const saluran = (id: string, lain = {}) => ({
    id,
    penyulang: 'A',
    zona: null,
    segmen: id,
    ulp: 'KOTA',
    panjangMeter: 500,
    ...lain,
  });
  const cakupan = (saluranId: string, jumlahPeriode: number, tanggalInspeksi = '2025-05-05') => ({
    saluranId,
    jumlahPeriode,
    adaTemuanPeriode: 0,
    terakhir: { tanggalInspeksi },
  });

  test.each([
    ['ULP Kota', ['a']],
    [' kota ', ['a']],
    ['ALL', ['a', 'b']],
    [null, ['a', 'b']],
  ])('the ULP %j has the segments %j', (unit, id) => {
    const segmen = susunSegmen([saluran('a'), saluran('b', { ulp: 'BARAT' })], [], unit);
    expect(segmen.map(({ l }) => l.id)).toEqual(id);
  });

  test('segments that were never patrolled come first, and the least covered feeder', () => {
    const segmen = susunSegmen(
      [
        saluran('lama'),
        saluran('pendek'),
        saluran('panjang', { panjangMeter: 2000 }),
        saluran('sudah', { penyulang: 'B' }),
      ],
      // The server may write an id in another letter case.
      [cakupan('lama', 0), cakupan('SUDAH', 1)],
      null,
    );
    expect(segmenBelum(segmen).map(({ l }) => l.id)).toEqual(['panjang', 'pendek', 'lama']);
    expect(cakupanPerPenyulang(segmen)).toMatchObject([
      { penyulang: 'A', segmen: 3, tercakup: 0 },
      { penyulang: 'B', segmen: 1, tercakup: 1 },
    ]);
  });
});
