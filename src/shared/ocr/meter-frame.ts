import type { ImageSize } from '@/platform/image-editor/types';
import { recognize } from '@/platform/text-recognition';
import type { RecognizedText, TextBlock } from '@/platform/text-recognition/types';

import { parseMeterReading, surest, type MeterKind, type MeterReading } from './meter';
import { withWorkbench, type Crop, type Workbench } from './workbench';

/** The box that the camera draws, as fractions of its picture. */
export const METER_GUIDE = { originXPct: 0.075, originYPct: 0.38, widthPct: 0.85, heightPct: 0.24 } as const;

const GUIDE: Crop = { ...METER_GUIDE, upsampleFactor: 1.5 };
const CENTRE: Crop = { originXPct: 0.25, originYPct: 0.425, widthPct: 0.5, heightPct: 0.15, upsampleFactor: 2 };

/** Reads a meter's display in a picture from the camera, and removes that picture. Rejects when it can't be read. */
export function readMeterFrame(frameUri: string, kind: MeterKind): Promise<MeterReading | null> {
  return withWorkbench(async (bench) => {
    bench.adopt(frameUri);
    const reading = [readCrop(bench, frameUri, GUIDE), readCrop(bench, frameUri, CENTRE)] as const;
    // When one fails, the other still needs its files.
    await Promise.allSettled(reading);
    const [guide, centre] = await Promise.all(reading);
    return surest([centre.text, textInMiddle(guide)].flatMap((text) => parseMeterReading(text, kind) ?? []));
  });
}

async function readCrop(bench: Workbench, frameUri: string, region: Crop): Promise<RecognizedText & ImageSize> {
  const { uri, ...size } = await bench.crop(frameUri, region);
  const picture = await bench.grey(uri, 'ocr-mtr-').catch(() => uri);
  return { ...size, ...(await recognize(picture, 'display')) };
}

/** At the edges stand the meter's name and the labels of its dial. They count only when there is nothing else. */
function textInMiddle({ text, blocks, width, height }: RecognizedText & ImageSize): string {
  const isMiddle = (share: number) => share >= 0.2 && share <= 0.8;
  const isInside = ({ frame }: TextBlock) =>
    !frame || (isMiddle((frame.x + frame.width / 2) / width) && isMiddle((frame.y + frame.height / 2) / height));
  const middle = blocks.filter(isInside).map((block) => block.text);
  return middle.join('\n').trim() || text;
}
