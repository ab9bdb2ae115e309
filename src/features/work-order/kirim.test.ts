import { files } from '@/platform/files';
import { HttpError } from '@/shared/api/http';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { formDraft } from '@/shared/form/draft';
import type { FormPhoto } from '@/shared/form/photos';
import { todayWita } from '@/shared/util/wita';
import { createTestJpeg } from '@/testing/jpeg';
import { fotoBernama } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { batalkanWorkOrder } from './akhiri';
import { workOrderApi } from './api';
import type { PayloadBuatWoGardu, PayloadWo } from './buat/isian';
import { kabarBanyakWo, kabarSatuWo } from './buat/kabar';
import { FOTO_RUJUKAN, lengkapiWoTerputus, tundaYangTerputus, woTemuanSudahDibuat } from './buat/terputus';
import { buatWoDariTemuan, buatWoGardu, woTemuanDibuat } from './kirim';

const standIn = withStandIn({ data: 'demo', jumlahLaporan: 10, jumlahGardu: 60, jumlahWorkOrder: 5 });
const PAYLOAD: PayloadWo = {
  modul: 'eksekusi_row',
  peranPenerima: 'HAR_ROW',
  catatan: 'Pangkas',
  tenggat: null,
  prioritas: 'NORMAL',
  alasan: 'TEMUAN',
};

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('eko');
});

/** Open findings of vegetation, as many as are asked for. */
function temuanTerbuka(banyak: number): { id: string; kode: string }[] {
  const { temuan } = standIn.server.state;
  const contoh = [...temuan.values()].find(
    ({ status, klasifikasi }) => status === 'OPEN' && klasifikasi === 'VEGETASI',
  )!;
  return Array.from({ length: banyak }, (_, ke) => {
    const id = `terbuka-${ke}`;
    temuan.set(id, { ...contoh, id, workflowHistory: [...contoh.workflowHistory] });
    return { id, kode: `T${ke}` };
  });
}

async function foto(): Promise<{ uri: string }> {
  const uri = `${files.cache}rujukan.jpg`;
  await files.writeBytes(uri, createTestJpeg({ width: 4, height: 3 }, 'rujukan'));
  return { uri };
}

const woTemuan = (id: string) => [...standIn.server.state.workOrder.values()].filter((wo) => wo.temuanId === id);

test('a run goes on after a refusal and a lost answer, and its photos reach what was surely made', async () => {
  const { server } = standIn;
  const temuan = temuanTerbuka(4);
  server.state.temuan.get('terbuka-1')!.status = 'CLOSED';
  let ke = 0;
  const padaKemajuan = () => {
    ke += 1;
    // The third request is carried out, but its answer never arrives, nor does that to the look for it.
    if (ke === 2) server.fail({ path: '/api/work-order', method: 'POST', how: 'gone-after' });
  };
  server.fail({ path: '/api/work-order/foto-massal', how: { status: 404, body: 'Not found' }, times: 9 });

  const hasil = await buatWoDariTemuan(temuan, { payload: PAYLOAD, foto: [await foto()] }, { padaKemajuan });
  expect(hasil).toMatchObject({ fotoGagal: 0, adaYangTidakPasti: true, hasil: [{ ok: true }, {}, {}, { ok: true }] });
  expect(temuan.map(({ id }) => woTemuan(id).map(({ fotoRujukanUrls }) => fotoRujukanUrls.length))).toEqual([
    [1],
    [],
    [0],
    [1],
  ]);
  expect(kabarBanyakWo(hasil, 'HAR_ROW')).toEqual({
    selesai: '2 WO dibuat, 2 gagal',
    dialog: {
      judul: '2 WO dibuat, 2 gagal',
      pesan: '• T1: Temuan sudah ditugaskan\n• T2: mungkin sudah dibuat — periksa daftar Work Order',
    },
  });
});

test('one finding: a refusal, a lost answer and an answer without a row are told apart', async () => {
  const { server } = standIn;
  const [satu] = temuanTerbuka(1);
  const buat = () => buatWoDariTemuan([satu!], { payload: PAYLOAD, foto: [] });
  const judul = async () => kabarSatuWo(await buat(), 'HAR_ROW').dialog?.judul;
  server.fail({ path: '/api/work-order', how: { status: 200, body: { rows: [] } } });
  expect(await judul()).toBe('Work Order mungkin sudah dibuat');
  server.fail({ path: '/api/work-order', method: 'POST', how: 'drop-before', times: 2 });
  expect(await judul()).toBe('Work Order mungkin sudah dibuat');
  expect(kabarBanyakWo(await buat(), 'HAR_ROW').dialog?.judul).toBe('Work Order mungkin sudah dibuat');

  server.fail({ path: '/api/work-order', method: 'POST', how: 'drop-after' });
  const hasil = await buat();
  expect(woTemuan(satu!.id)).toMatchObject([{ id: hasil.dibuat[0]?.id }]);
  expect(kabarSatuWo(hasil, 'HAR_ROW')).toEqual({ dialog: null, selesai: hasil.dibuat[0]?.kode });
  expect(
    kabarSatuWo({ ...hasil, fotoGagal: 2, dibuat: [{ ...hasil.dibuat[0]!, penerimaAktif: 0 }] }, 'HAR_ROW'),
  ).toEqual({
    selesai: hasil.dibuat[0]?.kode,
    dialog: {
      judul: `${hasil.dibuat[0]?.kode} dibuat`,
      pesan:
        'Belum ada akun HAR ROW aktif di wilayah ini yang bisa menerimanya.\n\n2 foto rujukan gagal diunggah — tambahkan lagi lewat web.',
    },
  });
  expect(await judul()).toBe('Gagal membuat Work Order');
  expect(woTemuan(satu!.id)).toHaveLength(1);

  const wo = woTemuan(satu!.id)[0]!;
  const batal = await batalkanWorkOrder([wo, { id: 'tidak-ada', kode: 'X' }], 'salah tim', () => {});
  expect(batal).toMatchObject([{ ok: true }, { ok: false, pesan: 'Work Order tidak ditemukan' }]);
  expect(server.state.temuan.get(satu!.id)?.status).toBe('OPEN');
});

test('work orders of substations whose answer was lost count as made, but not by others of the same day', async () => {
  const { server } = standIn;
  const [satu, dua] = [...server.state.gardu.values()].filter(({ ulp }) => ulp === 'Lawaro Kota');
  const payload: PayloadBuatWoGardu = {
    ...PAYLOAD,
    modul: 'pengukuran_gardu',
    peranPenerima: 'HAR_KONSTRUKSI',
    waktuUkur: 'SIANG',
    asetGarduIds: [satu!.id, dua!.id],
  };
  const dibuat = () => [...server.state.workOrder.values()].filter(({ catatan }) => catatan === PAYLOAD.catatan);
  server.fail({ path: '/api/work-order', method: 'POST', how: 'drop-after' });
  const rows = await buatWoGardu(payload);
  expect(dibuat().map(({ id }) => id)).toEqual(rows.map(({ id }) => id));

  const tidakSampai = async (isi: PayloadBuatWoGardu) => {
    server.fail({ path: '/api/work-order', method: 'POST', how: 'drop-before', times: 2 });
    await expect(buatWoGardu(isi)).rejects.toThrow('mungkin sudah dibuat');
  };
  await tidakSampai({ ...payload, waktuUkur: 'MALAM' });
  dibuat()[0]!.status = 'DITOLAK';
  await tidakSampai(payload);
  expect(dibuat()).toHaveLength(2);
});

test('a work order whose cancellation got no answer counts as cancelled at the next press, one that others have ended doesn’t', async () => {
  const { server } = standIn;
  const temuan = temuanTerbuka(2);
  const { dibuat } = await buatWoDariTemuan(temuan, { payload: PAYLOAD, foto: [] });
  const batal = async (alasan: string) => {
    const hasil = await batalkanWorkOrder(dibuat, alasan, () => {});
    return hasil.map(({ ok }) => ok);
  };
  await workOrderApi.batal(dibuat[1]!.id, 'sudah ditangani');
  server.fail({ path: `/api/work-order/${dibuat[0]!.id}/batal`, how: 'gone-after' });
  expect(await batal('salah tim')).toEqual([false, false]);
  expect(await batal('salah tim')).toEqual([true, false]);
});

describe('a work order whose making got no answer,', () => {
  const ISIAN_LAMA = /^Work Order ini sudah dibuat pada percobaan sebelumnya\./;
  async function takTerjawab() {
    const temuan = temuanTerbuka(1);
    const sebelumnya = { payload: { ...PAYLOAD, temuanIds: [temuan[0]!.id] }, hari: todayWita() };
    const buat = async (isi: object = {}) =>
      buatWoDariTemuan(temuan, { payload: { ...PAYLOAD, ...isi }, foto: [await foto()], sebelumnya });
    standIn.server.fail({ path: '/api/work-order', method: 'POST', how: 'gone-after' });
    expect(await buatWoDariTemuan(temuan, { payload: PAYLOAD, foto: [] })).toMatchObject({ adaYangTidakPasti: true });
    return { buat, wo: () => woTemuan(temuan[0]!.id) };
  }

  test.each([
    ['the same form', {}, null],
    ['another note', { catatan: 'Tebang' }, ISIAN_LAMA],
    ['other jobs', { pekerjaan: [{ item: 'Tebang', jumlah: 2 }] }, ISIAN_LAMA],
    ['other receivers', { subUlp: null }, ISIAN_LAMA],
  ])('counts as made at the next press with %s, which brings its photos once', async (_, isi, pesan) => {
    const { buat, wo } = await takTerjawab();
    // A server that doesn't refuse it would make another one.
    const minta = jest.spyOn(workOrderApi, 'buatDariTemuan');
    for (const _ of [1, 2]) {
      const { dialog, selesai } = kabarSatuWo(await buat(isi), 'HAR_ROW');
      expect([selesai, dialog?.pesan ?? null]).toEqual([wo()[0]!.kode, pesan && expect.stringMatching(pesan)]);
    }
    expect(minta).not.toHaveBeenCalled();
    minta.mockRestore();
    expect(wo()).toMatchObject([{ catatan: PAYLOAD.catatan, fotoRujukanUrls: [expect.any(String)] }]);
  });

  test('stays uncertain while nobody can look for it', async () => {
    const { buat } = await takTerjawab();
    const minta = jest.spyOn(workOrderApi, 'buatDariTemuan');
    standIn.server.fail({ path: '/api/work-order', method: 'GET', how: 'drop-before' });
    expect(await buat()).toMatchObject({ adaYangTidakPasti: true, hasil: [{ ok: false }] });
    expect(minta).not.toHaveBeenCalled();
    minta.mockRestore();
    expect(await buat()).toMatchObject({ adaYangTidakPasti: false, hasil: [{ ok: true }] });
  });

  test('also stays so when it arrives during the next try, and nobody can look for it again', async () => {
    const { buat } = await takTerjawab();
    const daftar = jest.spyOn(workOrderApi, 'daftar').mockResolvedValueOnce({ total: 0, rows: [] });
    daftar.mockRejectedValueOnce(new Error('Network Error'));
    expect(await buat()).toMatchObject({ adaYangTidakPasti: true, hasil: [{ ok: false }] });
    daftar.mockRestore();
    expect(await buat()).toMatchObject({ adaYangTidakPasti: false, hasil: [{ ok: true }] });
  });

  test('also counts as made when its crew has reported the work since', async () => {
    const { buat, wo } = await takTerjawab();
    wo()[0]!.status = 'PENDING';
    const minta = jest.spyOn(workOrderApi, 'buatDariTemuan');
    expect((await buat()).hasil).toMatchObject([{ ok: true, kode: wo()[0]!.kode }]);
    expect(minta).not.toHaveBeenCalled();
    minta.mockRestore();
  });

  test('is looked for once in a run over several findings', async () => {
    const temuan = temuanTerbuka(3);
    const sebelumnya = { payload: { ...PAYLOAD, temuanIds: temuan.map(({ id }) => id) }, hari: todayWita() };
    const daftar = jest.spyOn(workOrderApi, 'daftar');
    const { dibuat } = await buatWoDariTemuan(temuan, { payload: PAYLOAD, foto: [], sebelumnya });
    const jumlah = [dibuat.length, daftar.mock.calls.length];
    daftar.mockRestore();
    expect(jumlah).toEqual([3, 1]);
  });

  test('isn’t taken for that of a colleague', async () => {
    const { buat, wo } = await takTerjawab();
    wo()[0]!.createdByName = 'Orang lain';
    expect((await buat()).hasil).toMatchObject([{ ok: false, pesan: 'Temuan sudah ditugaskan' }]);
    expect(wo()).toMatchObject([{ fotoRujukanUrls: [] }]);
  });
});

test('a cancellation that only a proxy has answered, with nothing, doesn’t count', async () => {
  const { dibuat } = await buatWoDariTemuan(temuanTerbuka(1), { payload: PAYLOAD, foto: [] });
  const batal = async () => (await batalkanWorkOrder(dibuat, 'salah tim', () => {}))[0];
  standIn.server.fail({ path: `/api/work-order/${dibuat[0]!.id}/batal`, how: { status: 200, body: null } });
  expect(await batal()).toMatchObject({ ok: false, pesan: 'Server tidak memberi jawaban yang dikenali.' });
  expect(await batal()).toMatchObject({ ok: true });
});

test.each([
  [1, 'no-content', 0],
  [2, 'no-content', 0],
  [1, 'drop-after', 0],
  [2, 'error-after', 0],
  [1, { status: 200, body: null }, 2],
  [2, { status: 200, body: null }, 4],
] as const)('two photos for %i work orders that met %j: %i uploads have failed', async (banyak, how, gagal) => {
  const { server } = standIn;
  const padaFoto = () => {
    const id = [...server.state.workOrder.keys()].at(-1)!;
    const path = banyak === 1 ? `/api/work-order/${id}/foto` : '/api/work-order/foto-massal';
    server.fail({ path, how, times: 2 });
  };
  const isian = { payload: PAYLOAD, foto: [await foto(), await foto()] };
  expect((await buatWoDariTemuan(temuanTerbuka(banyak), isian, { padaFoto })).fotoGagal).toBe(gagal);
});

describe('when the app has ended while work orders for findings were made,', () => {
  /** Signs in, and keeps what the sheet for this finding had sent. */
  async function terputus(pengguna: string, id: string, foto: readonly FormPhoto[]) {
    const { id: userId } = standIn.signIn(pengguna);
    const terkirim = { payload: { ...PAYLOAD, temuanIds: [id] }, isi: '{}', hari: todayWita() };
    const isian = { terkirim, photos: { [FOTO_RUJUKAN]: foto } };
    const draftId = await formDraft.save('work-order', userId, { title: id, data: isian });
    return { userId, isian, draftId };
  }

  test('the photos that one of them lacks arrive at its next start', async () => {
    const [dibuat, belum] = temuanTerbuka(2);
    const foto = await fotoBernama().foto('jalan masuk', 'kerusakan');
    // The app has ended between its two photos.
    await buatWoDariTemuan([dibuat!], { payload: PAYLOAD, foto: foto.slice(0, 1) });
    const { userId } = await terputus('eko', dibuat!.id, foto);
    await terputus('eko', belum!.id, foto);
    const { daftar } = workOrderApi;
    // The list may leave the photos out.
    const tanpaFoto = jest.spyOn(workOrderApi, 'daftar').mockImplementation(async (params) => {
      const { total, rows } = await daftar(params);
      return { total, rows: rows.map((wo) => ({ ...wo, fotoRujukanUrls: [] })) };
    });

    await lengkapiWoTerputus(userId);
    tanpaFoto.mockRestore();
    const { fotoRujukanUrls } = woTemuan(dibuat!.id)[0]!;
    expect(new Set(fotoRujukanUrls.map((url) => url.split('/')[2])).size).toBe(2);
    expect(fotoRujukanUrls).toHaveLength(2);
    expect(await formDraft.list('work-order', userId)).toMatchObject([{ title: belum!.id }]);
  });

  test('its photos also arrive when the next start finds no signal, and its sheet doesn’t wait for them', async () => {
    const [temuan] = temuanTerbuka(1);
    standIn.signIn('kiki');
    await buatWoDariTemuan([temuan!], { payload: PAYLOAD, foto: [] });
    const { userId, isian, draftId } = await terputus('kiki', temuan!.id, await fotoBernama().foto('a', 'b'));
    const banyakFoto = () => woTemuan(temuan!.id)[0]!.fotoRujukanUrls.length;
    standIn.server.fail({ path: '/api/work-order', method: 'GET', how: 'drop-before' });
    await lengkapiWoTerputus(userId);

    const unggah = jest.spyOn(workOrderApi, 'unggahFotoRujukan').mockReturnValue(new Promise(() => {}));
    expect(await woTemuanSudahDibuat(isian)).toBe(
      `Work Order terakhir Anda sudah dibuat: ${woTemuan(temuan!.id)[0]!.kode}.`,
    );
    unggah.mockRestore();
    // As the sheet does then.
    await formDraft.remove('work-order', userId, draftId);
    standIn.signIn('eko');
    await lengkapiWoTerputus(userId);
    expect(banyakFoto()).toBe(0);
    standIn.signIn('kiki');
    // The signal goes while they are sent.
    let kembali = () => {};
    jest.spyOn(workOrderApi, 'unggahFotoRujukan').mockImplementationOnce(() => {
      kembali = standIn.server.fail({ path: '/api/work-order', how: 'drop-before', times: 99 });
      return Promise.reject(new Error('putus'));
    });
    await lengkapiWoTerputus(userId);
    kembali();
    await lengkapiWoTerputus(userId);
    expect([banyakFoto(), await formDraft.list('work-order', userId)]).toEqual([2, []]);
  });

  test('its photos don’t go twice when a sheet sends it again', async () => {
    const [temuan] = temuanTerbuka(1);
    const foto = await fotoBernama().foto('a');
    const { userId } = await terputus('adi', temuan!.id, foto);
    standIn.server.fail({ path: '/api/work-order', method: 'GET', how: 'drop-before' });
    await lengkapiWoTerputus(userId);
    await tundaYangTerputus(userId);
    const { unggahFotoRujukan: unggah } = workOrderApi;
    jest.spyOn(workOrderApi, 'unggahFotoRujukan').mockImplementationOnce(async (...isi) => {
      // Another screen is opened meanwhile.
      await lengkapiWoTerputus(userId);
      return unggah(...isi);
    });
    await buatWoDariTemuan([temuan!], { payload: PAYLOAD, foto });
    expect(woTemuan(temuan!.id)[0]!.fotoRujukanUrls).toHaveLength(1);
  });

  test('one is found also if the phone’s date stood ahead then', async () => {
    const [temuan] = temuanTerbuka(1);
    await buatWoDariTemuan([temuan!], { payload: PAYLOAD, foto: [] });
    expect(await woTemuanDibuat({ ...PAYLOAD, temuanIds: [temuan!.id] }, '2099-01-01')).toHaveLength(1);
  });

  test('one that was cancelled before doesn’t pass for the new one', async () => {
    const [temuan] = temuanTerbuka(1);
    standIn.signIn('citra');
    const { dibuat } = await buatWoDariTemuan([temuan!], { payload: PAYLOAD, foto: [] });
    await workOrderApi.batal(dibuat[0]!.id, 'Salah tim');
    const { userId, isian } = await terputus('citra', temuan!.id, await fotoBernama().foto('a'));
    await lengkapiWoTerputus(userId);
    expect(woTemuan(temuan!.id)).toMatchObject([{ fotoRujukanUrls: [] }]);
    expect(await woTemuanSudahDibuat(isian)).toBe(false);
    expect(await formDraft.list('work-order', userId)).toHaveLength(1);
  });
});

test('a server that doesn’t answer keeps the user waiting for some of the work orders only', async () => {
  const tanpaJawaban = new HttpError('lama', { method: 'POST', path: '/', headers: new Headers() });
  const batal = jest.spyOn(workOrderApi, 'batal').mockRejectedValue(tanpaJawaban);
  let detik = 0;
  const jam = jest.spyOn(performance, 'now').mockImplementation(() => (detik += 30) * 1000);
  const semua = ['a', 'b', 'c', 'd'].map((id) => ({ id, kode: id }));
  const hasil = await batalkanWorkOrder(semua, 'salah tim', () => {});
  const belum = { pesan: 'belum dicoba — server tidak menjawab' };
  expect(hasil).toMatchObject([{ pesan: 'lama' }, { pesan: 'lama' }, belum, belum]);
  batal.mockRestore();
  jam.mockRestore();
});

test('whose session has ended gets the question for his password back when he asks for a work order, and once when he cancels several', async () => {
  const { server } = standIn;
  const asetGarduIds = [...server.state.gardu.keys()].slice(0, 1);
  const [wo] = [...server.state.workOrder.values()];
  server.state.sessions.clear();
  const batal = jest.spyOn(workOrderApi, 'batal');
  for (const aksi of [
    () => buatWoGardu({ ...PAYLOAD, modul: 'pemeliharaan_gardu', peranPenerima: 'HAR_KONSTRUKSI', asetGarduIds }),
    () => batalkanWorkOrder([wo!, wo!], 'Salah gardu', () => {}),
  ]) {
    tundaPassword(true);
    await aksi().catch(() => {});
    await until(() => !useTundaPassword.getState().ditunda);
  }
  expect(batal).toHaveBeenCalledTimes(1);
  batal.mockRestore();
});
