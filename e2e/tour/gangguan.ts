import type { Gangguan } from '../../server/features/gangguan/gangguan';
import { press } from '../support/steps';
import type { Scene, Stop, Visit } from '../support/tour/stop';

const pemimpin = { role: 'TL_ULP' } as const;

const cari = ({ server }: Scene, cocok: (satu: Gangguan) => unknown) =>
  [...server.state.gangguan.values()].find((satu) => satu.ulp === 'Lawaro Kota' && cocok(satu))!.id;
const berfoto = ({ status, fotoTindakLanjutUrls }: Gangguan) => status === 'AKTIF' && fotoTindakLanjutUrls.length > 0;
const dariSheet = ({ status, sumber }: Gangguan) => status === 'AKTIF' && sumber === 'SPREADSHEET';

const tab =
  (name: string) =>
  ({ page }: Visit) =>
    page.getByRole('tab', { name }).tap();

export const stops: Stop[] = [
  { name: 'dasbor', address: '/gangguan', role: 'TL_UP3', long: true },
  { name: 'rekap', address: '/gangguan', ...pemimpin, steps: tab('Rekap') },
  { name: 'eviden', address: '/gangguan', role: 'TL_UP3', long: true, steps: tab('Eviden') },
  {
    name: 'form baru',
    address: '/gangguan/create',
    ...pemimpin,
    long: true,
    async steps({ page }) {
      await page.getByRole('checkbox', { name: 'OCR IS' }).tap();
      await page.getByLabel('Arus fasa R (Ampere)').fill('-3');
      await page.getByLabel('Arus fasa S (Ampere)').fill('1250,5');
    },
  },
  {
    name: 'ubah',
    address: (scene) => `/gangguan/create?id=${cari(scene, berfoto)}&mode=edit`,
    ...pemimpin,
    long: true,
  },
  {
    name: 'tambah eviden',
    address: (scene) => `/gangguan/create?id=${cari(scene, dariSheet)}&mode=edit`,
    ...pemimpin,
    long: true,
  },
  { name: 'detail', address: (scene) => `/gangguan/${cari(scene, berfoto)}`, ...pemimpin, long: true },
  {
    name: 'batalkan',
    address: (scene) => `/gangguan/${cari(scene, dariSheet)}`,
    ...pemimpin,
    steps: ({ page }) => press(page, 'Batalkan'),
  },
  {
    name: 'tidak ditemukan',
    address: '/gangguan/tidak-ada',
    ...pemimpin,
    expectedErrors: /status of 404/,
  },
];
