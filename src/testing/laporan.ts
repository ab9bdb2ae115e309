import { v7 as uuidv7 } from 'uuid';

import { files } from '@/platform/files';
import { setNetworkState } from '@/platform/network/index.node';
import type { Asal } from '@/shared/form/asal';
import { newPhoto, type FormPhoto } from '@/shared/form/photos';
import { computeFotoHash } from '@/shared/foto-queue/hash';
import { uploadFotoWithDedup } from '@/shared/foto-queue/unggah';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { bacaanLaporan } from '@/shared/laporan/bacaan';
import { createSingleParentLaporanV2 } from '@/shared/laporan/buat';
import { prepareLaporanFotoRefs, type FotoKirim } from '@/shared/laporan/foto-kirim';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { photoHash } from '@/shared/offline/record-photos';
import { eksekusiRowListResponseSchema, eksekusiRowSchema, type EksekusiRow } from '@/shared/schemas/eksekusi';

import { createTestJpeg } from './jpeg';

export const setSinyal = (isConnected: boolean) => setNetworkState({ isConnected });

/**
 * A photo as a form hands it to its save. Its name is its label and its picture. Each choice of the same picture is a file of its own, as
 * from a gallery.
 */
export async function fotoKirim(nama: string, tempat: Partial<FotoKirim> = {}): Promise<FotoKirim> {
  const uri = `${files.cache}${uuidv7()}.jpg`;
  await files.writeBytes(uri, createTestJpeg({ width: 4, height: 3 }, nama));
  return { uri, label: nama, group: 'sebelum', index: 0, ...tempat };
}

/** Makes photos for a form, and finds their names again from the addresses that the server gives them. */
export function fotoBernama() {
  const namaPerHash = new Map<string, string>();
  async function foto(...nama: string[]): Promise<FormPhoto[]> {
    const daftar = [];
    for (const satu of nama) {
      const { uri } = await fotoKirim(satu);
      namaPerHash.set((await computeFotoHash(uri)).hash, satu);
      daftar.push(newPhoto({ uri, width: 4, height: 3, source: 'gallery' }));
    }
    return daftar;
  }
  const namaDari = (urls: unknown) => (urls as string[]).map((url) => namaPerHash.get(url.split('/')[2]!));
  /** The name of a photo that an opened form shows. */
  async function namaFoto(satu: FormPhoto): Promise<string> {
    const alamat = 'url' in satu && satu.url;
    const hash = photoHash(alamat || satu.uri) ?? ('hash' in satu ? satu.hash : null);
    return namaPerHash.get(hash ?? (await computeFotoHash(satu.uri)).hash)!;
  }
  return { foto, namaDari, namaFoto, namaPerHash };
}

type TempatRekan = Omit<Parameters<typeof uploadFotoWithDedup>[0], 'uri' | 'hash'>;

/** Somebody adds a form's photo on another phone. This one's queue hears nothing of it. */
export async function rekanMenambah([foto]: readonly FormPhoto[], tempat: TempatRekan): Promise<void> {
  const { hash, uri } = await computeFotoHash(foto!.uri);
  const { fetch: kirim } = globalThis;
  const idHp = uuidv7();
  globalThis.fetch = (alamat, isi) => {
    const headers = new Headers(isi?.headers);
    headers.set('X-Device-Id', idHp);
    return kirim(alamat, { ...isi, headers });
  };
  await uploadFotoWithDedup({ ...tempat, uri, hash }).finally(() => {
    globalThis.fetch = kirim;
  });
}

export function tigaFoto(): Promise<FotoKirim[]> {
  return Promise.all((['sebelum', 'sesudah', 'collage'] as const).map((group) => fotoKirim(group, { group })));
}

export const HEADER_ROW = {
  tanggal: '2026-01-05',
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  penyulang: 'Anggrek',
  zona: 'Zona 1',
  segmen: 'Segmen Balai',
  statusPadam: 'TANPA PADAM',
  eksekusi: 'PANGKAS',
  jenisPohon: 'Mangga',
  jumlah: 3,
  kondisiPekerjaan: ['Cuaca Cerah'],
};

/** Saves a ROW report as its form does. Returns its id. */
export async function simpanRow(
  fotos: FotoKirim[] = [],
  asal: Pick<Asal, 'id' | 'draftId' | 'draft'> = { id: uuidv7(), draftId: null },
) {
  const refs = await prepareLaporanFotoRefs(fotos);
  return createSingleParentLaporanV2('eksekusi_row', asal, { header: HEADER_ROW, refs });
}

/** Lets both workers deliver what is due. */
export async function kirimSemua(): Promise<void> {
  await kirimPerubahan();
  await kirimFoto();
}

export const rowApi = bacaanLaporan('eksekusi_row', { daftar: eksekusiRowListResponseSchema, satu: eksekusiRowSchema });

export const bacaRow = (id: string): Promise<HasilBaca<EksekusiRow>> => bacaTerbaru(rowApi, id);
