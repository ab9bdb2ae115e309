import { mulaiSesi, selesaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { noticeCenter, notificationFaults } from '@/platform/notifications/index.node';
import { getDb } from '@/shared/db/sqlite';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { writeCache } from '@/shared/offline/write-cache';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { describeInZones } from '@/testing/zones';

import { susunJadwalPengingat, tandaJadwal, type BahanJadwal, type JadwalPengingat } from './jadwal';
import { isDariPengingat, ruteDariPengingat } from './rute';
import { belumDilaporkan, tujuanPengingat } from './sudah-dilaporkan';
import { batalkanPengingatFokus, terapkanPengingatFokus } from './terapkan';

const wita = (waktu: string) => Date.parse(`${waktu}+08:00`);
const isiJadwal = (jadwal: readonly JadwalPengingat[]) =>
  jadwal.map(({ id, waktu, judul, isi }) => [
    id.replace('fokus:', ''),
    new Date(waktu + 8 * 3_600_000).toISOString().slice(5, 13),
    judul,
    isi,
  ]);

const tugas = (kunci: string, tenggat: string | null) => ({ kunci, judul: `Kerja ${kunci}`, tenggat, rute: null });
const bahan = (waktu: string, isi: Partial<BahanJadwal>): BahanJadwal => ({
  sekarang: wita(waktu),
  jenis: 'eksekutor',
  ...isi,
});

describeInZones(() => {
  test('an executor is reminded each morning of the most urgent task, and at noon of what is due', () => {
    const jadwal = (waktu: string) =>
      isiJadwal(susunJadwalPengingat(bahan(waktu, { tugas: [tugas('b', '2025-03-10'), tugas('a', null)] })));
    const nanti = [
      ['pagi:2025-03-11', '03-11T07', 'Hari ini 2 tugas, 1 terlambat', 'Mulai dari Kerja b (lewat 1 hari).'],
      ['pagi:2025-03-12', '03-12T07', 'Hari ini 2 tugas, 1 terlambat', 'Mulai dari Kerja b (lewat 2 hari).'],
    ];
    const siang = ['tenggat:b', '03-10T13', 'Tenggat hari ini belum dikerjakan', 'Kerja b. Ketuk untuk mulai.'];
    expect(jadwal('2025-03-10T06:59')).toEqual([
      ['pagi:2025-03-10', '03-10T07', 'Hari ini 2 tugas', 'Mulai dari Kerja b.'],
      siang,
      ...nanti,
    ]);
    expect(jadwal('2025-03-10T07:00')).toEqual([siang, ...nanti]);
    expect(jadwal('2025-03-10T13:00')).toEqual(nanti);
  });

  test('an inspector is reminded of what is overdue, and of a patrol that is still open', () => {
    const kosong = { segmenLewat: 0, gardu: 0, temuan: 0 };
    const jadwal = (inspeksi: BahanJadwal['inspeksi']) =>
      isiJadwal(susunJadwalPengingat(bahan('2025-03-10T15:00', { jenis: 'inspeksi', inspeksi })));
    expect(jadwal(kosong)).toEqual([]);
    expect(jadwal({ ...kosong, sesi: { judul: 'Anggrek', hasil: 4 } })).toEqual([
      [
        'sesi:2025-03-10',
        '03-10T16',
        'Sesi patroli belum ditutup',
        'Patroli Anggrek masih berjalan (4 hasil). Ketuk untuk menyelesaikan.',
      ],
    ]);
    expect(jadwal({ ...kosong, segmenLewat: 2, ukur: 3 })[0]?.[3]).toBe(
      '2 segmen lewat jatuh tempo, 0 gardu, 3 gardu perlu diukur, 0 temuan perlu tindakan.',
    );
  });
});

test('no more than the 30 earliest are kept', () => {
  const banyak = Array.from({ length: 40 }, (_, ke) => tugas(String(ke).padStart(2, '0'), '2025-04-01'));
  const jadwal = susunJadwalPengingat(bahan('2025-03-10T15:00', { tugas: banyak }));
  expect(jadwal).toHaveLength(30);
  expect(jadwal.at(-1)?.id).toBe('fokus:tenggat:27');
  expect(tandaJadwal(jadwal)).not.toBe(tandaJadwal(jadwal.slice(1)));
});

describe('on the phone', () => {
  const jadwal = (...ids: string[]): JadwalPengingat[] =>
    ids.map((id) => ({ id: `fokus:${id}`, waktu: 1, judul: id, isi: '', data: { fokus: 1, rute: '/' } }));
  const terjadwal = () => [...noticeCenter.scheduled.keys()];
  const lain = { id: 'lain', at: 1, title: '', body: '', data: {} };

  beforeEach(() => {
    notificationFaults.clear();
    noticeCenter.allowed = true;
    noticeCenter.scheduled = new Map([['lain', lain]]);
  });

  test('a new schedule replaces the old one, and a cancelling is never overtaken by an earlier schedule', async () => {
    await Promise.all([terapkanPengingatFokus(jadwal('a', 'b')), terapkanPengingatFokus(jadwal('b', 'c'))]);
    expect(terjadwal()).toEqual(['lain', 'fokus:b', 'fokus:c']);

    await Promise.all([terapkanPengingatFokus(jadwal('d')), batalkanPengingatFokus()]);
    expect(terjadwal()).toEqual(['lain']);
  });

  test('one that can’t be scheduled doesn’t stop the others; without permission the old ones go', async () => {
    notificationFaults.add(/^schedule fokus:a$/);
    await terapkanPengingatFokus(jadwal('a', 'b'));
    expect(terjadwal()).toEqual(['lain', 'fokus:b']);

    noticeCenter.allowed = false;
    await terapkanPengingatFokus(jadwal('c'));
    expect(terjadwal()).toEqual(['lain']);
  });
});

test.each([
  ['/pemeliharaan-gardu/create?workOrderId=wo1&fokus=1', true],
  ['/inspeksi-rutin/sesi?tier=1', true],
  ['/temuan/abc/edit', false],
  ['/profile', false],
  ['/', false],
  [`/temuan/1?${'a'.repeat(401)}`, false],
  [7, false],
])('a reminder that names %s opens it: %s', (rute, dibuka) => {
  const data = { fokus: 1, rute };
  expect(isDariPengingat(data)).toBe(true);
  expect(ruteDariPengingat(data)).toBe(dibuka ? rute : null);
});

test('nobody is reminded of reported work, and a tap on an older reminder shows the task instead of its form', async () => {
  await emptyPhone();
  signIn('u1');
  const lapor = (resourceType: string, payload: object) =>
    enqueueMutation({ type: `${resourceType}.create`, resourceType, resourceId: `lap-${resourceType}`, payload });
  await lapor('pemeliharaan_gardu', { header: { workOrderId: 'wo1' } });
  await lapor('eksekusi_row', { temuanId: 't1' });

  const kotak = [
    { sumber: 'WO', id: 'wo2', jenis: 'pemeliharaan_gardu', statusTampil: 'DITUGASKAN' },
    { sumber: 'WO', id: 'wo3', jenis: 'eksekusi_row', temuanId: 't3', statusTampil: 'MENUNGGU_PERSETUJUAN' },
  ];
  const salinan = kotak.map((data) => ({ kind: 'kotak_tugas#list', resourceId: `WO:${data.id}`, data }));
  await writeCache(getDb(), 'u1', salinan, Date.now());

  const tujuan = [
    ['/pemeliharaan-gardu/create?asetGarduId=g1&workOrderId=wo1&fokus=1', '/work-order/wo1'],
    ['/eksekusi-row/create?fromTemuan=t1', '/temuan/t1'],
    ['/pemeliharaan-gardu/create?asetGarduId=g1&workOrderId=wo2', null],
    // The server has its report, and the outbox has forgotten it.
    ['/eksekusi-row/create?fromTemuan=t3', '/work-order/wo3'],
    // It was cancelled since.
    ['/pemeliharaan-gardu/create?asetGarduId=g1&workOrderId=wo4', '/work-order/wo4'],
  ] as const;
  const user = { id: 'u1', role: 'HAR_KONSTRUKSI' };
  for (const [rute, tugas] of tujuan) expect(await tujuanPengingat(rute, user)).toBe(tugas ?? rute);

  const jadwal = tujuan.map(([rute], ke) => ({
    id: `fokus:${ke}`,
    waktu: 1,
    judul: '',
    isi: '',
    data: { fokus: 1, rute } as const,
  }));
  expect((await belumDilaporkan(jadwal, 'u1')).map(({ id }) => id)).toEqual(['fokus:2', 'fokus:3', 'fokus:4']);
});

test('a patrol that was ended under another screen is no longer called running', async () => {
  await emptyPhone();
  signIn('u1');
  const patroli = { up3: 'Lawaro', ulp: 'Kota', penyulangTujuan: null, zonaTujuan: null, segmenTujuan: null };
  const { id } = await mulaiSesi({ userId: 'u1', ...patroli, tier: 1, alat: [] });
  const inspeksi = { segmenLewat: 0, gardu: 1, temuan: 0, sesi: { judul: 'Anggrek', hasil: 2 } };
  const jadwal = susunJadwalPengingat({ sekarang: wita('2026-01-05T09:00'), jenis: 'inspeksi', inspeksi });
  const sisa = async () => (await belumDilaporkan(jadwal, 'u1')).map(({ id: satu }) => satu.split(':')[1]);
  expect(await sisa()).toEqual(['sesi', 'pagi', 'pagi']);
  await selesaiSesi(id);
  expect(await sisa()).toEqual(['pagi', 'pagi']);
});
