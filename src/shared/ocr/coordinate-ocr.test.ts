import { drawingFaults } from '@/platform/drawing/index.node';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import { setNetworkState } from '@/platform/network/index.node';
import { recogniser, recognitionFaults } from '@/platform/text-recognition/index.node';
import { apiClient } from '@/shared/api/client';
import { createTestJpeg } from '@/testing/jpeg';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { ocrCoordinateFromImage, ocrCoordinateFromRegion } from './coordinate-ocr';

const standIn = withStandIn({ shared: true });

const PHOTO = `${files.cache}foto.jpg`;
const POINT = '-0.875213, 122.750348';
const OTHER = '-0.875913, 122.750348';

let seen: string[];

/** What the recogniser finds in each picture that it is shown, in order. */
function willRead(...texts: string[]): void {
  // `push` returns the new length, so the first picture gets `texts[0]`. A picture past the end of
  // the list reads as empty.
  recogniser.read = ({ width, height }) => texts[seen.push(`${width}x${height}`) - 1] ?? '';
}

// These pictures have no pixels to turn grey, so the crops are read as they are.
beforeAll(() => drawingFaults.add(/draw/));

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn();
  // The test without a recogniser adds a fault, which would otherwise stay for the tests after it.
  recognitionFaults.clear();
  seen = [];
  await files.writeBytes(PHOTO, createTestJpeg({ width: 3000, height: 4000 }));
});

afterEach(async () => {
  jest.restoreAllMocks();
  // Holds after failed readings too: no edited picture may be left behind.
  expect(await files.list(editedFolder)).toEqual([]);
});

test('a label above the numbers is sure enough to stop at once', async () => {
  willRead(`Jalan Merdeka\nGPS\n${POINT}`);

  expect(await ocrCoordinateFromImage(PHOTO)).toEqual({
    latitude: -0.875213,
    longitude: 122.750348,
    source: 'OCR',
    matchedText: POINT,
    rawTextSnippet: POINT,
    score: 40,
    agreementCount: 1,
    confidence: 'HIGH',
    isFarFromDeviceGps: false,
  });
  // The pair gives 35 and the word GPS 5 more. That reaches the early stop at 40, so no crop is
  // read.
  expect(seen).toEqual(['1600x2133']);
});

// No text here reaches 40, so all six passes run. `OTHER` lies 0.0007° or some 78 m from `POINT`
// and counts as a different answer. Two that agree get 35 + 8 = 43, while six get no more than 35
// + 24 = 59. Letters in front of the numbers fit no notation, so that text has 30 and loses to 35.
test.each([
  ['two that agree win over an earlier one', [OTHER, POINT, '', '', POINT], POINT, 43, 'HIGH'],
  ['the bonus has a limit', Array<string>(6).fill(POINT), POINT, 59, 'HIGH'],
  ['of two single ones, the surer', ['S 0.875913 E 122.750348', POINT], POINT, 35, 'MEDIUM'],
  ['of two equals, the earlier', [OTHER, POINT], OTHER, 35, 'MEDIUM'],
])('six passes vote: %s', async (_, texts, matchedText, score, confidence) => {
  willRead(...texts);

  expect(await ocrCoordinateFromImage(PHOTO)).toMatchObject({ matchedText, score, confidence });
  expect(seen).toEqual(['1600x2133', '3000x1600', '2400x800', '3000x1000', '1800x1600', '1800x1600']);
});

test('a photo that lies on its side is turned', async () => {
  // Seven empty texts use up the six upright passes and the turn by 90°. The turn by 180° then
  // scores 40, which ends the search before the last turn.
  willRead(...Array<string>(7).fill(''), `GPS ${POINT}`);

  expect(await ocrCoordinateFromImage(PHOTO)).toMatchObject({ matchedText: POINT });
  expect(seen.slice(6)).toEqual(['2133x1600', '1600x2133']);
});

test('halves that two passes saw are put together, and a far point is flagged', async () => {
  willRead('', '', '', '', '-0.875213', '122.750348');

  const result = await ocrCoordinateFromImage(PHOTO, { latitude: -0.875213, longitude: 121.4 });
  expect(result).toMatchObject({ matchedText: POINT, isFarFromDeviceGps: true });
  // The longitudes differ by 1.350348°, about 150.1 km this near the equator. A precision of -3
  // allows 500 m either way.
  expect(result?.distanceToDeviceMeters).toBeCloseTo(150_000, -3);
  expect(standIn.asked()).toEqual([]);
});

test('when the phone finds nothing, the server is asked', async () => {
  willRead();
  expect(await ocrCoordinateFromImage(PHOTO)).toBeNull();
  expect(standIn.server.ledger.received).toMatchObject([{ path: '/api/ocr/coordinate-cloud', status: 200 }]);

  // The stand-in recognises no text.
  jest.spyOn(apiClient, 'post').mockResolvedValue({ status: 200, data: { text: POINT, elapsedMs: 5 } });
  expect(await ocrCoordinateFromImage(PHOTO)).toMatchObject({ matchedText: POINT });
});

test('without a recogniser and a network, or with an unreadable photo, the answer is null', async () => {
  recognitionFaults.add(/recognize/);
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });

  expect(await ocrCoordinateFromImage(PHOTO)).toBeNull();
  expect(await ocrCoordinateFromImage(`${files.cache}hilang.jpg`)).toBeNull();
  expect(await ocrCoordinateFromRegion(PHOTO, { originYPct: 1, heightPct: 0.2 })).toBeNull();
  expect(standIn.asked()).toEqual([]);
});

test('a region is enlarged and read once', async () => {
  willRead(POINT);

  const result = await ocrCoordinateFromRegion(PHOTO, { widthPct: 0.25, originYPct: 0.9, heightPct: 0.22 });
  expect(result).toMatchObject({ matchedText: POINT, score: 35, agreementCount: 1, confidence: 'MEDIUM' });
  // A quarter of the width is 750. Of the 880 rows asked for, only 400 are left below 90% of the
  // height, and doubling 750x400 gives this size.
  expect(seen).toEqual(['1500x800']);
});
