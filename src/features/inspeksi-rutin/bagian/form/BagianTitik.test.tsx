import { screen } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import { newPhoto } from '@/shared/form/photos';
import { buatPenampung } from '@/shared/lokasi/penampung';
import { testSesi } from '@/testing/inspeksi-rutin';
import { renderPiece } from '@/testing/render';

import { isianAwal, type IsianHasil } from '../../form/isian';
import { sasaranBaru, type Sasaran } from '../../form/sasaran';
import { TANPA_TITIK } from '../../form/titik';
import type { AksiTitik } from '../../form/use-titik';
import { BagianTitik } from './BagianTitik';

test.each([
  ['that the camera knew to 700 m is called a guess', 700, 'FOTO', true],
  ['is still called one after it was read from the stamp', 700, 'OCR', true],
  ['is still called one after the phone, which knows no better, has given its own', 700, 'GPS', true],
  ['that the camera knew to 8 m is not', 8, 'FOTO', false],
] as const)('the pole near a point %s', (_, accuracy, sumber, diragukan) => {
  const letak = { latitude: -1, longitude: 122 };
  const isian: IsianHasil = {
    ...isianAwal(sasaranBaru(testSesi('s'), '1') as Sasaran),
    titik: { ...TANPA_TITIK, lokasi: { ...letak, accuracy: sumber === 'OCR' ? null : accuracy, sumber } },
    photos: { foto: [newPhoto({ uri: 'file:///a.jpg', width: 3, height: 4, source: 'camera', ...letak, accuracy })] },
  };
  const form = createForm({ kind: 'new' }, isian, 'filling');
  renderPiece(<BagianTitik form={form} lokasi={buatPenampung()} aksi={{} as AksiTitik} />);
  expect(screen.queryByText(/^Akurasi GPS ±700 m — periksa lagi segmen dan tiangnya\.$/) !== null).toBe(diragukan);
});
