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

async function saveAsync({ format }: { format: string }) {
  const saved = { ...PHOTO, uri: `${files.cache}ImageManipulator/a.${format}` };
  const [first, last] = format === 'png' ? [0x60, 0x82] : [0xff, 0xd9];
  await files.writeBytes(saved.uri, Uint8Array.of(first, ...(phone.isFull ? [] : [last])));
  return saved;
}

export const ImageManipulator = {
  manipulate: (source: string | object) =>
    hold({
      crop: note('crop'),
      resize: note('resize'),
      rotate: note('rotate'),
      renderAsync: () =>
        typeof source === 'string' && source.endsWith('rusak.jpg')
          ? Promise.reject(new Error('unreadable'))
          : Promise.resolve(hold({ ...PHOTO, saveAsync })),
    }),
};
export const SaveFormat = { JPEG: 'jpeg', PNG: 'png' };
