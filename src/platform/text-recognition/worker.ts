// The browser's text recogniser, on a thread of its own. scripts/lib/ocr-worker.mjs builds it.
import * as ort from 'onnxruntime-web/wasm';
import { PaddleOcrService, type PaddleOptions } from 'paddleocr';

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

/** The longer side at which lines are looked for. They are then read from the picture in its full size. */
const SEARCH_SIDE: Record<Subject, number> = { print: 960, display: 320 };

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
  const store = await caches.open('pengenal-teks');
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
  // The model's first answer means "nothing here", and its last one a blank. The list has neither.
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
  const found = await recogniser.recognize(await pixelsOf(picture), {
    detection: { limitType: 'max', maxSideLength: SEARCH_SIDE[subject] },
  });
  const { text, lines } = recogniser.processRecognition(found);
  const blocks = lines
    .flat()
    .map(({ text, box: { x, y, width, height } }) => ({ text, frame: { x, y, width, height } }));
  return { text, blocks };
}

addEventListener('message', ({ data }: MessageEvent<Question>) => {
  read(data).then(
    (answer) => postMessage(answer satisfies Answer),
    (failure: unknown) => postMessage({ failure: String(failure) } satisfies Answer),
  );
});
