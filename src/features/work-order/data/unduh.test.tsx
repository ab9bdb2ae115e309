import { act, renderHook } from '@testing-library/react-native';

import { jalankanAutoUnduh, type HasilUnduh } from '@/features/temuan/unduh-offline';
import { awakeTags } from '@/platform/keep-awake/index.node';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { normalisasiDaftarTugas } from '../tugas/item';
import { useUnduhTugas } from './unduh';

jest.mock('@/features/temuan/unduh-offline', () => ({
  ...jest.requireActual<object>('@/features/temuan/unduh-offline'),
  jalankanAutoUnduh: jest.fn(),
}));

const jalan = jest.mocked(jalankanAutoUnduh);
const temuan = (...ids: string[]) => normalisasiDaftarTugas(ids.map((id) => ({ sumber: 'TEMUAN', id })));
const hasil = (...semua: HasilUnduh[]) => new Map(semua.map((satu, ke) => [`t${ke}`, satu]));
const giliran = () => act(async () => {});

beforeAll(emptyPhone);
beforeEach(() => {
  jalan.mockReset().mockResolvedValue(hasil());
  signIn({ role: 'HAR_ROW' });
  setSinyal(true);
});

test('when the box changes during a run, the next begins once that one has stopped, and tries nothing twice', async () => {
  let selesai = (_: Map<string, HasilUnduh>) => {};
  jalan.mockReturnValueOnce(new Promise((resolve) => (selesai = resolve)));
  const { rerender } = renderHook((items: ReturnType<typeof temuan>) => useUnduhTugas(items, 'HAR_ROW'), {
    initialProps: temuan('a'),
  });
  await giliran();
  rerender(temuan('a'));
  await giliran();
  const [pertama] = jalan.mock.calls[0]!;
  expect([jalan.mock.calls.length, pertama.batal!()]).toEqual([1, false]);

  rerender(temuan('a', 'b'));
  await giliran();
  expect([jalan.mock.calls.length, pertama.batal!()]).toEqual([1, true]);
  selesai(hasil());
  await giliran();
  const [kedua] = jalan.mock.calls[1]!;
  expect([kedua.temuanIdsUnduh, kedua.lewati === pertama.lewati, kedua.batal!()]).toEqual([['a', 'b'], true, false]);
});

test('a run that the user starts keeps the screen on, and tells how many were saved', async () => {
  const { result } = renderHook(() => useUnduhTugas(temuan('a', 'b', 'c'), 'HAR_ROW'));
  await giliran();
  jalan.mockResolvedValueOnce(hasil('tersimpan', 'gagal', 'tersimpan'));
  act(() => result.current.tanya());
  const [tanya] = useDialogs.getState().waiting;
  expect(tanya?.message).toMatch(/^Unduh 3 laporan/);
  act(() => answerDialog(tanya!, tanya!.buttons[1]));
  expect(awakeTags.size).toBe(1);
  await giliran();
  expect(useDialogs.getState().waiting[0]?.message).toBe('2 dari 3 laporan tersimpan offline.');
  expect(awakeTags.size).toBe(0);
});

test('a team lead takes nothing along', async () => {
  const { result } = renderHook(() => useUnduhTugas(temuan('a'), 'TL_ULP'));
  await giliran();
  expect([result.current.boleh, jalan.mock.calls.length]).toEqual([false, 0]);
});
