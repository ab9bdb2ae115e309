import path from 'node:path';

import { journey } from './support/journey';
import { testPage } from './support/web-root';

/** The server's own addresses. The files of the app are on the phone already. */
const SERVER = /\/(api|sync)\//;

const webRoot = testPage(path.join(__dirname, 'replika'));

journey(
  'master data is there without a network, and follows the server when it is back',
  async ({ server, officer, context, page }) => {
    const { jenisPohon } = server.state.master;
    const [changed, removed] = jenisPohon;
    const shown = (nama: string) => page.getByText(nama, { exact: true });
    await page.waitForFunction(() => 'masuk' in globalThis);
    await page.evaluate(({ username, password }) => masuk(username, password), officer);
    await shown(changed!.nama).waitFor();

    await context.route(SERVER, (route) => route.abort('internetdisconnected'));
    await page.reload();
    await shown(changed!.nama).waitFor();

    jenisPohon.splice(0, 2, { ...changed!, nama: 'Nama Lain' }, { ...changed!, id: 'baru', nama: 'Pohon Baru' });
    server.changed();
    await context.unroute(SERVER);
    await shown('Pohon Baru').waitFor();
    expect(await shown('Nama Lain').isVisible()).toBe(true);
    expect(await Promise.all([changed!, removed!].map(({ nama }) => shown(nama).count()))).toEqual([0, 0]);
  },
  { webRoot },
);
