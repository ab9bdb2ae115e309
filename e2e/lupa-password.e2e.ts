import { journey } from './support/journey';
import { signIn } from './support/steps';

journey('who forgot the password signs in with a new one', async ({ server, officer, page }) => {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).tap();

  await page.getByLabel('Email atau username').fill(officer.username);
  await press('Lupa password?');
  await press('Kirim Kode OTP');

  const codeField = page.getByLabel('KODE OTP');
  await codeField.waitFor();
  await codeField.fill(server.state.otp.get(officer.username)!.code);
  await press('Verifikasi & Lanjut');

  await page.getByLabel('PASSWORD BARU').fill('sandi-baru');
  await page.getByLabel('KONFIRMASI PASSWORD').fill('sandi-baru');
  await press('Simpan Password Baru');
  await press('Kembali ke Login');

  await signIn(page, { ...officer, password: 'sandi-baru' });
  await page.getByText(officer.name).waitFor();
});
