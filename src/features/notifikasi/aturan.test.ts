import { survivesSpoiltAnswers } from '@/testing/spoil';

import {
  bandingkanVersi,
  jumlahLencana,
  kursorBerikutnya,
  normalisasiHalaman,
  normalisasiNotif,
  normalisasiTindakan,
  notifTerlihat,
} from './rekaman';
import { hitungBelumPerSaringan, keadaanKosong, susunDaftar, tujuanGrup } from './susunan';
import { pisahJudul, rapikanHurufBesar, teksNotif, waktuBaris } from './teks';

const SEKARANG = Date.parse('2025-03-01T10:00:00+08:00');
const baris = (id: string | number, lain: object = {}) => ({ id, createdAt: '2025-03-01 08:00', ...lain });
const notif = (id: string | number, lain: object = {}) => normalisasiNotif(baris(id, lain))!;

describe("the server's answers", () => {
  test('rows get defaults, and those without an id or a time are dropped', () => {
    const rows = [
      baris(42, { dibaca: false, dibacaAt: 'x', data: [1] }),
      baris(' '),
      { id: 'a' },
      baris('b', { createdAt: 'x' }),
      null,
    ];
    expect(normalisasiHalaman({ rows, belumDibaca: 2.7 })).toMatchObject({
      rows: [{ id: '42', kategori: 'siaran', judul: 'Notifikasi', isi: '', data: {}, dibaca: true }],
      belumDibaca: 2,
    });
    expect([normalisasiHalaman('x'), normalisasiHalaman({ belumDibaca: -3 })]).toMatchObject([
      { rows: [], belumDibaca: null },
      { rows: [], belumDibaca: null },
    ]);
  });

  test("a short page is the last one, but a full page with an unreadable row isn't", () => {
    const rows = Array.from({ length: 29 }, (_, ke) => baris(ke));
    expect(kursorBerikutnya(normalisasiHalaman({ rows }))).toBeUndefined();
    expect(kursorBerikutnya(normalisasiHalaman({ rows: [...rows, { id: 'rusak' }] }))).toBe('2025-03-01 08:00');
  });

  test('pending actions need a known key, a title and a count', () => {
    const sah = { key: 'wo_baru', judul: 'WO', jumlah: 2 };
    const rincian = [
      { label: 'A', jumlah: 1, deepLink: '/a' },
      { label: 'B', jumlah: 1 },
    ];
    const rows = [
      { ...sah, rincian },
      { ...sah, key: 'lain' },
      { ...sah, judul: ' ' },
      { ...sah, jumlah: 0.5 },
    ];
    expect(normalisasiTindakan({ rows })).toEqual([
      { ...sah, keterangan: null, deepLink: null, rincian: [rincian[0]] },
    ]);
  });
});

test('an answer with a broken member leaves the inbox usable', () => {
  const satu = baris('a', {
    kategori: 'update_aplikasi',
    judul: 'Versi · Baru',
    data: { versi: '1.2.0' },
    deepLink: '/a',
  });
  survivesSpoiltAnswers({ rows: [satu, baris('b')], belumDibaca: 1 }, normalisasiHalaman, ({ rows }) => {
    jumlahLencana(1, rows, { platform: 'android', versiTerpasang: '1.0.0' });
    rows.forEach((notif) => [teksNotif(notif), waktuBaris(notif.createdAt, SEKARANG)]);
  });
  const rincian = [{ label: 'A', jumlah: 1, deepLink: '/a' }];
  survivesSpoiltAnswers({ rows: [{ key: 'wo_baru', judul: 'WO', jumlah: 2, rincian }] }, normalisasiTindakan, (semua) =>
    semua.map(({ judul }) => judul.trim()),
  );
});

describe('notices of an update', () => {
  const update = (data: object) => notif('u', { kategori: 'update_aplikasi', data });
  const hp = { platform: 'android', versiTerpasang: '1.4.0' };

  test.each([
    ['1.2', '1.2.0', 0],
    ['V1.10.0', '1.9.9', 1],
    ['1.2.3-beta.1', '1.2.3', 0],
    ['2.0.0+45', '2.0.1', -1],
  ])('%s against %s is %i', (a, b, hasil) => expect(bandingkanVersi(a, b)).toBe(hasil));

  test('are shown only for a newer version of this platform, and are otherwise taken off the badge', () => {
    const semua = [{ versi: '1.4' }, { versi: '1.4.1', platform: 'Android' }, { versi: '9', platform: 'IOS' }, {}].map(
      update,
    );
    expect(semua.map((n) => notifTerlihat(n, hp))).toEqual([false, true, false, true]);
    expect(notifTerlihat(semua[0]!, { ...hp, versiTerpasang: null })).toBe(true);
    expect([jumlahLencana(5, semua, hp), jumlahLencana(1, semua, hp)]).toEqual([3, 0]);
  });
});

describe('the list', () => {
  const susun = (semua: ReturnType<typeof notif>[], ...terbuka: string[]) =>
    susunDaftar(semua, { saringan: 'semua', grupTerbuka: new Set(terbuka), hariIni: '2025-03-01' }).map((item) =>
      item.type === 'header' ? item.judul : item.key,
    );

  test('has a section for each day in WITA, and no notice twice', () => {
    const pada = (id: string, createdAt: string) => notif(id, { createdAt });
    const semua = [pada('a', '2025-02-28T16:00:00Z'), pada('b', '2025-02-28T15:59:00Z'), pada('c', '2025-02-03 09:00')];
    expect(susun([...semua, semua[0]!])).toEqual(['Hari ini', 'a', 'Kemarin', 'b', 'Senin, 3 Februari 2025', 'c']);
  });

  test('folds three like neighbours, but never notices of updates', () => {
    const sejenis = (ids: string, lain: object) => [...ids].map((id) => notif(id, lain));
    const semua = [
      ...sejenis('abc', { event: 'x' }),
      ...sejenis('de', { event: 'y' }),
      ...sejenis('fgh', { kategori: 'update_aplikasi' }),
    ];
    expect(susun(semua).join(' ')).toBe('Hari ini g:a d e f g h');
    expect(susun(semua, 'g:a').join(' ')).toBe('Hari ini g:a a b c d e f g h');
  });

  test.each([
    [['/temuan/1', ' Temuan?tab=x'], '/temuan'],
    [['/temuan/1', null], null],
    [['/temuan/1', '/gardu/2'], null],
    [[], null],
  ])('a group with the links %j leads to %s', (tautan, tujuan) => {
    expect(tujuanGrup(tautan.map((deepLink) => notif('a', { deepLink })))).toBe(tujuan);
  });

  test('counts unread notices under every filter that keeps them', () => {
    const semua = [notif(1, { kategori: 'laporan' }), notif(2, { kategori: 'rencana' }), notif(3, { dibaca: true })];
    expect(hitungBelumPerSaringan(semua)).toEqual({
      semua: 2,
      belum: 2,
      work_order: 0,
      laporan: 1,
      temuan: 0,
      info: 1,
    });
  });

  test.each([
    [{}, 'tersaring'],
    [{ adaLagi: true }, 'memuat'],
    [{ adaLagi: true, gagalMuatLagi: true }, 'gagal'],
    [{ adaLagi: true, tersambung: false }, 'tanpa-koneksi'],
    [{ adaBaris: false }, 'kosong'],
    [{ aktif: false, isError: true }, 'tanpa-sesi'],
  ])('when it is empty with %j, says %s', (beda, keadaan) => {
    const dimuat = { aktif: true, isLoading: false, isError: false, adaBaris: true, adaLagi: false };
    expect(keadaanKosong({ ...dimuat, gagalMuatLagi: false, tersambung: true, ...beda })).toBe(keadaan);
  });
});

test("a row's texts", () => {
  const waktu = ['2025-03-01 10:05', '2025-03-01 09:01', '2025-03-01 08:59', '2025-02-28 23:59', 'x'];
  expect(waktu.map((satu) => waktuBaris(satu, SEKARANG))).toEqual([
    'baru saja',
    '59 menit lalu',
    '1 jam lalu',
    '23:59',
    '',
  ]);
  expect(['A · B · ULP C', ' · B'].map(pisahJudul)).toEqual([
    { utama: 'A · B', label: 'ULP C' },
    { utama: ' · B', label: null },
  ]);
  expect(rapikanHurufBesar('PEMELIHARAAN (GARDU)  GARDU1 ULP.')).toBe('Pemeliharaan (gardu)  GARDU1 ULP.');
});
