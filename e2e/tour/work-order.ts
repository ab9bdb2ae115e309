import type { WorkOrder } from '../../server/features/work-order/work-order';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const alamatWo =
  (cocok: (wo: WorkOrder) => unknown) =>
  ({ server }: Scene) =>
    `/work-order/${[...server.state.workOrder.values()].find(cocok)!.id}`;

const usulan = { address: '/work-order/usulan', role: 'TL_UP3' } as const;

export const stops: Stop[] = [
  { name: 'dasbor gardu', address: '/wo-gardu', role: 'TL_UP3', long: true },
  {
    name: 'rekap gardu',
    address: '/wo-gardu',
    role: 'TL_UP3',
    steps: ({ page }) => page.getByRole('tab', { name: 'Rekap Data' }).tap(),
  },
  { name: 'dasbor jaringan', address: '/wo-jtmr', role: 'TL_ULP', long: true },
  { name: 'khusus pemantau', address: '/wo-gardu', role: 'YANTEK' },
  { name: 'usulan', ...usulan },
  {
    name: 'usulan rinci',
    ...usulan,
    steps: ({ page }) =>
      page
        .getByRole('button', { name: /^Usulan Penyeimbangan/ })
        .first()
        .tap(),
  },
  {
    name: 'buat dari usulan',
    ...usulan,
    long: true,
    async steps({ page }) {
      await press(page, 'Pilih beberapa gardu sejenis');
      const kartu = page.getByRole('checkbox', { name: /^Usulan Pemeliharaan/ });
      await kartu.nth(0).tap();
      await kartu.nth(1).tap();
      await press(page, 'Buat 2 WO');
      await page.getByText('Dari usulan pengukuran').waitFor();
    },
  },
  {
    name: 'buat kosong',
    address: '/work-order/buat',
    role: 'TL_ULP',
    steps: ({ page }) => page.getByText('Pengukuran Gardu').tap(),
    long: true,
  },
  {
    name: 'kotak tugas',
    address: '/work-order',
    role: 'HAR_KONSTRUKSI',
    steps: ({ page }) => page.getByText('Siap offline').first().waitFor(),
  },
  {
    name: 'memilih',
    address: '/work-order',
    role: 'TL_ULP',
    async steps({ page }) {
      await press(page, 'Pilih banyak tugas untuk aksi massal');
      await press(page, 'Pilih semua');
    },
  },
  {
    name: 'filter',
    address: '/work-order',
    role: 'TL_ULP',
    async steps({ page }) {
      await press(page, 'Filter wilayah');
      await press(page, /^ULP/);
    },
  },
  {
    name: 'peta',
    address: '/work-order',
    role: 'HAR_KONSTRUKSI',
    steps: ({ page }) => press(page, 'Tampilkan peta'),
  },
  {
    name: 'detail baru',
    address: alamatWo(({ pekerjaan }) => pekerjaan.length > 0),
    role: 'HAR_KONSTRUKSI',
    long: true,
  },
  {
    name: 'detail temuan',
    address: alamatWo(({ temuanId, status, ulp }) => temuanId && status === 'REJECT' && ulp === 'Lawaro Kota'),
    role: 'TL_UP3',
    long: true,
    steps: ({ page }) => press(page, 'Buka seluruh riwayat'),
  },
  {
    name: 'detail ukur',
    address: alamatWo(({ modul }) => modul === 'penyeimbangan_gardu'),
    role: 'TL_ULP',
    long: true,
    steps: ({ page }) => page.getByText(/^Terbaru — sesudah/).waitFor(),
  },
  {
    name: 'batalkan',
    address: alamatWo(({ temuanId, status, ulp }) => temuanId && status === 'DELEGASI' && ulp === 'Lawaro Kota'),
    role: 'TL_ULP',
    steps: ({ page }) => press(page, 'Batalkan'),
  },
  {
    name: 'detail tanpa salinan',
    address: '/work-order/tidak-ada',
    role: 'HAR_KONSTRUKSI',
    offline: true,
    alone: true,
  },
  {
    name: 'tidak tersedia lagi',
    address: '/work-order/tidak-ada',
    role: 'HAR_KONSTRUKSI',
    expectedErrors: /status of 404/,
  },
];
