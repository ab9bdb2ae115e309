import { readFileSync } from 'node:fs';
import path from 'node:path';

import * as v from 'valibot';

import {
  type EksekusiRow,
  eksekusiP0ListResponseSchema,
  eksekusiP0Schema,
  eksekusiRowListResponseSchema,
  eksekusiRowSchema,
} from '@/shared/schemas/eksekusi';
import { garduListResponseSchema } from '@/shared/schemas/gardu';
import { kmsRowListResponseSchema, kmsRowSchema } from '@/shared/schemas/kms-row';
import {
  masterJenisPohonListResponseSchema,
  masterMaterialListResponseSchema,
  masterPekerjaanGarduListResponseSchema,
  masterPekerjaanJtmListResponseSchema,
  masterPenyulangListResponseSchema,
  masterUnitListResponseSchema,
} from '@/shared/schemas/master';
import {
  pemeliharaanGarduDetailResponseSchema,
  pemeliharaanGarduListResponseSchema,
} from '@/shared/schemas/pemeliharaan-gardu';
import {
  pemeliharaanJtmrDetailResponseSchema,
  pemeliharaanJtmrListResponseSchema,
} from '@/shared/schemas/pemeliharaan-jtmr';
import { penebanganEkstraListResponseSchema, penebanganEkstraSchema } from '@/shared/schemas/penebangan-ekstra';
import {
  pengukuranGarduDetailResponseSchema,
  pengukuranGarduListResponseSchema,
} from '@/shared/schemas/pengukuran-gardu';
import {
  penyeimbanganGarduDetailResponseSchema,
  penyeimbanganGarduListResponseSchema,
} from '@/shared/schemas/penyeimbangan-gardu';

import { jarak } from '../features/jaringan/jaringan';
import { startServer, type StandIn } from '../index';
import { signIn } from '../testing/client';
import { tanggalWita } from './waktu';
import { POSISI_DEMO } from './wilayah';

// 07.30 on a Monday in WITA, when it is still Sunday in UTC and the working day has hardly begun.
const NOW = Date.parse('2026-01-04T23:30:00Z');

let server: StandIn;
let send: Awaited<ReturnType<typeof signIn>>;
beforeAll(async () => {
  server = await startServer({ data: 'demo', now: () => NOW, jumlahLaporan: 60 });
  send = await signIn(server, 'adi');
});
afterAll(() => server.close());

/** Fails when the answer doesn't fit. */
const read = async (path: string, schema: v.GenericSchema) => v.parse(schema, (await send(`GET /api/${path}`)).body);

test.each([
  ['aset-gardu?limit=5000', garduListResponseSchema],
  ['master-penyulang', masterPenyulangListResponseSchema],
  ['master-jenis-pohon', masterJenisPohonListResponseSchema],
  ['master-unit', masterUnitListResponseSchema],
  ['master-pekerjaan-jtm', masterPekerjaanJtmListResponseSchema],
  ['master-pekerjaan-gardu', masterPekerjaanGarduListResponseSchema],
  ['master-material', masterMaterialListResponseSchema],
])('the app understands %s', async (path, schema) => {
  expect(await read(path, schema)).toMatchObject({ total: expect.any(Number) });
});

test.each([
  ['eksekusi-row', eksekusiRowListResponseSchema, eksekusiRowSchema],
  ['eksekusi-p0', eksekusiP0ListResponseSchema, eksekusiP0Schema],
  ['kms-row', kmsRowListResponseSchema, kmsRowSchema],
  ['penebangan-ekstra', penebanganEkstraListResponseSchema, penebanganEkstraSchema],
  ['pemeliharaan-jtmr', pemeliharaanJtmrListResponseSchema, pemeliharaanJtmrDetailResponseSchema],
  ['pemeliharaan-gardu', pemeliharaanGarduListResponseSchema, pemeliharaanGarduDetailResponseSchema],
  ['pengukuran-gardu', pengukuranGarduListResponseSchema, pengukuranGarduDetailResponseSchema],
  ['penyeimbangan-gardu', penyeimbanganGarduListResponseSchema, penyeimbanganGarduDetailResponseSchema],
])('the app understands every report of %s, in all states and none from the future', async (family, list, detail) => {
  const { laporan } = (await read(`laporan-${family}`, list)) as { laporan: EksekusiRow[] };
  expect(new Set(laporan.map(({ status }) => status))).toEqual(
    new Set(['DRAFT', 'PENDING', 'REVISION', 'REJECT', 'CLOSED']),
  );
  expect(laporan[0]!.tanggal).toBe('2026-01-05');
  await Promise.all(laporan.map(({ id }) => read(`laporan-${family}/${id}`, detail)));
});

test.each([
  ['joko', 'eksekusi-row'],
  ['hadi', 'eksekusi-p0'],
  ['eko', 'kms-row'],
  ['indra', 'pemeliharaan-gardu'],
  ['fajar', 'pengukuran-gardu'],
] as const)('%s has own reports of %s in every state, from today to almost a year ago', async (username, family) => {
  const full = await startServer({ data: 'demo', now: () => NOW });
  const own = [...full.state.laporan[family].values()].filter(
    ({ createdByEmail }) => createdByEmail === `${username}@dorirur.test`,
  );
  await full.close();
  expect(new Set(own.map(({ status }) => status)).size).toBe(5);
  expect([own[0]!.tanggal, own.at(-1)!.tanggal < '2025-03']).toEqual(['2026-01-05', true]);
  expect(own.filter(({ updatedAt }) => Date.parse(updatedAt) > NOW)).toEqual([]);
});

test('nothing was ordered on the day when it was due, or later', () => {
  const terlalu = [...server.state.workOrder.values()].filter(
    ({ tenggat, createdAt }) => tenggat !== null && tenggat <= tanggalWita(Date.parse(createdAt)),
  );
  expect(terlalu).toEqual([]);
});

test('the README says where the running patrol is, and which substation calls for work first', async () => {
  const readme = readFileSync(path.join(__dirname, '../../README.md'), 'utf8');
  const [, lintang, bujur] = /latitude \*\*([-\d.]+)\*\* and longitude \*\*([\d.]+)\*\*/.exec(readme)!;
  expect([lintang, bujur].map(Number)).toEqual(POSISI_DEMO);

  const full = await startServer({ data: 'demo', now: () => NOW });
  const { inspeksiRutin, jaringan } = full.state;
  const { hasil } = [...inspeksiRutin.values()].find(({ status }) => status === 'AKTIF')!;
  const { tiang } = jaringan.saluran.find(({ segmen }) => segmen === hasil[0]!.segmen)!;
  const letak = tiang.map(({ tiangId }) => jaringan.tiang.get(tiangId)!);
  const jauh = letak.map(({ latitude, longitude }) => jarak([latitude ?? 0, longitude ?? 0], POSISI_DEMO));
  expect(Math.min(...jauh)).toBeLessThan(50);

  const { body } = await (await signIn(full, 'eko'))('GET /api/work-order/usulan');
  const [usulan] = (body as { rows: { gardu: { kodeGardu: string } }[] }).rows;
  expect(readme).toContain(`substation ${usulan!.gardu.kodeGardu}`);
  await full.close();
});

test('a year has an outage, patrols of both tiers and a mended finding from its first minutes on, and none of them is still to come', async () => {
  const now = Date.parse('2026-12-31T16:05:00Z');
  const { state, close } = await startServer({ data: 'demo', now: () => now });
  const semua = [
    ...[...state.gangguan.values()].map((satu) => ({ ...satu, apa: 'gangguan', saat: satu.waktuKejadian })),
    ...[...state.inspeksiRutin.values()].map((satu) => ({ ...satu, apa: `patroli ${satu.tier}`, saat: satu.mulaiAt })),
    ...[...state.temuan.values()].map((satu) => ({ ...satu, apa: `temuan ${satu.status}`, saat: satu.createdAt })),
  ];
  await close();
  const tahunIni = semua.filter(({ ulp, saat }) => ulp === 'Lawaro Kota' && tanggalWita(Date.parse(saat)) >= '2027');
  const ada = ['gangguan', 'patroli 1', 'patroli 2', 'temuan CLOSED'];
  expect(tahunIni.map(({ apa }) => apa)).toEqual(expect.arrayContaining(ada));
  const waktu = JSON.stringify(semua).match(/\d{4}-\d\d-\d\dT[\d:.]+Z/g)!;
  expect(waktu.filter((saat) => Date.parse(saat) > now)).toEqual([]);
});

test('no finding and no work order has a step that is still to come', () => {
  const { temuan, workOrder } = server.state;
  const saat = [...temuan.values(), ...workOrder.values()].flatMap((satu) => satu.workflowHistory.map(({ at }) => at));
  expect(saat.filter((at) => Date.parse(at) > NOW)).toEqual([]);
});
