import { fireEvent, screen } from '@testing-library/react-native';

import { drawingFaults } from '@/platform/drawing/index.node';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import { recogniser } from '@/platform/text-recognition/index.node';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { createTestJpeg } from '@/testing/jpeg';
import { renderPiece } from '@/testing/render';

import { kotakFoto, pitaDiSekitar } from './area-ketuk';
import { TapToOcrModal } from './TapToOcrModal';

const FOTO = { width: 1200, height: 1600 };
const imageUri = `${files.cache}foto.jpg`;
const [onFound, onClose] = [jest.fn(), jest.fn()];
const dialog = (visible = true) => (
  <TapToOcrModal
    visible={visible}
    imageUri={imageUri}
    onFound={onFound}
    onClose={onClose}
    imageWidth={FOTO.width}
    imageHeight={FOTO.height}
  />
);

const ketuk = () =>
  fireEvent(screen.getByLabelText('Foto yang dibaca'), 'responderRelease', {
    nativeEvent: { locationX: 100, locationY: 300 },
  });

beforeEach(async () => {
  stopClock();
  jest.clearAllMocks();
  drawingFaults.add(/draw/);
  await files.writeBytes(imageUri, createTestJpeg(FOTO));
});

test('after a tap beside the stamp, the next one finds it; a tap while it reads is ignored', async () => {
  recogniser.read = jest.fn().mockReturnValueOnce('Merdeka').mockReturnValue('-0.875213, 122.750348');
  renderPiece(dialog());

  ketuk();
  ketuk();
  await advanceUntil(() => screen.queryByText(/Tidak ada koordinat di area itu/));
  expect(recogniser.read).toHaveBeenCalledTimes(1);

  ketuk();
  await advanceUntil(() => onClose.mock.calls.length);
  expect(onFound.mock.calls).toMatchObject([[{ latitude: -0.875213, longitude: 122.750348 }]]);
});

test('what is found after the dialog was closed and opened again is dropped', async () => {
  const read = (recogniser.read = jest.fn(() => '-0.875213, 122.750348'));
  renderPiece(dialog());

  ketuk();
  screen.rerender(dialog(false));
  screen.rerender(dialog());
  await advanceUntil(async () => read.mock.calls.length > 0 && (await files.list(editedFolder)).length === 0);
  for (let putaran = 0; putaran < 20; putaran++) await advance(10);

  expect(onFound).not.toHaveBeenCalled();
  expect(screen.getByText(/Tap sekali di area watermark/)).toBeOnTheScreen();
});

test('the photo fits the window, and the band stays inside the photo', () => {
  expect(kotakFoto(FOTO, { width: 400, height: 800 })).toEqual({ width: 376, height: expect.closeTo(501.33) });
  expect(kotakFoto({ width: 0, height: 0 }, { width: 400, height: 400 })).toEqual({ width: 260, height: 260 });
  const pita = pitaDiSekitar({ xPct: 0.95, yPct: 0.05 }, { widthPct: 0.75, heightPct: 0.22 });
  expect(pita).toMatchObject({ originXPct: 0.25, originYPct: 0 });
});
