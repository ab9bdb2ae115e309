import type { Encoding } from './types';

/** The file of what a browser's canvas shows. */
export async function encode(canvas: OffscreenCanvas, encoding: Encoding): Promise<Uint8Array> {
  const options = encoding === 'png' ? { type: 'image/png' } : { type: 'image/jpeg', quality: encoding };
  return new Uint8Array(await (await canvas.convertToBlob(options)).arrayBuffer());
}
