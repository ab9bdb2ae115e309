import type { ActiveFotoRow } from '@/shared/foto-queue/queue/daftar';
import { mutasiAjukan } from '@/shared/laporan/aksi';
import type { ActiveMutationRow } from '@/shared/mutation-queue/queue/daftar';
import type { PowerSyncStatusSnapshot } from '@/shared/replica/status';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { formatUkuran } from '@/shared/util/ukuran-berkas';

import { classifyStorage } from '../data/device-storage';
import {
  bannerAwal,
  bannerSetelahBerubah,
  bannerSetelahDitutup,
  bannerSetelahWaktunya,
  hitungAntre,
  modeGelombang,
  type MasukanBanner,
  type ModeBanner,
} from './banner';
import { barisFoto, barisMutasi, teksGalat, teksKemajuan, umurSingkat } from './baris-antrean';
import { kabarGerbang } from './gerbang';
import { ruangPil } from './ruang-pil';
import { tulisanPerubahan } from './tulisan';
import { fmtBytes, GIB, MIB, teksSisaRuang } from './ukuran-berkas';

type Langkah = Partial<MasukanBanner> | 'tutup' | 'waktu';

test.each<[string, Langkah[], ModeBanner[]]>([
  [
    'waiting work outranks failures',
    [{ antre: 2, gagal: 1 }, { online: false }, { antre: 0 }],
    ['syncing', 'offline', 'failed'],
  ],
  [
    'a delivery is announced, also after the X',
    [{ antre: 3 }, 'tutup', { antre: 0 }, { online: false }, 'waktu'],
    ['syncing', null, 'done', 'done', null],
  ],
  ['a deletion is no delivery', [{ antre: 1 }, { antre: 0, tandaBuang: 1 }], ['syncing', null]],
  [
    'the X hides only its own mode',
    [{ antre: 1 }, 'tutup', { online: false }, { online: true }],
    ['syncing', null, 'offline', null],
  ],
  [
    'the X ends with its reason, and when something else has failed',
    [{ gagal: 2 }, 'tutup', { gagal: 1 }, { gagal: 2 }, 'tutup', { gagal: 0 }, { gagal: 1 }],
    ['failed', null, null, 'failed', null, null, 'failed'],
  ],
  ['an idle banner returns with a change', [{ antre: 2 }, 'waktu', { antre: 1 }], ['syncing', null, 'syncing']],
  [
    'new work ends "done", also when it is hidden',
    [{ antre: 1, online: false }, 'tutup', { antre: 0 }, { antre: 1 }],
    ['offline', null, 'done', null],
  ],
])('banner: %s', (_, langkah, harapan) => {
  let keadaan = bannerAwal({ antre: 0, gagal: 0, online: true, tandaBuang: 0 });
  const tampil = langkah.map((satu) => {
    if (satu === 'tutup') keadaan = bannerSetelahDitutup(keadaan);
    else if (satu === 'waktu') keadaan = bannerSetelahWaktunya(keadaan);
    else keadaan = bannerSetelahBerubah(keadaan, { ...keadaan.masukan, ...satu });
    return keadaan.tampil;
  });
  expect(tampil).toEqual(harapan);
});

test.each([
  ['a pill moves an open screen down', { tinggi: 36 }, 36],
  ['a pill that goes leaves the content under the finger', { ruang: 36 }, 36],
  ['the next screen begins at the top again', { ruang: 36, baruDibuka: true }, 0],
  ['a field stays above the keyboard', { tinggi: 36, mengetik: true }, 0],
  ['the sync status shows no pill', { tinggi: 36, layar: '/sync-status', baruDibuka: true }, 0],
])('room for the pills: %s', (_, kini, harapan) => {
  const diam = { layar: '/gardu', baruDibuka: false, mengetik: false, tinggi: 0, ruang: 0 };
  expect(ruangPil({ ...diam, ...kini })).toBe(harapan);
});

test.each([
  ['temuan', 'temuan.workflow_transition', 'delegasi', 'Temuan · Delegasikan'],
  ['eksekusi_p0', 'eksekusi_p0.workflow_transition', null, 'Eksekusi P0 · Kirim ke approver'],
  ['inspeksi_rutin', 'inspeksi_rutin.hasil_hapus', null, 'Inspeksi Penyulang · Hapus hasil'],
  ['lain', 'lain.a.b', null, 'lain · a.b'],
  ['lain', 'lain.', null, 'lain · lain.'],
])('a change of %s, %s, to %s is titled "%s"', (resource_type, type, target_status, title) => {
  const row = { resource_type, type, target_status, status: 'conflict', last_error: null } as ActiveMutationRow;
  expect(barisMutasi(row)).toMatchObject({ title, status: 'failed', lastError: 'Konflik dengan server' });
});

test.each([
  ['kms_row.edit', 'not owner', 'Hanya pembuat laporan yang bisa mengubahnya.'],
  ['kms_row.edit', 'out of ulp scope', 'Laporan ini di luar ULP Anda.'],
  [
    'kms_row.create',
    'out of ulp scope',
    'Laporan ini di luar ULP Anda. Bila memang dikerjakan di sana, minta admin memeriksa wilayah akun Anda, lalu coba ulang.',
  ],
  ['kms_row.edit', 'cannot modify laporan in status PENDING', 'Laporan berstatus PENDING tidak bisa diubah.'],
  ['kms_row.edit', 'dibatalkan: kms_row.create gagal permanen', 'Ikut dikirim lagi bila “Buat baru” dicoba ulang.'],
  ['kms_row.edit', 'Kategori sudah tidak aktif', null],
])('a refusal of %s for "%s" is explained as "%s"', (type, last_error, penjelasan) => {
  const row = { resource_type: 'kms_row', type, last_error } as ActiveMutationRow;
  expect(barisMutasi(row)).toMatchObject({ penjelasan });
});

test('a refused photo is explained in the same words', () => {
  const row = { resource: 'temuan', last_error: 'Server tolak 403: eviden — not owner' } as ActiveFotoRow;
  expect(barisFoto(row)).toMatchObject({ penjelasan: 'Hanya pembuat laporan yang bisa mengubahnya.' });
});

test.each([
  ['pending', 'TIMEOUT 404', undefined, 'Jaringan bermasalah — akan retry otomatis.'],
  ['failed', 'Network Error', undefined, 'Jaringan bermasalah'],
  ['pending', 'HTTP 404', undefined, 'Menunggu data laporan tersinkron dulu.'],
  ['failed', 'HTTP 401', undefined, 'Sesi login expired — login ulang.'],
  ['failed', 'Gardu GD-401 tidak ada di ROW0404', undefined, 'Gardu GD-401 tidak ada di ROW0404'],
  ['failed', 'workOrderId timeout', 'pemeliharaan_gardu.create', 'Ditolak (Work Order): workOrderId timeout'],
  ['failed', 'workOrderId salah', undefined, 'workOrderId salah'],
  ['failed', 'x'.repeat(121), undefined, `${'x'.repeat(120)}…`],
] as const)('the error of a %s row, "%s", in words', (status, lastError, mutationType, teks) => {
  expect(teksGalat({ status, lastError, mutationType })).toBe(teks);
});

test('a waiting photo tells its size, its tries and the time until the next', () => {
  const teks = (nextRetryAt: number) =>
    teksKemajuan({ status: 'pending', sizeBytes: 1536, attempts: 2, nextRetryAt }, 1000);
  expect(teks(91_000)).toBe('Menunggu upload · 1.5 KB · percobaan 2 · retry 2m');
  expect([60_000, 1400, 0].map((waktu) => teks(waktu)?.split(' ').at(-1))).toEqual(['59d', '<1d', '<1d']);
  // It goes at once, since the phone's date was put back.
  expect(teks(2 * DAY_MS)).toBe('Menunggu upload · 1.5 KB · percobaan 2 · retry <1d');
});

test('ages', () => {
  const sekarang = new Date(2026, 2, 13, 12).getTime();
  const umur = [-1, 3000, 59_000, 61 * MINUTE_MS, 25 * HOUR_MS, 8 * DAY_MS].map((ms) =>
    umurSingkat(sekarang - ms, sekarang),
  );
  expect(umur).toEqual(['baru saja', 'baru saja', '59d lalu', '1j lalu', '1h lalu', '5 Mar']);
});

test.each([
  [512, '1 KB', '512 B', '512 B', 'critical'],
  [100 * MIB - 1, '100 MB', '100.0 MB', '100.00 MB', 'critical'],
  [100 * MIB, '100 MB', '100.0 MB', '100.00 MB', 'low'],
  [500 * MIB, '500 MB', '500.0 MB', '500.00 MB', null],
  [1.5 * GIB, '1.5 GB', '1.50 GB', '1536.00 MB', null],
])('%d bytes', (bytes, ...harapan) => {
  expect([teksSisaRuang, formatUkuran, fmtBytes, classifyStorage].map((aturan) => aturan(bytes))).toEqual(harapan);
});

test.each([
  ['photos behind a refused change', { foto: 2, fotoHeld: 2 }, true, null],
  ['a change without a signal', { mutation: 1 }, false, 'offline'],
  ['a change that is being sent', { mutation: 1 }, true, 'sync'],
])('the wave for %s', (_, hitungan, online, mode) => {
  const antre = hitungAntre({ foto: 0, fotoHeld: 0, crud: 0, mutation: 0, ...hitungan });
  expect(modeGelombang({ antre, online, downloading: false })).toBe(mode);
});

test.each([
  ['HTTP Too Many Requests: {"error":"Server sedang sibuk"}', 'Server sedang sibuk'],
  ['HTTP Bad Gateway: <html>{"</html>', 'HTTP Bad Gateway: <html>{"</html>'],
  ['Koneksi terputus', 'Koneksi terputus'],
])('the first-sync gate says of "%s": %s', (downloadError, uraian) => {
  const ps = { downloadError } as PowerSyncStatusSnapshot;
  const keadaan = { siap: true, dbGagal: null, selesai: false, online: true, ps };
  expect(kabarGerbang(keadaan)).toMatchObject({ tahap: 'terganggu', uraian });
});

const FUSE = { item: 'NH fuse', jumlah: 2, satuan: 'bh' };

test.each<[string, object, object]>([
  [
    'Jumlah pohon: 8 · Kondisi pekerjaan: Medan Sulit, Luar Kota · Catatan: —',
    { changes: { jumlahPohon: 8, kondisiPekerjaan: ['Medan Sulit', 'Luar Kota'], catatan: null, temuanId: 't8' } },
    { jumlahPohon: 3, kondisiPekerjaan: ['Luar Kota'], catatan: 'Dekat parit', temuanId: null },
  ],
  [
    'Material: Kabel NYY 1,5 m\n“Di dekat parit”',
    {
      changes: { keterangan: 'Di dekat parit' },
      children: { material: [FUSE, { item: 'Kabel NYY', jumlah: 1.5, satuan: 'm', urutan: 2 }] },
    },
    { keterangan: null, 'children.material': [FUSE] },
  ],
  ['Jurusan: nomor 1 r 30 s 28,5', { changes: { jurusan: [{ id: 'j1', nomor: 1, r: 30, s: 28.5 }] } }, { jurusan: [] }],
])('the author of a refused edit reads again: %s', (tulisan, payload, seen) => {
  const edit = { id: 'm1', type: 'pemeliharaan_gardu.edit', resource_type: 'pemeliharaan_gardu', resource_id: 'l1' };
  const isi = { payload: JSON.stringify(payload), seen: JSON.stringify(seen) };
  expect(tulisanPerubahan({ ...edit, ...isi, draft_title: null })).toBe(tulisan);
});

test('the author of a refused correction of an inspection reads again what he found at which component', () => {
  const hasil = (komponen: string, kondisi: string, keterangan = '') => ({ komponen, kondisi, keterangan });
  const items = [{ komponen: 'TRAFO', kategori: 'Trafo', jenis: 'Bocor' }];
  const payload = { komponen: [hasil('GARDU', 'BAIK'), hasil('TRAFO', 'TEMUAN', 'Di bushing')], items };
  const koreksi = { id: 'm1', type: 'inspeksi_gardu.koreksi', resource_type: 'inspeksi_gardu', resource_id: 'i1' };
  const isi = { payload: JSON.stringify(payload), seen: JSON.stringify({ komponen: ['GARDU'] }) };
  const tulisan = tulisanPerubahan(
    { ...koreksi, ...isi, draft_title: null },
    { idLaporan: 'IGD-1', kodeGardu: 'LWK1' },
  );
  expect(tulisan).toBe('IGD-1 · LWK1\nTrafo: Temuan, Bocor\n“Di bushing”');
});

test('the author of a refused submission doesn’t read what the app has written to the approver as his own words', () => {
  const { type, payload } = mutasiAjukan('eksekusi_row', 'l1', 'REJECT', { note: 'Ada foto baru.' });
  const row = { id: 'm1', type, resource_type: 'eksekusi_row', resource_id: 'l1', payload: JSON.stringify(payload) };
  expect(tulisanPerubahan({ ...row, seen: null, draft_title: null }, { idLaporan: 'ROW-1' })).toBe('ROW-1');
});
