/*
 * Visits the load balancing screens: dashboard, recap, details and the form. Reports of two
 * families are searched, as a proposal for balancing needs a substation from an earlier
 * measurement. Conditions are passed as functions to one search, which adds the unit itself. Some
 * stops only scroll, so that a part further down the page gets into the picture.
 */
import type { Page } from 'playwright-core';

import type { Laporan } from '../../server/features/laporan/laporan';
import { isiBacaan } from '../support/form-pengukuran';
import { pilihPeriode, press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const RUTE = '/penyeimbangan-gardu';
const petugas = { role: 'HAR_KONSTRUKSI' } as const;

type Syarat = (laporan: Laporan) => boolean;
/**
 * Gives back the whole report and not just its id, because the form's address needs the id of the
 * substation. Throws nothing itself on no match; the callers do as they read a field.
 */
const diKota = ({ server }: Scene, keluarga: 'pengukuran-gardu' | 'penyeimbangan-gardu', cocok: Syarat) =>
  [...server.state.laporan[keluarga].values()].find((satu) => satu.ulp === 'Lawaro Kota' && cocok(satu))!;
/**
 * The snapshot is typed loosely, hence the cast. Without a number of phases this is undefined,
 * which fails the comparison with 3 below.
 */
const fasa = ({ garduSnapshot }: Laporan) => (garduSnapshot as { fasa?: number }).fasa;
const idLaporan = (scene: Scene, cocok: Syarat) => diKota(scene, 'penyeimbangan-gardu', cocok).id;
/**
 * Serves both families: measurements for the proposal, and balancing reports for the detail.
 */
const perJurusan: Syarat = (satu) => satu.mode === 'JURUSAN' && fasa(satu) === 3;

/** The form of a substation that was measured by direction, and so has a proposal. */
const denganUsulan = (scene: Scene) =>
  `${RUTE}/create?asetGarduId=${String(diKota(scene, 'pengukuran-gardu', perJurusan).asetGarduId)}`;

/**
 * Waits for the text to be there and then scrolls it to the middle of the screen, so that what
 * stands above and below it shows as well. The first match is taken, as evaluating on several
 * throws.
 */
const gulirKe = (page: Page, teks: string | RegExp) =>
  page
    .getByText(teks)
    .first()
    .evaluate((judul) => judul.scrollIntoView({ block: 'center' }));

export const stops: Stop[] = [
  {
    name: 'dasbor',
    address: RUTE,
    role: 'TL_UP3',
    long: true,
    // The longer period is chosen before the tap, so that the material view is drawn from it.
    async steps({ page }) {
      await pilihPeriode(page, '2 Tahun');
      await page.getByText('Material', { exact: true }).tap();
    },
  },
  {
    name: 'rekap',
    address: RUTE,
    role: 'TL_ULP',
    async steps({ page }) {
      await pilihPeriode(page, '2 Tahun');
      await page.getByRole('tab', { name: 'Rekap Data' }).tap();
    },
  },
  {
    name: 'detail induk',
    // Asks for three phases besides the mode, as a substation with fewer would give a different
    // set of readings.
    address: (scene) => `${RUTE}/${idLaporan(scene, (satu) => satu.mode === 'INDUK' && fasa(satu) === 3)}`,
    role: 'TL_ULP',
    long: true,
  },
  { name: 'detail per jurusan', address: (scene) => `${RUTE}/${idLaporan(scene, perJurusan)}`, ...petugas, long: true },
  {
    name: 'perbandingan jurusan',
    address: (scene) => `${RUTE}/${idLaporan(scene, perJurusan)}`,
    ...petugas,
    // The heading holds the number of directions, as in Pengukuran 3 jurusan, so the pattern
    // accepts any number there.
    steps: ({ page }) => gulirKe(page, /^Pengukuran \d+ jurusan$/),
  },
  {
    name: 'form dari work order',
    address({ server }) {
      const wo = [...server.state.workOrder.values()].find(({ modul }) => modul === 'penyeimbangan_gardu')!;
      return `/work-order/${wo.id}`;
    },
    ...petugas,
    long: true,
    alone: true,
    async steps({ page }) {
      await press(page, 'Mulai Kerjakan');
      // Only the readings from before the balancing are filled in; those for after it stay open.
      await isiBacaan(page, 'Sebelum', [100, 50, 30, 45, 395, 228]);
    },
  },
  { name: 'usulan', address: denganUsulan, ...petugas, steps: ({ page }) => gulirKe(page, /^Isi dari pengukuran/) },
  {
    name: 'form per jurusan',
    address: denganUsulan,
    ...petugas,
    long: true,
    alone: true,
    async steps({ page }) {
      // The proposal is taken over first, then the first direction is marked as balanced, and only
      // then are its readings for afterwards typed. Filling in automatically at the end could
      // write over what was typed.
      await press(page, 'Isi otomatis');
      await page.getByLabel('Jurusan ini diseimbangkan').first().tap();
      await isiBacaan(page, 'Jurusan 1 sesudah', [31, 30, 29, 2, 398, 230]);
    },
  },
  {
    name: 'revisi',
    // Only the status counts here, so the report can be of either mode.
    address: (scene) => `${RUTE}/create?mode=edit-submit&id=${idLaporan(scene, (satu) => satu.status === 'REJECT')}`,
    ...petugas,
    long: true,
  },
  {
    name: 'edit tanpa salinan',
    address: `${RUTE}/create?mode=edit&id=tidak-ada`,
    ...petugas,
    offline: true,
    alone: true,
  },
];
