/*
 * Checks what becomes of a line editor's unsaved input when the app ends during or after a save.
 * Each test fills a first editor under a stopped clock, ends it abruptly and opens a second one,
 * which can learn of the first only through the stored draft. What the server then has decides
 * whether the input comes back, is dropped silently or is only reported. The last test also saves
 * the restored input, to see that a colleague's changes survive.
 */
import { renderHook } from '@testing-library/react-native';

import { formDraft } from '@/shared/form/draft';
import { LEFTOVER } from '@/shared/form/use-draft';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { endAtOnce } from '@/testing/put-away';
import { testQueryClient } from '@/testing/query-client';
import { signIn } from '@/testing/sign-in';

import { asetJtmApi, asetJtmTulisApi } from '../api';
import type { JtmRiwayat, JtmSegmenDetail, TiangBingkai } from '../rekaman-segmen';
import { badanEditor, buatEditor } from './keadaan';
import { simpanLine } from './kirim';
import { useLineTertinggal } from './tertinggal';

/**
 * Holds just the fields these tests need, hence the cast. It has no poles, and its key is MAWAR,
 * Z1, S1.
 */
const line = (statusOperasi: string) =>
  ({
    penyulang: 'Mawar',
    penyulangKey: 'MAWAR',
    zona: 'Z1',
    segmen: 'S1',
    statusOperasi,
    tiang: [],
  }) as unknown as JtmSegmenDetail;

/**
 * Each call builds a new editor, so a second call stands for the app being started again.
 */
function buka(awal: JtmSegmenDetail | null) {
  const editor = buatEditor(awal);
  return { editor, ...renderHook(() => useLineTertinggal(editor)) };
}

// The last column is the start of the expected message, or undefined for no dialog. The status
// ends as TIDAK OPERASI in each row: in the first it must come from the leftover, in the others
// the server's line has it already.
test.each<[string, JtmSegmenDetail, string | undefined]>([
  ['is there again while the server lacks it', line('OPERASI'), 'Isian terakhir'],
  ['is dropped without a word where the server has it', line('TIDAK OPERASI'), undefined],
  [
    'is dropped also where a colleague has changed something else since',
    { ...line('TIDAK OPERASI'), jenisJalur: 'PERCABANGAN' },
    undefined,
  ],
])('a change that is cut off by the end of the app while it is saved %s', async (_, diServer, pesan) => {
  await emptyPhone();
  useDialogs.setState({ waiting: [] });
  signIn();
  stopClock();
  const daftarWilayah = [{ up3Key: 'U', ulpKey: 'KOTA', ulp: null }];
  const { editor, unmount } = buka(line('OPERASI'));
  // The save is only imitated through the state, so that the test can stop it halfway.
  editor.ubah({ daftarWilayah, statusOperasi: 'TIDAK OPERASI', berjalan: ['simpan'] });
  await advance(50);
  // `kunciBaru` is null because the line keeps its key. The body is read after the change above
  // and so contains the new status.
  editor.ubah({ takTerjawab: { kunciBaru: null, badan: badanEditor(editor.baca()) } });
  await advance(50);
  await endAtOnce({ unmount });

  jest.spyOn(asetJtmApi, 'segmen').mockResolvedValue(diServer);
  const lagi = buka(diServer);
  // The user's units are only read then.
  await advance(500);
  lagi.editor.ubah({ daftarWilayah });
  // The draft must go in each case, whether its input was taken over or dropped.
  await advanceUntil(async () => (await formDraft.list('edit', 'u1')).length === 0);
  await advance(50);
  expect(lagi.editor.baca().statusOperasi).toBe('TIDAK OPERASI');
  // Cut to 14 characters, the length of "Isian terakhir", so the rest of the message isn't tested.
  expect(useDialogs.getState().waiting[0]?.message?.slice(0, 14)).toBe(pesan);
  jest.useRealTimers();
});

test('a new line that has arrived although the app ended during its save is named, since its editor opens empty', async () => {
  await emptyPhone();
  useDialogs.setState({ waiting: [] });
  signIn();
  stopClock();
  const daftarWilayah = [{ up3Key: 'U', ulpKey: 'KOTA', ulp: null }];
  const { editor, unmount } = buka(null);
  editor.ubah({ daftarWilayah, penyulang: 'Mawar', zona: 'Z1', segmen: 'S1', berjalan: ['simpan'] });
  await advance(50);
  // A new line has no earlier key, so this one is the only name under which it can be looked up.
  const kunciBaru = { penyulangKey: 'MAWAR', zona: 'Z1', segmen: 'S1' };
  editor.ubah({ takTerjawab: { kunciBaru, badan: badanEditor(editor.baca()) } });
  await advance(50);
  await endAtOnce({ unmount });

  // Takes the status from the first editor, so that the server's line agrees with what was sent.
  jest.spyOn(asetJtmApi, 'segmen').mockResolvedValue(line(editor.baca().statusOperasi));
  const lagi = buka(null);
  lagi.editor.ubah({ daftarWilayah });
  await advanceUntil(() => useDialogs.getState().waiting.length > 0);
  expect(useDialogs.getState().waiting).toMatchObject([
    { message: 'Line terakhir Anda sudah tersimpan: Mawar / Z1 / S1.' },
  ]);
  // The input must not return to the form here, as the line is stored already.
  expect([lagi.editor.baca().segmen, await formDraft.list('edit', 'u1')]).toEqual(['', []]);
  jest.useRealTimers();
});

/**
 * A colleague has both renamed the line and changed its status, neither of which the user touched.
 */
const diganti = { ...line('TIDAK OPERASI'), segmen: 'S2' };

// The columns are the line as first opened, the line the server has later, and the fields that the
// final save must send. In the last row these are the colleague's S2 and TIDAK OPERASI, together
// with the user's own poles.
test.each([
  ['a new line', null, null, { segmen: 'S1', statusOperasi: 'OPERASI' }],
  ['a stored line', line('OPERASI'), line('OPERASI'), { segmen: 'S1', statusOperasi: 'OPERASI' }],
  ['a line that a colleague has changed', line('OPERASI'), diganti, { segmen: 'S2', statusOperasi: 'TIDAK OPERASI' }],
])(
  'what the end of the app has cut off of %s is there again, and its save undoes nothing',
  async (_, awal, kini, diServer) => {
    await emptyPhone();
    useDialogs.setState({ waiting: [] });
    signIn();
    stopClock();
    // `before` has the form of idDariKunci, with which pernahBernama compares it to recognise a
    // renamed line.
    const nama = { before: 'MAWAR|Z1|S1', after: 'MAWAR|Z1|S2' };
    const riwayat = [{ timestamp: '2100-01-01T00:00:00Z', meta: { changes: { nama } } }] as unknown as JtmRiwayat[];
    jest.spyOn(asetJtmApi, 'riwayat').mockResolvedValue(riwayat);
    const pertama = buka(awal);
    // No `takTerjawab` is set in this test, so the leftover is plain unsaved input and not a save
    // that may have arrived.
    pertama.editor.ubah({ penyulang: 'Mawar', zona: 'Z1', segmen: 'S1', berjalan: ['simpan'] });
    for (const id of ['t8', 't9'])
      pertama.editor.tambahkan({ id, nomorTiang: id, saluran: [] } as unknown as TiangBingkai);
    await advance(50);
    // The save fails.
    pertama.editor.ubah({ berjalan: [] });
    await advance(50);
    await endAtOnce(pertama);
    const { editor } = buka(kini);
    await advanceUntil(() => useDialogs.getState().waiting.length > 0);
    expect(useDialogs.getState().waiting[0]?.message).toBe(LEFTOVER.notice);
    expect(await formDraft.list('edit', 'u1')).toEqual([]);
    jest.useRealTimers();

    // Answers only to the name the server has now: after the renaming S1 gives null and S2 the
    // line. For a new line each name is free.
    jest
      .spyOn(asetJtmApi, 'segmen')
      .mockImplementation(({ segmen }) => Promise.resolve(segmen === kini?.segmen ? kini : null));
    const simpan = jest.spyOn(asetJtmTulisApi, 'simpanSegmen').mockResolvedValue(undefined);
    await simpanLine(editor, testQueryClient);
    const tiang = ['t8', 't9'].map((tiangId) => expect.objectContaining({ tiangId }) as unknown);
    // Both poles must be sent, in the order in which they were added.
    expect(simpan.mock.lastCall?.[0]).toMatchObject({ ...diServer, tiang });
  },
);
