import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { openBrowser } from './browser';
import { CACHE, ROOT } from './paths';
import { PATIENCE_MS } from './time-limit';

/** Five megapixels, upright. */
const SIZE = { width: 1944, height: 2592 };

/** With each frame, five megapixels have to be converted and drawn. Thirty would keep more than one core busy. */
const FRAMES_PER_SECOND = 2;

interface Camera {
  /** What it sees, as a JPEG file. */
  picture: string;
  /** The same as a film of one frame, for Chromium to play. */
  film: string;
}

/** Runs in the page: one frame as a film file has it, first all brightness, then both colours at half the size. */
async function frameOf(jpeg: string): Promise<string> {
  const blob = await (await fetch(`data:image/jpeg;base64,${jpeg}`)).blob();
  const picture = await createImageBitmap(blob);
  const { width, height } = picture;
  const canvas = new OffscreenCanvas(width, height).getContext('2d')!;
  canvas.drawImage(picture, 0, 0);
  const { data } = canvas.getImageData(0, 0, width, height);
  const pixels = width * height;
  const frame = new Uint8Array(pixels * 1.5);
  for (let at = 0; at < pixels; at++) {
    const [red, green, blue] = [data[at * 4]!, data[at * 4 + 1]!, data[at * 4 + 2]!];
    frame[at] = 16 + 0.257 * red + 0.504 * green + 0.098 * blue;
    const [x, y] = [at % width, Math.floor(at / width)];
    if (x % 2 || y % 2) continue;
    const half = pixels + ((y / 2) * width) / 2 + x / 2;
    frame[half] = 128 - 0.148 * red - 0.291 * green + 0.439 * blue;
    frame[half + pixels / 4] = 128 + 0.439 * red - 0.368 * green - 0.071 * blue;
  }
  const address = await new Promise<string>((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.readAsDataURL(new Blob([frame]));
  });
  return address.slice(address.indexOf(',') + 1);
}

async function draw(): Promise<Camera> {
  const drawing = readFileSync(path.join(ROOT, 'e2e/support/camera.svg'), 'utf8');
  const name = path.join(CACHE, `camera-${createHash('md5').update(`${FRAMES_PER_SECOND} ${drawing}`).digest('hex')}`);
  const files = { picture: `${name}.jpg`, film: `${name}.y4m` };
  if (existsSync(files.film)) return files;

  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: SIZE });
    page.setDefaultTimeout(PATIENCE_MS);
    await page.setContent(`<!doctype html><body style="margin: 0">${drawing}`);
    const picture = await page.screenshot({ type: 'jpeg' });
    const frame = Buffer.from(await page.evaluate(frameOf, picture.toString('base64')), 'base64');
    const header = `YUV4MPEG2 W${SIZE.width} H${SIZE.height} F${FRAMES_PER_SECOND}:1 Ip A1:1 C420\nFRAME\n`;
    mkdirSync(CACHE, { recursive: true });
    // The film comes last: where it is, both are.
    for (const [file, contents] of [
      [files.picture, picture],
      [files.film, Buffer.concat([Buffer.from(header), frame])],
    ] as const) {
      writeFileSync(`${file}.${process.pid}`, contents);
      renameSync(`${file}.${process.pid}`, file);
    }
    return files;
  } finally {
    await browser.close();
  }
}

let drawn: Promise<Camera> | undefined;

const camera = () => (drawn ??= draw());

/** The film that the phone's camera plays: a pole and a tree by daylight. It is drawn at first use. */
export const cameraFilm = async () => (await camera()).film;

/** The JPEG of what that camera sees. */
export const cameraPicture = async () => readFileSync((await camera()).picture);
