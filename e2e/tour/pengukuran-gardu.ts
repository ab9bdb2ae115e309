/*
 * Visits the substation measurement screens: dashboard, recap as list and grid, details and the
 * form. Conditions on a report are small functions, which the search combines with the unit to
 * find an id in the server's state. The form is shown for a single set of readings, for readings
 * by direction from a work order, and for a revision. The helpers type the readings as text, as a
 * user would.
 */
import type { Page } from 'playwright-core';

import type { Laporan } from '../../server/features/laporan/laporan';
import { pilihGardu } from '../support/form-pemeliharaan';
import { fotoBacaan, isiBacaan, pilihSegmen } from '../support/form-pengukuran';
import { pilihTab } from '../support/gardu';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const DAFTAR = '/pengukuran-gardu';
const FORM = `${DAFTAR}/create`;

/**
 * Returns the first report in order of insertion that meets the condition, and throws if there is
 * none.
 */
const cari = ({ server }: Scene, cocok: (laporan: Laporan) => boolean) =>
  [...server.state.laporan['pengukuran-gardu'].values()].find((satu) => satu.ulp === 'Lawaro Kota' && cocok(satu))!.id;

/**
 * Takes the condition first and the scene later, so the search waits until the stop is visited.
 */
const detail = (cocok: (laporan: Laporan) => boolean) => (scene: Scene) => `${DAFTAR}/${cari(scene, cocok)}`;

const perJurusan = ({ mode }: Laporan) => mode === 'JURUSAN';
const ditolak = ({ status }: Laporan) => status === 'REJECT';

const keRekap = (page: Page) => pilihTab(page, 'Rekap Data');

export const stops: Stop[] = [
  { name: 'dasbor', address: DAFTAR, role: 'TL_UP3', long: true, steps: ({ page }) => press(page, /^Normal/) },
  { name: 'rekap', address: DAFTAR, role: 'TL_ULP', steps: ({ page }) => keRekap(page) },
  {
    name: 'grid',
    address: DAFTAR,
    role: 'TL_ULP',
    alone: true,
    async steps({ page }) {
      // The grid is a view of the recap, so its tab has to be open before the switch can be
      // pressed.
      await keRekap(page);
      await press(page, 'Ganti ke tampilan grid');
    },
  },
  { name: 'per jurusan', address: detail(perJurusan), role: 'TL_ULP', long: true },
  { name: 'ditolak', address: detail(ditolak), role: 'TL_ULP', long: true },
  {
    name: 'form induk',
    address: FORM,
    role: 'INSPEKSI',
    long: true,
    alone: true,
    async steps({ page }) {
      // The order follows the form: substation, time of day, readings, then the photo that belongs
      // to them.
      await pilihGardu(page);
      await pilihSegmen(page, 'Siang');
      // No direction is named here, so null stands where the work order's form passes Jurusan 1 or
      // 2. The decimal comma is typed as it is, which puts the form's own reading of numbers to
      // use.
      await isiBacaan(page, null, ['112,5', '64', '90', '41', '398']);
      await fotoBacaan(page, 'FASA R');
    },
  },
  {
    name: 'form dari work order',
    address({ server }) {
      // Searches by module, since a work order of another kind would open another form.
      const wo = [...server.state.workOrder.values()].find(({ modul }) => modul === 'pengukuran_gardu')!;
      return `/work-order/${wo.id}`;
    },
    role: 'HAR_KONSTRUKSI',
    long: true,
    alone: true,
    async steps({ page }) {
      await press(page, 'Mulai Kerjakan');
      await isiBacaan(page, 'Jurusan 1', ['31', '29', '30', '2', '400', '230']);
      await isiBacaan(page, 'Jurusan 2', ['30', '10', '20', '', '380', '218,5']);
      // The third direction is added last and gets no readings, so the picture shows filled ones
      // and a fresh one together.
      await press(page, 'Tambah Jurusan 3');
    },
  },
  {
    name: 'form revisi',
    // Uses the same condition as the detail of the rejected report, so the form revises the one
    // shown there.
    address: (scene) => `${FORM}?id=${cari(scene, ditolak)}&mode=edit-submit`,
    role: 'TL_ULP',
    long: true,
  },
  {
    name: 'edit tanpa salinan',
    address: `${FORM}?id=tidak-ada&mode=edit`,
    role: 'INSPEKSI',
    offline: true,
    alone: true,
  },
];
