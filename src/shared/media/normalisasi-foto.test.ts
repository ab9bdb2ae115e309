import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import { DAY_MS } from '@/shared/util/durasi';
import { createTestJpeg, jpegSize } from '@/testing/jpeg';

import { buangHasilLama, jadikanJpeg, kecilkanUntukUnggah, normalisasiFoto } from './normalisasi-foto';
import { ORIENTASI_LANSKAP_KIRI } from './rencana-foto';

const asal = `${files.cache}asal.jpg`;
const simpan = (width: number, height: number) => files.writeBytes(asal, createTestJpeg({ width, height }));
const ukuran = async (uri: string) => jpegSize(await files.readBytes(uri));

test('a capture gets the standard shape, turned as the phone was held', async () => {
  await simpan(3000, 4000);
  const foto = await normalisasiFoto(asal, { orientasi: ORIENTASI_LANSKAP_KIRI });
  expect(foto).toMatchObject({ width: 1600, height: 1200 });
  expect(await files.readText(foto.uri)).toContain('"rotate":-90,"quality":0.95');
  expect(await ukuran(asal)).toEqual({ width: 3000, height: 4000 });
});

test('for the upload a photo is only made smaller, by half at most in each step', async () => {
  await simpan(8000, 4500);
  const hasil = await files.readText(await kecilkanUntukUnggah(asal, 0.75));
  expect(hasil).toContain(
    '"resize":[{"width":4000,"height":2250},{"width":2000,"height":1125},{"width":1600,"height":900}],"quality":0.75',
  );
  await simpan(1200, 900);
  expect(await ukuran(await kecilkanUntukUnggah(asal, 0.75))).toEqual({ width: 1200, height: 900 });
  expect(await ukuran(await jadikanJpeg(asal))).toEqual({ width: 1200, height: 900 });
});

test('a photo that cannot be read is a failure', async () => {
  await files.writeText(asal, 'bukan foto');
  await expect(kecilkanUntukUnggah(asal, 0.75)).rejects.toThrow('Not a JPEG');
});

test('what was made weeks ago is cleared away, and a copy for the upload after the next start', async () => {
  await files.remove(editedFolder);
  await simpan(800, 600);
  const { uri } = await normalisasiFoto(asal);
  const untukUnggah = await kecilkanUntukUnggah(asal, 0.75);
  const { modifiedAt } = (await files.info(uri))!;
  await buangHasilLama(modifiedAt + 30 * DAY_MS);
  expect([await files.info(uri), await files.info(untukUnggah)]).toEqual([expect.anything(), null]);
  await buangHasilLama(modifiedAt + 30 * DAY_MS + 1);
  expect(await files.info(uri)).toBeNull();

  const diForm = await normalisasiFoto(asal);
  await buangHasilLama(modifiedAt + 90 * DAY_MS);
  expect(await files.info(diForm.uri)).not.toBeNull();
});
