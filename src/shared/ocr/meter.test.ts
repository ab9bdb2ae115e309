import { drawingFaults } from '@/platform/drawing/index.node';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import { wipeTestPhone } from '@/platform/test-phone';
import { recogniser, recognitionFaults } from '@/platform/text-recognition/index.node';
import { createTestJpeg } from '@/testing/jpeg';

import { checkAgreement, parseMeterReading } from './meter';
import { readMeterFrame } from './meter-frame';

test.each([
  ['230 V', 'volt', 230, 'medium'],
  ['Z3O.l', 'volt', 230.1, 'high'],
  ['2 3 0', 'volt', 230, 'medium'],
  ['45 / 231.5 / 400', 'volt', 231.5, 'high'],
  ['230 / 400', 'volt', 400, 'medium'],
  ['12,5', 'ampere', 12.5, 'high'],
  ['45 A', 'ampere', 45, 'low'],
  ['12.5A', 'ampere', 12.5, 'high'],
  ['125A\n7', 'ampere', 125, 'medium'],
  ['1A.5', 'ampere', 14.5, 'high'],
] as const)('"%s" in %s is %d', (text, kind, value, confidence) => {
  expect(parseMeterReading(text, kind)).toMatchObject({ value, confidence });
});

test.each(['', '1,234', '8', '8 A', '0.5'])('"%s" is no current', (text) => {
  expect(parseMeterReading(text, 'ampere')).toBeNull();
});

test.each([
  [[12.1, 12.14, 12.06, 30], { locked: true, value: 12.1, agreement: 3 }],
  [[5, 6], { locked: false, value: 5, agreement: 1 }],
  [[], { locked: false, value: null, agreement: 0 }],
])('the agreement of %j', (values, agreement) => {
  expect(checkAgreement(values)).toEqual(agreement);
});

describe('a frame', () => {
  const FRAME = `${files.cache}frame.jpg`;
  const leftBehind = async () => [await files.info(FRAME), ...(await files.list(editedFolder))].filter(Boolean);
  const at = (x: number, text: string) => ({ text, frame: { x, y: 250, width: 100, height: 60 } });

  beforeAll(() => drawingFaults.add(/draw/));
  beforeEach(async () => {
    wipeTestPhone();
    recognitionFaults.clear();
    await files.writeBytes(FRAME, createTestJpeg({ width: 1200, height: 1600 }));
  });

  test.each([
    ['the middle strip between equals', '231', '230', 230],
    ['the surer of the two', '229.8', '230', 229.8],
    ['the middle of the box, not its edge', { text: '400.5\n228', blocks: [at(0, '400.5'), at(700, '228')] }, '', 228],
  ])('gives %s', async (_, guide, centre, value) => {
    recogniser.read = ({ width }) => (width === 1530 ? guide : centre);
    expect(await readMeterFrame(FRAME, 'volt')).toMatchObject({ value });
    expect(await leftBehind()).toEqual([]);
  });

  test('leaves no file when the recogniser fails', async () => {
    recognitionFaults.add(/recognize/);
    await expect(readMeterFrame(FRAME, 'volt')).rejects.toThrow();
    expect(await leftBehind()).toEqual([]);
  });
});
