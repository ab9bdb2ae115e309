import type { HasilRutin, SesiRutin } from '../../server/features/inspeksi-rutin/sesi';
import { ambilFotoHasil, berdiriDiTiang, pilihFotoDiTiang, tiangTerpencil } from '../support/form-hasil';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const RUTE = '/inspeksi-rutin/hasil';
const petugas = { role: 'INSPEKTOR', long: true } as const;
const pemimpin = { role: 'TL_ULP', long: true } as const;

const sesi = ({ server }: Scene, cocok: (satu: SesiRutin) => boolean) =>
  [...server.state.inspeksiRutin.values()].reverse().find(cocok)!;

const koreksi = (cocok: (hasil: HasilRutin, satu: SesiRutin) => unknown) => (scene: Scene) => {
  const milik = sesi(scene, (satu) => satu.status !== 'DIBATALKAN' && satu.hasil.some((hasil) => cocok(hasil, satu)));
  const { id } = milik.hasil.find((hasil) => cocok(hasil, milik))!;
  return `${RUTE}?koreksi=${id}&sesi=${milik.id}&alasan=1`;
};

const diambil =
  ({ server }: Scene) =>
  (hasil: HasilRutin) =>
    [...server.state.temuan.values()].some(
      ({ inspeksiHasilId, status }) => inspeksiHasilId === hasil.id && !['OPEN', 'CANCELLED'].includes(status),
    );

export const stops: Stop[] = [
  { name: 'baru', address: `${RUTE}?tier=1`, ...petugas },
  {
    name: 'di samping tiang',
    address: `${RUTE}?tier=1`,
    ...petugas,
    alone: true,
    async steps({ page, server }) {
      await berdiriDiTiang(page, tiangTerpencil(server));
      await ambilFotoHasil(page);
      await page.getByRole('radio', { name: 'Terdapat temuan' }).tap();
      await page.getByText('Belum bisa disimpan: Item temuan wajib').waitFor();
    },
  },
  {
    name: 'tambahan',
    address: (scene) => `${RUTE}?sesi=${sesi(scene, ({ status }) => status === 'AKTIF').id}&tambah=1&alasan=1`,
    ...pemimpin,
  },
  { name: 'koreksi', address: koreksi(({ kondisi }, { tier }) => tier === 1 && kondisi === 'BAIK'), ...pemimpin },
  { name: 'koreksi berukur', address: koreksi((_, { alat }) => alat.length === 2), ...pemimpin },
  { name: 'koreksi gardu', address: koreksi(({ objek }, { tier }) => tier === 1 && objek === 'GARDU'), ...pemimpin },
  { name: 'koreksi terkunci', address: (scene) => koreksi(diambil(scene))(scene), ...pemimpin },
  {
    name: 'susulan',
    address: '/inspeksi-rutin/susulan',
    role: 'INSPEKSI',
    long: true,
    alone: true,
    async steps({ page, server }) {
      await press(page, 'Tambah hasil');
      await pilihFotoDiTiang(page, tiangTerpencil(server));
      await page.getByText('Belum bisa disimpan: Kondisi wajib').waitFor();
    },
  },
  { name: 'tanpa sesi', address: `${RUTE}?tier=2`, role: 'INSPEKTOR' },
];
