import { randomUUID } from 'node:crypto';

import { startServer, type StandIn } from '../../index';
import { deliver, signIn } from '../../testing/client';
import { isiDari, JENIS_FOTO, yangKurang } from './pengajuan';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

async function pengaju(username: string, ragam: 'create' | 'update') {
  const send = await signIn(server, username);
  return {
    send,
    kirim: (aksi: string, resourceId: string, payload: object) =>
      deliver(send, { type: `aset_gardu_${ragam}_request.${aksi}`, resourceId, payload }),
  };
}

test('a change goes through draft, refusal and revision into the register, with the photos that were kept', async () => {
  const eko = await pengaju('eko', 'update');
  const citra = await signIn(server, 'citra');
  const gardu = [...server.state.gardu.values()].find((satu) => satu.ulp === 'Lawaro Kota' && satu.eviden.length > 0)!;
  const id = randomUUID();
  const payload = { ...isiDari(gardu), kapasitas: 999 };
  const unit = { up3: gardu.up3, ulp: gardu.ulp };
  const keptExistingFoto = { Gardu: [gardu.eviden[0]!.fotoUrls[0]!], Trafo: ['/foto/bukan-punyanya/trafo-1.jpg'] };
  const baru = { id, payload, ...unit, targetAsetGarduId: gardu.id, keptExistingFoto };
  expect(await eko.kirim('create', id, baru)).toMatchObject({ status: 'ok' });
  const pengajuan = server.state.pengajuanGardu.update.get(id)!;
  expect(pengajuan.eviden).toEqual([{ jenis: 'Gardu', fotoUrls: gardu.eviden[0]!.fotoUrls }]);

  const ajukan = { laporanId: id, action: 'submit_new', targetStatus: 'PENDING', expectedFrom: 'DRAFT' };
  expect((await eko.kirim('workflow_transition', id, ajukan)).error?.error).toContain('belum lengkap: Trafo');
  pengajuan.eviden = JENIS_FOTO.map((jenis) => ({ jenis, fotoUrls: ['/foto/x/gardu-1.jpg'] }));
  expect(await eko.kirim('workflow_transition', id, ajukan)).toMatchObject({ status: 'ok' });

  const putuskan = (body: object) => citra(`PATCH /api/aset-gardu-update-request/${id}/status`, body);
  expect(await putuskan({ action: 'reject', note: 'Foto buram' })).toMatchObject({ status: 200 });
  expect((await eko.kirim('edit', id, { laporanId: id, changes: { payload, ...unit } })).status).toBe('failed');
  const revisi = { laporanId: id, action: 'submit_revision', targetStatus: 'REVISION', expectedFrom: 'REJECT' };
  expect((await eko.kirim('workflow_transition', id, revisi)).status).toBe('ok');
  expect((await eko.kirim('workflow_transition', id, revisi)).error?.error).toContain('tidak valid untuk status');
  expect(await putuskan({ action: 'approve' })).toMatchObject({ status: 200, body: { status: 'CLOSED' } });
  expect(server.state.gardu.get(gardu.id)).toMatchObject({ kapasitas: 999, eviden: pengajuan.eviden });
  expect(server.state.riwayatGardu.get(pengajuan.appliedHistoryId!)).toMatchObject({ changedFields: ['kapasitas'] });
});

test('a request of the demo that waits for its approval takes no photo out of the register', () => {
  const { gardu, pengajuanGardu } = server.state;
  const menunggu = [...pengajuanGardu.update.values()].filter(({ status }) => ['PENDING', 'REVISION'].includes(status));
  for (const { targetAsetGarduId, eviden } of menunggu) {
    expect(eviden).toEqual(expect.arrayContaining(gardu.get(targetAsetGarduId!)!.eviden));
  }
});

test.each([
  ['Batulengi', []],
  ['Lawaro Kota', ['subUlp']],
])('a request from %s without a sub-ULP lacks %j', (ulp, kurang) => {
  const lengkap = [...server.state.pengajuanGardu.create.values()].find(({ status }) => status === 'CLOSED')!;
  expect(yangKurang({ ...lengkap, payload: { ...lengkap.payload, ulp, subUlp: null } })).toEqual(kurang);
});

test('a list keeps to the caller’s units, and a code that is in use isn’t approved twice', async () => {
  const { send } = await pengaju('eko', 'create');
  const { body } = await send('GET /api/aset-gardu-create-request?status=PENDING&limit=1');
  const { request, total } = body as { request: { ulp: string }[]; total: number };
  expect([request.length, request[0]!.ulp, total > 1]).toEqual([1, 'Lawaro Kota', true]);

  const menunggu = [...server.state.pengajuanGardu.create.values()].find(({ status }) => status === 'PENDING')!;
  menunggu.payload = { ...menunggu.payload, kodeGardu: [...server.state.gardu.values()][0]!.kodeGardu.toLowerCase() };
  const adi = await signIn(server, 'adi');
  const jawaban = await adi(`PATCH /api/aset-gardu-create-request/${menunggu.id}/status`, { action: 'approve' });
  expect(jawaban).toMatchObject({ status: 422, body: { error: expect.stringContaining('sudah dipakai') } });
});
