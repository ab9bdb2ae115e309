import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { files } from '../files/index.node';

/** What the phone's libraries did, and how many pictures they still hold in memory. */
export const phone = { steps: [] as string[], held: 0, isFull: false };

const hold = <Held extends object>(held: Held) => {
  phone.held++;
  return { ...held, release: () => void phone.held-- };
};

const note = (name: string) => (options: object | number) => {
  phone.steps.push(`${name} ${typeof options === 'number' ? options : Object.values(options).join(' ')}`);
};

const PHOTO = { width: 4000, height: 2250 };

async function saveAsync() {
  const saved = { ...PHOTO, uri: `${files.cache}ImageManipulator/a.jpg` };
  await files.writeBytes(saved.uri, Uint8Array.of(0xff, 0xd8, 0xff, ...(phone.isFull ? [] : [0xd9])));
  return saved;
}

export const ImageManipulator = {
  manipulate: (uri: string) =>
    hold({
      crop: note('crop'),
      resize: note('resize'),
      rotate: note('rotate'),
      renderAsync: () =>
        uri.endsWith('rusak.jpg')
          ? Promise.reject(new Error('unreadable'))
          : Promise.resolve(hold({ ...PHOTO, saveAsync })),
    }),
};
export const SaveFormat = { JPEG: 'jpeg' };

export class File {
  constructor(readonly uri: string) {}
  open() {
    const bytes = readFileSync(fileURLToPath(this.uri));
    return {
      size: bytes.length,
      offset: 0,
      readBytes(length: number) {
        return bytes.subarray(this.offset, this.offset + length);
      },
      close() {},
    };
  }
}
export const FileMode = { ReadOnly: 'r' };
