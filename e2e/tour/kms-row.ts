/*
 * Visits the KMS ROW dashboard, its recap, the form, a report's detail and its edit screen. The
 * reports are looked up by status in the server's state when their stop is visited.
 */
import { isiKms } from '../support/form-kms';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

/** The newest demo report of Lawaro Kota in this status. */
const laporan =
  (status: string) =>
  ({ server }: Scene) => {
    const cocok = [...server.state.laporan['kms-row'].values()].filter(
      (satu) => satu.status === status && satu.ulp === 'Lawaro Kota',
    );
    // Sorts newest first by comparing the dates as text, which holds for dates written year first:
    // 2026-03-02 comes before 2026-02-28. The filter has made a new array, so the state keeps its
    // order.
    return `/kms-row/${cocok.sort((a, b) => String(b.tanggal).localeCompare(String(a.tanggal)))[0]!.id}`;
  };

export const stops: Stop[] = [
  { name: 'dasbor', address: '/kms-row', role: 'TL_UP3' },
  {
    name: 'rekap',
    address: '/kms-row',
    role: 'TL_ULP',
    steps: ({ page }) => page.getByRole('tab', { name: /Rekap/ }).tap(),
  },
  {
    name: 'form',
    address: '/kms-row/create',
    role: 'TL_ULP',
    long: true,
    alone: true,
    steps: ({ page }) => isiKms(page),
  },
  { name: 'detail', address: laporan('PENDING'), role: 'TL_UP3', long: true },
  {
    name: 'edit',
    address: laporan('REJECT'),
    role: 'ADMIN',
    async steps({ page }) {
      await press(page, 'Aksi lainnya');
      await press(page, /^Edit Laporan/);
      // This text shows that the form has loaded the report and counts nothing as changed yet.
      await page.getByText('Tidak ada perubahan').waitFor();
    },
  },
];
