import { randomUUID } from 'node:crypto';

import { startServer, type StandIn } from '../../index';
import { deliver } from '../../testing/client';
import { CONTOH_ISIAN, pelapor } from '../../testing/laporan';
import { pasangFoto } from '../foto/tempat';
import { KELUARGA_LAPORAN, type NamaKeluarga } from './keluarga';
import { type Laporan, type StatusLaporan } from './laporan';
import { peristiwaLaporan } from './riwayat';

const heard = jest.fn();
let server: StandIn;
beforeAll(async () => {
  const extra = [peristiwaLaporan.add(({ action, from, to }) => void heard(action, from, to))];
  // The clock stands still, and versions must differ all the same.
  server = await startServer({ data: 'demo', jumlahLaporan: 4, jumlahGardu: 50, now: () => 1_767_600_000_000, extra });
});
afterAll(() => server.close());

const as = (username: string, nama: NamaKeluarga = 'eksekusi-row') => pelapor(server, username, nama);
const AJUKAN = { action: 'submit_new', targetStatus: 'PENDING', expectedFrom: 'DRAFT' };

test.each([
  ['eksekusi-row', 'joko', 'eko', 'ROW'],
  ['eksekusi-p0', 'hadi', 'eko', 'P0'],
  ['kms-row', 'eko', 'citra', 'KMS'],
  ['penebangan-ekstra', 'hadi', 'citra', 'TBG'],
  ['pemeliharaan-jtmr', 'indra', 'eko', 'JTM'],
  ['pemeliharaan-gardu', 'indra', 'eko', 'GRD'],
  ['pengukuran-gardu', 'fajar', 'eko', 'UKR'],
  ['penyeimbangan-gardu', 'kiki', 'adi', 'SMB'],
] as const)('a report of %s goes from %s to %s, back, and is approved', async (nama, author, approver, kode) => {
  const [officer, lead] = [await as(author, nama), await as(approver, nama)];
  heard.mockClear();
  const { laporan } = await officer.buat();
  const { id } = laporan;
  await officer.pindahkan(id, AJUKAN);
  expect((await lead.putuskan(id, 'reject', ' ')).status).toBe(400);
  await lead.putuskan(id, 'reject', 'Tanggal keliru');
  await officer.ubah(id, { tanggal: '2026-01-04' }, { updatedAt: laporan.updatedAt });
  await officer.pindahkan(id, { action: 'submit_revision', targetStatus: 'REVISION' });
  await lead.putuskan(id, 'approve');
  expect((await lead.putuskan(id, 'approve')).status).toBe(409);

  expect(laporan).toMatchObject({ idLaporan: `${kode}-LWK-0005`, status: 'CLOSED', tanggal: '2026-01-04' });
  expect(heard.mock.calls).toEqual([
    ['create', null, 'DRAFT'],
    ['submit_new', 'DRAFT', 'PENDING'],
    ['reject', 'PENDING', 'REJECT'],
    ['edit', 'REJECT', 'REJECT'],
    ['submit_revision', 'REJECT', 'REVISION'],
    ['approve', 'REVISION', 'CLOSED'],
  ]);
  expect(laporan.workflowHistory[2]).toMatchObject({ seq: 3, note: 'Tanggal keliru' });
  const { body } = await officer.send(`GET /api/bagikan-wa?jenis=laporan_${nama.replaceAll('-', '_')}&id=${id}`);
  expect(body).toEqual({ teks: expect.stringContaining(laporan.idLaporan), foto: [] });
});

test.each<[string, StatusLaporan, Partial<Laporan>, string | null]>([
  ['hadi', 'REJECT', {}, null],
  ['eko', 'PENDING', {}, null],
  ['kiki', 'DRAFT', {}, null],
  ['hadi', 'REVISION', {}, 'cannot modify laporan in status REVISION'],
  ['adi', 'CLOSED', {}, 'cannot modify laporan in status CLOSED'],
  ['dewi', 'DRAFT', {}, 'manager is read-only'],
  ['fajar', 'DRAFT', {}, 'not owner'],
  ['maya', 'DRAFT', {}, 'out of ulp scope'],
  ['citra', 'DRAFT', { up3: 'Mandiga' }, 'out of up3 scope'],
  ['hadi', 'DRAFT', { createdBy: 'lain', subUlp: 'Lawaro Pesisir' }, 'out of sub ulp scope'],
])('%s edits and deletes a report in %s %j: %s', async (username, status, lain, reason) => {
  const { laporan } = await (await as('hadi', 'eksekusi-p0')).buat();
  Object.assign(laporan, { status }, lain);
  const user = await as(username, 'eksekusi-p0');
  const { error } = await user.ubah(laporan.id, { jumlah: 9 });
  const deleted = await user.send(`DELETE /api/laporan-eksekusi-p0/${laporan.id}`);

  expect([error?.error, error?.category]).toEqual(reason ? [reason, 'rbac'] : [undefined, undefined]);
  expect([laporan.jumlah, deleted.status]).toEqual(reason ? [3, 403] : [9, 200]);
  if (!reason) expect((await user.ubah(laporan.id, {})).error?.category).toBe('deleted_record');
});

test('a report bears the time at which it was written, however late it arrives', async () => {
  const { send } = await as('joko');
  const id = randomUUID();
  const payload = { [KELUARGA_LAPORAN['eksekusi-row'].bungkus]: { id, ...CONTOH_ISIAN['eksekusi-row'] } };
  const clientActionAt = Date.parse('2026-01-04T15:50:00Z');
  await deliver(send, { type: 'eksekusi_row.create', resourceId: id, payload, clientActionAt });
  expect(server.state.laporan['eksekusi-row'].get(id)?.createdAt).toBe('2026-01-04T15:50:00.000Z');
});

test('refuses a create by the wrong role, in another unit or of the wrong shape', async () => {
  const before = server.state.laporan['eksekusi-row'].size;
  const officer = await as('joko');
  const answers = [
    await (await as('fajar')).buat(),
    await officer.buat({ ulp: 'Tompeha' }),
    await officer.buat({ jumlah: '3' }),
    await officer.buat({ status: 'CLOSED' }),
  ];
  expect(answers.map(({ error }) => error?.category)).toEqual(['rbac', 'rbac', 'validation', 'validation']);
  expect(server.state.laporan['eksekusi-row'].size).toBe(before);
});

test('a change made from an old version or an old status is a conflict', async () => {
  const officer = await as('joko');
  const { id, updatedAt } = (await officer.buat()).laporan;
  expect((await officer.ubah(id, { jumlah: 4 }, { updatedAt })).status).toBe('ok');
  expect((await officer.ubah(id, { jumlah: 5 }, { updatedAt })).status).toBe('conflict');
  await officer.pindahkan(id, AJUKAN);
  expect((await officer.pindahkan(id, AJUKAN)).status).toBe('conflict');
});

test('only the author withdraws, and only approvers decide', async () => {
  const [author, admin] = [await as('eko', 'kms-row'), await as('adi', 'kms-row')];
  const { laporan } = await author.buat();
  laporan.status = 'REVISION';
  const withdraw = { action: 'withdraw', targetStatus: 'REJECT' };
  expect((await author.putuskan(laporan.id, 'approve')).status).toBe(403);
  expect((await admin.pindahkan(laporan.id, withdraw)).error?.error).toBe('not owner');
  expect((await author.pindahkan(laporan.id, { ...withdraw, targetStatus: 'DRAFT' })).error?.category).toBe(
    'business_rule',
  );
  await author.pindahkan(laporan.id, withdraw);
  expect(laporan.status).toBe('REJECT');
});

test('the executor follows from the role, and another lead corrects it', async () => {
  const [lead, other] = [await as('eko', 'penebangan-ekstra'), await as('citra', 'penebangan-ekstra')];
  const { laporan } = await lead.buat({ eksekutor: 'YANTEK', pelaksana: 'CV Rimba' });
  expect(laporan).toMatchObject({ eksekutor: 'NON-YANTEK', pelaksana: 'CV Rimba' });

  const path = `PATCH /api/laporan-eksekutor/penebangan_ekstra/${laporan.id}`;
  expect((await lead.send(path, { eksekutor: 'YANTEK' })).status).toBe(403);
  expect((await other.send(path, { eksekutor: 'NON-YANTEK' })).body).toEqual({ berubah: false });
  expect((await other.send(path, { eksekutor: 'YANTEK' })).body).toEqual({ berubah: true });
  expect([laporan.pelaksana, laporan.workflowHistory.at(-1)!.action]).toEqual([null, 'koreksi_eksekutor']);
});

test('evidence rows get ids that last over an edit, and keep the photos that the edit names', async () => {
  const officer = await as('indra', 'pemeliharaan-gardu');
  const row = { tempClientId: 'sementara', jenis: 'Papan bahaya' };
  const { laporan, child_id_map } = await officer.buat({}, { items: [{ item: 'FCO', jumlah: 1 }], eviden: [row] });
  const id = child_id_map!.eviden!.sementara!;
  const put = (hash: string, index: number) =>
    pasangFoto({ baris: laporan.eviden![0]!, medan: 'fotoSesudahUrls' }, { hash, group: 'sesudah', index }).url;
  put('a', 0);
  const kept = put('b', 1);

  const edit = (url: string) =>
    officer.ubah(laporan.id, {}, { children: { eviden: [{ ...row, fotoSesudahUrls: [url] }] } });
  expect((await edit('file:///foto.jpg')).error?.category).toBe('validation');
  // Another phone knows the row by the server's id alone.
  const colleagues = { ...row, tempClientId: id, fotoSesudahUrls: [server.url + kept] };
  await officer.ubah(laporan.id, {}, { children: { eviden: [colleagues] } });
  expect((await edit(server.url + kept)).child_id_map).toEqual({ eviden: { sementara: id } });
  const added = put('c', 1);
  expect((await officer.send(`GET /api/laporan-pemeliharaan-gardu/${laporan.id}/detail`)).body).toMatchObject({
    items: [{ item: 'FCO', urutan: 1 }],
    eviden: [{ id, fotoSesudahUrls: [server.url + kept, server.url + added] }],
    wajibEviden: { isWajib: true, fotoSebelumUrls: [] },
  });
});

test('a measurement sums the kVA of its directions, which keep their photos, and is found as the last one', async () => {
  const officer = await as('fajar', 'pengukuran-gardu');
  const jurusan = [
    { id: 'j1', nomor: 1, r: 10, s: 20, t: 30, ff: 400 },
    { id: 'j2', nomor: 2, r: 10, s: 10, t: 10, fn: 200 },
  ];
  const { laporan } = await officer.buat({ mode: 'JURUSAN', jurusan });
  expect(laporan).toMatchObject({ kvaTotal: 19.856, asetGarduId: 'gardu-1', waktu: 'Siang' });
  const { url } = pasangFoto({ baris: laporan.jurusan![1]!, medan: 'fotoRUrl' }, { hash: 'a', group: 'r' });
  await officer.ubah(laporan.id, { mode: 'JURUSAN', jurusan: [jurusan[1], { ...jurusan[1], id: 'j3' }], kvaTotal: 1 });
  expect(laporan).toMatchObject({ kvaTotal: 12, jurusan: [{ fotoRUrl: url }, { id: 'j3' }] });

  const last = async () =>
    (await officer.send('GET /api/laporan-pengukuran-gardu/terakhir?asetGarduId=gardu-1&mode=JURUSAN')).body;
  expect(await last()).toEqual({ laporan: null });
  await officer.pindahkan(laporan.id, AJUKAN);
  expect(await last()).toMatchObject({ laporan: { id: laporan.id } });

  await (await as('eko', 'pengukuran-gardu')).ubah(laporan.id, { mode: 'INDUK' });
  expect(laporan).toMatchObject({ kvaTotal: 13.856, jurusan: [] });
});

test('the evidence of a balancing grows with each save, and loses what an edit lists', async () => {
  const officer = await as('indra', 'penyeimbangan-gardu');
  const { laporan } = await officer.buat({ materials: [{ item: 'NH fuse', jumlah: 2 }] });
  const [first, second] = ['a', 'b', 'b'].map(
    (hash) => pasangFoto({ baris: laporan, medan: 'fotoEvidenGarduUrls' }, { hash, group: 'eviden_gardu' }).url,
  );
  expect(laporan.fotoEvidenGarduUrls).toEqual([first, second]);
  await officer.ubah(laporan.id, { fotoEvidenGarduHapus: [server.url + first!] });
  expect(laporan).toMatchObject({ fotoEvidenGarduUrls: [second], kvaSebelum: 6.6, materials: [{ item: 'NH fuse' }] });
});

test('the segment check names the day’s executions and warns of a segment that is reported twice', async () => {
  const tanggal = '2024-03-01';
  const lead = await as('eko', 'kms-row');
  const { laporan } = await lead.buat({ tanggal });
  await (await as('joko')).buat({ tanggal });
  const ruas = ['', 'jl.  merdeka', 'Sekolah Kenari'].map((segmen) => ({ penyulang: 'Anggrek', segmen }));
  const check = async (lain: object) =>
    (await lead.send('POST /api/laporan-kms-row/cek-ruas', { tanggal, ulp: 'Lawaro Kota', ruas, ...lain })).body;

  expect(await check({})).toEqual({
    eksekusiPerRuas: [null, '1 laporan eksekusi ROW, 3 pohon', null],
    peringatan: [{ indeks: 1, pesan: expect.stringContaining(laporan.idLaporan) }],
  });
  expect(await check({ kecualiId: laporan.id, realisasiKms: '1,5' })).toMatchObject({ peringatan: [{ indeks: 2 }] });
});

test('a finding follows the report that answers it', async () => {
  const [temuanId] = server.state.temuan.keys();
  const officer = await as('joko');
  const read = async (path = '') => (await officer.send(`GET /api/temuan/${temuanId}${path}`)).body;
  const { id } = (await officer.buat({ temuanId })).laporan;
  expect(await read()).toMatchObject({ status: 'DELEGASI', items: [{ kategori: 'Vegetasi' }] });
  await officer.pindahkan(id, AJUKAN);
  expect([await read(), await read('/laporan')]).toMatchObject([{ status: 'PENDING' }, { row: [{ id }], p0: [] }]);
  await officer.pindahkan(id, { action: 'withdraw', targetStatus: 'DRAFT' });
  expect(await read()).toMatchObject({ status: 'DELEGASI' });
  expect((await (await as('maya')).send(`GET /api/bagikan-wa?jenis=temuan&id=${temuanId}`)).status).toBe(404);
});
