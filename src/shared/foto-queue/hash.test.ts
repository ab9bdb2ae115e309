import { files } from '@/platform/files';
import { createTestJpeg, jpegSize } from '@/testing/jpeg';

import { computeFotoHash } from './hash';

const asli = `${files.cache}asli.jpg`;

test.each([
  [499_999, 4000],
  [500_000, 1600],
])('a photo of %d bytes is sent %d pixels wide', async (bytes, width) => {
  const foto = new Uint8Array(bytes);
  foto.set(createTestJpeg({ width: 4000, height: 3000 }));
  await files.writeBytes(asli, foto);
  const hasil = await computeFotoHash(asli);
  expect(hasil.uri === asli).toBe(bytes < 500_000);
  expect(hasil).toEqual({ ...(await computeFotoHash(hasil.uri)), sizeBytes: (await files.info(hasil.uri))!.size });
  expect(jpegSize(await files.readBytes(hasil.uri)).width).toBe(width);
});

test('a photo that is gone has no hash', async () => {
  await files.remove(asli);
  await expect(computeFotoHash(asli)).rejects.toThrow();
});
