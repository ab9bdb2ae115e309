import { createForm } from '@/shared/form/form';
import { useDialogs } from '@/shared/ui/dialog/dialog';

import { isianBaru, type IsianTemuan } from './isian';
import { simpanDenganSegmen } from './tanya-segmen';

test.each<[string, Partial<IsianTemuan>, boolean]>([
  ['on a line without its feeder', {}, true],
  ['on a line with its feeder', { penyulang: 'Seroja' }, false],
  ['on a segment that has no feeder', { segmen: 'Jl. Merdeka' }, false],
  ['on a substation', { objek: 'GARDU' }, false],
])('a finding %s asks before it is saved, or is saved at once', async (_, isi, bertanya) => {
  const form = createForm({ kind: 'new' }, { ...isianBaru('2027-01-04', 'JARINGAN'), ...isi }, 'filling');
  const simpan = jest.fn(() => Promise.resolve());
  await simpanDenganSegmen(form, simpan);
  // A double tap asks once.
  if (bertanya) await simpanDenganSegmen(form, simpan);
  const { waiting } = useDialogs.getState();
  expect([waiting.length, simpan.mock.calls.length]).toEqual(bertanya ? [1, 0] : [0, 1]);
  waiting[0]?.buttons[0]?.onPress?.();
  expect(simpan).toHaveBeenCalledTimes(1);
  useDialogs.setState({ waiting: [] });
});
