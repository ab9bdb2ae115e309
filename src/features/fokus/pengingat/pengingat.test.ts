/*
 * Follows reminders from the arranging of a schedule, through placing it on the phone, to where a
 * tap leads and which tasks still deserve one. The first tests are pure and pass a fixed moment
 * in. The later ones share a fake notice centre, or a local database with its queue of unsent
 * reports, and reset these before each case. Reports, drafts and cached copies are written first,
 * and then tujuanPengingat and belumDilaporkan are asked what they make of them.
 */
import { mulaiSesi, selesaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { noticeCenter, notificationFaults, notifications } from '@/platform/notifications/index.node';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { mutasiAjukan } from '@/shared/laporan/aksi';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { markStatus } from '@/shared/mutation-queue/queue/hasil';
import { writeCache } from '@/shared/offline/write-cache';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';
import { describeInZones } from '@/testing/zones';

import { susunJadwalPengingat, tandaJadwal, type BahanJadwal, type JadwalPengingat } from './jadwal';
import { isDariPengingat, ruteDariPengingat, tugasDariPengingat } from './rute';
import { belumDilaporkan } from './sudah-dilaporkan';
import { batalkanPengingatFokus, terapkanPengingatFokus } from './terapkan';
import { tujuanPengingat } from './tujuan';

/**
 * The explicit offset makes the moment independent of the zone in which the test runs.
 */
const wita = (waktu: string) => Date.parse(`${waktu}+08:00`);
/**
 * Adding eight hours before printing as UTC shows the WITA clock. Characters 5 to 12 keep month,
 * day and hour, such as 03-10T07.
 */
const isiJadwal = (jadwal: readonly JadwalPengingat[]) =>
  jadwal.map(({ id, waktu, judul, isi }) => [
    id.replace('fokus:', ''),
    new Date(waktu + 8 * 3_600_000).toISOString().slice(5, 13),
    judul,
    isi,
  ]);

const tugas = (kunci: string, tenggat: string | null) => ({ kunci, judul: `Kerja ${kunci}`, tenggat, rute: null });
/**
 * Whatever is in `isi` wins over the executor default, which is how the inspector tests switch the
 * kind.
 */
const bahan = (waktu: string, isi: Partial<BahanJadwal>): BahanJadwal => ({
  sekarang: wita(waktu),
  jenis: 'eksekutor',
  ...isi,
});

// The expected hours are the same in each zone, because waktuWita never asks for the phone's own.
describeInZones(() => {
  test('an executor is reminded each morning of the most urgent task, and at noon of what is due', () => {
    // Task a has no due day: it is counted among the 2 tasks, but never leads a text or gets a
    // reminder at 13:00.
    const jadwal = (waktu: string) =>
      isiJadwal(susunJadwalPengingat(bahan(waktu, { tugas: [tugas('b', '2025-03-10'), tugas('a', null)] })));
    // Both mornings come after the due day of b, so it is late by 1 and then 2 days, although the
    // schedule is made on the 10th.
    const nanti = [
      ['pagi:2025-03-11', '03-11T07', 'Hari ini 2 tugas, 1 terlambat', 'Mulai dari Kerja b (lewat 1 hari).'],
      ['pagi:2025-03-12', '03-12T07', 'Hari ini 2 tugas, 1 terlambat', 'Mulai dari Kerja b (lewat 2 hari).'],
    ];
    const siang = ['tenggat:b', '03-10T13', 'Tenggat hari ini belum dikerjakan', 'Kerja b. Ketuk untuk mulai.'];
    // One minute before seven, today's summary is still to come, and b is due but not yet late.
    expect(jadwal('2025-03-10T06:59')).toEqual([
      ['pagi:2025-03-10', '03-10T07', 'Hari ini 2 tugas', 'Mulai dari Kerja b.'],
      siang,
      ...nanti,
    ]);
    // At seven sharp the summary is gone, since only moments strictly after now are kept. The same
    // holds for 13:00 below.
    expect(jadwal('2025-03-10T07:00')).toEqual([siang, ...nanti]);
    expect(jadwal('2025-03-10T13:00')).toEqual(nanti);
  });

  test('an inspector is reminded of what is overdue, and of a patrol that is still open', () => {
    const kosong = { segmenLewat: 0, gardu: 0, temuan: 0 };
    const jadwal = (inspeksi: BahanJadwal['inspeksi']) =>
      isiJadwal(susunJadwalPengingat(bahan('2025-03-10T15:00', { jenis: 'inspeksi', inspeksi })));
    // Neither work nor a patrol, so not even a morning summary with zeros.
    expect(jadwal(kosong)).toEqual([]);
    // It is 15:00, so the reminder at 16:00 is still ahead. It stands alone, as the patrol adds no
    // mornings.
    expect(jadwal({ ...kosong, sesi: { judul: 'Anggrek', hasil: 4 } })).toEqual([
      [
        'sesi:2025-03-10',
        '03-10T16',
        'Sesi patroli belum ditutup',
        'Patroli Anggrek masih berjalan (4 hasil). Ketuk untuk menyelesaikan.',
      ],
    ]);
    // The first entry is the next morning, as today's has passed. Zero substations are still
    // named, while the part about measuring appears only above 0.
    expect(jadwal({ ...kosong, segmenLewat: 2, ukur: 3 })[0]?.[3]).toBe(
      '2 segmen lewat jatuh tempo, 0 gardu, 3 gardu perlu diukur, 0 temuan perlu tindakan.',
    );
  });
});

test('no more than the 30 earliest are kept', () => {
  // Padding makes the text order of the keys equal to their number order. All are due at the same
  // moment, so the id alone decides who is kept.
  const banyak = Array.from({ length: 40 }, (_, ke) => tugas(String(ke).padStart(2, '0'), '2025-04-01'));
  // Two mornings remain after 15:00, on 11 and 12 March. That leaves 28 places for due days, 00 to
  // 27.
  const jadwal = susunJadwalPengingat(bahan('2025-03-10T15:00', { tugas: banyak }));
  expect(jadwal).toHaveLength(30);
  expect(jadwal.at(-1)?.id).toBe('fokus:tenggat:27');
  expect(tandaJadwal(jadwal)).not.toBe(tandaJadwal(jadwal.slice(1)));
});

describe('on the phone', () => {
  // The moment 1 is long past, but these schedules go straight to the phone and skip the filter of
  // susunJadwalPengingat.
  const jadwal = (...ids: string[]): JadwalPengingat[] =>
    ids.map((id) => ({ id: `fokus:${id}`, waktu: 1, judul: id, isi: '', data: { fokus: 1, rute: '/' } }));
  // A Map keeps the order of insertion, so the comparisons below check the order as well.
  const terjadwal = () => [...noticeCenter.scheduled.keys()];
  // Its id lacks the prefix of the reminders, so it must survive each replacing and cancelling.
  const lain = { id: 'lain', at: 1, title: '', body: '', data: {} };

  beforeEach(() => {
    // The faults and the notice centre are shared by these tests, and some of them change both.
    notificationFaults.clear();
    noticeCenter.allowed = true;
    noticeCenter.scheduled = new Map([['lain', lain]]);
  });

  test('a new schedule replaces the old one, and a cancelling is never overtaken by an earlier schedule', async () => {
    // The second call starts while the first is unfinished. The result must be that of the last
    // call, without a leftover a.
    await Promise.all([terapkanPengingatFokus(jadwal('a', 'b')), terapkanPengingatFokus(jadwal('b', 'c'))]);
    expect(terjadwal()).toEqual(['lain', 'fokus:b', 'fokus:c']);

    await Promise.all([terapkanPengingatFokus(jadwal('d')), batalkanPengingatFokus()]);
    expect(terjadwal()).toEqual(['lain']);
  });

  test('a slow phone has all new ones at once, and still has the old ones that stay when the app is closed meanwhile', async () => {
    await terapkanPengingatFokus(jadwal('a', 'b'));
    // A promise runs its executor at once, so the real resolver is in place before anything calls
    // this.
    let setelahLama = () => {};
    const lama = new Promise<void>((selesai) => (setelahLama = selesai));
    // Scheduling now hangs until released and adds nothing to the notice centre, as on a phone
    // that is slow to answer.
    const pasang = jest.spyOn(notifications, 'schedule').mockReturnValue(lama);

    const diterapkan = terapkanPengingatFokus(jadwal('b', 'c', 'd'));
    // The removal of a shows that the work has begun. From here b must still be there, since its
    // new version hasn't been confirmed.
    await until(() => !terjadwal().includes('fokus:a'));
    expect(terjadwal()).toEqual(['lain', 'fokus:b']);
    // All three were handed over before any was answered. Waiting for each in turn would show only
    // the first here.
    expect(pasang.mock.calls.map(([{ id }]) => id)).toEqual(['fokus:b', 'fokus:c', 'fokus:d']);
    setelahLama();
    await diterapkan;
    pasang.mockRestore();
  });

  test('one that can’t be scheduled doesn’t stop the others; without permission the old ones go', async () => {
    // The pattern is anchored, so only the scheduling of a fails.
    notificationFaults.add(/^schedule fokus:a$/);
    await terapkanPengingatFokus(jadwal('a', 'b'));
    expect(terjadwal()).toEqual(['lain', 'fokus:b']);

    // Without permission c isn't scheduled, and b from the former schedule is cleared as well.
    noticeCenter.allowed = false;
    await terapkanPengingatFokus(jadwal('c'));
    expect(terjadwal()).toEqual(['lain']);
  });
});

// Refused are a second path segment after the module, an unknown module, the bare root, a query
// over 400 characters and a value that isn't text.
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
  // The mark alone tells whose notice it is, so a bad route doesn't make it a foreign one.
  expect(isDariPengingat(data)).toBe(true);
  expect(ruteDariPengingat(data)).toBe(dibuka ? rute : null);
});

describe('a task that is due today', () => {
  const user = { id: 'u1', role: 'HAR_KONSTRUKSI' } as const;
  const mulai = '/pemeliharaan-gardu/create?asetGarduId=g1&workOrderId=wo1';
  const reminder = {
    id: 'fokus:tenggat:WO:wo1',
    waktu: 1,
    judul: '',
    isi: '',
    data: { fokus: 1, rute: mulai },
  } as const;
  // Another id gives a box that holds some task, but not the one of the reminder.
  const task = (statusTampil: string, id = 'wo1') => ({
    sumber: 'WO',
    id,
    jenis: 'pemeliharaan_gardu',
    asetGarduId: 'g1',
    tenggat: '2026-01-05',
    statusTampil,
  });
  const box = (...tasks: ReturnType<typeof task>[]) => {
    const copies = tasks.map((data) => ({ kind: 'kotak_tugas#list', resourceId: `WO:${data.id}`, data }));
    return writeCache(getDb(), 'u1', copies, Date.now());
  };
  const report = () =>
    enqueueMutation({
      type: 'pemeliharaan_gardu.create',
      resourceType: 'pemeliharaan_gardu',
      resourceId: 'r1',
      payload: { header: { workOrderId: 'wo1' } },
    });
  // The report stays in the queue as permanently failed, so it no longer counts as waiting.
  const refuse = async () => markStatus(await report(), 'failed_permanent');
  const draft = () => formDraft.save('pemeliharaan-gardu', 'u1', { id: 'd1', title: '', data: { workOrderId: 'wo1' } });

  // The cached report is a rejected one, and its resubmission is still in the queue. The task box
  // keeps saying that the task was sent back.
  const correct = async () => {
    const data = { id: 'r1', workOrderId: 'wo1', status: 'REJECT' };
    await writeCache(getDb(), 'u1', [{ kind: 'pemeliharaan_gardu', resourceId: 'r1', data }], Date.now());
    await enqueueMutation(mutasiAjukan('pemeliharaan_gardu', 'r1', 'REJECT'));
  };

  // Each row gives a name, what happened before, where a tap leads, and whether the task is still
  // worth a reminder.
  test.each<[string, () => Promise<unknown>, string, boolean]>([
    ['untouched', () => box(task('DITUGASKAN')), `${mulai}&fokus=1`, true],
    [
      'with a draft',
      () => Promise.all([box(task('DITUGASKAN')), draft()]),
      '/pemeliharaan-gardu/create?draftId=d1&fokus=1',
      true,
    ],
    ['reported, without a signal', () => Promise.all([box(task('DITUGASKAN')), report()]), '/work-order/wo1', false],
    ['reported, but refused', () => Promise.all([box(task('DITUGASKAN')), refuse()]), '/sync-status', true],
    ['reported by a colleague', () => box(task('MENUNGGU_PERSETUJUAN')), '/work-order/wo1', false],
    ['sent back', () => box(task('DIKEMBALIKAN')), '/work-order/wo1', true],
    ['sent back and corrected', () => Promise.all([box(task('DIKEMBALIKAN')), correct()]), '/work-order/wo1', false],
    // The box may also be longer than what the phone keeps of it.
    ['cancelled', () => box(task('DITUGASKAN', 'wo2')), '/work-order/wo1', true],
    ['on a phone that has no copy of the task box', () => Promise.resolve(), mulai, true],
    ['reported there', report, '/work-order/wo1', false],
  ])('%s', async (_, before, target, stays) => {
    // The rows reuse the same ids, so a report or draft left by one would change the answer of the
    // next.
    await emptyPhone();
    signIn(user);
    await before();
    expect(await tujuanPengingat(tugasDariPengingat(reminder.id)!, mulai, user)).toBe(target);
    // belumDilaporkan doesn't read `sekarang`, so 0 will do.
    const bahan: BahanJadwal = { sekarang: 0, jenis: 'eksekutor', tugas: [tugas('WO:wo1', '2026-01-05')] };
    expect((await belumDilaporkan(bahan, user)).tugas).toEqual(stays ? bahan.tugas : []);
  });
});

test('the next mornings no longer begin with work that was reported under another screen', async () => {
  await emptyPhone();
  const user = { id: 'u1', role: 'HAR_ROW' } as const;
  signIn(user);
  // Unreported, t1 would lead the morning as late. What remains is t2, which isn't due before the
  // 10th.
  const semua = [tugas('TEMUAN:t1', '2026-01-04'), tugas('TEMUAN:t2', '2026-01-10')];
  const bahan: BahanJadwal = { sekarang: wita('2026-01-05T09:00'), jenis: 'eksekutor', tugas: semua };
  await enqueueMutation({
    type: 'eksekusi_row.create',
    resourceType: 'eksekusi_row',
    resourceId: 'r1',
    payload: { header: { temuanId: 't1' } },
  });
  // The phone has no copy of the task box here, so the queued report alone, matched by its
  // temuanId, tells that t1 is done.
  expect(await tujuanPengingat(tugasDariPengingat('fokus:tenggat:TEMUAN:t1')!, '/', user)).toBe('/temuan/t1');
  // At nine the first summary left is that of the 6th. With t2 neither late nor due, it counts 1
  // task and names none.
  const [pagi] = susunJadwalPengingat(await belumDilaporkan(bahan, user));
  expect(pagi).toMatchObject({ judul: 'Hari ini 1 tugas', isi: 'Ketuk untuk melihat urutan tugas.' });
});

test('a patrol that was ended under another screen is no longer called running', async () => {
  await emptyPhone();
  signIn('u1');
  const patroli = { up3: 'Lawaro', ulp: 'Kota', penyulangTujuan: null, zonaTujuan: null, segmenTujuan: null };
  // Occupies the slot of tier 1, the one that belumDilaporkan looks at to learn whether the patrol
  // has ended.
  const { id } = await mulaiSesi({ userId: 'u1', ...patroli, tier: 1, alat: [] });
  // The one substation keeps the mornings in the schedule, so that only the patrol's reminder can
  // vanish.
  const inspeksi = { segmenLewat: 0, gardu: 1, temuan: 0, sesi: { judul: 'Anggrek', hasil: 2 } };
  const bahan: BahanJadwal = { sekarang: wita('2026-01-05T09:00'), jenis: 'inspeksi', inspeksi };
  // The same material is passed again each time, still naming the patrol. Only the state on the
  // phone changes between the calls.
  const sisa = async () =>
    susunJadwalPengingat(await belumDilaporkan(bahan, { id: 'u1', role: 'INSPEKSI' })).map(
      ({ id: satu }) => satu.split(':')[1],
    );
  // At nine the patrol's reminder at 16:00 today comes first, then the mornings of the 6th and
  // 7th.
  expect(await sisa()).toEqual(['sesi', 'pagi', 'pagi']);
  await selesaiSesi(id);
  expect(await sisa()).toEqual(['pagi', 'pagi']);
});
