import { withStandIn } from '@/testing/stand-in';

import { rencanaApi } from './api';
import { formKosong, isianDari, type IsiRencana } from './isian';
import { hapusRencana, simpanRencana, sudahSampai, type FormulirRencana } from './kirim';

const standIn = withStandIn();
const HARI = '2026-03-05';
const RENCANA = {
  ...formKosong(HARI),
  pekerjaan: 'KONSTRUKSI',
  tim: 'HAR 1',
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  task: 'Ganti tiang',
};

const semuaDiServer = () => [...standIn.server.state.rencana.values()];
const diServer = () => semuaDiServer()[0]!;

/** Opens the form of the one plan, which somebody else changes before it is saved. */
async function buka(orangLain: Partial<IsiRencana>): Promise<FormulirRencana> {
  standIn.signIn('eko');
  await rencanaApi.buat(RENCANA);
  const { rencana, wilayah } = await rencanaApi.jendela({ from: HARI, to: HARI });
  const awal = isianDari(rencana[0]!, wilayah);
  await rencanaApi.ubah(rencana[0]!.id, { ...awal, ...orangLain });
  return { id: rencana[0]!.id, awal };
}

test.each([
  ['some weeks', { tanggalMulai: '2026-03-20', tanggalSelesai: '2026-03-21' }],
  ['half a year', { tanggalMulai: '2026-09-01', tanggalSelesai: '2026-09-02' }],
])('a remark that one leader adds leaves a plan where another has moved it, by %s', async (_jauh, pindah) => {
  const formulir = await buka(pindah);
  expect(await simpanRencana(formulir, { ...formulir.awal, keterangan: 'Tunggu material' })).toBeNull();
  expect(diServer()).toMatchObject({ ...RENCANA, ...pindah, keterangan: 'Tunggu material' });
});

test('who moves a plan that another leader has just moved is told, and his second press saves only that', async () => {
  const formulir = await buka({ tanggalSelesai: '2026-03-09', tim: 'HAR 2' });
  const pindah = { tanggalMulai: '2026-03-06', tanggalSelesai: '2026-03-06' };
  const isi = { ...formulir.awal, ...pindah };
  const gagal = await simpanRencana(formulir, isi);
  expect(gagal?.pesan).toMatch(/^Orang lain baru saja mengubah isian yang sama/);
  expect(diServer()).toMatchObject({ tanggalMulai: HARI, tanggalSelesai: '2026-03-09' });

  expect(await simpanRencana(gagal!.formulir, isi)).toBeNull();
  expect(diServer()).toMatchObject({ ...RENCANA, ...pindah, tim: 'HAR 2' });
});

test('who changes a plan that another leader has deleted is told, and his second press makes it anew', async () => {
  const formulir = await buka({});
  standIn.server.state.rencana.clear();
  const isi = { ...formulir.awal, keterangan: 'Tunggu material' };
  const gagal = await simpanRencana(formulir, isi);
  expect([gagal?.pesan.slice(0, 28), semuaDiServer()]).toEqual(['Orang lain sudah menghapus r', []]);
  expect(await simpanRencana(gagal!.formulir, isi)).toBeNull();
  expect(semuaDiServer()).toMatchObject([{ ...RENCANA, keterangan: 'Tunggu material' }]);
});

test('who takes his remark back after such a clash leaves that of the other leader', async () => {
  const formulir = await buka({ keterangan: 'Tunggu material' });
  const gagal = await simpanRencana(formulir, { ...formulir.awal, keterangan: 'Besok', tim: 'HAR 2' });
  expect(gagal?.pesan).toMatch(/^Orang lain/);
  expect(await simpanRencana(gagal!.formulir, { ...formulir.awal, tim: 'HAR 2' })).toBeNull();
  expect(diServer()).toMatchObject({ tim: 'HAR 2', keterangan: 'Tunggu material' });
});

test('who takes over the other leader’s remark after such a clash is told when that has changed once more', async () => {
  const formulir = await buka({ keterangan: 'Tunggu material' });
  const gagal = await simpanRencana(formulir, { ...formulir.awal, keterangan: 'Besok' });
  await rencanaApi.ubah(formulir.id!, { ...formulir.awal, keterangan: 'Material ada' });
  const lagi = await simpanRencana(gagal!.formulir, { ...formulir.awal, keterangan: 'Tunggu material' });
  expect([lagi?.pesan.slice(0, 10), diServer().keterangan]).toEqual(['Orang lain', 'Material ada']);
});

test('who insists on his task takes a plan back whole that another leader has just made work on a line', async () => {
  const formulir = await buka({ pekerjaan: 'ROW', penyulang: 'Melati', zona: 'Z1', task: '' });
  const isi = { ...formulir.awal, task: 'Ganti LBS' };
  const gagal = await simpanRencana(formulir, isi);
  expect(await simpanRencana(gagal!.formulir, isi)).toBeNull();
  expect(diServer()).toMatchObject({ ...RENCANA, task: 'Ganti LBS' });
});

test('a press that never got as far as the save takes no credit for the same change of another leader', async () => {
  const formulir = await buka({ tim: 'HAR 2' });
  standIn.server.fail({ path: '/api/rencana-kerja', method: 'GET', how: 'drop-before' });
  const gagal = await simpanRencana(formulir, { ...formulir.awal, tim: 'HAR 2' });
  expect(await simpanRencana(gagal!.formulir, { ...formulir.awal, keterangan: 'Tunggu material' })).toBeNull();
  expect(diServer()).toMatchObject({ tim: 'HAR 2', keterangan: 'Tunggu material' });
});

/** The answer of a proxy that lets nothing through. */
const KOSONG = { status: 200, body: null };

test.each(['gone-after', 'drop-before', KOSONG] as const)(
  'a change of a plan whose save met %j can be taken back or changed again, and leaves what others have changed',
  async (how) => {
    const formulir = await buka({ keterangan: 'Tunggu material' });
    standIn.server.fail({ path: `/api/rencana-kerja/${formulir.id}`, method: 'PATCH', how });
    const gagal = await simpanRencana(formulir, { ...formulir.awal, tim: 'HAR 2', task: 'Ganti FCO' });
    expect(await simpanRencana(gagal!.formulir, { ...formulir.awal, task: 'Ganti LBS' })).toBeNull();
    expect(diServer()).toMatchObject({ ...RENCANA, task: 'Ganti LBS', keterangan: 'Tunggu material' });
  },
);

test.each(['gone-after', 'drop-before', KOSONG] as const)(
  'a new plan whose save met %j is made once, with what was changed before the next press',
  async (how) => {
    standIn.signIn('eko');
    await rencanaApi.buat(RENCANA);
    standIn.server.fail({ path: '/api/rencana-kerja', method: 'POST', how });
    const gagal = await simpanRencana({ id: null, awal: formKosong(HARI) }, RENCANA);
    expect(gagal?.pesan).toMatch(/mungkin sudah tersimpan/);
    expect(await simpanRencana(gagal!.formulir, { ...RENCANA, tim: 'HAR 2' })).toBeNull();
    expect(semuaDiServer()).toMatchObject([RENCANA, { ...RENCANA, tim: 'HAR 2' }]);
  },
);

test('a new plan that has arrived is known also with what its form had hidden', async () => {
  standIn.signIn('eko');
  await rencanaApi.buat(RENCANA);
  const formulir = { id: null, awal: formKosong(HARI), takTerjawab: [RENCANA] };
  expect(await sudahSampai(formulir, { ...RENCANA, penyulang: 'Melati' })).toBe(true);
});

test('a plan that the server has stored or deleted without a word counts as such', async () => {
  standIn.signIn('eko');
  standIn.server.fail({ path: '/api/rencana-kerja', method: 'POST', how: 'no-content' });
  expect(await simpanRencana({ id: null, awal: formKosong(HARI) }, RENCANA)).toBeNull();
  const { id } = diServer();
  standIn.server.fail({ path: `/api/rencana-kerja/${id}`, method: 'PATCH', how: 'no-content' });
  expect(await simpanRencana({ id, awal: RENCANA }, { ...RENCANA, tim: 'HAR 2' })).toBeNull();
  expect(semuaDiServer()).toMatchObject([{ ...RENCANA, tim: 'HAR 2' }]);

  const [tersimpan] = (await rencanaApi.jendela({ from: HARI, to: HARI })).rencana;
  const hapus = (how: 'no-content' | typeof KOSONG) => {
    standIn.server.fail({ path: `/api/rencana-kerja/${id}`, method: 'DELETE', how });
    return hapusRencana(tersimpan!);
  };
  await expect(hapus(KOSONG)).rejects.toThrow('tidak memberi jawaban');
  await hapus('no-content');
  expect(semuaDiServer()).toEqual([]);
});

test('a new plan whose answer was lost, and which a colleague has changed since, is not made twice', async () => {
  standIn.signIn('eko');
  standIn.server.fail({ path: '/api/rencana-kerja', method: 'POST', how: 'gone-after' });
  const gagal = await simpanRencana({ id: null, awal: formKosong(HARI) }, RENCANA);
  const besok = { tanggalMulai: '2026-03-06', tanggalSelesai: '2026-03-06' };
  await rencanaApi.ubah(diServer().id, { ...RENCANA, ...besok, tim: 'HAR 3' });

  const isi = { ...RENCANA, tim: 'HAR 2' };
  const bentrok = await simpanRencana(gagal!.formulir, isi);
  expect(bentrok?.pesan).toMatch(/^Orang lain baru saja mengubah isian yang sama/);
  expect(await simpanRencana(bentrok!.formulir, isi)).toBeNull();
  expect(semuaDiServer()).toMatchObject([{ ...isi, ...besok }]);
});

test('a new plan is made also when its save never arrived and a namesake has made another one meanwhile', async () => {
  standIn.signIn('eko');
  standIn.server.fail({ path: '/api/rencana-kerja', method: 'POST', how: 'drop-before' });
  const gagal = await simpanRencana({ id: null, awal: formKosong(HARI) }, RENCANA);
  const milikLain = { ...RENCANA, tim: 'HAR 7', task: 'Pasang FCO' };
  await rencanaApi.buat(milikLain);
  expect(await simpanRencana(gagal!.formulir, RENCANA)).toBeNull();
  expect(semuaDiServer()).toMatchObject([milikLain, RENCANA]);
});

test.each<[string, Partial<IsiRencana>]>([
  ['with other work', { task: 'Pasang FCO' }],
  ['on another day', { tanggalMulai: '2026-03-06', tanggalSelesai: '2026-03-06' }],
])(
  'the next plan %s after one whose answer was lost doesn’t take its place, and is made by the press after',
  async (_, beda) => {
    standIn.signIn('eko');
    standIn.server.fail({ path: '/api/rencana-kerja', method: 'POST', how: 'gone-after' });
    const gagal = await simpanRencana({ id: null, awal: formKosong(HARI) }, RENCANA);
    const berikutnya = { ...RENCANA, ...beda };
    const berhenti = await simpanRencana(gagal!.formulir, berikutnya);
    expect([berhenti?.pesan.slice(0, 36), semuaDiServer().length]).toEqual(['Rencana sebelumnya sudah tersimpan. ', 1]);
    expect(await simpanRencana(berhenti!.formulir, berikutnya)).toBeNull();
    expect(semuaDiServer()).toMatchObject([RENCANA, berikutnya]);
  },
);

test('a new plan that was moved by months between two saves without an answer is made once', async () => {
  standIn.signIn('eko');
  const nanti = { ...RENCANA, tanggalMulai: '2026-06-05', tanggalSelesai: '2026-06-05' };
  let formulir: FormulirRencana = { id: null, awal: formKosong(HARI) };
  for (const [how, isi] of [
    ['drop-before', RENCANA],
    ['gone-after', nanti],
  ] as const) {
    standIn.server.fail({ path: '/api/rencana-kerja', method: 'POST', how });
    formulir = (await simpanRencana(formulir, isi))!.formulir;
  }
  expect(await simpanRencana(formulir, nanti)).toBeNull();
  expect(semuaDiServer()).toMatchObject([nanti]);
});

test('who deletes a plan that another leader has just moved is told first, and his second press deletes it', async () => {
  standIn.signIn('eko');
  await rencanaApi.buat(RENCANA);
  const dilihat = (await rencanaApi.jendela({ from: HARI, to: HARI })).rencana[0]!;
  await rencanaApi.ubah(dilihat.id, {
    ...RENCANA,
    tanggalMulai: '2026-06-05',
    tanggalSelesai: '2026-06-05',
    tim: 'HAR 2',
  });
  await expect(hapusRencana(dilihat)).rejects.toThrow(/^Orang lain baru saja mengubah rencana ini/);
  expect(semuaDiServer()).toHaveLength(1);
  await hapusRencana(dilihat);
  expect(semuaDiServer()).toEqual([]);
});
