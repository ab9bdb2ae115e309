import type { Locator, Page } from 'playwright-core';

import { press, secondTap, storedFiles } from './steps';

export interface ChosenFile {
  name: string;
  mimeType: string;
  buffer: Buffer;
}

export const jpegFile = (buffer: Buffer, name = 'foto.jpg'): ChosenFile => ({ name, mimeType: 'image/jpeg', buffer });

export const shutter = (page: Page) => page.getByRole('button', { name: 'Jepret foto' });

/** In the open camera: waits for the position, shoots, and waits until the camera has closed. Needs both permissions. */
export async function takePhoto(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Perbarui lokasi' }).waitFor();
  await shutter(page).tap();
  await shutter(page).waitFor({ state: 'hidden' });
}

/** Takes a photo, and tells where a second tap on the shutter lands. */
export const takePhotoTwice = (page: Page) => secondTap(shutter(page), () => takePhoto(page));

/** In the open camera, allowed or not: chooses files from the gallery, by their paths or their content. */
export async function pickFiles(page: Page, files: string | string[] | ChosenFile | ChosenFile[]): Promise<void> {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, /^Pilih dari galeri/)]);
  await chooser.setFiles(files);
}

/** The file that an image shows, as a person would save it to the gallery. */
export async function fileOfImage(image: Locator): Promise<ChosenFile> {
  const bytes = await image.evaluate(async ({ src }: HTMLImageElement) => [
    ...new Uint8Array(await (await fetch(src)).arrayBuffer()),
  ]);
  return jpegFile(Buffer.from(bytes));
}

/**
 * Whether a photo of the fake camera bears a stamp, or a collage is made of such photos. That camera sees only grass and
 * road along its lower edge, so white pixels there are the stamp's text.
 */
export function hasStamp(page: Page, jpeg: Buffer): Promise<boolean> {
  return page.evaluate(async (base64) => {
    const picture = await createImageBitmap(new Blob([Uint8Array.from(atob(base64), (byte) => byte.charCodeAt(0))]));
    // The strip ends short of the middle, where a collage has its white gap.
    const [width, height] = [Math.floor(picture.width * 0.45), Math.floor(picture.height * 0.2)];
    const strip = new OffscreenCanvas(width, height).getContext('2d')!;
    strip.drawImage(picture, 0, height - picture.height);
    const { data } = strip.getImageData(0, 0, width, height);
    let white = 0;
    for (let at = 0; at < data.length; at += 4) if (Math.min(data[at]!, data[at + 1]!, data[at + 2]!) > 220) white++;
    return white > 1000;
  }, jpeg.toString('base64'));
}

/** The same JPEG with a position in its EXIF, as another camera app would store it. */
export function withExifPosition(
  jpeg: Buffer,
  { latitude, longitude }: { latitude: number; longitude: number },
): Buffer {
  const [TEXT, NUMBER, FRACTIONS] = [2, 4, 5];
  const short = (value: number) => [value >> 8, value & 0xff];
  const long = (value: number) => [...short(value >>> 16), ...short(value & 0xffff)];
  const tag = (id: number, type: number, count: number, value: number[]) => [
    short(id),
    short(type),
    long(count),
    value,
  ];
  const letter = (text: string) => [text.charCodeAt(0), 0, 0, 0];
  const degrees = (value: number) => [Math.round(Math.abs(value) * 1e6), 1e6, 0, 1, 0, 1].map(long);

  // Offsets count from the first byte: the directory of the position begins at 26, and its numbers at 80 and 104.
  const tiff = [
    [0x4d, 0x4d, short(42), long(8)],
    [short(1), tag(0x8825, NUMBER, 1, long(26)), long(0)],
    [short(4), tag(1, TEXT, 2, letter(latitude < 0 ? 'S' : 'N')), tag(2, FRACTIONS, 3, long(80))],
    [tag(3, TEXT, 2, letter(longitude < 0 ? 'W' : 'E')), tag(4, FRACTIONS, 3, long(104)), long(0)],
    [degrees(latitude), degrees(longitude)],
  ].flat(3);
  const content = [...Buffer.from('Exif\0\0'), ...tiff];
  const segment = Buffer.from([0xff, 0xe1, ...short(content.length + 2), ...content]);
  return Buffer.concat([jpeg.subarray(0, 2), segment, jpeg.subarray(2)]);
}

/** The pictures of open forms, and those that lie in the app's cache apart from the ones that it keeps of the server. */
export async function temporaryFiles(page: Page): Promise<string[]> {
  const addresses = await storedFiles(page);
  return addresses.filter((address) =>
    /^file:\/\/\/(documents\/edited-photos\/|cache\/(Camera\/|Image|[^/]+$))/.test(address),
  );
}
