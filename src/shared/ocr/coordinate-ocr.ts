/*
 * Finds the coordinate printed on a photo by reading it several times and letting the readings
 * vote. For a whole photo, `readOnDevice` collects hits and raw texts; only without a hit are the
 * joined texts and then the server tried, and `conclude` picks the winner. A region chosen by the
 * user gets one pass and no vote. A step that fails yields null or an empty text, which the next
 * step must accept, so one bad crop doesn't end the search.
 */
import type { ImageSize } from '@/platform/image-editor/types';
import { recognize } from '@/platform/text-recognition';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { failureMessage, log, type LogContext } from '@/shared/monitoring/log';

import { tryCloudOcr } from './cloud';
import type { CoordinateHit } from './coordinate-parser';
import type { OcrCoordinateResult, OcrRegion } from './types';
import {
  classifyConfidence,
  extractSnippet,
  pickBestWithAgreement,
  tryParseMultiStrategy,
  type OcrPassHit,
} from './voting';
import { atWidth, withWorkbench, type Crop, type Workbench } from './workbench';

/**
 * For the whole photo only: 3000x4000 becomes 1600x2133.
 */
const OCR_DOWNSCALE_WIDTH = 1600;
/**
 * The most that one text can score: 30, plus 5 for a known notation and 5 for a label word. With
 * 35 here, a pair without a label would already end the search, before other passes could confirm
 * or outvote it.
 */
const EARLY_STOP_SCORE = 40;
const FAR_FROM_GPS_METERS = 100_000;

/** Where stamps usually stand. They are cut from the photo in its full size, so that small print keeps its detail. */
const CROPS: readonly (readonly [label: string, Crop])[] = [
  ['Pass 2 bottom-40% orig-res', { originYPct: 0.6, heightPct: 0.4 }],
  ['Pass 3 bottom-25% + upsample 2x', { originYPct: 0.75, heightPct: 0.25, upsampleFactor: 2 }],
  ['Pass 4 top-25%', { originYPct: 0, heightPct: 0.25 }],
  ['Pass 5 bottom-left', { widthPct: 0.6, originYPct: 0.6, heightPct: 0.4 }],
  ['Pass 6 bottom-right', { originXPct: 0.4, widthPct: 0.6, originYPct: 0.6, heightPct: 0.4 }],
];

const TURNS = [90, 180, -90] as const;

/** For a step that may fail: the reading goes on without it. */
function skipped(message: string, context?: LogContext) {
  // Made for `.catch`: the rejection becomes null, which the code behind it tests for.
  return (error: unknown) => {
    log.warn(message, { error, ...context });
    return null;
  };
}

const logged = ({ lat, lng, score }: CoordinateHit) => ({ lat: lat.toFixed(6), lng: lng.toFixed(6), score });

/** Reads the coordinate in the stamp of a photo. Null when there is none, and after any failure. */
export function ocrCoordinateFromImage(imageUri: string, deviceGps?: Koordinat): Promise<OcrCoordinateResult | null> {
  log.info('[OCR] Start', { imageUri: imageUri.slice(0, 80) });
  return withWorkbench(async (bench) => {
    const whole = await wholePhoto(bench, imageUri);
    if (!whole) {
      log.warn('[OCR] Cannot read image meta — abort');
      return null;
    }
    const { hits, texts } = await readOnDevice(bench, { imageUri, whole });
    // A hit from any pass, however weak, keeps the photo from being uploaded.
    return conclude(hits.length > 0 ? hits : await lastResorts(imageUri, texts), deviceGps);
  }).catch(skipped('OCR pipeline error'));
}

/** Reads the coordinate in the part of a photo that the user has pointed at. */
export function ocrCoordinateFromRegion(
  imageUri: string,
  region: OcrRegion,
  deviceGps?: Koordinat,
): Promise<OcrCoordinateResult | null> {
  return withWorkbench(async (bench) => {
    const picture = await greyCrop(bench, imageUri, { ...region, upsampleFactor: 2 });
    const found = picture && parsePass('Region', await readText('Region OCR (tap-to-select)', picture));
    // A single reading has nothing to agree with, so its score stands without a bonus. Neither
    // joined texts nor the server are tried here.
    return found ? resultOf(found, { score: found.hit.score, agreementCount: 1 }, deviceGps) : null;
  }).catch(skipped('[OCR] region OCR error'));
}

/** An upright copy, no larger than the recogniser needs. Null when the photo can't be read. */
async function wholePhoto({ edit }: Workbench, imageUri: string): Promise<string | null> {
  // An edit without any change, at full quality. It tells the size and is the picture to fall back
  // on.
  const copy = await edit(imageUri, () => ({}), 1).catch(skipped('[OCR] readImageMeta failed'));
  if (!copy) return null;
  log.info('[OCR] Original dims', { w: copy.width, h: copy.height });
  if (Math.max(copy.width, copy.height) <= OCR_DOWNSCALE_WIDTH) return copy.uri;
  const downscale = (size: ImageSize) => ({ resize: [atWidth(size, OCR_DOWNSCALE_WIDTH)] });
  // Starts from the original again and not from the copy, so that the picture isn't encoded twice.
  // If that fails, the copy in full size is used.
  return ((await edit(imageUri, downscale, 0.92).catch(skipped('[OCR] downscale failed'))) ?? copy).uri;
}

async function greyCrop(bench: Workbench, imageUri: string, region: Crop): Promise<string | null> {
  const crop = await bench
    .crop(imageUri, region)
    .catch(skipped('[OCR] cropRegion failed', { region: JSON.stringify(region) }));
  if (!crop) return null;
  // Grey is a help and no condition: when that step fails, the crop is read as it is.
  return (await bench.grey(crop.uri, 'ocr-gray-').catch(skipped('[OCR] grayscaleBinarize failed'))) ?? crop.uri;
}

/** Reads the whole photo and then the usual places, until one pass is sure. Without any hit, it also tries it rotated. */
async function readOnDevice(bench: Workbench, { imageUri, whole }: { imageUri: string; whole: string }) {
  const found = { hits: [] as OcrPassHit[], texts: [] as string[] };

  /** Tells whether the search can stop. */
  async function pass(label: string, picture: string | null | undefined): Promise<boolean> {
    const text = picture && (await readText(label, picture));
    if (!text) return false;
    // Kept even without a hit, because `lastResorts` looks for a pair across all these texts.
    found.texts.push(text);
    const passHit = parsePass(label, text);
    if (passHit) found.hits.push(passHit);
    return passHit !== null && passHit.hit.score >= EARLY_STOP_SCORE;
  }

  if (await pass('Pass 1 full', whole)) return found;
  // Each crop is made only when its turn comes, so an early stop also saves the work for the rest.
  for (const [label, region] of CROPS) {
    if (await pass(label, await greyCrop(bench, imageUri, region))) return found;
  }
  // After a hit in an upright pass the turns are left out. So at most six pictures are read with
  // one, and up to nine without.
  if (found.hits.length > 0) return found;

  for (const rotate of TURNS) {
    // For the label and the log only, where -90 becomes 270. The edit gets the angle as it is in
    // `TURNS`.
    const angle = (rotate + 360) % 360;
    const turned = await bench.edit(whole, () => ({ rotate }), 0.92).catch(skipped('[OCR] rotate failed', { angle }));
    // A turn that failed gives no picture and counts as a pass without text. A hit below 40
    // doesn't end the loop, so the remaining turns can still confirm or beat it.
    if (await pass(`Pass R rot-${angle}°`, turned?.uri)) break;
  }
  return found;
}

/** Empty when nothing was recognised. */
async function readText(label: string, picture: string): Promise<string> {
  // Stays empty when the recogniser fails, so to the callers a failure looks like a picture
  // without text.
  let text = '';
  try {
    // The parentheses are needed: a statement that begins with a brace would be taken for a block.
    ({ text } = await recognize(picture, 'print'));
  } catch (failure) {
    const error = failureMessage(failure);
    const isMissing = /null|undefined|missing/i.test(error);
    log.warn(isMissing ? '[OCR] Recogniser module missing — needs a development build' : '[OCR] Recogniser error', {
      error,
    });
  }
  log.info(`[OCR] ${label} text`, { length: text.length, preview: text.slice(0, 200) || '(empty)' });
  return text;
}

function parsePass(passLabel: string, rawText: string): OcrPassHit | null {
  const hit = tryParseMultiStrategy(rawText);
  if (hit) log.info(`[OCR] ${passLabel} parse`, { ...logged(hit), matched: hit.matchedText });
  return hit && { hit, rawText, passLabel };
}

/** Parses all texts together, since one pass may have seen only half of the pair. Then it lets the server read. */
async function lastResorts(imageUri: string, texts: readonly string[]): Promise<OcrPassHit[]> {
  // The line break counts as a blank between two numbers. So "-0.875213" from one pass and
  // "122.750348" from the next fit the notation of a bare pair and score 35.
  const combined = texts.join('\n');
  const hit = tryParseMultiStrategy(combined);
  if (hit) {
    log.info('[OCR] Combined fallback found', logged(hit));
    return [{ hit, rawText: combined, passLabel: 'Combined (all-pass fallback)' }];
  }

  log.info('[OCR] All on-device passes failed — attempting cloud fallback');
  const rawText = await tryCloudOcr(imageUri);
  const cloudHit = tryParseMultiStrategy(rawText);
  // Covers a failed upload as well as a text without a coordinate, since `tryCloudOcr` returns an
  // empty string for the first.
  if (!cloudHit) return [];
  log.info('[OCR] Cloud fallback found', logged(cloudHit));
  return [{ hit: cloudHit, rawText, passLabel: 'Cloud (Google Vision fallback)' }];
}

function conclude(hits: readonly OcrPassHit[], deviceGps: Koordinat | undefined): OcrCoordinateResult | null {
  const agreement = pickBestWithAgreement(hits);
  if (!agreement) {
    log.warn('[OCR] No coordinate found setelah semua pass — kemungkinan foto tidak punya watermark atau OCR gagal');
    return null;
  }
  const { best, cluster, bonus, totalClusters } = agreement;
  // These strings with 6 decimals are for the log; the result takes its numbers from `best.hit`.
  const { lat, lng, score: rawScore } = logged(best.hit);
  // When two passes agree on a pair with 35, the bonus is 8 and the score 43.
  const [agreementCount, boostedScore] = [cluster.length, rawScore + bonus];
  const passesInCluster = cluster.map(({ passLabel }) => passLabel).join(', ');
  const scores = { rawScore, boostedScore };
  log.info('[OCR] Agreement cluster', { agreementCount, ...scores, bonus, totalClusters, passesInCluster });
  log.info('[OCR] ✓ Coordinate extracted', {
    lat,
    lng,
    ...scores,
    agreement: agreementCount,
    totalPasses: hits.length,
  });

  const result = resultOf(best, { score: boostedScore, agreementCount }, deviceGps);
  // The distance is known whenever the flag is set: without one, `resultOf` compares 0 with the
  // limit. A far point is reported but still returned.
  if (result.isFarFromDeviceGps) {
    log.warn('OCR result >100km from device GPS', { distanceKm: (result.distanceToDeviceMeters! / 1000).toFixed(0) });
  }
  return result;
}

function resultOf(
  { hit, rawText }: OcrPassHit,
  { score, agreementCount }: Pick<OcrCoordinateResult, 'score' | 'agreementCount'>,
  deviceGps: Koordinat | undefined,
): OcrCoordinateResult {
  const point = { latitude: hit.lat, longitude: hit.lng };
  const distance = deviceGps && haversineDistanceMeters(point, deviceGps);
  // The distance is compared with undefined, so that a distance of 0 is kept. The score passed in
  // already holds any bonus, so agreement raises the confidence: 35 from one pass is MEDIUM, 43
  // from two is HIGH.
  return {
    ...point,
    source: 'OCR',
    score,
    matchedText: hit.matchedText,
    rawTextSnippet: extractSnippet(rawText),
    ...(distance !== undefined && { distanceToDeviceMeters: distance }),
    isFarFromDeviceGps: (distance ?? 0) > FAR_FROM_GPS_METERS,
    agreementCount,
    confidence: classifyConfidence(score, agreementCount),
  };
}
