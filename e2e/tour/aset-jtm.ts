import type { Page } from 'playwright-core';

import { deretBebas, petaEditor } from '../support/editor-jtm';
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const JTM = '/aset-jtm';
const dengan = (layar: string, segmen: string) =>
  `${JTM}/${layar}?id=${encodeURIComponent(`ANGGREK|Zona 1|${segmen}`)}`;
const DETAIL = dengan('detail', 'Sekolah Kenari');
const EDITOR = dengan('editor', 'Sekolah Kenari');

const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name }).tap();

export const stops: Stop[] = [
  { name: 'dasbor', address: JTM, role: 'TL_ULP', long: true },
  { name: 'rekap', address: JTM, role: 'TL_UP3', steps: ({ page }) => tab(page, 'Rekap Data') },
  { name: 'segmen', address: DETAIL, role: 'TL_ULP', long: true },
  { name: 'tiang', address: DETAIL, role: 'TL_ULP', steps: ({ page }) => tab(page, /^Tiang \(/) },
  { name: 'riwayat', address: DETAIL, role: 'TL_ULP', steps: ({ page }) => tab(page, 'Riwayat') },
  { name: 'peta besar', address: DETAIL, role: 'TL_ULP', steps: ({ page }) => press(page, 'Perbesar peta') },
  {
    name: 'ringkasan tanpa sinyal',
    address: JTM,
    role: 'TL_ULP',
    async steps({ page, context }) {
      await tab(page, 'Rekap Data');
      await context.setOffline(true);
      await page
        .getByRole('button', { name: /^Sekolah Kenari/ })
        .first()
        .tap();
    },
  },
  { name: 'editor baru', address: `${JTM}/editor`, role: 'TL_ULP' },
  {
    name: 'editor baris',
    address: EDITOR,
    role: 'TL_ULP',
    steps: ({ page }) =>
      page
        .getByRole('button', { name: /SUTM TM-1/ })
        .first()
        .tap(),
  },
  { name: 'editor identitas', address: EDITOR, role: 'TL_UP3', steps: ({ page }) => press(page, /^Sekolah Kenari/) },
  {
    name: 'editor tiang baru',
    address: `${JTM}/editor`,
    role: 'TL_ULP',
    async steps({ page, server }) {
      const peta = petaEditor(page);
      const [pangkal, kedua, ketiga] = deretBebas(server);
      await peta.menuju(kedua!);
      for (const tiang of [pangkal!, kedua!, ketiga!]) await peta.ketuk(tiang);
      await press(page, 'Tiang baru');
      await peta.ketuk({ ...ketiga!, longitude: ketiga!.longitude! + 0.0006 });
    },
  },
];
