import { renderHook } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { offlineMapApi, setLocalMeta, type BundelServer } from '@/shared/map/offline/bundel';
import { OFFLINE_TILES_DIR } from '@/shared/map/offline/tile-lokal';
import { untilDrawn } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers as wrapper } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { useTawaranPetaOffline } from './tawaran-peta';

const peta = (ulp: string, contentHash: string): BundelServer => ({
  url: '',
  sizeBytes: 1,
  contentHash,
  label: ulp,
  up3: 'Lawaro',
  ulp,
  zoomMin: 5,
  zoomMax: 5,
});

test('who was moved to another unit is offered its map, and nobody a newer version of his own', async () => {
  await emptyPhone();
  signIn();
  await files.writeText(`${OFFLINE_TILES_DIR}5/1/1.png`, 'x');
  await setLocalMeta({ ...peta('Kota', 'lama'), localDir: OFFLINE_TILES_DIR, downloadedAt: 0 });

  const server = jest.spyOn(offlineMapApi, 'getActive').mockResolvedValue(peta('ULP Pantai', 'lain'));
  const { result } = renderHook(useTawaranPetaOffline, { wrapper });
  await untilDrawn(() => result.current.tampil);

  server.mockResolvedValue(peta('ULP Kota', 'baru'));
  void testQueryClient.refetchQueries();
  await untilDrawn(() => !result.current.tampil);
});
