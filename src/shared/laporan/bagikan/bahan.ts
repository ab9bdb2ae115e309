import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { isPlainObject } from '@/shared/util/json';

export const MAKS_FOTO_BAGIKAN = 30;

/** Tells the server which family a record belongs to. The server knows the kinds; the phone only passes them on. */
export type JenisBagikan = string;

export interface FotoBagikan {
  url: string;
  label?: string;
}

/** The message that the server has composed for a record. */
export interface BahanBagikan {
  teks: string;
  foto: FotoBagikan[];
  /** How many photos of the record have no room in one message. */
  fotoLebih: number;
}

const rapikan = (nilai: unknown) => (typeof nilai === 'string' ? nilai.trim() : '');

export function normalisasiBahan(jawaban: unknown): BahanBagikan {
  const { teks, foto } = isPlainObject(jawaban) ? jawaban : {};
  const perAlamat = new Map<string, FotoBagikan>();
  for (const satu of Array.isArray(foto) ? foto.filter(isPlainObject) : []) {
    const url = rapikan(satu.url);
    const label = rapikan(satu.label);
    if (url && !perAlamat.has(url)) perAlamat.set(url, label ? { url, label } : { url });
  }
  const semua = [...perAlamat.values()];
  return {
    teks: rapikan(teks),
    foto: semua.slice(0, MAKS_FOTO_BAGIKAN),
    fotoLebih: Math.max(0, semua.length - MAKS_FOTO_BAGIKAN),
  };
}

export async function ambilBahanBagikan(jenis: JenisBagikan, id: string): Promise<BahanBagikan> {
  return normalisasiBahan(bukanPesan((await apiClient.get('/api/bagikan-wa', { params: { jenis, id } })).data));
}

export function jenisTemuan(objek: string | null | undefined): JenisBagikan {
  return objek?.toUpperCase() === 'GARDU' ? 'temuan-gardu' : 'temuan';
}
