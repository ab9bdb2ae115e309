import { antreFoto } from '@/testing/foto-rows';
import { withTemuanOnServer } from '@/testing/foto-server';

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
