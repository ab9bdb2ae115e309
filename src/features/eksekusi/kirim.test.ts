import { act, renderHook } from '@testing-library/react-native';

import { useSimpanEdit } from '@/components/form/layar/use-simpan-edit';
import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { keyValueFaults } from '@/platform/key-value/index.node';
import { UserWindow } from '@/shared/auth/user-window';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { draftPhotos } from '@/shared/form/draft-photos';
import type { Form } from '@/shared/form/form';
import type { EditMode, Opening } from '@/shared/form/opening';
import { allPhotos, newPhoto } from '@/shared/form/photos';
import { useDraft } from '@/shared/form/use-draft';
import { useEditForm, useForm } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { jadikanDraf } from '@/shared/laporan/jadi-draf';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { startMutationWorker, tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { bacaHitungan, useDiscardMark } from '@/shared/sync/pending-count';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { semuaBaris } from '@/testing/foto-rows';
import { rekanMenambah } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { plainPhoto } from '@/testing/pictures';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { DRAF_EKSEKUSI } from './form/draf';
import { isianBaru, isianDariLaporan, periksaBaru, periksaEdit, type IsianEksekusi } from './form/isian';
import { kirimEksekusi, susunEditEksekusi } from './kirim';
import { VARIAN_P0, VARIAN_ROW } from './varian';

// The form's frame from its values to the server, with the ROW and P0 report on it.

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn();
const HARI_INI = '2026-01-05';
let userId: string;

beforeEach(async () => {
  keyValueFaults.clear();
  useDialogs.setState({ waiting: [] });
  await emptyPhone();
  userId = standIn.signIn('joko').id;
});

const berkas = (nama: string, warna: string) => plainPhoto(`${nama}.jpg`, { width: 30, height: 40 }, warna);
const foto = async (nama: string, warna: string) => [
  newPhoto({ uri: await berkas(nama, warna), width: 30, height: 40, source: 'gallery' }),
];
const kolase = { untukKirim: () => berkas('kolase', '#0000ff') };

async function isianLengkap(): Promise<Partial<IsianEksekusi>> {
  return {
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    subUlp: 'Lawaro Utara',
    penyulang: 'Mawar',
    zona: 'Z1',
    segmen: 'S12',
    latitude: '-3.316',
    longitude: '114.59',
    jenisPohon: 'Mangga',
    kondisi: ['Dalam Kota'],
    photos: { sebelum: await foto('sebelum', '#ff0000'), sesudah: await foto('sesudah', '#00ff00') },
  };
}

async function buka(opening: Opening, varian = VARIAN_ROW) {
  const selesai = jest.fn();
  const useLayar = () => {
    const form = useForm<IsianEksekusi>(opening, () => isianBaru(HARI_INI));
    const draf = useDraft(form, varian.rute, DRAF_EKSEKUSI);
    const { submit: kirim } = useSubmit(form, {
      draft: draf,
      check: (isian: IsianEksekusi) => periksaBaru(varian, isian),
      save: (isian, asal) => kirimEksekusi(varian, { isian, asal, kolase }),
      done: selesai,
    });
    return { form, simpanDraf: draf.save, kirim };
  };
  const { result, unmount } = renderHook(useLayar, { wrapper: UserWindow });
  await until(() => result.current.form.getState().status === 'filling');
  return { ...result.current, selesai, unmount };
}

async function bukaTerisi(varian = VARIAN_ROW) {
  const layar = await buka({ kind: 'new' }, varian);
  layar.form.change(await isianLengkap());
  return layar;
}

const drafDari = (form: Form<IsianEksekusi>): Opening => ({ kind: 'draft', draftId: form.getState().draft!.id });

/** What the server has once the queues have run. */
async function diServer(varian = VARIAN_ROW) {
  await kirimPerubahan();
  await kirimFoto();
  return [...standIn.server.state.laporan[varian.rute].values()];
}

const UTUH = {
  status: 'PENDING',
  segmen: 'S12',
  latitude: -3.316,
  fotoSebelumUrls: [expect.any(String)],
  fotoSesudahUrls: [expect.any(String)],
  collageUrl: expect.any(String),
};

test.each([
  ['joko', VARIAN_ROW, { koordinatSource: 'MANUAL' }],
  ['hadi', VARIAN_P0, { subUlp: 'Lawaro Utara' }],
])('a double tap by %s sends one whole report', async (username, varian, khusus) => {
  standIn.signIn(username);
  const { form, kirim, selesai } = await bukaTerisi(varian);
  form.change({ temuanId: 't1' });
  await Promise.all([kirim(), kirim()]);
  await kirim();

  expect(selesai).toHaveBeenCalledTimes(1);
  expect(await diServer(varian)).toMatchObject([{ ...UTUH, ...khusus, temuanId: 't1', id: form.getState().recordId }]);
});

test('what an officer has entered becomes a draft when he is signed out in the middle of it', async () => {
  const { unmount } = await bukaTerisi();
  signIn(null);
  unmount();
  await until(async () => (await formDraft.count('eksekusi-row', userId)) > 0);
  standIn.signIn('joko');
  const [draf] = await formDraft.list('eksekusi-row', userId);
  const { form } = await buka({ kind: 'draft', draftId: draf!.id });
  expect([form.read().segmen, allPhotos(form.read()).length]).toEqual(['S12', 2]);
});

test('a report whose officer is signed out while it is being saved waits for him to come back', async () => {
  const { kirim } = await bukaTerisi();
  const menyimpan = kirim();
  signIn(null);
  await menyimpan;
  standIn.signIn('joko');
  expect(await diServer()).toMatchObject([UTUH]);
});

test('a draft gives back what was typed, and its own copies of the photos that still exist', async () => {
  const { form, simpanDraf } = await bukaTerisi();
  form.change({ temuanId: 't1', jumlah: 7, catatan: ' dekat parit ', eksekusi: 'TEBANG', koordinatSource: 'MAP' });
  await simpanDraf();
  await simpanDraf();
  const [draf, ...lainnya] = await formDraft.list('eksekusi-row', userId);
  expect([draf!.title, lainnya]).toEqual(['S12 · 2026-01-05', []]);

  await Promise.all(allPhotos(form.read()).map(({ uri }) => files.remove(uri)));
  await files.remove((draf!.data.fotoSebelum as { uri: string }).uri);
  const lagi = (await buka(drafDari(form))).form;
  expect(lagi.read()).toEqual({
    ...form.read(),
    photos: { sebelum: [], sesudah: [expect.objectContaining({ stage: 'ready' })] },
  });
  expect(lagi.getState()).toMatchObject({ recordId: form.getState().recordId, changes: 0 });
});

test('a refused new report becomes a draft again, and after one correction is at the server once with all its photos', async () => {
  const { form, kirim } = await bukaTerisi();
  form.change({ ulp: 'Tompeha' });
  await kirim();
  expect(await diServer()).toEqual([]);
  await Promise.all(allPhotos(form.read()).map(({ uri }) => files.remove(uri)));
  const sasaran = { modul: VARIAN_ROW.modul, laporanId: form.getState().recordId };
  fileFaults.add(/^copy .*draft-photos/);
  await expect(jadikanDraf(sasaran)).rejects.toThrow();
  expect(await formDraft.count('eksekusi-row', userId)).toBe(0);
  fileFaults.clear();

  const draftId = await jadikanDraf(sasaran);
  expect([await getMutations(), await semuaBaris()]).toEqual([[], []]);
  const lagi = await buka({ kind: 'draft', draftId });
  expect(lagi.form.read()).toMatchObject({ ulp: 'Tompeha', jenisPohon: 'Mangga' });
  lagi.form.change({ ulp: 'Lawaro Kota' });
  await lagi.kirim();
  expect(await diServer()).toMatchObject([{ ...UTUH, id: sasaran.laporanId }]);
  expect(standIn.server.ledger.photos).toHaveLength(3);
  // As by a tap on a page that still shows the refusal.
  await expect(jadikanDraf(sasaran)).rejects.toThrow('sudah berubah');
  expect(await formDraft.count('eksekusi-row', userId)).toBe(0);
});

/** Leaves a refused report on the phone beside the draft that was made of it, as a kill does. */
async function drafDanLaporan() {
  const { form, kirim } = await bukaTerisi();
  form.change({ ulp: 'Tompeha' });
  await kirim();
  expect(await diServer()).toEqual([]);
  databaseFaults.add(/DELETE FROM mutation_queue/);
  await expect(jadikanDraf({ modul: VARIAN_ROW.modul, laporanId: form.getState().recordId })).rejects.toThrow();
  databaseFaults.clear();

  const [draf] = await formDraft.list('eksekusi-row', userId);
  const lagi = await buka({ kind: 'draft', draftId: draf!.id });
  lagi.form.change({ ulp: 'Lawaro Kota' });
  return { ...lagi, id: form.getState().recordId };
}

test('a draft of a refused report that was still on the phone, as after a kill, takes its place when it is sent', async () => {
  const { id, kirim } = await drafDanLaporan();
  await kirim();
  expect(await diServer()).toMatchObject([{ ...UTUH, id }]);
  expect(standIn.server.ledger.photos).toHaveLength(3);
  expect((await getMutations()).map(({ status }) => status)).toEqual(['sync_scheduled', 'sync_scheduled']);
});

test('such a draft isn’t sent if its report has arrived since, after a retry', async () => {
  const { form, kirim } = await drafDanLaporan();
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  const sebelumnya = await getMutations();
  await kirim();
  expect(form.getState().notice).toContain('sudah pernah dikirim');
  expect(await getMutations()).toEqual(sebelumnya);
});

test('a draft that outlived its report, as after a kill, opens empty and says so', async () => {
  const { form, simpanDraf, kirim, selesai } = await bukaTerisi();
  await simpanDraf();
  const opening = drafDari(form);
  keyValueFaults.add(/^set /);
  await kirim();
  expect(selesai).toHaveBeenCalledTimes(1);
  expect(await formDraft.count('eksekusi-row', userId)).toBe(0);

  const lagi = (await buka(opening)).form;
  expect(lagi.getState()).toMatchObject({ draft: null, notice: expect.stringContaining('sudah dikirim') });
  expect(lagi.getState().recordId).not.toBe(form.getState().recordId);
  expect(await diServer()).toMatchObject([UTUH]);
});

test('of two forms that hold the same draft, only the first sends it', async () => {
  const pertama = await bukaTerisi();
  await pertama.simpanDraf();
  const kedua = await buka(drafDari(pertama.form));
  kedua.form.change(await isianLengkap());
  await pertama.kirim();
  await kedua.kirim();

  expect(kedua.selesai).not.toHaveBeenCalled();
  expect(kedua.form.getState()).toMatchObject({
    status: 'done',
    notice: expect.stringContaining('sudah pernah dikirim'),
  });
  expect(await diServer()).toMatchObject([UTUH]);
});

test.each([
  ['a photo', () => fileFaults.add(/^copy .*foto-queue/), /^Foto sebelum: Foto gagal disimpan di HP/],
  [
    'the outbox',
    () => databaseFaults.add(/INSERT INTO mutation_queue/, new Error('database or disk is full')),
    /memori penuh/,
  ],
])(
  'when the phone refuses %s, nothing is sent, form and draft stay, and a second press works',
  async (_, tolak, pesan) => {
    const { form, simpanDraf, kirim, selesai } = await bukaTerisi();
    await simpanDraf();
    tolak();
    await kirim();
    expect(form.getState()).toMatchObject({ status: 'filling', progress: null, error: expect.stringMatching(pesan) });
    expect([selesai.mock.calls, await diServer(), await formDraft.count('eksekusi-row', userId)]).toEqual([[], [], 1]);

    for (const faults of [fileFaults, databaseFaults]) faults.clear();
    await kirim();
    expect(await diServer()).toMatchObject([UTUH]);
    expect(await formDraft.count('eksekusi-row', userId)).toBe(0);
  },
);

test.each([
  ['a photo', () => fileFaults.add(/^copy .*draft-photos/)],
  ['the draft', () => keyValueFaults.add(/^set /)],
])('when the phone refuses %s, the save of a draft fails and the earlier one stays whole', async (_, tolak) => {
  const { form, simpanDraf } = await bukaTerisi();
  await simpanDraf();
  const sebelum = await formDraft.list('eksekusi-row', userId);
  form.change({ segmen: 'S13' });
  tolak();

  await expect(simpanDraf()).rejects.toThrow();
  expect(form.getState()).toMatchObject({ status: 'filling', changes: 1 });
  expect(await formDraft.list('eksekusi-row', userId)).toEqual(sebelum);
  const { uri } = sebelum[0]!.data.fotoSesudah as { uri: string };
  expect(await draftPhotos.exists(uri)).toBe(true);
  expect(await files.list(uri.replace(/[^/]+$/, ''))).toHaveLength(2);
});

describe('the edit of a rejected report', () => {
  let berhenti: () => void;
  afterEach(() => berhenti());

  async function bukaEdit(mode: EditMode, kolaseBaru: string | null = null) {
    await (await bukaTerisi()).kirim();
    const tersimpan = (await diServer())[0]!;
    tersimpan.status = 'REJECT';
    const baca = async () => (await bacaTerbaru(VARIAN_ROW.api, tersimpan.id)).data!;
    let laporan = await baca();
    berhenti = startMutationWorker();

    const awal = isianDariLaporan(laporan, HARI_INI);
    const onClose = jest.fn();
    const { result, rerender } = renderHook(() => {
      const form = useEditForm(laporan.id, mode, awal);
      const { submit } = useSimpanEdit(form, {
        modul: 'eksekusi_row',
        laporan,
        periksa: (isian) => periksaEdit(isian, awal),
        susun: (isian, asal) =>
          susunEditEksekusi({ isian, asal, kolase: { untukKirim: () => Promise.resolve(kolaseBaru) } }),
        onClose,
      });
      return { form, submit };
    });
    const { form } = result.current;
    form.change({ jumlah: 4, catatan: '  ', photos: { sesudah: await foto('baru', '#ffff00') } });
    return {
      form,
      onClose,
      tersimpan,
      fotoLama: [...(tersimpan.fotoSesudahUrls as string[])],
      simpan: () => act(() => result.current.submit()),
      /** The detail behind the dialog reads the report again. */
      async bacaLagi() {
        laporan = await baca();
        rerender({});
      },
    };
  }

  test('waits for its officer when he is signed out while it is being saved', async () => {
    const { simpan } = await bukaEdit('edit-submit');
    const keluarLaluKembali = async () => {
      signIn(null);
      await until(async () => (await getMutations({ status: 'pending' })).length > 0);
      standIn.signIn('joko');
      await kirimPerubahan();
    };
    await Promise.all([simpan(), keluarLaluKembali()]);
    expect(await diServer()).toMatchObject([{ jumlah: 4, status: 'REVISION' }]);
  });

  test('arrives with its photo and its submission', async () => {
    const { simpan, onClose, fotoLama } = await bukaEdit('edit-submit');
    await simpan();
    expect(onClose).toHaveBeenCalledTimes(1);
    expect(useDialogs.getState().waiting).toMatchObject([
      { title: 'Berhasil', message: 'Revisi terkirim ke approver.' },
    ]);
    await until(async () => String((await diServer())[0]!.fotoSesudahUrls) !== String(fotoLama));
    expect(await diServer()).toMatchObject([{ ...UTUH, status: 'REVISION', jumlah: 4, catatan: null }]);
  });

  test.each([true, false])(
    'replaces what it showed, and nothing that a leader has put there meanwhile: %s',
    async (ada) => {
      const { simpan, tersimpan, fotoLama } = await bukaEdit('edit', await berkas('kolase baru', '#ff00ff'));
      for (const group of ada ? ['sesudah', 'collage'] : []) {
        const tempat = { resourceType: 'laporan_eksekusi_row', resourceId: tersimpan.id, group, index: 0 };
        await rekanMenambah(await foto(`${group} rekan`, group === 'collage' ? '#00ffff' : '#ffffff'), tempat);
      }
      const [sesudah, collage] = [tersimpan.fotoSesudahUrls as string[], tersimpan.collageUrl];
      await simpan();
      await until(async () => (await diServer()) && (await semuaBaris()).every(({ status }) => status === 'success'));
      expect(tersimpan.fotoSesudahUrls).toEqual([...(ada ? sesudah : []), expect.not.stringContaining(fotoLama[0]!)]);
      expect(tersimpan.collageUrl === collage).toBe(ada);
    },
  );

  test('whose submission alone is refused says that the changes are saved, and has none left to lose', async () => {
    const { form, simpan, bacaLagi, onClose } = await bukaEdit('edit-kirim');
    await simpan();
    expect(onClose).not.toHaveBeenCalled();
    expect(form.getState()).toMatchObject({
      changes: 0,
      error: expect.stringMatching(/^Perubahan tersimpan, tetapi laporan belum diajukan\. Data sudah berubah/),
    });
    expect(await diServer()).toMatchObject([{ status: 'REJECT', jumlah: 4 }]);

    // Once the first save has left the outbox, only the dialog knows that it was the officer's own.
    await getDb().run('DELETE FROM mutation_queue');
    await bacaLagi();
    form.change({ jumlah: 5 });
    await simpan();
    expect(await diServer()).toMatchObject([{ jumlah: 5 }]);
  });

  test('that somebody else has changed meanwhile sends nothing, and keeps what was typed', async () => {
    const { form, simpan, onClose, tersimpan, fotoLama } = await bukaEdit('edit-submit');
    await bacaHitungan();
    const { result: dibuang } = renderHook(useDiscardMark);
    const sebelumnya = dibuang.current;
    Object.assign(tersimpan, { jumlah: 9, updatedAt: new Date(Date.now() + 1000).toISOString() });
    await simpan();
    await act(bacaHitungan);
    // This keeps the banner from announcing the emptied outbox as "Semua data tersinkron".
    expect(dibuang.current).not.toBe(sebelumnya);
    expect(onClose).not.toHaveBeenCalled();
    expect(form.getState()).toMatchObject({
      status: 'filling',
      values: { jumlah: 4 },
      error: 'Data sudah berubah di server. Muat ulang halaman lalu coba lagi.',
    });
    expect(await diServer()).toMatchObject([{ status: 'REJECT', jumlah: 9, fotoSesudahUrls: fotoLama }]);
  });
});
