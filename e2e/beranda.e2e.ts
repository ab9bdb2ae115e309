import { openModule, untilHome } from './support/home';
import { journey } from './support/journey';
import {
  closeSheet,
  flyTo,
  mapView,
  openSearch,
  pressOnMap,
  switchLayers,
  tapMiddleOfMap,
  untilMapDrawn,
} from './support/peta-beranda';
import { browserBack, press, untilStored } from './support/steps';

journey(
  'a manager sees the month’s work, looks at an overloaded substation, and finds all of it again without a signal',
  async ({ server, officer, context, page }) => {
    await page
      .getByText(/^[\d.]+ pohon$/)
      .first()
      .waitFor();

    await pressOnMap(page, 'right', 'Layer aset');
    await switchLayers(page, 'Aset Gardu', 'Aset JTM');
    await press(page, 'Filter Aset Gardu Distribusi');
    await page.getByRole('checkbox', { name: /^Overload/ }).tap();
    await press(page, 'Terapkan');
    await page.getByText(/· 1 filter$/).waitFor();
    await closeSheet(page);

    await openSearch(page);
    await page.getByPlaceholder('Cari gardu, laporan, alamat…').fill('gardu');
    const hits = page.getByRole('button', { name: /^LWK\d+.*GARDU/ });
    const code = /LWK\d+/.exec((await hits.first().textContent())!)![0];
    // More markers may come meanwhile, and with them another first hit.
    await hits.filter({ hasText: code }).first().tap();
    await tapMiddleOfMap(page);
    await page.getByText(/kVA \((8\d|9\d|100)%\)$/).waitFor();
    const view = await mapView(page);
    await press(page, 'Buka detail →');
    await page.getByRole('heading', { name: new RegExp(code) }).waitFor();
    await browserBack(page);
    await untilHome(page, officer);
    expect(await mapView(page)).toBe(view);

    const report = [...server.state.laporan['eksekusi-row'].values()].find(({ ulp }) => ulp === 'Lawaro Kota')!;
    await openSearch(page);
    await page.getByPlaceholder('Cari gardu, laporan, alamat…').fill(report.idLaporan);
    await press(page, `Eksekusi ROW ${report.idLaporan}`);
    await page.getByRole('heading', { name: report.idLaporan }).waitFor();

    await untilStored(page);
    await page.close();
    await context.setOffline(true);
    const reopened = await context.newPage();
    await reopened.goto('/');
    await untilMapDrawn(reopened);
    await pressOnMap(reopened, 'right', 'Layer aset, 2 aktif');
    await reopened.getByText('2 dari 3 layer aktif · 1 filter').waitFor();
    await closeSheet(reopened);
    expect(await reopened.getByText('0 laporan periode ini').count()).toBe(0);
    await flyTo(reopened, code);
  },
  { as: 'MANAGER_ULP', map: true, permissions: ['geolocation'] },
);

journey(
  'a team lead starts a maintenance report from a substation’s popup',
  async ({ server, page }) => {
    const gardu = [...server.state.gardu.values()].find(({ ulp }) => ulp === 'Lawaro Kota')!;
    await pressOnMap(page, 'right', 'Layer aset');
    await switchLayers(page, 'Aset Gardu');
    await closeSheet(page);
    await flyTo(page, gardu.kodeGardu);
    await tapMiddleOfMap(page);
    await press(page, '▶ Lakukan Pekerjaan');
    await page.getByText(`Pekerjaan di Gardu ${gardu.kodeGardu}`).waitFor();
    await press(page, /^Pemeliharaan Gardu/);
    await page.getByRole('button', { name: 'Ganti gardu' }).waitFor();
    await page.getByText(gardu.alamat!).last().waitFor();
  },
  { as: 'TL_ULP', map: true, permissions: ['geolocation'] },
);

journey(
  'the bars and menus work where no map can be drawn',
  async ({ page }) => {
    await page.getByText('Peta tidak bisa ditampilkan di browser ini.').waitFor();
    await openModule(page, 'Eksekusi ROW');
    await page.getByRole('tab', { name: 'Rekap Data' }).waitFor();
  },
  { as: 'MANAGER_ULP', map: false },
);
