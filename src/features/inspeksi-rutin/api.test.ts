/*
 * Gives each list request an HTML page with status 200, so no HTTP error stops it, and expects a
 * rejection rather than an empty list.
 */
import { apiClient } from '@/shared/api/client';

import { inspeksiRutinApi } from './api';

test.each([
  ['sessions', () => inspeksiRutinApi.daftarSaya()],
  ['the area’s sessions', () => inspeksiRutinApi.daftarWilayah()],
  ['visits', () => inspeksiRutinApi.cakupan(1)],
])('a hotspot’s login page never replaces the list of %s', async (_, tanya) => {
  const get = jest.spyOn(apiClient, 'get');
  get.mockResolvedValueOnce({ status: 200, data: '<html>Masuk</html>' });
  await expect(tanya()).rejects.toThrow('tidak memberi jawaban yang dikenali');
});
