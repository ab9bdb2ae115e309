/*
 * Checks how reports are grouped by status, which action cards a role sees, how long a report has
 * waited and who created it. Groups and cards go through the same counter, so one set of rows
 * serves both, and each expected list follows the order of the groups or cards. Waiting time and
 * creator are read from the unchecked workflow history, so those cases mix in entries that must be
 * passed over.
 */
import { describeInZones } from '@/testing/zones';

import {
  hitungLaporan,
  kartuAksiLaporan,
  KELOMPOK_STATUS_LAPORAN,
  labelStatusLaporan,
  menungguHari,
  peranPembuat,
} from './status-laporan';

/**
 * 'APPROVED' belongs to no group, so the five counts add up to 6 of the 7 rows. The last row has
 * no creator.
 */
const ROWS = [
  { status: 'DRAFT', createdBy: 'saya' },
  { status: 'pending', createdBy: 'saya' },
  { status: 'REVISION', createdBy: 'lain' },
  { status: 'Rejected', createdBy: 'saya' },
  { status: 'REJECT', createdBy: 'lain' },
  { status: 'APPROVED', createdBy: 'saya' },
  { status: 'DRAFT' },
];

test('statuses are counted and labelled whatever their case, and unknown ones are left alone', () => {
  expect(hitungLaporan(ROWS, KELOMPOK_STATUS_LAPORAN)).toEqual([2, 1, 1, 2, 0]);
  expect(['rejected', 'approved', null].map(labelStatusLaporan)).toEqual(['Ditolak', 'approved', '']);
});

// TL_ULP reviews every module but 'kms_row', where it gets the cards for its own reports. Without
// a user id nothing counts, not even the draft that has no creator either.
test.each([
  ['TL_ULP', 'saya', 'eksekusi_row', 'aksi:periksa', [2, 2, 0]],
  ['tl_up3', 'saya', 'kms_row', 'aksi:periksa', [2, 2, 0]],
  ['TL_ULP', 'saya', 'kms_row', 'aksi:draft', [1, 1, 1]],
  ['HAR_ROW', undefined, 'eksekusi_row', 'aksi:draft', [0, 0, 0]],
])('the cards of %s (%s) in %s begin with %s and count %j', (role, userId, modul, pertama, jumlah) => {
  const kartu = kartuAksiLaporan(role, userId, modul);
  expect(kartu[0]?.key).toBe(pertama);
  expect(hitungLaporan(ROWS, kartu)).toEqual(jumlah);
});

/** A time without a zone is read on the phone's clock. */
const pada = (hari: string, jam = '12') => `2025-08-${hari}T${jam}:10:00`;
const ke = (to: string, at: string) => ({ to, at });

describeInZones(() => {
  test.each([
    [
      {
        status: 'PENDING',
        workflowHistory: [ke('pending', pada('07')), ke('PENDING', pada('02')), ke('PENDING', '?')],
      },
      3,
    ],
    [{ status: 'PENDING', workflowHistory: [ke('PENDING', pada('09', '23'))] }, 1],
    [{ status: 'REVISION', workflowHistory: [ke('PENDING', pada('01')), null], updatedAt: pada('05') }, 5],
    [{ status: 'PENDING', updatedAt: pada('20') }, 0],
    [{ status: 'PENDING' }, null],
    [{ status: 'CLOSED', updatedAt: pada('01') }, null],
  ])('just after midnight on the 10th, %j has waited %j days', (row, hari) => {
    // The latest matching entry counts: the 7th, not the 2nd, gives 3 days, and '?' is dropped
    // because one NaN would spoil the maximum. An hour across midnight is 1 day. A REVISION with
    // only a PENDING entry falls back on `updatedAt`, and a future date gives 0.
    expect(menungguHari(row, Date.parse(pada('10', '00')))).toBe(hari);
  });
});

// The edit by 'X' comes first in each history and must be skipped; of several creations the first
// one names the role.
test.each([
  [['HAR_ROW', 'ADMIN'], 'Har Row'],
  [['(unknown)'], null],
  [[], null],
])('created by the roles %j reads %j', (peran, teks) => {
  const workflowHistory = [{ action: 'edit', byRole: 'X' }, ...peran.map((byRole) => ({ action: 'create', byRole }))];
  expect(peranPembuat({ workflowHistory })).toBe(teks);
});
