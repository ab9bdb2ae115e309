import { bagianDisebut } from './tuju-isian';

const BAGIAN = [
  'Wilayah',
  'UP3 ULP Sub-ULP Penyulang Zona Segmen',
  'ULP',
  'Sub ULP',
  'Kondisi Awal',
  'Foto Sebelum',
  'Foto Sesudah',
  'Koordinat GPS',
  'Kondisi Pekerjaan',
  'Kategori',
  'Rincian sebab',
  'Daftar Temuan',
].map((nama) => ({ nama }));

test.each([
  ['Foto sesudah wajib diisi', 'Foto Sesudah'],
  ['ULP wajib diisi', 'ULP'],
  ['Sub-ULP wajib', 'Sub ULP'],
  ['Penyulang wajib diisi', 'UP3 ULP Sub-ULP Penyulang Zona Segmen'],
  ['Wilayah wajib lengkap: UP3 dan ULP', 'Wilayah'],
  ['Koordinat wajib diisi', 'Koordinat GPS'],
  ['Lokasi wajib', 'Koordinat GPS'],
  ['Item 2: jumlah wajib minimal 1', 'Daftar Temuan'],
  ['Rincian sebab wajib diisi untuk kategori "Pohon"', 'Rincian sebab'],
  ['Gagal disimpan di HP — memori penuh.', undefined],
])('%s → %s', (pesan, nama) => expect(bagianDisebut(pesan, BAGIAN)?.nama).toBe(nama));
