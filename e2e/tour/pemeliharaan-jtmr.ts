/*
 * Visits the JTMR maintenance screens: dashboard, recap, a report's detail and the form. The form
 * is shown empty, filled in, started from a finding with and without signal, and editing a report.
 * Ids of reports and findings are read from the server's state when the stop is visited.
 */
import type { StatusLaporan } from '../../server/features/laporan/laporan';
import { isiJtmr, temuanKonstruksi } from '../support/form-jtmr';
import type { Scene, Stop } from '../support/tour/stop';

const DAFTAR = '/pemeliharaan-jtmr';
const BARU = `${DAFTAR}/create`;
const petugas = { role: 'HAR_KONSTRUKSI', long: true } as const;

/**
 * Takes the first report in order of insertion that also has materials, so that part of the screen
 * is not blank. A missing list and an empty one both fail the test. No match throws.
 */
function idLaporan({ server }: Scene, status: StatusLaporan): string {
  const semua = [...server.state.laporan['pemeliharaan-jtmr'].values()];
  return semua.find((satu) => satu.status === status && satu.ulp === 'Lawaro Kota' && satu.materials?.length)!.id;
}

/**
 * Two stops share this address, so they show the same finding with and without signal.
 */
const dariTemuan = ({ server }: Scene) => `${BARU}?fromTemuan=${temuanKonstruksi(server).id}`;

export const stops: Stop[] = [
  { name: 'dasbor', address: DAFTAR, role: 'TL_UP3', long: true },
  {
    name: 'rekap',
    address: DAFTAR,
    role: 'TL_UP3',
    steps: ({ page }) => page.getByRole('tab', { name: 'Rekap Data' }).tap(),
  },
  { name: 'detail', address: (scene) => `${DAFTAR}/${idLaporan(scene, 'PENDING')}`, role: 'TL_ULP', long: true },
  { name: 'form kosong', address: BARU, ...petugas },
  { name: 'terisi', address: BARU, ...petugas, alone: true, steps: ({ page }) => isiJtmr(page) },
  { name: 'dari temuan', address: dariTemuan, ...petugas },
  { name: 'temuan tanpa sinyal', address: dariTemuan, ...petugas, offline: true },
  {
    name: 'edit',
    // The same search as for the detail, so this edits the report shown there.
    address: (scene) => `${BARU}?id=${idLaporan(scene, 'PENDING')}&mode=edit`,
    role: 'TL_ULP',
    long: true,
  },
];
