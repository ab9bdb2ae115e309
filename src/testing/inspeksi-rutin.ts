import { AMBANG_BAWAAN, type AlatTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import type { HasilBaru } from '@/features/inspeksi-rutin/kirim/hasil';
import type { SesiBaru } from '@/features/inspeksi-rutin/kirim/sesi';
import type { HasilInspeksi, SesiInspeksi } from '@/features/inspeksi-rutin/rekaman';
import { files } from '@/platform/files';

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

/** What the start of a patrol hands over. */
export const sesiBaru = (beda: Partial<SesiBaru> = {}): SesiBaru => ({
  userId: 'u1',
  up3: 'Utara',
  ulp: 'Kota',
  penyulangTujuan: null,
  zonaTujuan: null,
  segmenTujuan: null,
  tier: 1,
  alat: [],
  ...beda,
});

interface Jumlah {
  /** How many evidence photos, and how many of each instrument. */
  eviden?: number;
  ukur?: Partial<Record<AlatTier2, number>>;
}

/** What the result form hands over, with photos in the cache. Each photo's content begins with the id. */
export async function hasilBaru(id: string, { eviden = 0, ukur = {}, ...beda }: Partial<HasilBaru> & Jumlah = {}) {
  async function foto(nama: string): Promise<string> {
    const uri = `${files.cache}${nama}.jpg`;
    await files.writeText(uri, nama);
    return uri;
  }
  const beberapa = (nama: string, jumlah: number) =>
    Promise.all(Array.from({ length: jumlah }, (_, nomor) => foto(`${id} ${nama}${nomor}`)));
  const fotoUkur = Object.entries(ukur).map(async ([alat, jumlah]) => [alat, await beberapa(alat, jumlah)] as const);
  const dasar = testHasil(id);
  return {
    ...dasar,
    sesiId: '',
    latitude: -0.5,
    longitude: 117.15,
    fotoUri: await foto(id),
    evidenUris: await beberapa('eviden', eviden),
    gardu: null,
    pengukuran: null,
    fotoUkurUris: Object.fromEntries(await Promise.all(fotoUkur)),
    ambang: AMBANG_BAWAAN,
    ...beda,
  } satisfies HasilBaru;
}
