import { v7 as uuidv7 } from 'uuid';

import { hapusMutasi, ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { getDb } from '@/shared/db/sqlite';
import type { NewPhoto } from '@/shared/form/photos';
import { runLaporanAction } from '@/shared/laporan/aksi';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { catatanPengaju } from '@/shared/laporan/rekaman';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { tickSekali } from '@/shared/mutation-queue/worker/worker';
import { laporanTerkirim } from '@/shared/sync/tanda-terima';
import { MINUTE_MS } from '@/shared/util/durasi';
import { ISI_GARDU } from '@/testing/gardu';
import { fotoBernama, kirimSemua, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import type { Gardu } from '../../../server/features/gardu/gardu';
import { pengajuanApi } from './api';
import { EMPTY_ASET_FORM, formToPayload, perJenis } from './aturan/model';
import { saveAsetGarduRequest, type SaveAsetGarduRequestInput } from './kirim';
import { bacaPengajuan } from './rekaman';
import { setujuiPengajuan } from './setujui';

const standIn = withStandIn();
const { foto } = fotoBernama();

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('eko');
});

const ISI = {
  ...EMPTY_ASET_FORM,
  ...ISI_GARDU,
  kodeGardu: 'LWK9001',
  latitude: '-0.87',
  longitude: '122.75',
  kapasitas: '100',
  fasa: '3',
};

/** The form's side of a request: it remembers where the request stands, and which photos have arrived. */
function pengajuan(awal: Partial<SaveAsetGarduRequestInput> = {}) {
  const requestId = uuidv7();
  const sampai: string[] = [];
  let status: SaveAsetGarduRequestInput['status'] = null;
  return {
    requestId,
    sampai,
    status: () => status,
    diServer: () => standIn.server.state.pengajuanGardu.create.get(requestId),
    simpan: (beda: Partial<SaveAsetGarduRequestInput> = {}) =>
      saveAsetGarduRequest({
        mode: 'create',
        requestId,
        status,
        publish: true,
        form: ISI,
        newFoto: perJenis(() => []),
        onStatus: (baru) => (status = baru),
        onDiubah: () => {},
        onFotoSampai: ({ key }) => sampai.push(key),
        onFotoProgress: () => {},
        ...awal,
        ...beda,
      }),
  };
}

async function limaFoto() {
  const semua = (await foto('gardu', 'trafo', 'nameplate', 'phbtr', 'phbtr-dalam')) as NewPhoto[];
  const sisa = [...semua];
  return perJenis(() => [sisa.shift()!]);
}

/** The save waits for the outbox, whose worker the test turns. */
async function sambilMengirim<Hasil>(kerja: Promise<Hasil>): Promise<Hasil> {
  let selesai = false;
  const hasil = kerja.finally(() => (selesai = true));
  hasil.catch(() => {});
  while (!selesai) {
    await tickSekali();
    await new Promise((lanjut) => setTimeout(lanjut, 20));
  }
  return hasil;
}

test('with a signal a new request arrives with its photos, and goes to the approver behind them', async () => {
  const onFotoBerangkat = jest.fn();
  const { simpan, diServer, sampai } = pengajuan({ onFotoBerangkat });
  const hasil = await sambilMengirim(simpan({ newFoto: await limaFoto() }));
  expect(onFotoBerangkat).toHaveBeenLastCalledWith(expect.anything(), { jenis: 'PHBTR Dalam', diServer: 0 });
  expect(hasil).toMatchObject({ outcome: 'applied', tertahanDraf: false, fotoErrors: [] });
  expect(diServer()).toMatchObject({ status: 'PENDING', kodeGardu: 'LWK9001' });
  expect(diServer()!.eviden.map(({ jenis, fotoUrls }) => [jenis, fotoUrls.length])).toHaveLength(5);
  expect(sampai).toHaveLength(5);
});

test('without a signal it stays a draft that lacks its photos; without new photos both changes wait', async () => {
  setSinyal(false);
  const { simpan, diServer } = pengajuan();
  const hasil = await simpan({ newFoto: await limaFoto() });
  expect(hasil).toMatchObject({ outcome: 'queued', tertahanDraf: true, fotoDeferred: 5 });
  expect(await pengajuan().simpan()).toMatchObject({ outcome: 'queued', tertahanDraf: false });
  expect((await getMutations()).map(({ type }) => type.split('.')[1]).sort()).toEqual([
    ...['create', 'create', 'workflow_transition'],
  ]);
  setSinyal(true);
  await kirimSemua();
  expect(diServer()?.status).toBe('DRAFT');
});

test('a photo that fails keeps the request a draft, and a refused create can be sent again', async () => {
  const { requestId, simpan, diServer, status, sampai } = pengajuan();
  const salah = { ...ISI, up3: 'Mandiga', ulp: 'Mandiga' };
  await expect(sambilMengirim(simpan({ form: salah }))).rejects.toThrow('out of ulp scope');
  expect([await getMutations(), status()]).toEqual([[], null]);

  standIn.server.fail({ path: `/api/aset-gardu-create-request/${requestId}/foto/Gardu`, how: { status: 500 } });
  const hasil = await sambilMengirim(simpan({ newFoto: await limaFoto() }));
  expect(hasil).toMatchObject({ tertahanDraf: true, fotoErrors: [{ jenis: 'Gardu', index: 0 }] });
  expect([diServer()?.status, status(), sampai.length]).toEqual(['DRAFT', 'DRAFT', 4]);

  // Without a signal, its form only asks for the missing one.
  setSinyal(false);
  const get = (id: string) => pengajuanApi.get('create', id);
  const { data } = await bacaTerbaru({ modul: 'aset_gardu_create_request', get }, requestId);
  setSinyal(true);
  const terisi = bacaPengajuan(data!).eviden.map(({ jenis, fotoUrls }) => `${jenis} ${fotoUrls.length}`);
  expect(terisi).toEqual(['Trafo 1', 'Nameplate 1', 'PHBTR 1', 'PHBTR Dalam 1']);
});

test('what is kept of a new request’s form counts as sent once its save is done, and not after one that has failed', async () => {
  const { requestId, simpan } = pengajuan();
  const kirim = (beda: Partial<SaveAsetGarduRequestInput>) =>
    sambilMengirim(simpan({ tandaTerima: { laporanId: requestId, draftId: null }, ...beda }));
  await expect(kirim({ form: { ...ISI, up3: 'Mandiga', ulp: 'Mandiga' } })).rejects.toThrow('out of ulp scope');
  // The server takes the request, but doesn't hand it to the approver.
  await expect(kirim({})).rejects.toThrow('belum lengkap');
  expect(await laporanTerkirim([requestId])).toEqual(new Set());
  // The app may end before the next save has stored anything.
  const transaksi = jest.spyOn(getDb(), 'transaction').mockReturnValue(new Promise(() => {}));
  void simpan({ tandaTerima: { laporanId: requestId, draftId: null } });
  await until(() => transaksi.mock.calls.length > 0);
  transaksi.mockRestore();
  expect(await laporanTerkirim([requestId])).toEqual(new Set());
  await kirim({ newFoto: await limaFoto() });
  expect(await laporanTerkirim([requestId])).toEqual(new Set([requestId]));
});

test('a refused new request can be sent again also when the phone was full meanwhile', async () => {
  const { requestId, simpan, diServer } = pengajuan({ publish: false });
  const kirim = (beda: Partial<SaveAsetGarduRequestInput>) =>
    sambilMengirim(simpan({ tandaTerima: { laporanId: requestId, draftId: null }, ...beda }));
  const db = getDb();
  const run = db.run.bind(db);
  const penuh = jest
    .spyOn(db, 'run')
    .mockImplementation((sql, isi) =>
      sql.startsWith('DELETE FROM laporan_terkirim') ? Promise.reject(new Error('full')) : run(sql, isi),
    );
  await expect(kirim({ form: { ...ISI, up3: 'Mandiga', ulp: 'Mandiga' } })).rejects.toThrow('out of ulp scope');
  penuh.mockRestore();
  await kirim({});
  expect(diServer()?.status).toBe('DRAFT');
});

test('a photo whose answer was lost counts as arrived, and one that never arrived as missing, also behind another', async () => {
  const { requestId, simpan, diServer, sampai } = pengajuan();
  const path = (jenis: string) => `/api/aset-gardu-create-request/${requestId}/foto/${jenis}`;
  standIn.server.fail({ path: path('Gardu'), how: 'drop-after' });
  // The first of the two arrives.
  standIn.server.fail({ path: path('Trafo'), how: { lateMs: 0 } });
  standIn.server.fail({ path: path('Trafo'), how: 'drop-before' });
  // From a proxy on the way.
  standIn.server.fail({ path: path('Nameplate'), how: { status: 200, body: null } });
  const lima = await limaFoto();
  const newFoto = { ...lima, Trafo: [...lima.Trafo, ...((await foto('trafo 2')) as NewPhoto[])] };
  const hasil = await sambilMengirim(simpan({ newFoto }));
  expect(hasil.fotoErrors.map(({ jenis, index }) => `${jenis} ${index}`)).toEqual(['Trafo 1', 'Nameplate 0']);
  expect([hasil.tertahanDraf, sampai.length]).toEqual([true, 4]);
  expect(diServer()!.eviden.map(({ jenis, fotoUrls }) => [jenis, fotoUrls.length])).toEqual([
    ...[
      ['Gardu', 1],
      ['Trafo', 1],
      ['PHBTR', 1],
      ['PHBTR Dalam', 1],
    ],
  ]);
});

test('on a signal that takes no photo, nobody waits for each of them to fail', async () => {
  const { simpan } = pengajuan();
  const jam = performance.now.bind(performance);
  let lewat = 0;
  jest.spyOn(performance, 'now').mockImplementation(() => jam() + lewat);
  const unggah = jest.spyOn(pengajuanApi, 'unggahFoto').mockImplementation(() => {
    lewat += MINUTE_MS;
    return Promise.reject(new Error('Server terlalu lama menjawab.'));
  });
  const { fotoErrors, tertahanDraf } = await sambilMengirim(simpan({ newFoto: await limaFoto() }));
  expect([unggah.mock.calls.length, fotoErrors.length, tertahanDraf]).toEqual([1, 5, true]);
  jest.restoreAllMocks();
});

test('a photo whose answer was lost counts as missing for good only once the server has said so', async () => {
  const onFotoTakSampai = jest.fn();
  const { requestId, simpan } = pengajuan({ onFotoTakSampai, publish: false });
  const path = `/api/aset-gardu-create-request/${requestId}`;
  const kirim = async (nama: string) => {
    const [satu] = (await foto(nama)) as [NewPhoto];
    standIn.server.fail({ path: `${path}/foto/Trafo`, how: 'drop-before' });
    await sambilMengirim(simpan({ newFoto: perJenis((jenis) => (jenis === 'Trafo' ? [satu] : [])) }));
  };
  await kirim('hilang');
  expect(onFotoTakSampai.mock.calls).toEqual([['Trafo']]);
  standIn.server.fail({ path, method: 'GET', how: { lateMs: 0 } });
  standIn.server.fail({ path, method: 'GET', how: 'drop-before' });
  await kirim('entah');
  expect(onFotoTakSampai).toHaveBeenCalledTimes(1);
});

test('a photo that never arrived isn’t taken for the one before it, of which nobody could tell whether it had', async () => {
  const { requestId, simpan, diServer, sampai } = pengajuan();
  const path = `/api/aset-gardu-create-request/${requestId}`;
  // The photos are counted at first, and can't be after the first lost answer.
  standIn.server.fail({ path, method: 'GET', how: { lateMs: 0 } });
  standIn.server.fail({ path, method: 'GET', how: 'drop-before' });
  standIn.server.fail({ path: `${path}/foto/Trafo`, how: 'drop-after' });
  standIn.server.fail({ path: `${path}/foto/Trafo`, how: 'drop-before' });
  const dua = (await foto('pertama', 'kedua')) as NewPhoto[];
  const hasil = await sambilMengirim(simpan({ newFoto: perJenis((jenis) => (jenis === 'Trafo' ? dua : [])) }));
  expect(diServer()!.eviden.map(({ fotoUrls }) => fotoUrls.length)).toEqual([1]);
  expect([hasil.fotoErrors.map(({ index }) => index), sampai]).toEqual([[0, 1], []]);
});

test('a change that was filled from an old copy of the register proposes only what its author has changed', async () => {
  const { gardu: register, pengajuanGardu } = standIn.server.state;
  const alamat = (huruf: string) => `/foto/${huruf.repeat(64)}/gardu.jpg`;
  const eviden = [{ jenis: 'Gardu', fotoUrls: [alamat('a'), alamat('b')] }];
  const lama = { ...formToPayload(ISI), id: uuidv7(), eviden } as unknown as Gardu;
  // Since then a colleague's change of the transformer was approved, with another photo.
  const fotoKini = [...eviden[0]!.fotoUrls, alamat('c')];
  register.set(lama.id, { ...lama, kapasitas: 250, eviden: [{ jenis: 'Gardu', fotoUrls: fotoKini }] });

  const foto = perJenis((jenis) => (jenis === 'Gardu' ? eviden[0]!.fotoUrls : []));
  const tetap = perJenis((jenis) => foto[jenis].slice(1));
  const { requestId, simpan } = pengajuan({ mode: 'update', targetAsetGarduId: lama.id, publish: false });
  const terdaftar = { isi: ISI, foto, eviden: [] };
  await sambilMengirim(simpan({ form: { ...ISI, alamat: 'Jl. Melati' }, keptExistingFoto: tetap, terdaftar }));
  expect(pengajuanGardu.update.get(requestId)).toMatchObject({
    payload: { ...formToPayload(ISI), kapasitas: 250, alamat: 'Jl. Melati' },
    eviden: [{ jenis: 'Gardu', fotoUrls: fotoKini.slice(1) }],
  });
});

test('of the requests to change one substation, none undoes what another has changed without its approver knowing', async () => {
  const { gardu: register } = standIn.server.state;
  const lama = { ...formToPayload(ISI), id: uuidv7(), eviden: [] } as unknown as Gardu;
  register.set(lama.id, lama);
  const ajukan = async (isi: Partial<typeof ISI>) => {
    const satu = pengajuan({ mode: 'update', targetAsetGarduId: lama.id, publish: false });
    await sambilMengirim(satu.simpan({ form: { ...ISI, ...isi } }));
    standIn.server.state.pengajuanGardu.update.get(satu.requestId)!.status = 'PENDING';
    return satu.requestId;
  };
  const [beban, pindah, bebanLain, tap] = [
    await ajukan({ kapasitas: '250' }),
    await ajukan({ alamat: 'Jl. Melati' }),
    await ajukan({ kapasitas: '400' }),
    await ajukan({ tap: '5' }),
  ];
  standIn.signIn('citra');
  const setujui = async (id: string) =>
    sambilMengirim(setujuiPengajuan('update', bacaPengajuan(await pengajuanApi.get('update', id))));
  await setujui(beban);
  await setujui(pindah);
  expect(register.get(lama.id)).toMatchObject({ kapasitas: 250, alamat: 'Jl. Melati' });

  await expect(setujui(bebanLain)).rejects.toThrow(/akan mengganti Kapasitas \S* ?250 menjadi 400\./);
  expect(register.get(lama.id)).toMatchObject({ kapasitas: 250 });
  await setujui(bebanLain);
  expect(register.get(lama.id)).toMatchObject({ kapasitas: 400, alamat: 'Jl. Melati' });

  // The server doesn't let the approver name a unit that isn't his, so the request stays as it was.
  register.get(lama.id)!.up3 = 'Mandiga';
  await expect(setujui(tap)).rejects.toThrow(/akan mengganti .*UP3 Mandiga menjadi Lawaro/);
});

test('a photo that one request has added to a substation goes with another one’s approval only once its approver knows', async () => {
  const { gardu: register, pengajuanGardu } = standIn.server.state;
  const [a, b, baru] = ['a', 'b', 'c'].map((huruf) => `/foto/${huruf.repeat(64)}/gardu.jpg`) as [
    string,
    string,
    string,
  ];
  const eviden = (...fotoUrls: string[]) => [{ jenis: 'Gardu', fotoUrls }];
  const lama = { ...formToPayload(ISI), id: uuidv7(), eviden: eviden(a, b) } as unknown as Gardu;
  register.set(lama.id, lama);
  const ajukan = async (...fotoUrls: string[]) => {
    const satu = pengajuan({ mode: 'update', targetAsetGarduId: lama.id, publish: false });
    await sambilMengirim(satu.simpan());
    Object.assign(pengajuanGardu.update.get(satu.requestId)!, { status: 'PENDING', eviden: eviden(...fotoUrls) });
    return satu.requestId;
  };
  const [menambah, lain] = [await ajukan(b, baru), await ajukan(a, b)];
  standIn.signIn('citra');
  const setujui = async (id: string) => setujuiPengajuan('update', bacaPengajuan(await pengajuanApi.get('update', id)));
  // Its author has taken the first photo out on purpose.
  await setujui(menambah);
  await expect(setujui(lain)).rejects.toThrow('Persetujuan akan menghapus 1 foto Gardu.');
  expect(register.get(lama.id)!.eviden).toEqual(eviden(b, baru));
  await setujui(lain);
  expect(register.get(lama.id)!.eviden).toEqual(eviden(a, b));
});

/** The request as its form reads it. */
async function baca(requestId: string) {
  const get = (id: string) => pengajuanApi.get('create', id);
  return (await bacaTerbaru({ modul: 'aset_gardu_create_request', get }, requestId)).data;
}

test('a change of a draft whose submission was refused can be taken back', async () => {
  const { simpan, diServer, requestId } = pengajuan();
  await sambilMengirim(simpan({ publish: false, newFoto: await limaFoto() }));
  let asli: object | undefined = await baca(requestId);
  const kirim = (kapasitas: string) =>
    sambilMengirim(simpan({ asli, form: { ...ISI, kapasitas }, onDiubah: (baru) => (asli = baru) }));
  const eviden = diServer()!.eviden.splice(0);
  await expect(kirim('200')).rejects.toThrow('belum lengkap');
  diServer()!.eviden = eviden;
  await kirim('100');
  expect(diServer()).toMatchObject({ status: 'PENDING', payload: { kapasitas: 100 } });
});

test('a save that changes nothing arrives, also when its author throws the change away that its form showed', async () => {
  const { simpan, diServer, requestId } = pengajuan();
  await sambilMengirim(simpan({ publish: false, newFoto: await limaFoto() }));
  const semula = await baca(requestId);
  setSinyal(false);
  await simpan({ asli: semula, form: { ...ISI, kapasitas: '200' } });
  const asli = await baca(requestId);
  await simpan({ asli, status: 'PENDING', form: { ...ISI, kapasitas: '200' } });
  const [salah] = await getMutations({ status: 'pending' });
  await hapusMutasi(salah!.id);
  setSinyal(true);
  await kirimSemua();
  expect(await getMutations({ status: ['pending', 'failed_permanent', 'dropped'] })).toEqual([]);
  expect(diServer()).toMatchObject({ payload: { kapasitas: 100 } });
});

async function tolak(laporanId: string, note: string): Promise<void> {
  standIn.signIn('citra');
  await runLaporanAction({ modul: 'aset_gardu_create_request', laporanId, action: 'reject', note });
  standIn.signIn('eko');
}

/** A request that has arrived with its photos, and that the approver has refused. */
async function pengajuanDitolak() {
  const satu = pengajuan();
  await sambilMengirim(satu.simpan({ newFoto: await limaFoto() }));
  await tolak(satu.requestId, 'Buram');
  return satu;
}

test('a revision goes back first, also when somebody has sent it back already', async () => {
  const { simpan, diServer, requestId } = await pengajuanDitolak();
  const revisi = (kapasitas: string, asli?: object) =>
    sambilMengirim(simpan({ status: 'REJECT', asli, form: { ...ISI, kapasitas } }));
  expect(await revisi('200')).toMatchObject({ outcome: 'applied' });
  expect(diServer()).toMatchObject({ status: 'REVISION', payload: { kapasitas: 200 } });

  const data = await baca(requestId);
  diServer()!.updatedAt = new Date(Date.now() + 60_000).toISOString();
  expect(await revisi('250', data)).toMatchObject({ outcome: 'applied' });
  expect(diServer()).toMatchObject({ status: 'REVISION', payload: { kapasitas: 250 } });

  const kini = diServer()!;
  kini.workflowHistory.push({ ...kini.workflowHistory.at(-1)!, by: 'rekan' });
  Object.assign(kini, { payload: { ...kini.payload, alamat: 'Jl. Melati' }, updatedAt: new Date(0).toISOString() });
  await expect(revisi('315', data)).rejects.toMatchObject({ category: 'conflict' });
  expect(diServer()).toMatchObject({ payload: { kapasitas: 250, alamat: 'Jl. Melati' } });
});

test('a revision tells its approver that new data is on its way, as long as the line has only let the submission through', async () => {
  const { simpan, diServer, requestId } = await pengajuanDitolak();
  const asli = await baca(requestId);
  setSinyal(false);
  await simpan({ status: 'REJECT', asli, form: { ...ISI, kapasitas: '200' } });
  const batch = '/api/mutations/batch';
  standIn.server.fail({ path: batch, how: { lateMs: 0 } });
  standIn.server.fail({ path: batch, times: 9, how: 'drop-before' });
  setSinyal(true);
  await kirimSemua();
  expect(diServer()).toMatchObject({ status: 'REVISION', payload: { kapasitas: 100 } });
  const { workflowHistory } = bacaPengajuan(await pengajuanApi.get('create', requestId));
  expect(catatanPengaju(workflowHistory)).toBe('Ada data atau foto baru. Bila belum terlihat, datanya belum sampai.');
});

test('a change of a revision that the approver has refused meanwhile goes as the next revision, once its author knows why', async () => {
  const { simpan, diServer, requestId } = await pengajuanDitolak();
  await sambilMengirim(simpan({ status: 'REJECT', asli: await baca(requestId) }));
  const asli = await baca(requestId);
  await tolak(requestId, 'Kode salah');
  const lagi = () => sambilMengirim(simpan({ asli, form: { ...ISI, kapasitas: '200' } }));
  await expect(lagi()).rejects.toThrow(/baru saja ditolak dengan alasan "Kode salah"/);
  await lagi();
  expect(diServer()).toMatchObject({ status: 'REVISION', payload: { kapasitas: 200 } });
});

test('a revision that only adds a photo arrives', async () => {
  const { simpan, diServer, requestId } = await pengajuanDitolak();
  const asli = await baca(requestId);
  const [tajam] = (await foto('tajam')) as NewPhoto[];
  const newFoto = perJenis((jenis) => (jenis === 'Nameplate' ? [tajam!] : []));
  expect(await sambilMengirim(simpan({ status: 'REJECT', asli, newFoto }))).toMatchObject({ outcome: 'applied' });
  expect(diServer()!.eviden.map(({ fotoUrls }) => fotoUrls.length)).toEqual([1, 1, 2, 1, 1]);
});

describe('a revision without a signal, while a colleague sends the request back,', () => {
  async function revisiTertahan(ubahanRekan: object) {
    const { requestId, diServer, simpan } = await pengajuanDitolak();
    const asli = await baca(requestId);
    setSinyal(false);
    await simpan({ status: 'REJECT', asli, form: { ...ISI, kapasitas: '200' } });

    const { payload } = diServer()!;
    const updatedAt = new Date(Date.now() + 60_000).toISOString();
    Object.assign(diServer()!, { status: 'REVISION', updatedAt, payload: { ...payload, ...ubahanRekan } });
    setSinyal(true);
    await kirimSemua();
    return {
      diServer,
      antrean: await getMutations({ status: ['pending', 'conflict', 'failed_permanent', 'dropped'] }),
    };
  }

  test('arrives', async () => {
    const { diServer, antrean } = await revisiTertahan({});
    expect(antrean).toEqual([]);
    expect(diServer()).toMatchObject({ status: 'REVISION', payload: { kapasitas: 200 } });
  });

  test('waits for its author’s decision if that colleague has changed the data', async () => {
    const { diServer, antrean } = await revisiTertahan({ alamat: 'Jl. Melati' });
    expect(antrean).toMatchObject([{ type: 'aset_gardu_create_request.edit', error_category: 'conflict' }]);
    expect(diServer()).toMatchObject({ payload: { kapasitas: 100, alamat: 'Jl. Melati' } });
    await ulangiMutasi(antrean[0]!.id);
    await kirimSemua();
    expect(diServer()).toMatchObject({ payload: { kapasitas: 200, alamat: ISI.alamat } });
  });
});
