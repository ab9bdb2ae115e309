/*
 * Checks the work-order statistics, the grouping by day and the one-at-a-time bulk runner against
 * small hand-built rows. Rows pass through `normalisasiWorkOrder` first, so the counts are tested
 * on normalised records. The last test runs the bulk job and then feeds its results to the
 * summary.
 */
import { hitungLaporan } from '@/shared/dashboard/status-laporan';

import { jalankanBerurutan, ringkasHasilMassal } from './massal';
import { normalisasiWorkOrder } from './rekaman';
import { kartuAksiWo, kelompokWoPerTanggal, labelPeran, objekWo, statistikWo } from './statistik';

const HARI_INI = '2025-03-10';
/**
 * A row without a status counts as DELEGASI, which the totals below rely on.
 */
const wo = (isi: object = {}) => normalisasiWorkOrder({ modul: 'eksekusi_row', ...isi });

test('work orders are counted by status, kind, unit and receiver', () => {
  // Nine rows: one closed, one with an unknown status, six due from 7 March down to 2 March, and
  // one flagged late without a due date.
  const rows = [
    wo({ ulp: 'Kota', status: 'CLOSED', peranPenerima: 'HAR_ROW' }),
    wo({ ulp: ' KOTA ', status: 'ASING', modul: 'pengukuran_gardu' }),
    ...Array.from({ length: 6 }, (_, ke) => wo({ kode: String(ke), tenggat: `2025-03-0${7 - ke}` })),
    wo({ kode: 'ditandai', terlambat: true }),
  ];
  const hasil = statistikWo(rows, 'JARINGAN', HARI_INI);
  expect(hasil).toMatchObject({
    total: 9,
    berjalan: 7,
    selesai: 1,
    terlambat: 7,
    perStatus: { DELEGASI: 7, CLOSED: 1 },
  });
  // The flagged row has no due date and so sorts first; then come '5' (2 March) to '2' (5 March).
  expect(hasil.terlambatTeratas.map(({ kode }) => kode)).toEqual(['ditandai', '5', '4', '3', '2']);
  expect(hasil.perJenis.map(({ label, jumlah }) => [label, jumlah])).toEqual([
    ['Eksekusi ROW', 8],
    ['Eksekusi P0', 0],
    ['Pemeliharaan JTM/R', 0],
    ['Pengukuran Gardu', 1],
  ]);
  expect(hasil.perUlp).toEqual([
    { key: 'TANPA ULP', label: 'Tanpa ULP', jumlah: 7, selesai: 0 },
    { key: 'KOTA', label: 'Kota', jumlah: 2, selesai: 1 },
  ]);
  expect(hasil.perPenerima.map(({ label }) => label)).toEqual(['Har Row']);
  // REVISION falls under the card for reports to check, DITOLAK under the refused one; neither
  // adds to the seven late rows.
  expect(
    hitungLaporan([...rows, wo({ status: 'REVISION' }), wo({ status: 'DITOLAK' })], kartuAksiWo(HARI_INI)),
  ).toEqual([7, 1, 1]);
});

test('work orders are grouped by their day in WITA, the newest first', () => {
  // WITA is UTC+8, so 15:59Z is still 23:59 on the 9th, while 17:30Z is already 01:30 on the 10th.
  const rows = ['2025-03-09T15:59:00Z', '2025-03-09T17:30:00Z', ''].map((createdAt) => wo({ createdAt }));
  expect(kelompokWoPerTanggal(rows).map(({ title }) => title)).toEqual(['2025-03-10', '2025-03-09', '']);
  expect([objekWo(wo({ kodeGardu: 'G', namaGardu: 'N' })), objekWo(wo({ penyulang: 'P' })), objekWo(wo())]).toEqual([
    'G — N',
    'P',
    '—',
  ]);
  expect(labelPeran('TL_ULP')).toBe('Tl Ulp');
});

test('a run goes on after a failure, one at a time, and its summary names the first five', async () => {
  const items = Array.from({ length: 7 }, (_, ke) => ({ kode: `T${ke}` }));
  let berjalan = 0;
  const kemajuan = jest.fn();
  const hasil = await jalankanBerurutan(
    items,
    async ({ kode }) => {
      // Overlapping runs would raise the counter to 2, because it drops only after the await.
      expect(++berjalan).toBe(1);
      await Promise.resolve();
      berjalan -= 1;
      if (kode !== 'T3') throw new Error(kode === 'T0' ? '' : 'ditolak');
      return { kode: 'WO-3' };
    },
    kemajuan,
  );
  expect(kemajuan).toHaveBeenLastCalledWith(7, 7);
  expect(hasil[3]).toEqual({ item: items[3], ok: true, kode: 'WO-3' });
  const teks = { berhasil: 'WO dibatalkan', judulGagal: 'Tidak ada WO yang dibatalkan' };
  // Six of seven fail, so five are named and one is counted. T0 threw an empty message and gets
  // the fallback word.
  const baris = ['• T0: gagal', '• T1: ditolak', '• T2: ditolak', '• T4: ditolak', '• T5: ditolak', '…dan 1 lainnya'];
  expect(ringkasHasilMassal(hasil, teks)).toEqual({ judul: '1 WO dibatalkan, 6 gagal', pesan: baris.join('\n') });
  expect(ringkasHasilMassal(hasil.slice(0, 1), teks).judul).toBe(teks.judulGagal);
  expect(ringkasHasilMassal([], teks)).toEqual({ judul: '0 WO dibatalkan', pesan: '' });
});
