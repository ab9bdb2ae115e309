import { files } from '@/platform/files';
import { wipeTestPhone } from '@/platform/test-phone';

import { salinFoto } from './salin-foto';

const SALINAN = `${files.cache}salinan.jpg`;

beforeEach(wipeTestPhone);

test.each([
  [`${files.documents}foto-queue/a.jpg`, true],
  [`${files.documents}draft-photos/temuan/u1/d1/a.jpg`, true],
  [`${files.documents}offline-foto/a.jpg`, true],
  [`${files.cache}Camera/a.jpg`, true],
  [`${files.documents}SQLite/dorirur.db`, false],
])('a record may name %s as its photo: %s', async (alamat, boleh) => {
  await files.writeText(alamat, 'isi');
  const isi = await salinFoto(alamat, () => SALINAN).then(files.readText, () => null);
  expect(isi).toBe(boleh ? 'isi' : null);
  expect((await files.info(SALINAN)) !== null).toBe(boleh);
});
