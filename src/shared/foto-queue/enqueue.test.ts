import { files } from '@/platform/files';
import { bacaBaris, semuaBaris } from '@/testing/foto-rows';
import { withTemuanOnServer } from '@/testing/foto-server';
import { createTestJpeg, jpegSize } from '@/testing/jpeg';
import { until } from '@/testing/until';

import { enqueueFotoUpload, enqueueFotoUploadV2 } from './enqueue';
import { computeFotoHash } from './hash';
import { startFotoUploadWorker } from './worker/worker';

const standIn = withTemuanOnServer();
const asli = `${files.cache}asli.jpg`;

async function buatFoto(bytes: number): Promise<void> {
  const foto = new Uint8Array(bytes);
  foto.set(createTestJpeg({ width: 4000, height: 3000 }));
  await files.writeBytes(asli, foto);
}

test.each([
  [499_999, 4000],
  [500_000, 1600],
])('a photo of %d bytes is sent %d pixels wide, by either way', async (bytes, width) => {
  await buatFoto(bytes);
  const hasil = await computeFotoHash(asli);
  expect(hasil.uri === asli).toBe(bytes < 500_000);
  expect(hasil).toEqual({ ...(await computeFotoHash(hasil.uri)), sizeBytes: (await files.info(hasil.uri))!.size });

  const tempat = { laporanType: 'temuan', laporanId: 't1', group: 'eviden', index: 3 } as const;
  const denganHash = await enqueueFotoUploadV2({ ...tempat, uri: hasil.uri, fotoHash: hasil.hash });
  const lagi = await enqueueFotoUploadV2({ ...tempat, uri: hasil.uri, fotoHash: hasil.hash });
  expect(lagi).toEqual(denganHash);
  const posisi = { latitude: -4.1, longitude: 122.5 };
  const tanpaHash = await enqueueFotoUpload('t1', 'temuan', 'kondisi', { uri: asli, ...posisi });

  const rows = await semuaBaris();
  expect(rows).toMatchObject([
    { id: denganHash.queueId, endpoint: 'v2', foto_hash: hasil.hash, foto_group: 'eviden', photo_index: 3 },
    { id: tanpaHash.queueId, endpoint: null, foto_hash: null, foto_group: 'kondisi', photo_index: 0, ...posisi },
  ]);
  for (const { local_path } of rows) expect(jpegSize(await files.readBytes(local_path)).width).toBe(width);
});

test('a photo that is gone can’t be queued', async () => {
  await files.remove(asli);
  await expect(computeFotoHash(asli)).rejects.toThrow();
  await expect(enqueueFotoUpload('t1', 'temuan', 'kondisi', { uri: asli })).rejects.toThrow();
  expect(await semuaBaris()).toEqual([]);
});

test('an empty file, as a full phone leaves it, is no photo', async () => {
  await files.writeBytes(asli, new Uint8Array());
  await expect(computeFotoHash(asli)).rejects.toThrow('foto kosong');
});

test('a queued photo goes at once', async () => {
  const berhenti = startFotoUploadWorker();
  await buatFoto(1000);
  const { queueId } = await enqueueFotoUpload('t1', 'temuan', 'kondisi', { uri: asli });
  await until(async () => (await bacaBaris(queueId))?.status === 'success');
  berhenti();
  expect(standIn.server.ledger.photos).toMatchObject([{ group: 'kondisi' }]);
});
