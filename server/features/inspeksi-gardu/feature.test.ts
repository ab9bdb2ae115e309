import { randomUUID } from 'node:crypto';

import { bacaBarisLaporan, bacaDetailLaporan } from '@/features/inspeksi-gardu/rekaman';

import { startServer, type StandIn } from '../../index';
import { deliver, signIn } from '../../testing/client';
import { KOMPONEN } from './inspeksi';

const KINI = Date.parse('2026-01-05T02:00:00Z');
let server: StandIn;

beforeAll(async () => {
  server = await startServer({ data: 'demo', now: () => KINI, jumlahLaporan: 60, jumlahGardu: 200 });
});
afterAll(() => server.close());

async function simpan(beda: object = {}, fotoRefs?: object[]): Promise<string> {
  const send = await signIn(server, 'fajar');
  const id = randomUUID();
  const [gardu] = server.state.gardu.values();
  const laporan = {
    id,
    tier: 1,
    tanggalInspeksi: '2026-01-05',
    asetGarduId: gardu!.id,
    kodeGardu: gardu!.kodeGardu,
    sumber: 'HP',
    latitude: null,
    longitude: null,
    diambilAt: null,
    catatan: null,
    items: [],
    komponen: KOMPONEN.map((komponen) => ({ komponen, kondisi: 'BAIK', keterangan: '' })),
    ...beda,
  };
  const foto = KOMPONEN.map((komponen) => ({ group: 'komponen', komponen, index: 0, hash: 'a'.repeat(64) }));
  const payload = { laporan, fotoRefs: fotoRefs ?? foto };
  const change = { type: 'inspeksi_gardu.simpan', resourceId: id, payload, clientActionAt: KINI };
  const { status, error } = await deliver(send, change);
  return error?.error ?? status;
}

test('the demo has inspections of every kind, and the app understands them all', async () => {
  const send = await signIn(server, 'adi');
  const rows = [];
  for (const tier of [1, 2]) {
    const { body } = await send(`GET /api/inspeksi-gardu?tier=${tier}`);
    rows.push(...(body as { rows: { id: string }[] }).rows);
  }
  expect(rows.every((row) => bacaBarisLaporan(row)!.idLaporan.startsWith('IGD-'))).toBe(true);
  const semua = await Promise.all(
    rows.map(async ({ id }) => bacaDetailLaporan((await send(`GET /api/inspeksi-gardu/${id}`)).body)!),
  );
  const ada = (cocok: (satu: (typeof semua)[number]) => unknown) => semua.some((satu) => cocok(satu));
  expect([
    new Set(semua.map(({ laporan }) => laporan.buktiHadir)).size,
    new Set(semua.map(({ laporan }) => laporan.tingkatTerburuk)).size,
    ada(({ laporan }) => laporan.status === 'DIBATALKAN'),
    ada(({ laporan }) => laporan.komponen === null && laporan.pengukuran),
    ada(({ laporan }) => laporan.komponen === null && laporan.jumlahTemuan > 0),
    ada(({ laporan }) => laporan.isiTertutup),
    ada(({ laporan }) => laporan.digabungDari.length > 0),
    ada(({ temuan }) => temuan.some(({ status }) => status === 'DELEGASI')),
    ada(({ riwayat }) => riwayat.length > 0),
  ]).toEqual([5, 4, ...Array<boolean>(7).fill(true)]);
});

test.each<[string, object, object[] | undefined, string]>([
  ['a whole one', {}, undefined, 'ok'],
  ['one of tomorrow', { tanggalInspeksi: '2026-01-06' }, undefined, 'Tanggal inspeksi melewati hari ini'],
  ['one of an unknown substation', { asetGarduId: 'x' }, undefined, 'Gardu tidak dikenal'],
  ['one without photos', {}, [], 'GARDU tanpa foto'],
  ['one of four components', { komponen: [] }, undefined, 'laporan.komponen: lima komponen'],
])('of new inspections, %s gets its answer', async (_, beda, foto, jawaban) => {
  expect(await simpan(beda, foto)).toBe(jawaban);
});
