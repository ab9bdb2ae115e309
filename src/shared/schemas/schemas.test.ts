import * as v from 'valibot';

import {
  eksekusiP0ListResponseSchema,
  eksekusiP0Schema,
  eksekusiRowListResponseSchema,
  eksekusiRowSchema,
} from './eksekusi';
import { garduListResponseSchema, garduSchema, isDuplicateSsot } from './gardu';
import { kmsRowListResponseSchema, kmsRowSchema } from './kms-row';
import {
  masterJenisPohonListResponseSchema,
  masterPenyulangListResponseSchema,
  masterUnitListResponseSchema,
} from './master';
import {
  pemeliharaanGarduDetailResponseSchema,
  pemeliharaanGarduListResponseSchema,
  pemeliharaanGarduSchema,
} from './pemeliharaan-gardu';
import {
  pemeliharaanJtmrDetailResponseSchema,
  pemeliharaanJtmrListResponseSchema,
  pemeliharaanJtmrSchema,
} from './pemeliharaan-jtmr';
import { penebanganEkstraListResponseSchema } from './penebangan-ekstra';
import { pengukuranGarduListResponseSchema, pengukuranGarduSchema, pengukuranJurusanSchema } from './pengukuran-gardu';
import {
  penyeimbanganGarduDetailResponseSchema,
  penyeimbanganGarduListResponseSchema,
  penyeimbanganJurusanSchema,
} from './penyeimbangan-gardu';

const laporan = {
  id: '0194d3a0-0000-7000-8000-000000000001',
  idLaporan: 'LAP-0001',
  legacyId: null,
  status: 'MENUNGGU TL',
  tanggal: '2026-02-03',
  up3: 'UP3 Balikpapan',
  latitude: -1.25,
  createdAt: '2026-02-03T01:00:00.000Z',
  riwayat: [{ status: 'DRAFT', oleh: 'Fajar' }],
};
const hitungan = { total: 1, count: 1, limit: 50, offset: 0 };
const eviden = { id: 'e1', laporanId: laporan.id, jenis: 'Trafo' };
const material = { id: 'm1', laporanId: laporan.id, item: 'Kabel', jumlah: 2.5, materialId: 'x', pemilik: 'ULP' };
const gardu = { id: 'g1', kodeGardu: 'BPN001', ssotNumber: 12, tahun: '2011', statusOperasi: null, foto: 'x' };

const fotoSebelumSesudah = { fotoSebelumUrls: [], fotoSesudahUrls: [] };

test.each([
  [
    'ROW',
    eksekusiRowListResponseSchema,
    { ...laporan, jumlah: 3, statusPadam: 'Padam', subUlp: 7 },
    { kondisiPekerjaan: [], ...fotoSebelumSesudah },
  ],
  [
    'P0',
    eksekusiP0ListResponseSchema,
    { ...laporan, subUlp: 'Kota', kondisiPekerjaan: ['Hujan es'] },
    fotoSebelumSesudah,
  ],
  ['KMS ROW without segments', kmsRowListResponseSchema, { ...laporan, rencanaKms: 1.5 }, {}],
  [
    'extra felling',
    penebanganEkstraListResponseSchema,
    { ...laporan, diameter: '10-20 cm', jumlahPohon: 0.5 },
    { kondisiPekerjaan: [], fotoBatangUrls: [], ...fotoSebelumSesudah },
  ],
  [
    'line maintenance',
    pemeliharaanJtmrListResponseSchema,
    { ...laporan, itemCount: 1, items: [{ item: 'Isolator', jumlah: 1 }] },
    { ...fotoSebelumSesudah, fotoSementaraUrls: [], fotoTambahanUrls: [] },
  ],
  [
    'substation maintenance',
    pemeliharaanGarduListResponseSchema,
    { ...laporan, garduSnapshot: null, penyulang: 'P1' },
    {},
  ],
  [
    'measurement',
    pengukuranGarduListResponseSchema,
    {
      ...laporan,
      mode: 'JURUSAN',
      jurusan: [{ id: 'j1', nomor: 1, r: 80.5, fotoRUrl: null }],
      data: { waktu: 'Siang' },
    },
    {},
  ],
  [
    'balancing',
    penyeimbanganGarduListResponseSchema,
    { ...laporan, jurusan: [{ id: 'j1', nomor: 0, rSebelum: 90 }], materials: [{ item: 'Kabel', satuan: 'm' }] },
    {},
  ],
])('a list of %s reports keeps what it carries and gets the lists it lacks', (_, daftar, satu, tambahan) => {
  const jawaban = v.parse<v.GenericSchema>(daftar, { ...hitungan, laporan: [satu], halaman: 1 });
  expect(jawaban).toStrictEqual({ ...hitungan, laporan: [{ ...satu, ...tambahan }] });
});

test('a single report comes with its rows', () => {
  const kosong = { items: [], materials: [] };
  expect(v.parse(pemeliharaanJtmrDetailResponseSchema, { laporan, ...kosong, materials: [material] })).toMatchObject({
    laporan: { riwayat: laporan.riwayat },
    materials: [material],
  });
  expect(v.parse(pemeliharaanGarduDetailResponseSchema, { laporan, ...kosong, wajibEviden: eviden })).toMatchObject({
    eviden: [],
    wajibEviden: { ...eviden, ...fotoSebelumSesudah, fotoSementaraUrls: [] },
  });
  expect(v.parse(penyeimbanganGarduDetailResponseSchema, { laporan })).toStrictEqual({ laporan, materials: [] });
});

test('a substation keeps what it carries, with both states in small letters', () => {
  const satu = { ...gardu, statusGardu: ' Verified ', eviden: [{ jenis: 'Trafo', urutan: 1 }] };
  const { gardu: daftar } = v.parse(garduListResponseSchema, { ...hitungan, gardu: [gardu, satu] });
  expect(daftar).toStrictEqual([
    { ...gardu, eviden: [] },
    { ...gardu, statusGardu: 'verified', eviden: [{ jenis: 'Trafo', fotoUrls: [] }] },
  ]);
});

test('master data keeps members that no schema names, but for kinds of trees', () => {
  const baris = { id: '1', nama: 'Akasia', aktif: null, versi: 3 };
  const { jenisPohon } = v.parse(masterJenisPohonListResponseSchema, { total: 1, jenisPohon: [baris] });
  expect(jenisPohon).toStrictEqual([{ id: '1', nama: 'Akasia', aktif: null }]);
  const { unit } = v.parse(masterUnitListResponseSchema, { total: 1, unit: [baris] });
  expect(unit).toStrictEqual([baris]);
});

test.each<[string, v.GenericSchema, unknown, string]>([
  ['a number for an id', eksekusiRowSchema, { ...laporan, id: 7 }, 'id'],
  ['a report without status', eksekusiP0Schema, { ...laporan, status: undefined }, 'status'],
  ['null for a time', kmsRowSchema, { ...laporan, createdAt: null }, 'createdAt'],
  ['null for a list', eksekusiRowSchema, { ...laporan, fotoSebelumUrls: null }, 'fotoSebelumUrls'],
  ['a text for a number', eksekusiRowSchema, { ...laporan, jumlah: '12' }, 'jumlah'],
  ['a segment without name', kmsRowSchema, { ...laporan, ruas: [{ penyulang: 'P1' }] }, 'ruas.0.segmen'],
  ['null for a count', pemeliharaanGarduSchema, { ...laporan, itemCount: null }, 'itemCount'],
  ['a list for free data', pemeliharaanGarduSchema, { ...laporan, garduSnapshot: [] }, 'garduSnapshot'],
  ['a list for a row', pemeliharaanJtmrSchema, { ...laporan, items: [[]] }, 'items.0'],
  ['a report without its rows', pemeliharaanJtmrDetailResponseSchema, { laporan, items: [] }, 'materials'],
  ['an unknown mode', pengukuranGarduSchema, { ...laporan, mode: 'induk' }, 'mode'],
  ['half a direction', pengukuranJurusanSchema, { id: 'j1', nomor: 2.5 }, 'nomor'],
  ['null for yes or no', penyeimbanganJurusanSchema, { id: 'j1', nomor: 1, diseimbangkan: null }, 'diseimbangkan'],
  ['a number for a year', garduSchema, { ...gardu, tahun: 2011 }, 'tahun'],
  ['a list without total', masterPenyulangListResponseSchema, { penyulang: [] }, 'total'],
])('%s is refused', (_, satu, nilai, tempat) => {
  const { issues = [] } = v.safeParse(satu, nilai);
  expect(issues.map((masalah) => [v.getDotPath(masalah), masalah.message])).toEqual([
    [tempat, 'Data dari server tidak dikenali.'],
  ]);
});

test('one row that does not fit fails the whole list', () => {
  const baik = { ...laporan, id: '' };
  const jawaban = { ...hitungan, laporan: [baik, { ...baik, updatedAt: null, idLaporan: null }] };
  const { issues = [] } = v.safeParse(eksekusiRowListResponseSchema, jawaban);
  expect(issues.map((masalah) => v.getDotPath(masalah))).toEqual(['laporan.1.idLaporan', 'laporan.1.updatedAt']);
});

test.each([
  [12, true],
  [13, false],
  [null, true],
])('whether the number %s is taken: %s', (nomor, terpakai) => {
  expect(isDuplicateSsot(nomor, [{ ssotNumber: 12 }, { ssotNumber: null }, {}])).toBe(terpakai);
});
