import { fireEvent, screen } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import { newPhoto, storedPhoto, type WithPhotos } from '@/shared/form/photos';
import { renderPiece } from '@/testing/render';

import { KartuEviden } from './KartuEviden';

test('a kind of evidence takes no more than 51 new photos, however many it has stored', async () => {
  const baru = Array.from({ length: 51 }, (_, ke) =>
    newPhoto({ uri: `file:///${ke}.jpg`, width: 3, height: 4, source: 'gallery' }),
  );
  const photos = { eviden_gardu: [storedPhoto('file:///lama.jpg', 0), ...baru] };
  renderPiece(<KartuEviden form={createForm<WithPhotos>({ kind: 'new' }, { photos }, 'filling')} />);
  const [gardu, pekerjaan] = await screen.findAllByText('Tambah Foto');
  expect(gardu).toBeDisabled();
  expect(pekerjaan).toBeEnabled();

  fireEvent.press(screen.getByLabelText('Hapus Eviden Gardu 2'));
  expect(gardu).toBeEnabled();
});
