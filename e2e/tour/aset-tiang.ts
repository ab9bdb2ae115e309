import type { Page } from 'playwright-core';

import type { Tiang } from '../../server/features/jaringan/jaringan';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const DAFTAR = '/aset-tiang';

const idTiang = ({ server }: Scene, ciri: (tiang: Tiang) => boolean) =>
  [...server.state.jaringan.tiang.values()].find((tiang) => tiang.ulp === 'Lawaro Kota' && ciri(tiang))!.id;
const rekap = (page: Page) => page.getByRole('tab', { name: 'Rekap Data' }).tap();

export const stops: Stop[] = [
  { name: 'dasbor', address: DAFTAR, role: 'TL_UP3', long: true },
  { name: 'dasbor tersaring', address: DAFTAR, role: 'TL_ULP', steps: ({ page }) => press(page, /^Tanpa koordinat/) },
  { name: 'tanpa sinyal', address: DAFTAR, role: 'TL_ULP', offline: true },
  { name: 'rekap', address: DAFTAR, role: 'TL_UP3', steps: ({ page }) => rekap(page) },
  {
    name: 'saringan',
    address: DAFTAR,
    role: 'TL_UP3',
    async steps({ page }) {
      await rekap(page);
      await press(page, /^Filter/);
    },
  },
  {
    name: 'detail',
    address: (scene) => `${DAFTAR}/detail?id=${scene.server.state.jaringan.saluran[0]!.tiang.at(-1)!.tiangId}`,
    role: 'TL_ULP',
    long: true,
  },
  {
    name: 'detail tanpa koordinat',
    address: (scene) => `${DAFTAR}/detail?id=${idTiang(scene, ({ latitude }) => latitude === null)}`,
    role: 'YANTEK',
  },
  { name: 'detail tidak ada', address: `${DAFTAR}/detail?id=x`, role: 'TL_ULP', expectedErrors: /status of 404/ },
  { name: 'tambah', address: `${DAFTAR}/ubah`, role: 'TL_UP3', long: true },
  {
    name: 'ubah',
    address: (scene) => `${DAFTAR}/ubah?id=${idTiang(scene, ({ kategori }) => kategori === 'JTR')}`,
    role: 'TL_ULP',
    long: true,
  },
];
