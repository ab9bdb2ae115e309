import { databaseFaults } from '@/platform/database/index.node';
import { fileFaults, files } from '@/platform/files/index.node';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { listRecentActivity } from '@/shared/db/sync-activity';
import { antreFoto, bacaBaris } from '@/testing/foto-rows';
import { withTemuanOnServer } from '@/testing/foto-server';
import { queueMutation } from '@/testing/outbox-rows';

import { type StandIn } from '../../../../server';
import { onFotoUploaded } from '../acara';
import type { FotoUploadQueueRow } from '../queue/baris';
import { buangFotoAnak, giveUpFotosOfDeleted } from '../queue/buang';
import { resumeAllForNetworkRecovery } from '../queue/ulang';
import type { FotoEnqueueInput } from '../validasi';
import { deliverRow } from './kirim';
import { tickSekali } from './worker';

const UNGGAH = '/api/photos/upload';
const TEMPEL = '/api/photos/attach-by-hash';

const standIn = withTemuanOnServer();

/** Ticks as often as asked, each time when the photo is due. Returns how long it waited each time. */
async function cobaBerkali(id: string, kali: number): Promise<number[]> {
  const tunggu: number[] = [];
  for (let i = 0; i < kali; i++) {
    await tickSekali();
    const { next_retry_at } = (await bacaBaris(id))!;
    tunggu.push((next_retry_at ?? 0) - Date.now());
    jest.setSystemTime(next_retry_at ?? 0);
  }
  return tunggu;
}

test('a photo arrives in its place, with its own hash, and everybody hears of it', async () => {
  const terdengar: unknown[] = [];
  const berhenti = [
    onFotoUploaded(() => {
      throw new Error('pendengar rusak');
    }),
    onFotoUploaded((event) => terdengar.push(event)),
  ];
  const id = await antreFoto('isi foto', { index: 2 });
  await tickSekali();
  berhenti.forEach((satu) => satu());

  const row = (await bacaBaris(id))!;
  expect(row).toMatchObject({
    status: 'success',
    foto_hash: expect.stringMatching(/^[0-9a-f]{64}$/),
    last_error: null,
  });
  expect(standIn.server.state.foto.get(row.foto_hash!)).toEqual({ type: 'image/jpeg', bytes: Buffer.from('isi foto') });
  expect(standIn.server.ledger.photos).toMatchObject([
    { resourceType: 'temuan', resourceId: 't1', group: 'kondisi', index: 2 },
  ]);
  expect(terdengar).toEqual([{ laporanType: 'temuan', laporanId: 't1', group: 'kondisi', serverUrl: row.server_url }]);
  expect(await listRecentActivity()).toMatchObject([
    { kind: 'foto_upload', ok: 1, message: 'kondisi tersinkron', ref: 't1' },
  ]);
});

test('a photo that is taken out of the queue while it is prepared is not sent', async () => {
  const id = await antreFoto('a');
  const { local_path } = (await bacaBaris(id))!;
  // The row goes first, and for a moment the file is still there.
  const pernyataan = jest.spyOn(databaseFaults, 'check').mockImplementation((sql) => {
    if (sql.includes('FROM mutation_queue')) void getDb().run('DELETE FROM foto_upload_queue');
    return Promise.resolve();
  });
  await tickSekali();
  pernyataan.mockRestore();
  expect(await files.info(local_path)).not.toBeNull();
  expect(standIn.asked()).toEqual([]);
});

test('a photo that moves up in its list while it is prepared goes to its new place', async () => {
  await antreFoto('a', { index: 2 });
  const { info } = files;
  jest.spyOn(files, 'info').mockImplementationOnce(async (uri) => {
    await getDb().run('UPDATE foto_upload_queue SET photo_index = 1');
    return info(uri);
  });
  await tickSekali();
  expect(standIn.server.ledger.photos).toMatchObject([{ index: 1 }]);
});

const ANAK = { parentChildId: 'j1' };
const TANPA_HAK = { status: 404, body: { category: 'rbac' } };

type Harapan = Partial<FotoUploadQueueRow> & { tungguMs?: number };
test.each<[string, Parameters<StandIn['fail']>[0]['how'], Partial<FotoEnqueueInput>, Harapan]>([
  ['no answer', 'drop-before', {}, { attempts: 1, tungguMs: 2000 }],
  ['the login page of a public Wi-Fi', 'html', {}, { attempts: 1, tungguMs: 2000 }],
  ['a page that forbids it', { status: 403, body: '<h1>Diblokir</h1>' }, {}, { attempts: 1, tungguMs: 2000 }],
  ['a refusal without content', { status: 403, body: null }, {}, { attempts: 1, tungguMs: 2000 }],
  ['an answer without content', { status: 200, body: null }, {}, { attempts: 1, tungguMs: 2000 }],
  [
    'that it is under maintenance',
    { status: 200, body: { message: 'Sedang perawatan' } },
    {},
    { attempts: 1, tungguMs: 2000 },
  ],
  [
    'that it has failed, without a status of failure',
    { status: 200, body: { success: false, message: 'Penyimpanan penuh' } },
    {},
    { last_error: 'Server belum menerima foto (percobaan 1/5): Penyimpanan penuh', tungguMs: 2000 },
  ],
  ['neither an address nor an error', { status: 200, body: {} }, {}, { status: 'success', server_url: '' }],
  [
    'an address beside an error',
    { status: 200, body: { url: '/a.jpg', error: 'Tanpa gambar kecil' } },
    {},
    { status: 'success', server_url: '/a.jpg' },
  ],
  ['a failure of its own', { status: 500 }, {}, { attempts: 1, tungguMs: 2000 }],
  ['a request for a new sign-in', { status: 401 }, {}, { attempts: 1, tungguMs: 2000 }],
  [
    'that the account is closed, which a manager may take back',
    { status: 403, body: { error: 'account inactive' } },
    {},
    { attempts: 1, tungguMs: 2000 },
  ],
  ['a plea for patience', { status: 429 }, {}, { attempts: 1, tungguMs: 2000 }],
  [
    'a refusal with its reason',
    { status: 422, body: { error: 'Foto rusak', detail: 'bukan JPEG', message: 'x' } },
    {},
    { status: 'failed', last_error: 'Server tolak 422: kondisi — Foto rusak — bukan JPEG' },
  ],
  [
    'a refusal in other words',
    { status: 400, body: { error: 7, message: 'Salah' } },
    {},
    { status: 'failed', last_error: 'Server tolak 400: kondisi — Salah' },
  ],
  [
    'a refusal by size, which comes from further in front',
    { status: 413, body: '<h1>Too large</h1>' },
    {},
    { status: 'failed', last_error: 'Server tolak 413: kondisi — Server merespons dengan status 413' },
  ],
  ['that it has no such report', { status: 404 }, {}, { attempts: 0, tungguMs: 5000 }],
  [
    'that the report has no such part',
    { status: 404 },
    ANAK,
    {
      last_error: 'Tujuan foto belum ada (percobaan 1/5): baris jurusan tidak ada di server (mungkin sudah dihapus)',
      tungguMs: 5000,
    },
  ],
  [
    'that the user may not',
    TANPA_HAK,
    { laporanType: 'inspeksi_gardu', group: 'eviden' },
    {
      status: 'failed',
      last_error: 'Server tolak foto eviden: hanya pembuat laporan / Admin yang bisa menambah foto',
    },
  ],
])('when the server answers with %s', async (_, how, foto, { tungguMs, ...kolom }) => {
  const id = await antreFoto('a', foto);
  standIn.server.fail({ path: UNGGAH, how });
  await tickSekali();
  const tunggu = tungguMs === undefined ? {} : { next_retry_at: Date.now() + tungguMs };
  expect(await bacaBaris(id)).toMatchObject({ status: 'pending', server_url: null, ...kolom, ...tunggu });
});

test('a success that names an error and no address is a failed try, and the fifth is the last', async () => {
  const id = await antreFoto('a');
  standIn.server.fail({ path: UNGGAH, how: { status: 200, body: { error: 'Penyimpanan penuh' } }, times: 5 });
  expect(await cobaBerkali(id, 4)).toEqual([2000, 4000, 8000, 30_000]);
  await resumeAllForNetworkRecovery();
  await tickSekali();
  expect(await bacaBaris(id)).toMatchObject({
    status: 'failed',
    last_error: 'Server tolak foto kondisi: Penyimpanan penuh',
  });
});

test('a photo of a missing report is tried less and less often, and goes as soon as the report is there', async () => {
  const id = await antreFoto('a', { laporanId: 'belum-ada' });
  expect(await cobaBerkali(id, 8)).toEqual([5000, 5000, 5000, 15_000, 30_000, 60_000, 300_000, 300_000]);
  // The last times, the phone has only asked for the report.
  expect(standIn.asked().slice(5)).toEqual([UNGGAH, '/api/temuan/belum-ada', '/api/temuan/belum-ada']);
  standIn.server.state.berfoto.temuan.set('belum-ada', {
    id: 'belum-ada',
    createdBy: useAuth.getState().user!.id,
  });
  await tickSekali();
  expect(await bacaBaris(id)).toMatchObject({ status: 'success', attempts: 0 });
});

describe('the report goes first', () => {
  type Mutasi = { next_retry_at?: number; status: string; type?: string; user_id?: string };
  test.each([
    ['waits', { status: 'pending' }, 2000],
    ['is being sent', { status: 'in_flight', next_retry_at: 90_000 }, 2000],
    ['waits for its next try', { status: 'pending', next_retry_at: 10_000 }, 10_500],
    ['is due in a moment', { status: 'pending', next_retry_at: 100 }, 2000],
    ['waits for very long', { status: 'pending', next_retry_at: 900_000 }, 300_000],
    ['was refused', { type: 'temuan.create', status: 'failed_permanent' }, 60_000],
    ['was cancelled', { type: 'temuan.create', status: 'dropped' }, 60_000],
    ['is one of a patrol, and was refused', { type: 'inspeksi_rutin.hasil', status: 'failed_permanent' }, 60_000],
    ['is an outage, and was refused', { type: 'gangguan.catat', status: 'failed_permanent' }, 60_000],
    ['is in conflict, which doesn’t concern this photo', { status: 'conflict' }, null],
    ['is there, and an edit of it was refused', { type: 'temuan.edit', status: 'failed_permanent' }, null],
    ['was somebody else’s', { status: 'pending', user_id: 'lain' }, null],
  ])('when it %s', async (_, { next_retry_at, ...mutasi }: Mutasi, tungguMs) => {
    const now = Date.now();
    await queueMutation(useAuth.getState().user!.id, {
      ...mutasi,
      next_retry_at: next_retry_at ? now + next_retry_at : null,
    });
    const id = await antreFoto('a');
    await tickSekali();
    const tunggu = { status: 'pending', next_retry_at: now + (tungguMs ?? 0) };
    expect(await bacaBaris(id)).toMatchObject(tungguMs === null ? { status: 'success' } : tunggu);
    expect(standIn.asked()).toEqual(tungguMs === null ? [UNGGAH] : []);
  });

  test('a refused one that was made anew holds nothing up', async () => {
    const { id: userId } = useAuth.getState().user!;
    await queueMutation(userId, { type: 'temuan.create', status: 'failed_permanent' });
    await queueMutation(userId, { type: 'temuan.create', status: 'sync_scheduled' });
    const id = await antreFoto('a');
    await tickSekali();
    expect(await bacaBaris(id)).toMatchObject({ status: 'success' });
  });

  test.each([
    ['still holds it', true],
    ['is gone', false],
  ])('a photo that is given up after it was chosen stays so, when its create %s', async (_, ditahan) => {
    if (ditahan) await queueMutation(useAuth.getState().user!.id, { type: 'temuan.create', status: 'dropped' });
    const id = await antreFoto('a');
    const dipilih = (await bacaBaris(id))!;
    await giveUpFotosOfDeleted('t1');
    await deliverRow(dipilih);
    expect([(await bacaBaris(id))!.status, standIn.asked()]).toEqual(['failed', []]);
  });

  test('when the outbox can’t be read, the photo goes', async () => {
    databaseFaults.add(/FROM mutation_queue\s+WHERE resource_id = \? AND \+/);
    const id = await antreFoto('a');
    await tickSekali();
    expect(await bacaBaris(id)).toMatchObject({ status: 'success' });
  });
});

describe('a photo of a part of a report', () => {
  const foto = { laporanType: 'laporan_pengukuran_gardu', laporanId: 'u1', group: 'phasa', phasa: 'r' } as const;
  const jurusan = { id: 'j1' };
  const simpanLaporan = (lain: object) => {
    const kosong = {
      id: 'u1',
      idLaporan: 'UKR-1',
      status: 'PENDING',
      tanggal: '',
      createdAt: '',
      updatedAt: '',
    } as const;
    const unit = { up3: null, ulp: null, subUlp: null, workflowHistory: [] };
    const milik = { createdBy: useAuth.getState().user!.id, mode: 'JURUSAN', ...lain };
    standIn.server.state.laporan['pengukuran-gardu'].set('u1', { ...kosong, ...unit, ...milik });
  };
  beforeEach(() => simpanLaporan({ jurusan: [] }));

  test('waits until the server’s id of that part is known', async () => {
    const id = await antreFoto('a', { ...foto, parentChildTempId: 'sementara' });
    expect(await cobaBerkali(id, 2)).toEqual([5000, 5000]);
    expect(standIn.asked()).toEqual([]);
  });

  test('is given up after five refusals, and isn’t sent in full for each', async () => {
    const id = await antreFoto('a', { ...foto, parentChildId: 'j1' });
    expect((await cobaBerkali(id, 4)).slice(0, 4)).toEqual([5000, 15_000, 30_000, 60_000]);
    await tickSekali();
    expect(await bacaBaris(id)).toMatchObject({
      status: 'failed',
      last_error: 'Foto tanpa tujuan: baris jurusan tidak ada di server (mungkin sudah dihapus) — 5× ditolak',
    });
    expect(standIn.asked()).toEqual([UNGGAH, TEMPEL, TEMPEL, TEMPEL, TEMPEL]);
  });

  test.each([
    [
      'the report has changes on their way',
      (userId: string) => queueMutation(userId, { resource_id: 'u1', status: 'conflict' }),
    ],
    ['nobody can tell whether it has', () => databaseFaults.add(/FROM mutation_queue\s+WHERE resource_id = \? AND \+/)],
  ])('waits without counting while %s', async (_, siapkan) => {
    const id = await antreFoto('a', { ...foto, group: 'eviden_gardu', parentChildId: 'j1' });
    await siapkan(useAuth.getState().user!.id);
    expect(await cobaBerkali(id, 6)).toEqual(Array(6).fill(5000));
    expect(await bacaBaris(id)).toMatchObject({ last_error: 'Tujuan foto belum ada (menunggu laporan tersinkron)' });
  });

  test('gets its place without being sent again, once there is one', async () => {
    const id = await antreFoto('a', { ...foto, whenSlot: 'sesudah', parentChildId: 'j1' });
    await cobaBerkali(id, 1);
    simpanLaporan({ jurusan: [jurusan] });
    await tickSekali();
    const { status, server_url } = (await bacaBaris(id))!;
    expect([status, standIn.asked()]).toEqual(['success', [UNGGAH, TEMPEL]]);
    expect(`"${server_url}"`).toContain((jurusan as { fotoRSesudahUrl?: string }).fotoRSesudahUrl);
  });

  test('leaves the queue when that part was deleted meanwhile', async () => {
    await buangFotoAnak(['dihapus']);
    const id = await antreFoto('a', { ...foto, parentChildId: 'dihapus' });
    await tickSekali();
    expect(await bacaBaris(id)).toBeUndefined();
  });

  test('is told from one of the whole report, which has no place there', async () => {
    const id = await antreFoto('a', foto);
    await tickSekali();
    expect(await bacaBaris(id)).toMatchObject({
      last_error: expect.stringMatching(/^Tujuan foto belum ada .*laporan diukur per jurusan/),
    });
  });
});

describe('when the private copy', () => {
  const hapus = async (id: string) => files.remove((await bacaBaris(id))!.local_path);

  test.each([
    ['is gone, the server may still have the photo', {}, true, 'success'],
    ['is gone, the photo is lost', {}, false, 'failed'],
    ['of a photo without hash is gone, the photo is lost', { endpoint: null }, true, 'failed'],
  ])('%s', async (_, lain, adaDiServer, status) => {
    const hash = 'a'.repeat(64);
    const id = await antreFoto(hash, lain);
    if (adaDiServer) standIn.server.state.foto.set(hash, { type: 'image/jpeg', bytes: Buffer.from('a') });
    await hapus(id);
    await tickSekali();
    const last_error = status === 'failed' ? 'File lokal hilang: kondisi' : null;
    expect(await bacaBaris(id)).toMatchObject({ status, last_error });
  });

  test.each([
    ['gone', hapus],
    // A file that was just written can lose its content when the phone loses its power.
    ['empty', async (id: string) => files.writeText((await bacaBaris(id))!.local_path, '')],
  ])('is %s and the officer has the photo still, it goes after all', async (_, rusak) => {
    const id = await antreFoto('a');
    await rusak(id);
    await tickSekali();
    expect(await bacaBaris(id)).toMatchObject({ status: 'failed', last_error: 'File lokal hilang: kondisi' });
    expect(await antreFoto('a')).toBe(id);
    await tickSekali();
    expect(await bacaBaris(id)).toMatchObject({ status: 'success' });
  });

  test.each([/^read .*foto-queue/, /^(info|read) .*foto-queue/])(
    'can’t be read on a locked phone, the photo waits (%s)',
    async (langkah) => {
      const id = await antreFoto('a');
      fileFaults.add(langkah, new Error('EACCES: permission denied'));
      await tickSekali();
      expect(await bacaBaris(id)).toMatchObject({ status: 'pending', attempts: 1 });
    },
  );
});
