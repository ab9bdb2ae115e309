import { fireEvent, screen } from '@testing-library/react-native';

import { formDraft } from '@/shared/form/draft';
import { untilDrawn } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { until } from '@/testing/until';

import { LembarDraf } from './LembarDraf';

test('the sheet of all drafts closes with its button, and by itself once the last draft is deleted', async () => {
  await emptyPhone();
  for (const title of ['Pohon tumbang', 'Tiang miring']) {
    await formDraft.save('temuan', 'u1', { title, data: {} });
  }
  const onClose = jest.fn();
  renderPiece(<LembarDraf visible userId="u1" onClose={onClose} />);
  const hapus = async (judul: string) => {
    await untilDrawn(() => screen.queryByText(judul) !== null);
    fireEvent.press(screen.getByRole('button', { name: `Hapus draft ${judul}` }));
    fireEvent.press(screen.getByRole('button', { name: 'Hapus' }));
    await untilDrawn(() => screen.queryByText(judul) === null);
  };
  await hapus('Pohon tumbang');
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole('button', { name: 'Tutup' }));
  expect(onClose).toHaveBeenCalledTimes(1);
  await hapus('Tiang miring');
  await until(() => onClose.mock.calls.length === 2);
});
