import type { HasilInspeksi, SesiInspeksi } from '@/features/inspeksi-rutin/rekaman';

/** A result at a good point, with whatever a test wants to be different. */
export const testHasil = (id: string, beda: Partial<HasilInspeksi> = {}): HasilInspeksi => ({
  id,
  urutan: 0,
  kondisi: 'BAIK',
  penyulang: 'MAWAR',
  zona: 'Z1',
  segmen: 'Seksi 1',
  segmenTerdaftar: true,
  tiangId: null,
  kodeTiang: null,
  jarakTiangM: null,
  objek: 'JARINGAN',
  asetGarduId: null,
  kodeGardu: null,
  latitude: -0.5,
  longitude: 117.15,
  catatan: null,
  items: [],
  diambilAt: '2025-04-10T01:00:00.000Z',
  fotoUri: null,
  fotoUrl: null,
  temuan: [],
  ...beda,
});

/** A running session of the user "u1", begun on 10 April 2025 at nine in the morning. */
export const testSesi = (id: string, beda: Partial<SesiInspeksi> = {}): SesiInspeksi => ({
  id,
  userId: 'u1',
  idLaporan: null,
  status: 'AKTIF',
  up3: 'Utara',
  ulp: 'Kota',
  tanggalInspeksi: '2025-04-10',
  mulaiAt: '2025-04-10T01:00:00.000Z',
  selesaiAt: null,
  penyulangTujuan: null,
  zonaTujuan: null,
  segmenTujuan: null,
  catatan: null,
  hasil: [],
  tier: 1,
  alat: [],
  ...beda,
});

export const testItem = (kategori: string) => ({
  masterTemuanId: null,
  kategori,
  jenis: null,
  prioritas: null,
  jumlah: null,
});
