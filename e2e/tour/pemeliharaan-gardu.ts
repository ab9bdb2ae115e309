/*
 * Visits the substation maintenance screens: dashboard, recap, detail and the form in its various
 * beginnings. The form is opened empty, from a work order, from a rejected report and with an id
 * that does not exist. Addresses of reports come from a search in the server's state, and the form
 * helpers fill in the rest. One stop cuts the signal halfway to get a report that is still waiting
 * on the phone.
 */
import type { Page } from 'playwright-core';

import type { StatusLaporan } from '../../server/features/laporan/laporan';
import { isiPemeliharaanGardu, mulaiMaterial, mulaiPekerjaan, tambahEviden } from '../support/form-pemeliharaan';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const DAFTAR = '/pemeliharaan-gardu';
const BARU = `${DAFTAR}/create`;
const role = 'HAR_KONSTRUKSI';

/** The fullest demo report of Lawaro Kota in one of these statuses. */
function idLaporan({ server }: Scene, ...status: StatusLaporan[]): string {
  const cocok = [...server.state.laporan['pemeliharaan-gardu'].values()].filter(
    (satu) => status.includes(satu.status) && satu.ulp === 'Lawaro Kota',
  );
  // Evidence counts double: 3 items, 2 materials and 1 piece of evidence make 3 + 2 + 2 = 7, more
  // than 6 items alone. The defaults let a report without one of the lists count as empty there.
  const isi = ({ items = [], materials = [], eviden = [] }: (typeof cocok)[number]) =>
    items.length + materials.length + 2 * eviden.length;
  // The highest score comes first, and equal scores keep their order of insertion. If no report
  // has the status, reading the id throws.
  return cocok.sort((a, b) => isi(b) - isi(a))[0]!.id;
}

const keRekap = (page: Page) => page.getByRole('tab', { name: 'Rekap Data' }).tap();

export const stops: Stop[] = [
  { name: 'dasbor', address: DAFTAR, role: 'TL_UP3', long: true },
  { name: 'rekap', address: DAFTAR, role: 'TL_UP3', steps: ({ page }) => keRekap(page) },
  {
    name: 'grid',
    address: DAFTAR,
    role,
    alone: true,
    async steps({ page }) {
      // The switch to the grid is pressed on the recap, so that tab has to be open first.
      await keRekap(page);
      await press(page, 'Ganti ke tampilan grid');
    },
  },
  {
    name: 'belum terkirim',
    loading: true,
    address: BARU,
    role,
    alone: true,
    long: true,
    async steps({ page, context }) {
      // The form needs the signal to get this far, so the cut below waits for it.
      await page.getByText('Terdekat').waitFor();
      // From here on nothing reaches the server. The report is filled in and submitted offline,
      // which leaves it on the phone as not sent.
      await context.setOffline(true);
      await isiPemeliharaanGardu(page);
      await tambahEviden(page, { nomor: 1, jenis: 'Nameplate trafo', foto: 'Foto Sesudah' });
      await press(page, 'Simpan & Ajukan');
      await page.getByText('Laporan belum terkirim').waitFor();
    },
    // Once the signal is back, the page may ask for the report just before that is sent.
    expectedErrors: /status of 404.*\/api\/laporan-pemeliharaan-gardu\//,
  },
  { name: 'detail', address: (scene) => `${DAFTAR}/${idLaporan(scene, 'CLOSED')}`, role, long: true },
  { name: 'form kosong', address: BARU, role, long: true },
  { name: 'cari gardu', address: BARU, role, steps: ({ page }) => press(page, /^Cari gardu/) },
  {
    name: 'baris terbuka',
    address: BARU,
    role,
    long: true,
    async steps({ page }) {
      // Both rows are started but not finished, so the picture shows them open.
      await mulaiPekerjaan(page, 'NH fuse');
      await mulaiMaterial(page, 'Minyak trafo');
      await page.getByText('gudang ULP').waitFor();
    },
  },
  {
    name: 'dari work order',
    // Keys come in the order of insertion, so this is the work order that was put in first.
    address: ({ server }) => `/work-order/${[...server.state.workOrder.keys()][0]!}`,
    role,
    long: true,
    async steps({ page }) {
      await press(page, 'Mulai Kerjakan');
      // The form names its work order only once it has opened, so this keeps the picture from
      // being taken on the page before.
      await page.getByText(/^Dari Work Order/).waitFor();
    },
  },
  {
    name: 'revisi',
    // Reopens the rejected report in the form by its id, where the detail stop puts the id in the
    // path.
    address: (scene) => `${BARU}?id=${idLaporan(scene, 'REJECT')}&mode=edit-submit`,
    role,
    long: true,
  },
  { name: 'edit tanpa salinan', address: `${BARU}?id=tidak-ada&mode=edit`, role, offline: true, alone: true },
];
