import { files } from '@/platform/files';
import { antreFoto } from '@/testing/foto-rows';
import { withTemuanOnServer } from '@/testing/foto-server';

import { sha256File } from './hash';
import { uploadFotoWithDedup } from './unggah';
import type { FotoEnqueueInput } from './validasi';
import { tickSekali } from './worker/worker';

const standIn = withTemuanOnServer();

test.each<[string, Partial<FotoEnqueueInput>]>([
  ['/api/temuan/t1/foto/kondisi', { parentChildId: 'j1' }],
  ['/api/laporan-pengukuran-gardu/t1/foto/r', { laporanType: 'laporan_pengukuran_gardu', group: 'r' }],
  [
    '/api/laporan-penyeimbangan-gardu/t1/foto/s_sesudah?jurusanId=j%2F1',
    { laporanType: 'laporan_penyeimbangan_gardu', group: 's_sesudah', parentChildId: 'j/1' },
  ],
  [
    '/api/laporan-pemeliharaan-gardu/t1/eviden/e1/foto/sebelum',
    { laporanType: 'laporan_pemeliharaan_gardu', group: 'sebelum', subPath: '/eviden/e1' },
  ],
  [
    '/api/inspeksi-gardu/..%2Fme%3Fx%23y/foto/komponen:TRAFO',
    { laporanType: 'inspeksi_gardu', laporanId: '../me?x#y', group: 'komponen:TRAFO' },
  ],
])('a photo without hash goes to %s', async (alamat, foto) => {
  await antreFoto('a', { endpoint: null, fotoHash: null, ...foto });
  await tickSekali();
  expect(standIn.asked()).toEqual([alamat]);
});

test('an id that is a step of a path never becomes one', async () => {
  await antreFoto('a', { laporanId: '..', endpoint: null });
  await tickSekali();
  expect(standIn.asked()).toEqual([]);
});

test.each([
  [undefined, 'jpg', 'image/jpeg'],
  ['image/png', 'png', 'image/png'],
  ['image/webp', 'webp', 'image/webp'],
])('a photo of type %s is sent past the queue as .%s', async (mimeType, akhiran, type) => {
  const { foto, kirim } = await fotoLangsung(mimeType);
  const { hash } = foto;
  expect([await uploadFotoWithDedup(foto), await uploadFotoWithDedup(foto)]).toMatchObject([
    { url: expect.stringContaining(hash), deduped: false },
    { deduped: true },
  ]);
  const form = kirim.mock.calls[0]![1]!.body as unknown as Map<string, File>;
  expect([form.get('file')!.name, standIn.server.state.foto.get(hash)!.type]).toEqual([
    `${hash.slice(0, 16)}.${akhiran}`,
    type,
  ]);
  kirim.mockRestore();
  await expect(uploadFotoWithDedup({ ...foto, resourceId: 'lain' })).rejects.toMatchObject({ status: 404 });
});

test('a photo of any other type is sent as .jpg, and the caller hears of its refusal', async () => {
  const { foto, kirim } = await fotoLangsung('image/heic');
  await expect(uploadFotoWithDedup(foto)).rejects.toMatchObject({ status: 415 });
  const form = kirim.mock.calls[0]![1]!.body as unknown as Map<string, File>;
  expect(form.get('file')).toMatchObject({ name: `${foto.hash.slice(0, 16)}.jpg`, type: 'image/heic' });
  kirim.mockRestore();
});

async function fotoLangsung(mimeType?: string) {
  const uri = `${files.cache}langsung`;
  await files.writeText(uri, 'isi');
  const hash = await sha256File(uri);
  const kirim = jest.spyOn(globalThis, 'fetch');
  const foto = { uri, hash, mimeType, resourceType: 'temuan', resourceId: 't1', group: 'eviden', index: 1, phasa: '' };
  return { foto, kirim };
}
