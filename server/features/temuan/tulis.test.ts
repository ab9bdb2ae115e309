import { randomUUID } from 'node:crypto';

import { startServer, type StandIn } from '../../index';
import { deliver, signIn } from '../../testing/client';
import { type Temuan } from './temuan';

const KEPALA = { up3: 'Lawaro', ulp: 'Lawaro Kota', tanggalTemuan: '2026-01-05' };
const PANAS = { alat: 'THERMOVISION', titikUkur: 'Isolator', suhuTitikC: 60 };

async function petugas(server: StandIn, username: string) {
  const send = await signIn(server, username);
  const kirim = (aksi: string, resourceId: string, payload: object) =>
    deliver(send, { type: `temuan.${aksi}`, resourceId, payload });
  async function buat(kepala: object = {}, lain: object = {}) {
    const id = randomUUID();
    const isi = { temuan: { id, ...KEPALA, klasifikasi: 'VEGETASI', ...kepala }, items: [], fotoRefs: [], ...lain };
    const { status } = await kirim('create', id, isi);
    return { status, temuan: server.state.temuan.get(id) as Temuan };
  }
  const ubah = (laporanId: string, changes: object, lain: object = {}) =>
    kirim('edit', laporanId, { laporanId, temuanId: laporanId, changes, ...lain });
  return { send, buat, ubah };
}

let server: StandIn;
beforeEach(async () => {
  server = await startServer();
});
afterEach(() => server.close());

test('a finding bears the time at which it was recorded, however late it arrives', async () => {
  const resourceId = randomUUID();
  const payload = { temuan: { id: resourceId, ...KEPALA, klasifikasi: 'VEGETASI' }, items: [], fotoRefs: [] };
  const clientActionAt = Date.parse('2026-01-04T15:50:00Z');
  await deliver(await signIn(server, 'fajar'), { type: 'temuan.create', resourceId, payload, clientActionAt });
  expect(server.state.temuan.get(resourceId)?.createdAt).toBe('2026-01-04T15:50:00.000Z');
});

test('a finding is made only inside the units, of known fields and substations, and when something is wrong', async () => {
  const { buat } = await petugas(server, 'fajar');
  expect((await buat()).temuan).toMatchObject({ status: 'OPEN', idLaporan: 'TMN-LWK-0001', objek: 'JARINGAN' });
  expect((await buat({}, { pengukuran: [PANAS] })).temuan.items).toMatchObject([{ jenis: 'Isolator 60 °C' }]);
  const ditolak = [
    await buat({ ulp: 'Tompeha' }),
    await buat({ status: 'CLOSED' }),
    await buat({ klasifikasi: undefined }),
    await buat({ objek: 'GARDU', asetGarduId: 'tidak-ada', kodeGardu: 'X' }),
    await buat({}, { pengukuran: [{ ...PANAS, suhuTitikC: 20 }] }),
    await (await petugas(server, 'joko')).buat(),
  ];
  expect(ditolak.map(({ status }) => status)).toEqual(ditolak.map(() => 'failed'));
  expect(server.state.temuan.size).toBe(2);
});

test('only the author and who leads may edit it, and not over a newer version', async () => {
  const fajar = await petugas(server, 'fajar');
  const { temuan } = await fajar.buat();
  const { updatedAt } = temuan;
  expect(await fajar.ubah(temuan.id, { deskripsi: 'Baru' }, { updatedAt })).toMatchObject({ status: 'ok' });
  expect(await fajar.ubah(temuan.id, { deskripsi: 'Lama' }, { updatedAt })).toMatchObject({ status: 'conflict' });
  expect(await fajar.ubah(temuan.id, { ulp: 'Tompeha' })).toMatchObject({ status: 'failed' });
  expect(await (await petugas(server, 'joko')).ubah(temuan.id, { deskripsi: 'Orang lain' })).toMatchObject({
    status: 'failed',
  });
  temuan.status = 'CLOSED';
  expect(await fajar.ubah(temuan.id, { deskripsi: 'Terlambat' })).toMatchObject({ status: 'failed' });
  expect(temuan.deskripsi).toBe('Baru');
});

test('it is cancelled, reopened with a reason, and deleted by those who may', async () => {
  const [fajar, eko] = [await petugas(server, 'fajar'), await petugas(server, 'eko')];
  const { temuan } = await fajar.buat();
  const jawab = async ({ send }: typeof fajar, ...permintaan: Parameters<typeof send>) =>
    (await send(...permintaan)).status;
  const alamat = `/api/temuan/${temuan.id}`;
  expect([
    await jawab(fajar, `PATCH ${alamat}`, { status: 'CANCELLED' }),
    await jawab(fajar, `PATCH ${alamat}`, { status: 'CANCELLED' }),
    await jawab(fajar, `PATCH ${alamat}`, { status: 'OPEN' }),
    await jawab(eko, `PATCH ${alamat}`, { status: 'OPEN' }),
  ]).toEqual([200, 409, 403, 200]);
  temuan.status = 'DELEGASI';
  expect(await jawab(fajar, `PATCH ${alamat}`, { status: 'CANCELLED' })).toBe(409);
  temuan.status = 'CLOSED';
  expect([
    await jawab(eko, `PATCH ${alamat}`, { status: 'OPEN' }),
    await jawab(eko, `DELETE ${alamat}`),
    await jawab(eko, `PATCH ${alamat}`, { status: 'OPEN', note: 'Kambuh' }),
    await jawab(fajar, `DELETE ${alamat}`),
  ]).toEqual([400, 409, 200, 200]);
});
