import { untilHome } from './support/home';
import { journey } from './support/journey';
import { press, signIn } from './support/steps';

journey('who forgot the password signs in with a new one', async ({ server, officer, page }) => {
  await page.getByLabel('Email atau username').fill(officer.username);
  await press(page, 'Lupa password?');
  await press(page, 'Kirim Kode OTP');

  const codeField = page.getByLabel('KODE OTP');
  await codeField.waitFor();
  await codeField.fill(server.state.otp.get(officer.username)!.code);
  await press(page, 'Verifikasi & Lanjut');

  await page.getByLabel('PASSWORD BARU', { exact: true }).fill('sandi-baru');
  await page.getByLabel('KONFIRMASI PASSWORD').fill('sandi-baru');
  await press(page, 'Simpan Password Baru');
  await press(page, 'Kembali ke Login');

  await signIn(page, { ...officer, password: 'sandi-baru' });
  await untilHome(page, officer);
});
