import type { Temuan } from '../../server/features/temuan/temuan';
import { isiTemuanGardu } from '../support/form-temuan';
import { press } from '../support/steps';
import type { Scene, Stop, Visit } from '../support/tour/stop';

const DAFTAR = '/temuan';
const BARU = `${DAFTAR}/create`;

const cari = ({ server }: Scene, cocok: (temuan: Temuan) => boolean) =>
  [...server.state.temuan.values()].find((satu) => satu.ulp === 'Lawaro Kota' && cocok(satu))!;
const detail = (cocok: (temuan: Temuan) => boolean) => (scene: Scene) => `${DAFTAR}/${cari(scene, cocok).id}`;

const terbuka = ({ status, objek }: Temuan) => status === 'OPEN' && objek === 'JARINGAN';
const terukur = ({ pengukuran, objek }: Temuan) => objek === 'GARDU' && (pengukuran?.length ?? 0) > 1;
const diserahkan = ({ status, delegatedToRole }: Temuan) => status === 'DELEGASI' && delegatedToRole === 'HAR_ROW';
const rekap = ({ page }: Visit) => page.getByRole('tab', { name: 'Rekap Data' }).tap();
const inspektur = { role: 'INSPEKSI', long: true } as const;

export const stops: Stop[] = [
  { name: 'dasbor', address: DAFTAR, role: 'TL_UP3', long: true },
  { name: 'dasbor gardu', address: `${DAFTAR}?objek=GARDU`, role: 'TL_ULP', long: true },
  { name: 'rekap', address: DAFTAR, role: 'INSPEKSI', steps: rekap },
  {
    name: 'kisi',
    address: `${DAFTAR}?objek=GARDU`,
    role: 'TL_ULP',
    alone: true,
    async steps(visit) {
      await rekap(visit);
      await press(visit.page, 'Ganti ke tampilan grid');
    },
  },
  { name: 'terbuka', address: detail(terbuka), role: 'TL_ULP', long: true },
  { name: 'terukur', address: detail(terukur), role: 'TL_ULP', long: true },
  {
    name: 'menu',
    address: detail(diserahkan),
    role: 'HAR_ROW',
    steps: ({ page }) => press(page, 'Aksi lainnya'),
  },
  { name: 'tidak ada', address: `${DAFTAR}/tidak-ada`, role: 'TL_ULP', expectedErrors: /404/ },
  { name: 'form jaringan', address: BARU, ...inspektur },
  {
    name: 'form gardu',
    address: `${BARU}?objek=GARDU`,
    ...inspektur,
    alone: true,
    steps: ({ page }) => isiTemuanGardu(page),
  },
  { name: 'edit', address: (scene) => `${BARU}?editId=${cari(scene, terbuka).id}`, role: 'TL_ULP', long: true },
];
