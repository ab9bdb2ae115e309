import { offsetBerikutnya } from '@/components/daftar/katalog';
import { secureStore } from '@/shared/secure/storage';
import { fotoGaleri } from '@/testing/galeri-foto';

import { bangunSeksi, gabungHalaman, keteranganSeksi, labelPilihSeksi, teksFoto } from './aturan';
import { cakupanGaleri, SARINGAN_AWAL, type SaringanGaleri } from './saringan';
import { bacaSaringan } from './saringan-tersimpan';

test("sections follow the server's order, in rows of three, with each photo once", () => {
  const pada = (tanggal: string, ids: string) => [...ids].map((id) => fotoGaleri(id, { tanggal }));
  const halaman = [
    { foto: pada('2026-03-01', 'abcd') },
    { foto: [...pada('2026-02-28', 'de'), ...pada('2026-03-01', 'f'), ...pada('', 'g')] },
  ];
  const seksi = bangunSeksi(
    gabungHalaman(halaman),
    { '2026-03-01': 5, '2026-02-28': 1, '': 1 },
    new Date(2026, 2, 1, 0, 5),
  );

  const terpilih = new Set('ef');
  expect(
    seksi.map((satu) => [
      satu.judul,
      keteranganSeksi(satu),
      satu.data.map((baris) => baris.length),
      labelPilihSeksi(satu, terpilih),
    ]),
  ).toEqual([
    ['Hari Ini · 1 Mar 2026', '4 dari 5 foto', [3, 1], 'Pilih yang tampil'],
    ['Kemarin · 28 Feb 2026', '1 foto', [1], 'Lepas semua'],
    ['Hari Ini · 1 Mar 2026', '1 dari 5 foto', [1], 'Lepas semua'],
    ['Tanpa tanggal', '1 foto', [1], 'Pilih semua'],
  ]);
});

test('a photo without a place is described by its feeder', () => {
  expect(teksFoto(fotoGaleri('Sebelum'))).toEqual({
    label: 'Temuan · Sebelum',
    meta: 'TMN/2026/07 · 5 Mar 2026 · Melati',
  });
});

test.each([
  [0, 60, 60],
  [60, 1, undefined],
  [30, 0, undefined],
])('of 61 photos, after the page at %d with %d comes %s', (offset, count, berikutnya) => {
  expect(offsetBerikutnya({ total: 61, offset, count })).toBe(berikutnya);
});

test.each<[Partial<SaringanGaleri>, string | undefined, object]>([
  [
    { modul: ['temuan', 'eksekusi-p0'], collage: 'ikut' },
    'ADMIN',
    { modul: ['eksekusi-p0', 'temuan'], collage: 'ikut' },
  ],
  [{ modul: ['temuan'], collage: 'ikut' }, 'ADMIN', { collage: 'tanpa', collageMustahil: false }],
  [{ modul: ['temuan'], collage: 'hanya' }, 'ADMIN', { collageMustahil: true }],
  [{ modul: ['eksekusi-row'] }, 'HAR_KONSTRUKSI', { modul: [] }],
  [{}, undefined, { modul: [], berkolase: [] }],
])('the choice %j of a %s comes to %j', (pilihan, role, cakupan) => {
  expect(cakupanGaleri({ ...SARINGAN_AWAL, ...pilihan }, role)).toMatchObject(cakupan);
});

test.each([
  [['SEMUA', '["temuan","lain"]', '1'], { period: 'SEMUA', modul: ['temuan'], collage: 'ikut' }],
  [['CUSTOM', '{rusak', 'ya'], SARINGAN_AWAL],
])('the stored filters %j are read as %j', async (tersimpan, saringan) => {
  for (const [nomor, nama] of ['period', 'modul', 'collage'].entries())
    await secureStore.set(`dorirur.galeri.${nama}`, tersimpan[nomor]!);
  expect(await bacaSaringan()).toEqual(saringan);
});
