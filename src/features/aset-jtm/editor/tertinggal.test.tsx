import { renderHook } from '@testing-library/react-native';

import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { signIn } from '@/testing/sign-in';

import type { JtmSegmenDetail } from '../rekaman-segmen';
import { buatEditor } from './keadaan';
import { useLineTertinggal } from './tertinggal';

const line = (statusOperasi: string) =>
  ({
    penyulang: 'Mawar',
    penyulangKey: 'MAWAR',
    zona: 'Z1',
    segmen: 'S1',
    statusOperasi,
    tiang: [],
  }) as unknown as JtmSegmenDetail;

function buka(awal: JtmSegmenDetail | null) {
  const editor = buatEditor(awal);
  return { editor, ...renderHook(() => useLineTertinggal(editor)) };
}

test.each([
  ['a new line', null, null, 'JTM 9'],
  ['a stored line', line('OPERASI'), line('OPERASI'), 'JTM 9'],
  ['a stored line that a colleague has changed', line('OPERASI'), line('TIDAK OPERASI'), 'S1'],
])('%s that Android has ended half-way', async (_, awal, kini, segmen) => {
  await emptyPhone();
  signIn();
  stopClock();
  const pertama = buka(awal);
  pertama.editor.ubah({ segmen: 'JTM 9' });
  await endInBackground(pertama);
  const { editor } = buka(kini);
  if (segmen === 'S1') for (let kali = 0; kali < 5; kali += 1) await advance(10);
  else await advanceUntil(() => editor.baca().segmen === segmen);
  expect(editor.baca().segmen).toBe(segmen);
  jest.useRealTimers();
});
