import type { Page } from 'playwright-core';

import { cameraPicture } from './support/camera';
import { openSettings, untilHome } from './support/home';
import { journey, type Journey } from './support/journey';
import { jpegFile } from './support/photo';
import { enterApp, MASUK, press, signIn } from './support/steps';

const BUNDLE = /\/api\/offline-map\/(?!active)/;

const dialog = (page: Page, name: string) => page.getByRole('alertdialog', { name });

/** Starts in the settings. The map is fetched once, although the officer leaves and returns during its download. */
async function installMap({ server, page }: Journey): Promise<void> {
  let letThrough = () => {};
  const held = new Promise<void>((resolve) => (letThrough = resolve));
  await page.context().route(BUNDLE, (route) => held.then(() => route.continue()));

  await press(page, /^Peta wilayah offline.*Unduh$/);
  // The card takes keys only once it has faded in, and only then is it a dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Unduh' }).tap();
  await page.getByRole('progressbar').first().waitFor();
  await page.keyboard.press('Escape');
  await press(page, 'Kembali');
  await openSettings(page);
  await press(page, /^Peta wilayah offline/);
  await page.getByRole('button', { name: 'Mengunduh…', disabled: true }).waitFor();

  letThrough();
  await page.getByText('DI PERANGKAT', { exact: true }).waitFor();
  await press(page, 'Tutup');
  await page.getByText(/^Tersimpan · /).waitFor();
  expect(server.ledger.received.filter(({ path }) => BUNDLE.test(path))).toHaveLength(1);
}

journey(
  'an officer changes the theme, the photo and the WhatsApp number, and installs the map',
  async (phone) => {
    const { server, officer, page } = phone;
    server.state.petaOffline = { versi: 1 };
    const account = [...server.state.accounts.values()].find(({ username }) => username === officer.username)!;
    await openSettings(page);

    await page.getByRole('radio', { name: 'Tema Terang' }).tap();
    await page.getByText('Latar terang, paling terbaca di bawah matahari').waitFor();

    await press(page, 'Ganti foto profil');
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, 'Pilih dari Galeri')]);
    const uploaded = page.waitForResponse('**/api/profile/avatar');
    await chooser.setFiles(jpegFile(await cameraPicture()));
    await uploaded;
    expect(account.image).toMatch(/avatar\.jpg$/);

    await press(page, /^Nomor WhatsApp/);
    await page.getByLabel('NOMOR WHATSAPP', { exact: true }).fill('0813-1111-2222');
    await press(page, 'Kirim Kode OTP');
    await page.getByText('+0813••••2222').waitFor();
    await page.getByLabel('KODE OTP', { exact: true }).fill(server.state.waOtp.get(officer.username)!.code);
    await press(page, 'Verifikasi');
    await dialog(page, 'Berhasil').getByRole('button').tap();
    await page.getByText('+6281••••2222').first().waitFor();

    await page.reload();
    await page.getByRole('radio', { name: 'Tema Terang', checked: true }).waitFor();
    await page.waitForFunction(
      () => document.querySelector<HTMLImageElement>('img[alt="Foto profil"]')?.naturalWidth === 512,
    );

    await press(page, 'Ganti foto profil');
    await press(page, 'Hapus Foto');
    await Promise.all([page.waitForResponse('**/api/profile/avatar'), press(page, 'Hapus')]);
    expect(account.image).toBeNull();

    await installMap(phone);
  },
  { as: 'YANTEK' },
);

journey(
  'after a change of password the new one works without a network, and the old one no longer',
  async ({ officer, context, page }) => {
    const field = (label: string) => page.getByLabel(label, { exact: true });
    await enterApp(page, officer);
    await openSettings(page);
    await press(page, /^Ubah Password/);
    await field('PASSWORD SAAT INI').fill('bukan ini');
    await field('PASSWORD BARU').fill('Sandi baru 2');
    await field('KONFIRMASI PASSWORD BARU').fill('Sandi baru 2');
    await press(page, 'Simpan');
    await page.getByText('Password saat ini salah.').waitFor();
    await field('PASSWORD SAAT INI').fill(officer.password);
    await press(page, 'Simpan');
    await dialog(page, 'Berhasil').getByRole('button').tap();

    await context.setOffline(true);
    await press(page, 'Keluar dari akun');
    await press(page, 'Keluar');
    await page.getByRole('heading', { name: MASUK }).waitFor();
    await signIn(page, { ...officer, username: officer.email });
    await page.getByText(/^Tidak bisa masuk tanpa sinyal/).waitFor();
    await signIn(page, { ...officer, username: officer.email, password: 'Sandi baru 2' });
    await untilHome(page, officer);
  },
  { refusals: true },
);
