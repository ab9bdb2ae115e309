/*
 * Checks who may manage, restore, delete or continue a patrol session, and what a result or an
 * edit must hold before it is accepted. The tables lay a small difference over one base case, so a
 * row shows what that difference alone changes. Today's date is passed in as text wherever a rule
 * depends on it, so the outcome doesn't hang on the clock of the machine.
 */
import { testHasil, testItem } from '@/testing/inspeksi-rutin';

import {
  aksiKelolaSesiHp,
  bisaDilanjutkan,
  dalamMasaSesiHp,
  hakHapusPermanenSesiHp,
  hakKelolaSesiHp,
  hakPulihkanSesiHp,
  hariAkhirSesiHp,
  kuasaSesiLainHp,
  perluAlasanKelolaHp,
} from './hak';
import { periksaHasil } from './hasil';
import { jumlahTemuanOpenSesi } from './temuan';
import { isiUbahSesi } from './tujuan-terencana';

/**
 * The lower-case role still counts as a manager, because `termasuk` upper-cases it before the
 * lookup.
 */
const sesi = { status: 'AKTIF' as const, milikSendiri: false, role: 'koordinator', jumlahHasil: 0 };

// With no results the choice is `hapus`, which a manager gets only once the session has ended but
// an owner gets at once. With 2 results it is `batal`: a finding in work takes that from INSPEKSI,
// while TL_ULP keeps it as a managing role.
test.each([
  ['a coordinator on another’s running session', {}, 'pengelola: ubah'],
  ['… once it has ended', { status: 'SELESAI' as const }, 'pengelola: hapus ubah'],
  ['… with results', { jumlahHasil: 2 }, 'pengelola: batal ubah'],
  ['an officer on their own', { milikSendiri: true, role: 'INSPEKSI' }, 'pemilik: hapus ubah'],
  [
    '… with a finding in work',
    { milikSendiri: true, role: 'INSPEKSI', jumlahHasil: 2, temuanBerjalan: true },
    'pemilik: ubah',
  ],
  [
    'a team lead with a finding in work',
    { role: 'TL_ULP', jumlahHasil: 2, temuanBerjalan: true },
    'pengelola: batal ubah',
  ],
  ['an officer on another’s', { role: 'INSPEKSI' }, 'null: '],
  ['anybody on a cancelled one', { milikSendiri: true, status: 'DIBATALKAN' as const }, 'null: '],
])('%s may: %j', (_, beda, expected) => {
  const keadaan = { ...sesi, temuanBerjalan: false, ...beda };
  const hak = hakKelolaSesiHp(keadaan);
  // The allowed actions are joined in the order in which `aksiKelolaSesiHp` lists them. Without
  // any right nothing is left, hence the expected 'null: ' with its trailing space.
  const boleh = Object.entries(aksiKelolaSesiHp({ ...keadaan, hak })).flatMap(([aksi, ya]) => (ya ? aksi : []));
  expect(`${hak}: ${boleh.join(' ')}`).toBe(expected);
});

test('a cancelled session is restored by leads, and finally deleted by its owner too', () => {
  const status = 'DIBATALKAN' as const;
  // KOORDINATOR is among the roles that manage sessions but not among those that restore them, so
  // the two lists can't be merged.
  expect([hakPulihkanSesiHp({ status, role: 'tl_ulp' }), hakPulihkanSesiHp({ status, role: 'KOORDINATOR' })]).toEqual([
    true,
    false,
  ]);
  expect(hakHapusPermanenSesiHp({ status, role: 'INSPEKSI', milikSendiri: true })).toBe(true);
  expect(hakHapusPermanenSesiHp({ status, role: 'KOORDINATOR', milikSendiri: false })).toBe(false);
});

// The run starts on the later of the session's day and the WITA day of the continuation, and
// covers three days: 10 April gives the 12th, 20 April gives the 22nd. An earlier continuation or
// an unreadable one leaves the session's own day in force.
test.each([
  [null, '2025-04-12'],
  // Half past one in the morning of the 20th in WITA.
  ['2025-04-19T17:30:00Z', '2025-04-22'],
  ['2025-04-01T00:00:00Z', '2025-04-12'],
  ['rusak', '2025-04-12'],
])('continued at %j, a session of 10 April runs until %s', (dilanjutkanAt, akhir) => {
  const masa = { tanggalInspeksi: '2025-04-10', dilanjutkanAt };
  expect(hariAkhirSesiHp(masa)).toBe(akhir);
  // The last day itself still counts. 23 April lies after the latest end in the table, so it is
  // outside for each row.
  expect([dalamMasaSesiHp(masa, akhir), dalamMasaSesiHp(masa, '2025-04-23')]).toEqual([true, false]);
});

test('a reason is needed for others’ sessions, and for one’s own after its days', () => {
  const alasan = (hariIni: string, milikSendiri = true) =>
    perluAlasanKelolaHp({ tanggal: '2025-04-10', hariIni, milikSendiri });
  // The 12th is the last day of the run and needs no reason, the 13th does. Another's session
  // needs one even on its own day, as ownership is tested first.
  expect([alasan('2025-04-12'), alasan('2025-04-13'), alasan('2025-04-10', false)]).toEqual([false, true, true]);
});

test('a session can go on for 60 days, a late entry never', () => {
  const bisa = (hariIni: string, sumber?: string) =>
    bisaDilanjutkan({ status: 'SELESAI', tanggalInspeksi: '2025-01-01', sumber }, hariIni);
  // 2 March is 60 days after 1 January and still within reach, 3 March is 61. The day before the
  // session gives an age of -1, which is refused as well. A missing `sumber` counts as HP.
  expect([bisa('2025-03-02'), bisa('2025-03-03'), bisa('2024-12-31'), bisa('2025-01-02', 'WEB')]).toEqual([
    true,
    false,
    false,
    false,
  ]);
  const kuasa = (sumber: string, hariIni: string, objek?: string) =>
    kuasaSesiLainHp({
      hak: 'pengelola',
      milikSendiri: false,
      status: 'SELESAI',
      tanggalInspeksi: '2025-01-01',
      sumber,
      objek,
      hariIni,
    });
  // For a WEB session the 60 days limit `tambahHasil`, while `lanjut` is refused at any age.
  expect(kuasa('WEB', '2025-03-02')).toEqual({ tambahHasil: true, lanjut: false, selesai: false });
  expect(kuasa('WEB', '2025-03-03').tambahHasil).toBe(false);
  // An HP session takes a manager's results even a year later, when it can no longer go on. GARDU
  // as `objek` does the reverse: no added results, but `lanjut` stays.
  expect(kuasa('HP', '2026-01-01')).toEqual({ tambahHasil: true, lanjut: false, selesai: false });
  expect(kuasa('HP', '2025-01-02', 'GARDU')).toEqual({ tambahHasil: false, lanjut: true, selesai: false });
});

test('open findings are those of the server, or those that it will make', () => {
  const temuan = ['OPEN', 'ON_PROGRESS'].map((status) => ({ id: status, idLaporan: null, status }));
  const items = ['Vegetasi', 'Tiang'].map(testItem);
  // Two items and two findings give 1: only the OPEN finding counts, and the items aren't added to
  // it.
  expect(jumlahTemuanOpenSesi([testHasil('a', { kondisi: 'TEMUAN', items, temuan })])).toBe(1);
  expect(jumlahTemuanOpenSesi([testHasil('a', { kondisi: 'TEMUAN', items }), testHasil('b')])).toBe(2);
});

test('an edit sends the whole target, the note, or nothing', () => {
  const lama = { penyulangTujuan: 'A', zonaTujuan: 'Z', segmenTujuan: 'S', catatan: 'x' };
  expect(isiUbahSesi(lama, { ...lama, penyulangTujuan: ' A ' })).toBeNull();
  // Clearing `penyulangTujuan` clears the zone and segment with it, and the unchanged note stays
  // out of the answer.
  expect(isiUbahSesi(lama, { ...lama, penyulangTujuan: '' })).toEqual({
    penyulangTujuan: null,
    zonaTujuan: null,
    segmenTujuan: null,
  });
  expect(isiUbahSesi(lama, { ...lama, catatan: ' ' })).toEqual({ catatan: null });
});

// `periksaHasil` names only the first thing missing, in the order of these rows: photo, location,
// segment, condition, items. An item whose category is blank doesn't count as one.
test.each([
  [{ adaFoto: false }, 'Ambil foto hasil inspeksi dulu.'],
  [{ latitude: null }, 'Lokasi GPS belum didapat.'],
  [{ segmen: ' ' }, 'Pilih segmen, atau isi segmen yang belum terdaftar.'],
  [{ kondisi: null }, 'Pilih kondisi: Baik atau Terdapat temuan.'],
  [{ kondisi: null, itemOpsional: true }, 'Isi angka ukur dulu.'],
  [{ kondisi: 'TEMUAN' as const, items: [{ kategori: ' ' }] }, 'Tambah minimal satu item temuan.'],
  [{ kondisi: 'TEMUAN' as const, itemOpsional: true }, null],
  [{}, null],
])('a result with %j: %s', (beda, pesan) => {
  // Latitude 0 is a valid place, so the location check must test for a number and not for a truthy
  // value.
  const lengkap = { adaFoto: true, latitude: 0, longitude: 1, segmen: 'S', kondisi: 'BAIK' as const, items: [] };
  expect(periksaHasil({ ...lengkap, ...beda })).toBe(pesan);
});
