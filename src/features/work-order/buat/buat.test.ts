import type { MasterPekerjaan } from '@/shared/master/rekaman';

import type { OpsiSubUlpWo } from '../rekaman';
import { alihSaranCatatan, gabungSaran, saranCatatanDariTemuan, saranCatatanRiwayat, tambahKeCatatan } from './catatan';
import { alihGardu, barisKeGarduWo, tambahSemuaGardu, ulpTunggal, type GarduWo } from './gardu';
import { alasanBelumBuatWoGardu, ringkasanWoDibuat, susunPayloadBuatWoGardu, type IsianBuatWoGardu } from './isian';
import {
  alasanBarisBelum,
  barisPekerjaanKosong,
  entriPekerjaanWo,
  isiBarisDariCari,
  opsiBarisPekerjaan,
  pekerjaanDariBaris,
  pekerjaanDariEntri,
  ubahItemBaris,
  ubahJenisBaris,
  ubahKategoriBaris,
} from './pekerjaan';
import { SUB_ULP_BAWAAN, SUB_ULP_SEMUA, susunSubUlpBuat, susunSubUlpTemuan } from './sub-ulp';

const katalog = (
  [
    ['PHBTR', 'Isi lemari', 'NH fuse', 'Ganti', 'bh'],
    ['PHBTR', 'Isi lemari', 'NH fuse', 'Periksa', 'bh'],
    ['PHBTR', 'Isi lemari', 'Rel', 'Bersihkan', null],
    ['Trafo', 'Pembersihan', null, 'Bersihkan', ' unit '],
  ] as const
).map(([kategori, jenis, item, tindakan, satuan], ke): MasterPekerjaan => {
  return { id: String(ke), kategori, jenis, item, tindakan, satuan, aktif: true };
});

const gardu = (id: string, isi: object = {}): GarduWo =>
  barisKeGarduWo({ id, kode_gardu: id, ulp_key: 'KOTA', ...isi });
const isian = (isi: Partial<IsianBuatWoGardu> = {}): IsianBuatWoGardu => ({
  modul: 'pemeliharaan_gardu',
  peranPilihan: null,
  gardu: [gardu('a'), gardu('a')],
  catatan: ' x ',
  tenggat: '',
  prioritas: 'NORMAL',
  alasan: null,
  baris: [],
  waktuUkur: null,
  modeUkur: null,
  ...isi,
});

test.each([
  [{ modul: null, gardu: [] }, 'pilih jenis pekerjaan'],
  [{ modul: 'pengukuran_gardu' }, 'pilih peran penerima'],
  [{ gardu: [] }, 'pilih minimal satu gardu'],
  [{ gardu: Array.from({ length: 101 }, (_, ke) => gardu(String(ke))) }, 'maksimal 100 gardu sekali buat'],
  [{ catatan: ' ' }, 'isi catatan untuk pelaksana'],
  [
    { baris: [barisPekerjaanKosong(), { ...barisPekerjaanKosong(), kategoriPkr: 'PHBTR' }] },
    'pekerjaan #2 belum memilih jenis',
  ],
] satisfies [Partial<IsianBuatWoGardu>, string][])('case %#: the form waits for: %s', (isi, alasan) => {
  expect(alasanBelumBuatWoGardu(isian(isi), katalog)).toBe(alasan);
  expect(susunPayloadBuatWoGardu(isian(isi), katalog)).toBeNull();
});

test('a request names only what its kind and its receiver need', () => {
  const dasar = { catatan: 'x', tenggat: null, prioritas: 'NORMAL', alasan: null, asetGarduIds: ['a'] };
  const payload = (isi: Partial<IsianBuatWoGardu>) => susunPayloadBuatWoGardu(isian(isi), katalog);
  expect(payload({ subUlpKirim: 'X', modeUkur: 'INDUK' })).toEqual({
    ...dasar,
    modul: 'pemeliharaan_gardu',
    peranPenerima: 'HAR_KONSTRUKSI',
    pekerjaan: [],
  });
  const ukur = { ...dasar, modul: 'pengukuran_gardu', peranPenerima: 'YANTEK', waktuUkur: null, modeUkur: null };
  const untukYantek = { modul: 'pengukuran_gardu', peranPilihan: 'YANTEK' } as const;
  expect(payload(untukYantek)).toStrictEqual(expect.not.objectContaining({ subUlp: undefined }));
  // The form has hidden this half-filled job.
  const baris = [{ ...barisPekerjaanKosong(), kategoriPkr: 'PHBTR' }];
  expect(payload({ ...untukYantek, baris, subUlpKirim: null })).toEqual({ ...ukur, subUlp: null });
  expect(payload({ ...untukYantek, modul: 'penyeimbangan_gardu' })?.peranPenerima).toBe('HAR_KONSTRUKSI');
});

test('substations are added once, and never more than a hundred', () => {
  const seratus = Array.from({ length: 100 }, (_, ke) => gardu(String(ke)));
  expect(alihGardu(seratus, gardu('baru'))).toEqual(seratus);
  expect(alihGardu(seratus, gardu('5'))).toHaveLength(99);
  expect(
    tambahSemuaGardu([gardu('5')], seratus)
      .map(({ id }) => id)
      .slice(0, 3),
  ).toEqual(['5', '0', '1']);
  expect([ulpTunggal(['A ', null, 'A']), ulpTunggal(['A', 'B']), ulpTunggal([null])]).toEqual(['A', null, null]);
});

describe('the sub-ULP', () => {
  const data = (...keys: string[]): OpsiSubUlpWo => ({
    semua: 1,
    tanpaSubUlp: 0,
    opsi: keys.map((key) => ({ key, label: key, petugas: 1 })),
  });
  const [barat, sama, timur, tanpa] = ['SUB ULP  Barat', 'barat', 'Timur', '-'].map((sub_ulp) =>
    gardu(sub_ulp, { sub_ulp }),
  );
  const pilih = (nilai: string, ulp = 'KOTA') => ({ ulp, nilai });
  test.each([
    ['one is followed', [barat!, sama!], null, data('BARAT'), 'BARAT', 'Ikut sub ULP gardu (SUB ULP  Barat)'],
    ['several are followed each', [barat!, timur!], null, data('BARAT'), undefined, 'Ikut sub ULP tiap gardu'],
    ['none means all', [tanpa!], null, null, null, null],
    ['a choice counts', [barat!], pilih('TIMUR'), data('TIMUR'), 'TIMUR', 'Ikut sub ULP gardu (SUB ULP  Barat)'],
    ['one that is not offered doesn’t', [tanpa!], pilih('TIMUR'), data('BARAT'), null, null],
    [
      'nor does one made for another ULP',
      [barat!],
      pilih('HULU', 'DESA'),
      null,
      'BARAT',
      'Ikut sub ULP gardu (SUB ULP  Barat)',
    ],
  ])('%s', (_, dipilih, pilihan, opsi, kirim, labelBawaan) => {
    expect(susunSubUlpBuat({ gardu: dipilih, pilihan, data: opsi })).toMatchObject({ kirim, labelBawaan });
  });

  test('of a finding is that of its substation, if it has one', () => {
    const temuan = { ulp: 'KOTA', data: null, pilihan: null };
    expect(susunSubUlpTemuan({ ...temuan, gardu: true })).toMatchObject({ nilai: SUB_ULP_BAWAAN, kirim: undefined });
    expect(susunSubUlpTemuan({ ...temuan, gardu: false })).toMatchObject({ nilai: SUB_ULP_SEMUA, kirim: null });
    const pilihan = pilih(SUB_ULP_BAWAAN);
    expect(susunSubUlpTemuan({ ...temuan, gardu: false, pilihan }).nilai).toBe(SUB_ULP_SEMUA);
  });
});

describe('requested jobs', () => {
  const isi = (isiBaris: object) => ({ ...barisPekerjaanKosong(), ...isiBaris });

  test('a choice brings what follows from it, and takes away what no longer fits', () => {
    const lemari = ubahJenisBaris(katalog, ubahKategoriBaris(isi({ jumlah: '2', item: 'x' }), 'PHBTR'), 'Isi lemari');
    expect(lemari).toMatchObject({ item: '', satuan: '', tindakan: '', jumlah: '2' });
    expect(opsiBarisPekerjaan(katalog, lemari)).toMatchObject({ item: ['NH fuse', 'Rel'], jenisPunyaItem: true });
    expect(ubahItemBaris(katalog, lemari, 'NH fuse')).toMatchObject({ satuan: 'bh', tindakan: '' });
    expect(ubahItemBaris(katalog, { ...lemari, satuan: 'm' }, 'Rel')).toMatchObject({
      satuan: 'm',
      tindakan: 'Bersihkan',
    });
    const trafo = ubahJenisBaris(katalog, isi({ kategoriPkr: 'Trafo' }), 'Pembersihan');
    expect(trafo).toMatchObject({ satuan: 'unit', tindakan: 'Bersihkan' });
    const entry = { kategori: 'PHBTR', jenis: 'Isi lemari', item: 'Rel', satuan: null, tindakan: ['Bersihkan'] };
    expect(isiBarisDariCari(trafo, entry)).toMatchObject({ item: 'Rel', tindakan: '', satuan: 'unit' });
  });

  test.each([
    [{ kategoriPkr: 'PHBTR', jenisPkr: 'Isi lemari' }, 'pekerjaan #1 belum memilih item'],
    [{ jenisPkr: 'Lain', jumlah: '-1' }, 'jumlah pekerjaan #1 bukan angka yang sah'],
    [{ jenisPkr: 'Lain', jumlah: '1.500' }, 'jumlah pekerjaan #1 harus ditulis 1500 atau 1,5'],
    [{ jenisPkr: 'Lain', jumlah: '0' }, null],
    [{ jumlah: 'abc' }, null],
  ])('%j: %s', (baris, alasan) => expect(alasanBarisBelum([isi(baris)], katalog)).toBe(alasan));

  test('rows without a kind are left out, and amounts may have a comma', () => {
    expect(pekerjaanDariBaris([isi({ jumlah: '3' }), isi({ jenisPkr: ' Lain ', jumlah: '1,5' })])).toEqual([
      { kategoriPkr: null, jenisPkr: 'Lain', item: null, tindakan: null, jumlah: 1.5, satuan: null },
    ]);
    const [fuse, rel] = entriPekerjaanWo(katalog);
    expect([fuse?.tindakan, pekerjaanDariEntri(fuse!).tindakan, pekerjaanDariEntri(rel!).tindakan]).toEqual([
      ['Ganti', 'Periksa'],
      null,
      'Bersihkan',
    ]);
  });
});

test('after a creation the user learns who gets no work', () => {
  const rows = (...penerimaAktif: number[]) => penerimaAktif.map((n, ke) => ({ kode: `WO-${ke}`, penerimaAktif: n }));
  expect(ringkasanWoDibuat(rows(1), null)).toEqual({ judul: 'WO-0 dibuat', pesan: 'Sudah dikirim ke tim penerima.' });
  expect(ringkasanWoDibuat(rows(1, 0), 'YANTEK')).toEqual({
    judul: '2 Work Order dibuat',
    pesan: 'WO WO-1 belum punya penerima aktif. Periksa akun peran Yantek di wilayah itu (aktif, wilayah, sub ULP).',
  });
  expect(ringkasanWoDibuat(rows(0, 0, 0, 0, 0, 0, 0), 'HAR_ROW').pesan).toMatch(
    /^WO WO-0, .*, WO-4 dan 2 lainnya belum/,
  );
});

test('suggestions go into the note and out of it again', () => {
  const items = [{ jenis: ' Tiang  miring ', jumlah: 3 }, { kategori: 'Isolator', jumlah: 1 }, {}];
  expect(saranCatatanDariTemuan({ deskripsi: ' a ', items })).toEqual(['a', 'Tiang miring 3×', 'Isolator']);
  const catatan = 'satu; DUA\ntiga';
  expect(alihSaranCatatan(catatan, 'dua')).toBe('satu\ntiga');
  expect([alihSaranCatatan(catatan, 'empat'), tambahKeCatatan(catatan, 'tig')]).toEqual([`${catatan}\nempat`, catatan]);
  const riwayat = ['b', 'A', 'a ', 'x'.repeat(121)].map((isi) => ({ createdByName: ' Eko ', catatan: isi }));
  expect(saranCatatanRiwayat([...riwayat, { createdByName: 'Budi', catatan: 'c' }], 'eko')).toEqual(['A', 'b']);
  expect(
    gabungSaran(
      [
        ['a', ' '],
        ['A', 'b', 'c'],
      ],
      2,
    ),
  ).toEqual(['a', 'b']);
});
