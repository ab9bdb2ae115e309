/*
 * Checks how `patroliKini` lays this phone's outbox and its own copy of a patrol over a server
 * answer, and how `segarkanSesi` brings a running session up to date with the outcome. One server
 * answer and one phone copy are shared as fixtures, with notes that read "server" or "hp", so an
 * expected value shows whose version won. The first table runs each kind of change through the
 * outbox states before and after the request. The later tests cover photos, answers that no longer
 * count as fresh, findings, cancellations and the refresh of a session.
 */
import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import type { MutationStatus } from '@/shared/mutation-queue/row';
import { testHasil, testSesi } from '@/testing/inspeksi-rutin';

import type { HasilInspeksi, StatusSesi } from '../rekaman';
import { bacaDetail } from '../rekaman-server';
import { ANTREAN_KOSONG, patroliKini, segarkanSesi, type IsiAntrean } from './patroli';

const SERVER = { id: 's1', status: 'DITUTUP_OTOMATIS', catatan: 'server', segmenTujuan: 'lama', jumlahHasil: 2 };
/**
 * The two sides overlap on purpose: h1 is on both, h2 only here and h3 only on the phone. It is
 * read once, because `patroliKini` remembers merged results by the identity of the server's
 * record.
 */
const detail = bacaDetail({
  inspeksi: SERVER,
  hasil: [
    { id: 'h1', catatan: 'server', fotoUrl: '/foto/server', temuan: [{ id: 't1' }] },
    { id: 'h2', catatan: 'server' },
  ],
});
const hp = (id: string) => testHasil(id, { catatan: 'hp', fotoUri: `file:${id}` });
const lokal = testSesi('s1', { hasil: [hp('h1'), hp('h3')], catatan: 'hp' });

/**
 * Keyed by the part of the mutation type after `inspeksi_rutin.`. The id is that of the result or
 * session that changes, so a new result must be h3, a correction h1 and a deletion h2.
 */
const PERUBAHAN: Record<string, { id: string; isi?: object }> = {
  hasil: { id: 'h3' },
  hasil_koreksi: { id: 'h1' },
  hasil_hapus: { id: 'h2' },
  lanjut: { id: 's1', isi: { lanjutAt: '2025-04-11T01:00:00.000Z' } },
  selesai: { id: 's1', isi: { selesaiAt: '2025-04-11T01:00:00.000Z', catatan: 'baru' } },
  batal: { id: 's1', isi: { alasan: 'salah', batalAt: '2025-04-11T01:00:00.000Z' } },
  pulihkan: { id: 's1', isi: {} },
  ubah: { id: 's1', isi: { inspeksiId: 's1', alasan: 'x', catatan: null } },
  hapus: { id: 's1', isi: {} },
};

const antrean = (jenis: string, status: MutationStatus): IsiAntrean => {
  const { id: resource_id, isi } = PERUBAHAN[jenis]!;
  // The row has the same id in each queue, since the queues of before and now are compared by id
  // and not by time.
  const baris: PatrolRow = {
    id: 'm1',
    type: `inspeksi_rutin.${jenis}`,
    resource_id,
    status,
    error_category: null,
    last_error: null,
    created_at: 0,
    isi: isi ? JSON.stringify(isi) : null,
  };
  return { baris: [baris], fotoUtama: [] };
};

/** The outbox before the server was asked, and now. */
const KEADAAN = {
  // Each state gives the pair of queues before the request and now. A change is known to the
  // answer only if its row was already accepted in the first queue, so `in_flight` followed by
  // `sync_scheduled` still counts as unknown.
  menunggu: (jenis: string) => [antrean(jenis, 'pending'), antrean(jenis, 'pending')],
  'diterima sesudahnya': (jenis: string) => [antrean(jenis, 'in_flight'), antrean(jenis, 'sync_scheduled')],
  'dibuat dan diterima sesudahnya': (jenis: string) => [ANTREAN_KOSONG, antrean(jenis, 'sync_scheduled')],
  ditolak: (jenis: string) => [antrean(jenis, 'failed_permanent'), antrean(jenis, 'failed_permanent')],
  'diterima sebelumnya': (jenis: string) => [antrean(jenis, 'sync_scheduled'), antrean(jenis, 'sync_scheduled')],
  // The row is in neither queue, so nothing tells that the phone recorded anything. Its h3 is then
  // dropped, although the phone's copy still holds it.
  terlupakan: (_: string) => [ANTREAN_KOSONG, ANTREAN_KOSONG],
} as const;
const BELUM_TAHU = ['menunggu', 'diterima sesudahnya', 'dibuat dan diterima sesudahnya'] as const;

const kini = (jenis: string, keadaan: keyof typeof KEADAAN) => {
  const [sebelum, sekarang] = KEADAAN[keadaan](jenis);
  return patroliKini({ jawaban: { isi: detail, sebelum: sebelum! }, segar: true, lokal, antrean: sekarang! });
};
const ringkas = (sesi: ReturnType<typeof kini>) =>
  sesi && {
    status: sesi.inspeksi.status,
    catatan: sesi.inspeksi.catatan,
    hasil: sesi.hasil.map(({ id, catatan }) => `${id} ${catatan}`),
  };
const DI_SERVER = { status: 'DITUTUP_OTOMATIS', catatan: 'server', hasil: ['h1 server', 'h2 server'] };

// The last column tells what a refusal does: "tetap" keeps a recorded result or correction, which
// may be the only copy, while "gugur" drops the change and leaves what the server says.
test.each<[string, object | null, 'tetap' | 'gugur']>([
  ['hasil', { hasil: ['h1 server', 'h2 server', 'h3 hp'] }, 'tetap'],
  ['hasil_koreksi', { hasil: ['h1 hp', 'h2 server'] }, 'tetap'],
  ['hasil_hapus', { hasil: ['h1 server'] }, 'gugur'],
  ['lanjut', { status: 'AKTIF' }, 'gugur'],
  ['selesai', { status: 'SELESAI', catatan: 'baru' }, 'gugur'],
  ['batal', { status: 'DIBATALKAN' }, 'gugur'],
  ['pulihkan', { status: 'SELESAI' }, 'gugur'],
  ['ubah', { catatan: null }, 'gugur'],
  ['hapus', null, 'gugur'],
])('%s counts until the server knows it, and after a refusal only what was recorded', (jenis, beda, ditolak) => {
  // A null `beda` stays null, because a patrol that this phone is deleting has no view at all.
  const dengan = beda && { ...DI_SERVER, ...beda };
  // The state's name goes into the compared pair, so that a failure shows which of the three
  // broke.
  for (const keadaan of BELUM_TAHU) expect([keadaan, ringkas(kini(jenis, keadaan))]).toEqual([keadaan, dengan]);
  expect(ringkas(kini(jenis, 'ditolak'))).toEqual(ditolak === 'tetap' ? dengan : DI_SERVER);
  expect(ringkas(kini(jenis, 'diterima sebelumnya'))).toEqual(DI_SERVER);
  expect(ringkas(kini(jenis, 'terlupakan'))).toEqual(DI_SERVER);
});

test('the phone adds its files, and a main photo that is still being sent', () => {
  const h1 = (fotoUtama: string[]) =>
    patroliKini({
      jawaban: { isi: detail, sebelum: ANTREAN_KOSONG },
      segar: true,
      lokal,
      antrean: { baris: [], fotoUtama },
    })!.hasil[0];
  expect(h1([])).toMatchObject({ catatan: 'server', fotoUri: 'file:h1', fotoUrl: '/foto/server' });
  // While the main photo waits, the phone's own `fotoUrl`, here null, replaces the server's, which
  // would show the earlier picture.
  expect(h1(['h1'])).toMatchObject({ catatan: 'server', fotoUri: 'file:h1', fotoUrl: null });
  // The list isn't drawn anew for a result of which nothing has changed.
  const lama = h1([]);
  // Only the last merge is remembered for a server record, and the call with a waiting photo
  // replaced it. That is why `lama` is taken again after that call.
  expect(h1([])).toBe(lama);
});

test('an earlier answer counts only for a patrol that this phone doesn’t hold', () => {
  const jawaban = { isi: detail, sebelum: ANTREAN_KOSONG };
  const tanpa = (lokalnya: typeof lokal | null, segar: boolean) =>
    ringkas(patroliKini({ jawaban, segar, lokal: lokalnya, antrean: ANTREAN_KOSONG }));
  // With `segar` false the phone's copy wins: h2 is missing and h3 is there without any outbox
  // row.
  expect(tanpa(lokal, false)).toEqual({ status: 'AKTIF', catatan: 'hp', hasil: ['h1 hp', 'h3 hp'] });
  expect(tanpa(null, false)).toEqual(DI_SERVER);
  expect(patroliKini({ jawaban: null, segar: false, lokal: null, antrean: ANTREAN_KOSONG })).toBeNull();
});

test('without a signal, an ended patrol still leads to the findings that the server has made of it', () => {
  const jawaban = { isi: detail, sebelum: ANTREAN_KOSONG };
  const temuan = (kondisi: HasilInspeksi['kondisi']) => {
    const hasil = [{ ...hp('h1'), kondisi }];
    const kini = patroliKini({ jawaban, segar: false, lokal: { ...lokal, hasil }, antrean: ANTREAN_KOSONG })!;
    return [kini.hasil[0]!.temuan, kini.temuan].map((daftar) => daftar.map(({ id }) => id));
  };
  // The phone's h1 has no findings of its own, so its condition decides whether it takes t1 from
  // the server.
  expect(temuan('TEMUAN')).toEqual([['t1'], ['t1']]);
  // It was corrected here since.
  expect(temuan('BAIK')).toEqual([[], []]);
});

// The columns are the phone's changes, the server's status and the outcome for h1 and h2. The
// server's findings replace known ones only if the patrol has ended on both sides and hasn't been
// continued here since.
test.each<[string, Partial<typeof lokal>, StatusSesi, string[]]>([
  ['that ended here', { status: 'SELESAI' }, 'SELESAI', ['CANCELLED', 'dihapus']],
  ['that was read before its end', { status: 'SELESAI' }, 'AKTIF', ['OPEN', 'OPEN']],
  ['that still runs here', {}, 'SELESAI', ['OPEN', 'OPEN']],
])('without a signal, the findings of a patrol %s are as they were known last', (_, beda, status, diharapkan) => {
  const temuan = (status: string) => [{ id: 't1', idLaporan: null, status }];
  const hasil = ['h1', 'h2'].map((id) => ({ ...hp(id), temuan: temuan('OPEN') }));
  const isi = bacaDetail({
    inspeksi: { id: 's1', status },
    hasil: [
      { id: 'h1', temuan: temuan('CANCELLED') },
      { id: 'h2', temuan: [], temuanDihapus: true },
    ],
  });
  const jawaban = { isi, sebelum: ANTREAN_KOSONG };
  const sesi = patroliKini({ jawaban, segar: false, lokal: { ...lokal, ...beda, hasil }, antrean: ANTREAN_KOSONG })!;
  // The deletion mark is checked first, since a result whose findings were deleted has an empty
  // list and would give undefined.
  const keadaan = sesi.hasil.map((satu) => (satu.temuanDihapus ? 'dihapus' : satu.temuan[0]?.status));
  expect(keadaan).toEqual(diharapkan);
});

// A pending restoration turns the header back to "SELESAI" before the cancellation is looked at.
// In the last case it is the differing `dilanjutkanAt` that keeps the cancellation out.
test.each<[string, Partial<typeof lokal>, IsiAntrean, string]>([
  ['that ended here', { status: 'SELESAI' }, ANTREAN_KOSONG, 'DIBATALKAN'],
  ['that was restored here since', { status: 'SELESAI' }, antrean('pulihkan', 'pending'), 'SELESAI'],
  [
    'that has gone on here since',
    { status: 'SELESAI', dilanjutkanAt: '2025-04-12T01:00:00.000Z' },
    ANTREAN_KOSONG,
    'SELESAI',
  ],
])('without a signal, a patrol %s is shown as a leader’s cancellation has left it', (_, beda, kini, status) => {
  const isi = { ...detail, inspeksi: { ...detail.inspeksi, status: 'DIBATALKAN' as const, alasanBatal: 'ganda' } };
  const jawaban = { isi, sebelum: ANTREAN_KOSONG };
  const sesi = patroliKini({ jawaban, segar: false, lokal: { ...lokal, ...beda }, antrean: kini });
  expect(sesi!.inspeksi).toMatchObject({ status, alasanBatal: status === 'DIBATALKAN' ? 'ganda' : null });
});

test('a running session takes the leader’s changes, but not the results that others have added', () => {
  // The merged patrol has h1, h2 and h3. The session takes the server's h1, keeps its own h3 and
  // leaves out h2, which it never held.
  const sesi = segarkanSesi(lokal, kini('hasil', 'menunggu')!);
  const catatan = ({ id, catatan: isi }: HasilInspeksi) => [id, isi];
  expect(sesi).toMatchObject({ catatan: 'server', segmenTujuan: 'lama' });
  expect(sesi.hasil.map(catatan)).toEqual([
    ['h1', 'server'],
    ['h3', 'hp'],
  ]);
  // `kini` builds a new patrol on each call, so getting the same session back depends on a
  // comparison by content.
  expect(segarkanSesi(sesi, kini('hasil', 'menunggu')!)).toBe(sesi);
});
