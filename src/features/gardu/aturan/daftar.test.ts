import { env } from '@/config/env';

import { pickGarduThumbnail, resolveAsetGarduFotoUrl, type FotoAsetGardu } from '../foto';
import { buildGarduSnapshot, rowToLocalGardu } from '../rekaman';
import { hitungBebanBaris } from './beban';
import { isAktifStatus } from './dasbor';
import { friendlySyncError } from './galat-sync';
import { kalkulasiBaris, urutKodeGardu } from './rekap';

test('codes are in their natural order', () => {
  const urut = ['', '1A', 'A1', 'A02', 'GT2', 'GT-2', 'gt-3', 'GT-10', 'GT-10A', 'PKL', 'PKL1', 'PKLA'];
  const terbalik = urut.map((kodeGardu) => ({ kodeGardu })).reverse();
  expect(urutKodeGardu(terbalik).map(({ kodeGardu }) => kodeGardu)).toEqual(urut);
});

test('only a status that says so counts as operating', () => {
  const status = [
    ' Normal',
    'Beroperasi',
    'AKTIF',
    'Tidak Aktif',
    'Non Aktif',
    'aktif padam',
    'Siaga',
    'abnormal',
    null,
  ];
  expect(status.filter(isAktifStatus)).toEqual([' Normal', 'Beroperasi', 'AKTIF']);
});

test.each([
  ['NETWORK forbidden', 'Koneksi bermasalah. Cek internet Anda.'],
  ['Unauthorized', 'Sesi berakhir atau tidak berwenang. Silakan login ulang.'],
  ['x'.repeat(250), `${'x'.repeat(197)}…`],
  ['[{"message":"network"},{},{}]', 'Format data tidak sesuai (3 kolom). Hubungi admin — server mungkin butuh update.'],
  [' {"message":"a"}', 'Format data tidak sesuai. Hubungi admin — server mungkin butuh update.'],
  ['{rusak', 'Format data server tidak sesuai. Hubungi admin.'],
])('a failed sync is told plainly: %#', (pesan, teks) => {
  expect(friendlySyncError(pesan)).toBe(teks);
});

test.each([
  [
    { fasa: 3, kapasitas: 100 },
    { r: 100, s: 80, t: 60, kvaTotal: 82.5, fn: 190 },
    ['Beban 83 kVA (83%)', 'Vfn Drop', 'Unbalance 17%'],
  ],
  [{ fasa: 1 }, { r: 10, ff: 200 }, ['Beban 2 kVA', undefined, '1 fasa']],
])('a card says of the peak what is known: %j', (gardu, row, teks) => {
  expect(Object.values(kalkulasiBaris(gardu, hitungBebanBaris(row, gardu)!)).map((angka) => angka?.teks)).toEqual(teks);
});

test.each<[Partial<FotoAsetGardu>, string]>([
  [{ version: 'a:1', width: 599.5 }, `${env.cdnUrl}/api/aset-gardu/a%2Fb/foto/phbtr_dalam/1?v=a%3A1&w=600`],
  [{ version: '', width: NaN, base: 'http://api' }, 'http://api/api/aset-gardu/a%2Fb/foto/phbtr_dalam/1'],
  [{ jenis: 'gardu' }, 'tersimpan'],
  [{ url: 'https://storage.googleapis.com/x' }, 'https://storage.googleapis.com/x'],
])('the address of a photo with %j', (lain, alamat) => {
  const foto = { asetGarduId: 'a/b', jenis: 'PHBTR Dalam', url: 'tersimpan', index: 1 };
  expect(resolveAsetGarduFotoUrl({ ...foto, ...lain })).toBe(alamat);
});

test('a broken row still gives a record, a thumbnail and a snapshot', () => {
  const eviden = [
    null,
    { jenis: 'Gardu' },
    { jenis: 'Trafo', fotoUrls: ['t'] },
    { jenis: 'GARDU', fotoUrls: [1, 'g'] },
  ];
  const gardu = rowToLocalGardu({ id: 7, kapasitas: '100', fasa: 0, alamat: '', eviden_json: JSON.stringify(eviden) });
  expect(pickGarduThumbnail(gardu.eviden)).toEqual({ jenis: 'GARDU', url: 'g' });
  expect(buildGarduSnapshot(gardu)).toEqual({ id: '7', fasa: 0 });
  expect(rowToLocalGardu({ eviden_json: '{' }).eviden).toEqual([]);
});
