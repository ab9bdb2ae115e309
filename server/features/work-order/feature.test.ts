import { randomUUID } from 'node:crypto';

import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { pelapor } from '../../testing/laporan';
import { type NamaKeluarga } from '../laporan/keluarga';
import { catatTemuan } from '../temuan/buat';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo', jumlahGardu: 60, jumlahLaporan: 20, jumlahWorkOrder: 10 });
});
afterAll(() => server.close());

interface Baris {
  id: string;
  sumber: string;
  statusTampil: string;
  peran: string;
  penerimaAktif: number;
}
const rows = (body: unknown) => (body as { rows: Baris[] }).rows;

const ISI = { catatan: 'Segera', tenggat: null, prioritas: 'NORMAL', alasan: 'TEMUAN' };
const TEMPAT = { up3: 'Lawaro', ulp: 'Lawaro Kota', tanggalTemuan: '2026-01-05' };
function temuanBaru(isi: { klasifikasi: string; objek?: 'GARDU'; asetGarduId?: string }) {
  const oleh = [...server.state.accounts.values()].find(({ username }) => username === 'eko')!;
  const dasar = { id: randomUUID(), objek: 'JARINGAN' as const, items: [], ...TEMPAT };
  return catatTemuan(server.state, { ...dasar, ...isi }, { oleh, saat: Date.now() });
}
const temuanTerbuka = () => [...server.state.temuan.values()].filter(({ status }) => status === 'OPEN');

test('a finding gets one work order, which stands for it in the boxes and follows its report', async () => {
  const pemimpin = await signIn(server, 'eko');
  const temuan = temuanTerbuka().find(({ klasifikasi }) => klasifikasi === 'VEGETASI')!;
  const isi = { ...ISI, temuanId: temuan.id, peranPenerima: 'HAR_ROW' };
  expect((await pemimpin('POST /api/work-order', { ...isi, modul: 'pemeliharaan_jtmr' })).status).toBe(400);
  const { body } = await pemimpin('POST /api/work-order', { ...isi, modul: 'eksekusi_row' });
  const { id, penerimaAktif } = rows(body)[0]!;
  expect([penerimaAktif, temuan.status, temuan.delegatedToRole]).toEqual([1, 'DELEGASI', 'HAR_ROW']);
  expect((await pemimpin('POST /api/work-order', { ...isi, modul: 'eksekusi_row' })).status).toBe(409);

  const petugas = await pelapor(server, 'joko', 'eksekusi-row');
  const kotak = async () => {
    const semua = rows((await petugas.send('GET /api/kotak-tugas?aktif=1&jaringan=1')).body);
    return semua.filter((satu) => satu.id === id || satu.id === temuan.id).map(({ statusTampil }) => statusTampil);
  };
  expect(await kotak()).toEqual(['DITUGASKAN']);

  const { laporan } = await petugas.buat({ temuanId: temuan.id });
  expect(await kotak()).toEqual(['DIKERJAKAN']);
  await petugas.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
  expect([server.state.workOrder.get(id)?.status, temuan.status]).toEqual(['PENDING', 'PENDING']);
  expect(await kotak()).toEqual(['MENUNGGU_PERSETUJUAN']);
  expect((await petugas.send(`GET /api/work-order/${id}`)).body).toMatchObject({
    laporan: [{ id: laporan.id, status: 'PENDING' }],
  });
  expect((await pemimpin(`POST /api/work-order/${id}/batal`, { alasan: 'salah tim' })).status).toBe(409);

  // The trees have grown again: the next work order begins anew.
  await pemimpin(`PATCH /api/laporan-eksekusi-row/${laporan.id}/status`, { action: 'approve' });
  await pemimpin(`PATCH /api/temuan/${temuan.id}`, { status: 'OPEN', note: 'Tumbuh lagi' });
  const lagi = rows((await pemimpin('POST /api/work-order', { ...isi, modul: 'eksekusi_row' })).body)[0]!;
  expect((await petugas.send(`GET /api/work-order/${lagi.id}`)).body).toMatchObject({
    status: 'DELEGASI',
    jumlahLaporan: 0,
    statusLaporan: null,
  });
});

test('work that one crew was approved for stays closed, whatever becomes of another crew’s report', async () => {
  const pemimpin = await signIn(server, 'eko');
  const temuan = temuanBaru({ klasifikasi: 'VEGETASI' });
  const tugas = { ...ISI, modul: 'eksekusi_row', temuanId: temuan.id, peranPenerima: 'HAR_ROW' };
  const wo = server.state.workOrder.get(rows((await pemimpin('POST /api/work-order', tugas)).body)[0]!.id)!;
  const petugas = await pelapor(server, 'joko', 'eksekusi-row');
  async function lapor() {
    const { laporan } = await petugas.buat({ temuanId: temuan.id });
    await petugas.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
    return laporan;
  }
  const putuskan = (id: string, action: string) =>
    pemimpin(`PATCH /api/laporan-eksekusi-row/${id}/status`, { action, note: 'Kembar' });
  const keadaan = () => [temuan, wo].map(({ status, workflowHistory }) => [status, workflowHistory.at(-1)!.note]);

  const pertama = await lapor();
  await putuskan(pertama.id, 'approve');
  const ditutupPertama = ['CLOSED', pertama.idLaporan];
  const kedua = await lapor();
  expect(keadaan()).toEqual([ditutupPertama, ditutupPertama]);
  for (const action of ['reject', 'approve']) {
    if (action === 'approve') {
      await petugas.pindahkan(kedua.id, { action: 'submit_revision', targetStatus: 'REVISION' });
    }
    await putuskan(kedua.id, action);
    expect(keadaan()).toEqual([ditutupPertama, ditutupPertama]);
  }

  // Each approved report closes it by itself.
  await putuskan(pertama.id, 'reopen');
  expect(keadaan()).toEqual([
    ['CLOSED', kedua.idLaporan],
    ['CLOSED', kedua.idLaporan],
  ]);
  await putuskan(kedua.id, 'reopen');
  expect(keadaan()).toEqual([
    [kedua.status, kedua.idLaporan],
    [kedua.status, kedua.idLaporan],
  ]);
  expect(kedua.status).not.toBe('CLOSED');

  // Sent back as a double, a report doesn't send back the work of the crew that still waits.
  for (const { id } of [pertama, kedua]) {
    await petugas.pindahkan(id, { action: 'submit_revision', targetStatus: 'REVISION' });
  }
  await putuskan(kedua.id, 'reject');
  expect([temuan.status, wo.status]).toEqual(['REVISION', 'REVISION']);

  // Nor does a draft that somebody throws away give out anew what was sent back.
  await putuskan(pertama.id, 'reject');
  const { laporan: draf } = await petugas.buat({ temuanId: temuan.id });
  expect((await petugas.send(`DELETE /api/laporan-eksekusi-row/${draf.id}`)).status).toBe(200);
  expect([temuan.status, wo.status]).toEqual(['REJECT', 'REJECT']);
});

test('its receiver may refuse a work order, and only a cancelling opens the finding again', async () => {
  const [pemimpin, yantek, row] = await Promise.all(['eko', 'hadi', 'joko'].map((nama) => signIn(server, nama)));
  const temuan = temuanTerbuka()[0]!;
  const modul = temuan.klasifikasi === 'VEGETASI' ? 'eksekusi_p0' : 'pemeliharaan_jtmr';
  const isi = { ...ISI, modul, temuanId: temuan.id, peranPenerima: 'YANTEK', subUlp: null };
  const { id } = rows((await pemimpin!('POST /api/work-order', isi)).body)[0]!;
  const alasan = { alasan: 'Di luar wilayah' };
  expect((await row!(`POST /api/work-order/${id}/tolak`, alasan)).status).toBe(403);
  expect((await yantek!(`POST /api/work-order/${id}/tolak`, alasan)).status).toBe(200);
  expect(temuan.status).toBe('DELEGASI');
  expect((await pemimpin!(`POST /api/work-order/${id}/batal`, alasan)).status).toBe(200);
  expect([temuan.status, temuan.delegatedToRole]).toEqual(['OPEN', null]);
  const { body } = await pemimpin!('GET /api/notifikasi');
  expect(rows(body)[0]).toMatchObject({ judul: 'Work Order ditolak Hadi Saputra', deepLink: `/work-order/${id}` });
});

test('each substation gets its own work order, in the sub-ULP that was chosen', async () => {
  const send = await signIn(server, 'eko');
  const { body: opsi } = await send('GET /api/work-order/sub-ulp?ulp=LAWARO%20KOTA');
  expect(opsi).toMatchObject({ semua: 1, tanpaSubUlp: 0, opsi: [{ key: 'LAWARO UTARA', petugas: 1 }, { petugas: 0 }] });
  const asetGarduIds = [...server.state.gardu.values()].filter(({ ulp }) => ulp === 'Lawaro Kota').map(({ id }) => id);
  const isi = { ...ISI, modul: 'pengukuran_gardu', peranPenerima: 'YANTEK', asetGarduIds: asetGarduIds.slice(0, 2) };
  const buat = async (subUlp: string) => rows((await send('POST /api/work-order', { ...isi, subUlp })).body);
  expect((await buat('LAWARO UTARA')).map(({ penerimaAktif }) => penerimaAktif)).toEqual([1, 1]);
  expect((await buat('LAWARO PESISIR')).map(({ penerimaAktif }) => penerimaAktif)).toEqual([0, 0]);
});

const [AKUR, TETAP] = ['CLOSED', 'DELEGASI'];

interface Kejadian {
  /** The kind of the work order, and the class of its finding if it has one. */
  modul: string;
  temuan?: 'GARDU' | 'VEGETASI';
  laporan: NamaKeluarga;
  /** What somebody has made of the finding's class since. */
  kini?: string;
  diGarduLain?: true;
  /** The report lacks the substation's id. */
  hanyaKode?: true;
}

test.each<[string, Kejadian, string]>([
  ['a measurement', { modul: 'pengukuran_gardu', laporan: 'pengukuran-gardu' }, AKUR],
  ['one that names only the code', { modul: 'pengukuran_gardu', laporan: 'pengukuran-gardu', hanyaKode: true }, AKUR],
  ['one of another substation', { modul: 'pengukuran_gardu', laporan: 'pengukuran-gardu', diGarduLain: true }, TETAP],
  ['one where mending was asked for', { modul: 'pemeliharaan_gardu', laporan: 'pengukuran-gardu' }, TETAP],
  ['a mended substation', { modul: 'pemeliharaan_gardu', temuan: 'GARDU', laporan: 'pemeliharaan-gardu' }, AKUR],
  ['a tree cut there instead', { modul: 'pemeliharaan_gardu', temuan: 'GARDU', laporan: 'eksekusi-row' }, TETAP],
  ['trees that another crew has cut', { modul: 'eksekusi_row', temuan: 'VEGETASI', laporan: 'eksekusi-p0' }, AKUR],
  ['a mended line instead', { modul: 'eksekusi_row', temuan: 'VEGETASI', laporan: 'pemeliharaan-jtmr' }, TETAP],
  [
    'trees cut as ordered, though the finding has another class now',
    { modul: 'eksekusi_row', temuan: 'VEGETASI', kini: 'NON_VEGETASI', laporan: 'eksekusi-row' },
    AKUR,
  ],
])('an approved report closes only the work that it does: %s', async (_, kejadian, akhir) => {
  const { modul, temuan: jenis, laporan: nama, kini, diGarduLain, hanyaKode } = kejadian;
  const [gardu, garduLain] = [...server.state.gardu.values()].filter(({ ulp }) => ulp === 'Lawaro Kota');
  const eko = await pelapor(server, 'eko', nama);
  const diGarduIni = { klasifikasi: 'NON_VEGETASI', objek: 'GARDU', asetGarduId: gardu!.id } as const;
  const temuan = jenis && temuanBaru(jenis === 'GARDU' ? diGarduIni : { klasifikasi: jenis });
  const sasaran = temuan ? { temuanId: temuan.id } : { asetGarduIds: [gardu!.id] };
  const peranPenerima = modul === 'eksekusi_row' ? 'HAR_ROW' : 'HAR_KONSTRUKSI';
  const [wo] = rows((await eko.send('POST /api/work-order', { ...ISI, modul, peranPenerima, ...sasaran })).body);
  if (temuan && kini) temuan.klasifikasi = kini;
  const { id, kodeGardu } = (diGarduLain ? garduLain : gardu)!;
  const diGardu = { workOrderId: wo!.id, kodeGardu, garduSnapshot: hanyaKode ? null : { id } };
  const { laporan } = await eko.buat(nama.endsWith('gardu') ? diGardu : { temuanId: temuan!.id });
  await eko.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
  await eko.putuskan(laporan.id, 'approve');
  const pekerjaan = [server.state.workOrder.get(wo!.id)!, ...(temuan ? [temuan] : [])];
  expect([laporan, ...pekerjaan].map(({ status }) => status)).toEqual(['CLOSED', ...pekerjaan.map(() => akhir)]);
});

test('an old report becomes one of the next work order when it is reopened, and not when it is corrected', async () => {
  const [eko, indra] = [
    await pelapor(server, 'eko', 'pemeliharaan-jtmr'),
    await pelapor(server, 'indra', 'pemeliharaan-jtmr'),
  ];
  const temuan = temuanBaru({ klasifikasi: 'NON_VEGETASI' });
  const { laporan } = await indra.buat({ temuanId: temuan.id });
  await indra.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
  await eko.putuskan(laporan.id, 'approve');
  await eko.send(`PATCH /api/temuan/${temuan.id}`, { status: 'OPEN', note: 'Rusak lagi' });
  const isi = { ...ISI, modul: 'pemeliharaan_jtmr', peranPenerima: 'HAR_KONSTRUKSI', temuanId: temuan.id };
  const [wo] = rows((await eko.send('POST /api/work-order', isi)).body);
  const koreksi = { eksekutor: 'NON-YANTEK' };
  const { body } = await eko.send(`PATCH /api/laporan-eksekutor/pemeliharaan_jtmr/${laporan.id}`, koreksi);
  expect(body).toEqual({ berubah: true });
  const nantinya = async () => (await indra.send(`GET /api/work-order/${wo!.id}`)).body;
  expect(await nantinya()).toMatchObject({ jumlahLaporan: 0, status: 'DELEGASI' });
  await eko.putuskan(laporan.id, 'reopen', 'Rusak lagi');
  expect(await nantinya()).toMatchObject({ jumlahLaporan: 1, status: 'REJECT' });
});

test('a corrected substation gives a work order back, and a rejection doesn’t while another crew’s report waits', async () => {
  const send = await signIn(server, 'eko');
  const [tempat, lain] = [...server.state.gardu.values()].filter(({ ulp }) => ulp === 'Lawaro Kota');
  const pesan = async (isi: object) => rows((await send('POST /api/work-order', { ...ISI, ...isi })).body)[0]!.id;
  const status = (id: string) => server.state.workOrder.get(id)!.status;
  const ajukan = { action: 'submit_new', targetStatus: 'PENDING' };

  const ukur = { modul: 'pemeliharaan_gardu', peranPenerima: 'HAR_KONSTRUKSI', asetGarduIds: [tempat!.id] };
  const workOrderId = await pesan(ukur);
  const indra = await pelapor(server, 'indra', 'pemeliharaan-gardu');
  const { laporan } = await indra.buat({ workOrderId, garduSnapshot: { id: tempat!.id } });
  await indra.pindahkan(laporan.id, ajukan);
  expect(status(workOrderId)).toBe('PENDING');
  const eko = await pelapor(server, 'eko', 'pemeliharaan-gardu');
  await eko.ubah(laporan.id, { garduSnapshot: { id: lain!.id } });
  expect(status(workOrderId)).toBe('DELEGASI');

  const pohon = temuanBaru({ klasifikasi: 'VEGETASI' });
  const tebang = await pesan({ modul: 'eksekusi_row', peranPenerima: 'HAR_ROW', temuanId: pohon.id });
  const [joko, hadi] = [await pelapor(server, 'joko', 'eksekusi-row'), await pelapor(server, 'hadi', 'eksekusi-p0')];
  const [row, p0] = [await joko.buat({ temuanId: pohon.id }), await hadi.buat({ temuanId: pohon.id })];
  await joko.pindahkan(row.laporan.id, ajukan);
  await hadi.pindahkan(p0.laporan.id, ajukan);
  await (await pelapor(server, 'eko', 'eksekusi-row')).putuskan(row.laporan.id, 'reject', 'Kembar');
  expect([status(tebang), pohon.status]).toEqual(['PENDING', 'PENDING']);
});
