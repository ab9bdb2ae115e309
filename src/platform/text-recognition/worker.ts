// The browser's text recogniser, on a thread of its own. scripts/lib/ocr-worker.mjs builds it.
import * as ort from 'onnxruntime-web/wasm';
import { normalizeInputToRgb, PaddleOcrService, type PaddleOptions, type RecognitionResult } from 'paddleocr';

import { STORE } from './store';
import type { RecognizedText, Subject } from './types';

export interface Question {
  picture: Blob;
  subject: Subject;
}

export type Answer = RecognizedText | { failure: string };

interface LargeFile {
  /** Changes with the content. */
  address: string;
  integrity: string;
}

/** Filled in by the build. */
declare const LARGE_FILES: Record<'engine' | 'detection' | 'recognition' | 'characters', LargeFile>;

/**
 * Lines are looked for in a copy of so many pixels, and then read from the picture itself. The search takes longer with
 * each pixel, and in a large copy a display's digits fall apart into their bars.
 */
const SEARCH_PIXELS: Record<Subject, number> = { print: 240_000, display: 40_000 };

/** A short piece of text is padded to this width before it is read. */
const LEAST_WIDTH = 96;

/** Fetched at the first use and kept, so that reading works without a network from then on. */
async function load(store: Cache, { address, integrity }: LargeFile): Promise<ArrayBuffer> {
  const kept = await store.match(address);
  if (kept) return kept.arrayBuffer();
  const content = await (await fetch(address, { integrity })).arrayBuffer();
  // On a full disk it still works this time.
  await store.put(address, new Response(content)).catch(() => {});
  return content;
}

async function removeOutdated(store: Cache): Promise<void> {
  const current = Object.values(LARGE_FILES).map(({ address }) => address);
  for (const kept of await store.keys()) {
    if (!current.includes(new URL(kept.url).pathname)) await store.delete(kept);
  }
}

async function start(): Promise<PaddleOcrService> {
  const store = await caches.open(STORE);
  await removeOutdated(store);
  const [engine, detection, recognition, characters] = await Promise.all([
    load(store, LARGE_FILES.engine),
    load(store, LARGE_FILES.detection),
    load(store, LARGE_FILES.recognition),
    load(store, LARGE_FILES.characters),
  ]);
  ort.env.wasm.wasmBinary = engine;
  // More threads need headers that would keep other hosts' map tiles out of the page.
  ort.env.wasm.numThreads = 1;
  // The model's last character is a blank, which the list lacks.
  const charactersDictionary = [...new TextDecoder().decode(characters).trimEnd().split(/\r?\n/), ' '];
  return PaddleOcrService.createInstance({
    ort: ort as PaddleOptions['ort'],
    modelPreset: 'PP-OCRv5_mobile',
    detection: { modelBuffer: detection },
    recognition: { modelBuffer: recognition, charactersDictionary },
  });
}

async function pixelsOf(picture: Blob) {
  const bitmap = await createImageBitmap(picture, { imageOrientation: 'from-image' });
  const { width, height } = bitmap;
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('The browser has no memory for the picture.');
  context.drawImage(bitmap, 0, 0);
  bitmap.close();
  return { width, height, data: new Uint8Array(context.getImageData(0, 0, width, height).data.buffer) };
}

let started: Promise<PaddleOcrService> | undefined;

async function read({ picture, subject }: Question): Promise<RecognizedText> {
  const recogniser = await (started ??= start());
  const image = normalizeInputToRgb(await pixelsOf(picture));
  const scale = Math.min(1, Math.sqrt(SEARCH_PIXELS[subject] / (image.width * image.height)));
  const maxSideLength = Math.round(Math.max(image.width, image.height) * scale);
  const boxes = await recogniser.detectionService!.run(image, { limitType: 'max', maxSideLength });

  // One by one: together, the library would pad each piece of text to the width of the longest.
  const found: RecognitionResult[] = [];
  for (const box of boxes.sort((a, b) => a.y - b.y)) {
    found.push(
      ...(await recogniser.recognitionService!.run(image, [box], { recognition: { imageWidth: LEAST_WIDTH } })),
    );
  }

  const lines = recogniser.processRecognition(found).lines.map((line) => line.sort((a, b) => a.box.x - b.box.x));
  return {
    text: lines.map((line) => line.map(({ text }) => text).join(' ')).join('\n'),
    blocks: lines.flat().map(({ text, box: { x, y, width, height } }) => ({ text, frame: { x, y, width, height } })),
  };
}

addEventListener('message', ({ data }: MessageEvent<Question>) => {
  read(data).then(
    (answer) => postMessage(answer satisfies Answer),
    (failure: unknown) => postMessage({ failure: String(failure) } satisfies Answer),
  );
});
