import type { BrowserContext, Page } from 'playwright-core';

import type { StandIn } from '../../server';

/** The demo substation that was measured most often. It also has a history with photos. */
export function garduDipantau({ state }: StandIn) {
  const kode = [...state.laporan['pengukuran-gardu'].values()].map(({ kodeGardu }) => kodeGardu);
  const diukur = (gardu: { kodeGardu: string }) => kode.filter((satu) => satu === gardu.kodeGardu).length;
  return [...state.gardu.values()].reduce((terbanyak, satu) => (diukur(satu) > diukur(terbanyak) ? satu : terbanyak));
}

export const pilihTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).tap();

export const kolomCariGardu = (page: Page) => page.getByLabel('Cari kode, alamat, penyulang...');

/** Keeps the fallback table empty, so that the rows which the list shows are the replica's. */
export const tanpaCadanganGardu = (context: BrowserContext) =>
  context.route(/\/api\/aset-gardu\?/, (route) =>
    route.fulfill({ json: { total: 0, count: 0, limit: 0, offset: 0, gardu: [] } }),
  );
