import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import { ambilFoto, isiEksekusi, pilihOpsi } from './form-eksekusi';
import { startReport } from './home';
import { press } from './steps';

/** From the first screen: writes and submits a P0 report, and ends on its detail. Returns its id. Who has no sub-unit chooses one. */
export async function laporP0(page: Page, { pilihSubUlp = false } = {}): Promise<string> {
  await startReport(page, 'Eksekusi P0');
  await ambilFoto(page);
  await isiEksekusi(page);
  if (pilihSubUlp) await pilihOpsi(page, 'Sub ULP');
  await ambilFoto(page);
  await press(page, 'Simpan & Kirim');
  await press(page, 'Lihat detail');
  await page.getByText('Laporan belum terkirim').waitFor();
  return page.url().split('/').at(-1)!;
}

/** Takes away an account's right to report, so that the server refuses its reports. Returns the function that undoes it. */
export function cabutHak(server: StandIn, { username }: { username: string }): () => void {
  const akun = [...server.state.accounts.values()].find((satu) => satu.username === username)!;
  const { role } = akun;
  akun.role = 'PEGAWAI';
  return () => (akun.role = role);
}

/** Makes the server refuse the replica's download. Returns the function that undoes it. */
export const tolakUnduhan = (server: StandIn) =>
  server.fail({ path: '/sync/stream', times: 1000, how: { status: 429, body: { error: 'Server sedang sibuk' } } });
