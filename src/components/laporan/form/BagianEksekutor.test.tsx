import { fireEvent, screen } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import { LABEL_PELAKSANA } from '@/shared/laporan/eksekutor';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { BagianEksekutor } from './BagianEksekutor';
import { EKSEKUTOR_KOSONG } from './eksekutor';

test("the contractor's name outlives a slip in the executor", () => {
  signIn({ role: 'ADMIN' });
  renderPiece(<BagianEksekutor form={createForm({ kind: 'new' }, EKSEKUTOR_KOSONG, 'filling')} />);
  fireEvent.press(screen.getByText('NON-YANTEK'));
  fireEvent.changeText(screen.getByLabelText(LABEL_PELAKSANA), 'PT Terang');
  fireEvent.press(screen.getByText('YANTEK'));
  fireEvent.press(screen.getByText('NON-YANTEK'));
  expect(screen.getByLabelText(LABEL_PELAKSANA).props.value).toBe('PT Terang');
});
