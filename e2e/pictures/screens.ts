import { ambilFotoHasil, berdiriDiTiang, tiangTerpencil } from '../support/form-hasil';
import { untilMapDrawn } from '../support/peta-beranda';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const menungguPersetujuan = ({ server, account }: Scene) =>
  [...server.state.laporan['eksekusi-row'].values()].find(
    ({ status, ulp }) => status === 'PENDING' && ulp === account.unit,
  )!;

/** What the README shows, from left to right. */
export const stops: Stop[] = [
  { name: 'peta', address: '/', role: 'MANAGER_ULP', steps: ({ page }) => untilMapDrawn(page) },
  {
    name: 'antrean',
    address: '/',
    role: 'HAR_ROW',
    async steps({ page }) {
      // The offer to download a map would cover the map.
      await press(page, 'Nanti');
      await page.getByTestId('baris-antrean').first().tap();
    },
  },
  {
    name: 'patroli',
    address: '/inspeksi-rutin/sesi?tier=1',
    role: 'INSPEKTOR',
    steps: ({ page }) => page.getByText(/^Siap offline/).waitFor(),
  },
  {
    name: 'hasil patroli',
    address: '/inspeksi-rutin/hasil?tier=1',
    role: 'INSPEKTOR',
    async steps({ page, server }) {
      await berdiriDiTiang(page, tiangTerpencil(server));
      // On a busy machine the small map gives up on its first tiles, which are stored when they come. A reload shows them.
      const tanpaLatar = page.getByText('Latar peta tidak tersedia');
      await page.getByText('© OpenStreetMap').or(tanpaLatar).first().waitFor();
      if (await tanpaLatar.count()) await page.reload();
      await ambilFotoHasil(page);
    },
  },
  { name: 'persetujuan', address: (scene) => `/eksekusi-row/${menungguPersetujuan(scene).id}`, role: 'TL_ULP' },
];
