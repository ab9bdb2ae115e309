import { fixedId } from '../../server/demo/ids';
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
    name: 'form yang tertinggal',
    address: '/gangguan',
    ...pemimpin,
    alone: true,
    async steps({ page, account }) {
      const data = { tanggal: '2026-01-05', jam: '17:40', indikasi: ['OCR IS'], deskripsi: 'Dahan di kawat' };
      const drafts = [{ id: 'd_sisa_000000', title: '', savedAt: 1, data }];
      await page.evaluate(
        ([key, text]) => localStorage.setItem(key!, text!),
        [`dorirur.draft.gangguan.${fixedId('akun', account.username)}`, JSON.stringify({ drafts })],
      );
      await press(page, 'Catat Gangguan');
      await press(page, 'Lanjutkan');
      await page.getByText(/^Isian terakhir/).waitFor();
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
