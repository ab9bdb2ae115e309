import { hitungLaporan } from '@/shared/dashboard/status-laporan';

import {
  alasanDibuka,
  kabarLaporanLain,
  kartuAksiTemuan,
  KELOMPOK_STATUS,
  labelStatusTemuan,
  umurTemuanHari,
  warnaUmurTemuan,
} from './status';

const TEMUAN = [
  { status: 'OPEN', createdBy: 'u1' },
  { status: 'on_progress', delegatedToRole: 'yantek' },
  { status: 'DELEGASI', delegatedToRole: 'HAR_ROW', createdBy: 'u1' },
  { status: 'REVISION', delegatedToRole: 'YANTEK' },
  { status: 'REJECT' },
  { status: 'CLOSED' },
  { status: 'CANCELLED' },
  { status: 'asing' },
];

test('each known status has its label and one group', () => {
  expect(['on_progress', 'asing', null].map(labelStatusTemuan)).toEqual(['Delegasi', 'asing', '']);
  expect(hitungLaporan(TEMUAN, KELOMPOK_STATUS)).toEqual([1, 2, 0, 1, 1, 1, 1]);
});

test.each([
  ['TL_ULP', 'u1', [1, 1, 1]],
  ['yantek', 'u1', [1, 0, 1]],
  ['INSPEKSI', 'u1', [1, 1, 0]],
  ['INSPEKSI', undefined, [0, 0, 0]],
  ['MANAGER_ULP', 'u1', [1, 4, 1]],
])('the cards of %s (%s) count %j', (role, userId, jumlah) => {
  expect(hitungLaporan(TEMUAN, kartuAksiTemuan(role, userId))).toEqual(jumlah);
});

test.each([
  [{ status: 'OPEN', tanggalTemuan: '2024-01-01' }, 7],
  [{ status: 'DELEGASI', tanggalTemuan: null, createdAt: new Date(2024, 0, 6, 23).toISOString() }, 2],
  [{ status: 'OPEN', tanggalTemuan: '2024-02-01' }, 0],
  [{ status: 'OPEN', tanggalTemuan: 'kemarin' }, null],
  [{ status: 'CLOSED', tanggalTemuan: '2024-01-01' }, null],
])('on 8 January %j is %s days old', (temuan, hari) => {
  expect(umurTemuanHari(temuan, new Date(2024, 0, 8, 1))).toBe(hari);
});

test('an age turns amber at one week and red at two', () => {
  expect([6, 7, 14].map((hari) => warnaUmurTemuan(hari))).toEqual(['#6B7280', '#D97706', '#DC2626']);
});

test.each([
  ['PENDING', { idLaporan: 'ROW-1', status: 'PENDING' }, null],
  ['PENDING', { idLaporan: 'ROW-2', status: 'PENDING' }, 'Temuan ini juga dilaporkan dengan laporan ROW-1.'],
  ['PENDING', { status: 'PENDING' }, null],
  // The other crew's report was sent back.
  ['REJECT', { idLaporan: 'ROW-2', status: 'PENDING' }, null],
  ['CLOSED', { idLaporan: 'ROW-2', status: 'PENDING' }, 'Temuan ini sudah ditutup dengan laporan ROW-1.'],
  // The finding was read before its report was reopened.
  ['CLOSED', { idLaporan: 'ROW-1', status: 'REJECT' }, null],
  ['CLOSED', { idLaporan: 'ROW-2', status: 'CLOSED' }, null],
])('a %s finding tells the report %j: %s', (status, laporan, kabar) => {
  const workflowHistory = [{ action: 'auto_transition', note: 'ROW-1' }, { action: 'edit' }];
  expect(kabarLaporanLain({ id: 't1', status, workflowHistory }, { id: 'l1', ...laporan })).toBe(kabar);
});

test.each([
  ['OPEN', 'Masih ada dahan.'],
  ['DELEGASI', 'Masih ada dahan.'],
  ['CLOSED', null],
])('a finding that is %s tells why it was last opened again: %s', (status, alasan) => {
  const workflowHistory = ['Belum dikerjakan.', 'Masih ada dahan.'].map((note) => ({ action: 'reopen', note }));
  expect(alasanDibuka({ id: 't1', status, workflowHistory })).toBe(alasan);
});
