import { fireEvent, screen } from '@testing-library/react-native';

import { formDraft } from '@/shared/form/draft';
import { useBacaanOutbox, type BacaanHp } from '@/shared/sync/use-bacaan-hp';
import { Text } from '@/shared/ui/Text';
import { untilDrawn } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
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

const DRAF: BacaanHp<number> = { nama: 'draf', baca: (userId) => formDraft.count('temuan', userId) };
const Antrean = () => <Text>{`${useBacaanOutbox(DRAF)} draf untuk dilanjutkan`}</Text>;

test('the queue below the sheet offers a deleted draft no more', async () => {
  await emptyPhone();
  signIn('u1');
  await formDraft.save('temuan', 'u1', { title: 'Pohon tumbang', data: {} });
  renderPiece(
    <>
      <Antrean />
      <LembarDraf visible userId="u1" onClose={() => {}} />
    </>,
  );
  const menawarkan = (jumlah: number) =>
    untilDrawn(() => screen.queryByText(`${jumlah} draf untuk dilanjutkan`, { includeHiddenElements: true }) !== null);
  await menawarkan(1);
  fireEvent.press(await screen.findByRole('button', { name: 'Hapus draft Pohon tumbang' }));
  fireEvent.press(screen.getByRole('button', { name: 'Hapus' }));
  await menawarkan(0);
});
