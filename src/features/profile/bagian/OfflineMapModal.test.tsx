/*
 * Checks that a failed request for the map and an answer without a map lead to different messages,
 * both in the settings row and in the dialog.
 */
import { screen } from '@testing-library/react-native';

import { useOfflineMapDownload, useOfflineMapStatus } from '@/shared/map/offline/bundel-hooks';
import { Text } from '@/shared/ui/Text';
import { renderPiece } from '@/testing/render';

import { barisPeta } from '../aturan';
import { OfflineMapModal } from './OfflineMapModal';

/**
 * Feeds the row's text and the dialog from one status, so a message can turn up twice on the
 * screen.
 */
function Peta() {
  const status = useOfflineMapStatus();
  return (
    <>
      <Text>{barisPeta(status).desc}</Text>
      <OfflineMapModal visible onClose={() => {}} status={status} download={useOfflineMapDownload()} />
    </>
  );
}

// The numbers are how often each message is expected: the unknown state shows in both places, the
// advice about the admin in one. The answers are functions, so each fetch gets a fresh promise and
// a Response whose body hasn't been read.
test.each([
  ['without an answer, nobody is told that there is no map', () => Promise.reject(new TypeError('putus')), 2, 0],
  ['where there is no map, the admin can help', () => Promise.resolve(Response.json({ active: null })), 0, 1],
])('%s', async (_, jawab, takDiketahui, tidakAda) => {
  jest.spyOn(globalThis, 'fetch').mockImplementation(jawab);
  renderPiece(<Peta />);
  await screen.findAllByText(/belum bisa diperiksa|^Belum ada paket peta/);
  expect(screen.queryAllByText(/belum bisa diperiksa/)).toHaveLength(takDiketahui);
  expect(screen.queryAllByText(/Hubungi admin/)).toHaveLength(tidakAda);
});
