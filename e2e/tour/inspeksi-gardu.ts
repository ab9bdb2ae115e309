import type { InspeksiGardu } from '../../server/features/inspeksi-gardu/inspeksi';
import { berdiriDi, garduInspeksi, komponen, nilai, tambahTemuan, ukurSaja } from '../support/form-inspeksi';
import { pilihPeriode, press } from '../support/steps';
import type { Scene, Stop, Visit } from '../support/tour/stop';

const RUTE = '/inspeksi-gardu-laporan';
const inspektor = { role: 'INSPEKTOR' } as const;
const pemimpin = { role: 'TL_ULP' } as const;

const form = (tier: 1 | 2) => ({
  address: ({ server }: Scene) => `${RUTE}/catat?tier=${tier}&asetGarduId=${garduInspeksi(server).id}`,
  ...inspektor,
});
const detail = (cocok: (inspeksi: InspeksiGardu) => unknown) => ({
  address: ({ server }: Scene) => `${RUTE}/${[...server.state.inspeksiGardu.values()].reverse().find(cocok)!.id}`,
  ...pemimpin,
  long: true,
});

const duaTahun = ({ page }: Visit) => pilihPeriode(page, '2 Tahun');

export const stops: Stop[] = [
  { name: 'pilih gardu', address: `${RUTE}/catat?tier=1`, ...inspektor },
  {
    name: 'form visual',
    ...form(1),
    long: true,
    alone: true,
    async steps({ page, server }) {
      await berdiriDi(page, garduInspeksi(server));
      await nilai(page, 'Gardu', 'Baik');
      await nilai(page, 'FCO', 'Temuan');
      await tambahTemuan(page, 'FCO');
    },
  },
  {
    name: 'form berpengukuran',
    ...form(2),
    long: true,
    alone: true,
    async steps({ page }) {
      await ukurSaja(page, 'Trafo', '57');
      await komponen(page, 'Trafo').getByRole('checkbox', { name: 'Partial Discharge' }).tap();
    },
  },
  { name: 'dasbor', address: `${RUTE}?tier=2`, role: 'TL_UP3', long: true, steps: duaTahun },
  {
    name: 'rekap',
    address: `${RUTE}?tier=1`,
    ...pemimpin,
    async steps(visit) {
      await duaTahun(visit);
      await visit.page.getByRole('tab', { name: 'Rekap' }).tap();
    },
  },
  { name: 'rekap tanpa sinyal', address: `${RUTE}?tier=1`, ...inspektor, offline: true },
  {
    name: 'detail',
    ...detail(({ tier, komponen: daftar }) => tier === 1 && daftar?.some(({ kondisi }) => kondisi === 'TEMUAN')),
  },
  {
    name: 'detail terukur',
    ...detail(({ tier, komponen: daftar, status }) => tier === 2 && daftar && status === 'AKTIF'),
  },
  { name: 'dibatalkan', ...detail(({ status }) => status === 'DIBATALKAN') },
  { name: 'laporan lama', ...detail(({ komponen: daftar, items }) => !daftar && items.length > 0) },
  {
    name: 'menunggu',
    ...detail(({ status, komponen: daftar }) => status === 'AKTIF' && daftar),
    long: false,
    alone: true,
    async steps({ page, context }) {
      await context.setOffline(true);
      await press(page, 'Koreksi');
      await page.getByText('Belum bisa disimpan: belum ada yang diubah').waitFor();
      await page.getByLabel('Catatan').fill('Pagar perlu dicat.');
      await page.getByLabel('Alasan koreksi').fill('Lupa dicatat');
      await press(page, 'Simpan koreksi');
      await page.getByText('Perubahan menunggu terkirim.').waitFor();
    },
  },
  {
    name: 'ditolak',
    ...detail(({ status, komponen: daftar }) => status === 'AKTIF' && daftar),
    long: false,
    alone: true,
    async steps({ page, server }) {
      await press(page, 'Batalkan');
      await page.getByLabel('Alasan', { exact: true }).fill('Salah gardu');
      // Somebody else has been quicker.
      for (const satu of server.state.inspeksiGardu.values()) satu.status = 'DIBATALKAN';
      await press(page, 'Batalkan laporan');
      await page.getByText(/lihat Status Sinkronisasi/).waitFor();
    },
  },
  {
    name: 'lembar batal',
    ...detail(
      ({ status, komponen: daftar }) => status === 'AKTIF' && daftar?.some(({ kondisi }) => kondisi === 'TEMUAN'),
    ),
    long: false,
    steps: ({ page }) => press(page, 'Batalkan'),
  },
  {
    name: 'koreksi laporan lama',
    address: ({ server }) =>
      `${RUTE}/catat?koreksi=${[...server.state.inspeksiGardu.values()].find(({ komponen: daftar, items }) => !daftar && items.length > 0)!.id}`,
    ...pemimpin,
    long: true,
  },
  { name: 'tidak ada', address: `${RUTE}/tidak-ada`, ...pemimpin, expectedErrors: /status of 404/ },
];
