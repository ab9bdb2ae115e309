import { env } from '@/config/env';
import { ASAL_FOTO_AWAN } from '@/config/penyimpanan-awan';
import type { JenisFoto } from '@/features/gardu/foto';
import { appendFile } from '@/platform/upload';
import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { HttpError, objectAnswer } from '@/shared/api/http';
import { versiFoto } from '@/shared/foto/alamat';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { kecilkanUntukUnggah } from '@/shared/media/normalisasi-foto';
import { failureMessage, log } from '@/shared/monitoring/log';
import { endpointForKind, pathOfKind } from '@/shared/offline/server-record';
import { MINUTE_MS } from '@/shared/util/durasi';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import type { AlamatFoto, ModePengajuan } from './aturan/model';
import { MODUL_BY_MODE } from './ragam';
import { bacaDaftarPengajuan } from './rekaman';

export type ParamsPengajuan = { status?: string; limit?: number };

interface FotoUnggahan {
  jenis: JenisFoto;
  uri: string;
  signal?: AbortSignal;
  timeoutMs?: number;
}

export const pengajuanApi = {
  list: async (mode: ModePengajuan, params: ParamsPengajuan) =>
    bacaDaftarPengajuan(bukanPesan((await apiClient.get(pathOfKind(MODUL_BY_MODE[mode]), { params })).data)),

  /** As the server sends it: the offline copies keep it so. Read it with `bacaPengajuan`. */
  get: async (mode: ModePengajuan, id: string, signal?: AbortSignal): Promise<PlainObject> =>
    objectAnswer((await apiClient.get(endpointForKind(MODUL_BY_MODE[mode], id), { signal })).data),

  /** Adds a photo to the request. A server's refusal is thrown in its own words. */
  async unggahFoto(
    mode: ModePengajuan,
    id: string,
    { jenis, uri, signal, timeoutMs = MINUTE_MS }: FotoUnggahan,
  ): Promise<void> {
    const kecil = await kecilkanUntukUnggah(uri, 0.8);
    try {
      const formulir = new FormData();
      const name = `${jenis.replaceAll(' ', '-').toLowerCase()}-${Date.now()}.jpg`;
      await appendFile(formulir, 'file', { uri: kecil, name, type: 'image/jpeg' });
      const path = `${endpointForKind(MODUL_BY_MODE[mode], id)}/foto/${encodeURIComponent(jenis)}`;
      await apiClient.post(path, formulir, { timeoutMs, expectsObject: true, signal });
    } catch (failure) {
      if (!signal?.aborted) {
        log.error(mode === 'create' ? 'Upload foto AGC gagal' : 'Upload foto AGU gagal', failure, { id, jenis });
      }
      throw failure;
    } finally {
      if (kecil !== uri) void buangSementara(kecil);
    }
  },
};

/** Why an upload has failed, in the server's words if it gave any. */
export function pesanUnggahGagal(failure: unknown): string {
  const isi = failure instanceof HttpError && isPlainObject(failure.body) ? failure.body.error : null;
  return typeof isi === 'string' ? isi : failureMessage(failure) || 'Upload gagal';
}

/** What begins so is shown as it stands. A change that the server doesn't have yet names its photos as the register does. */
const ALAMAT_UTUH = [...ASAL_FOTO_AWAN.map((asal) => `${asal}/`), `${env.cdnUrl}/api/aset-gardu/`];

/** Where a request's stored photos are shown from. The version only matters for an address that isn't known. */
export function alamatFotoPengajuan(mode: ModePengajuan, id: string, version?: string | null): AlamatFoto {
  const dasar = `${env.cdnUrl}${endpointForKind(MODUL_BY_MODE[mode], id)}/foto`;
  return (tersimpan, jenis, index) => {
    if (ALAMAT_UTUH.some((awal) => tersimpan.startsWith(awal))) return tersimpan;
    const versi = versiFoto(tersimpan) ?? version;
    return `${dasar}/${encodeURIComponent(jenis)}/${index}${versi ? `?v=${encodeURIComponent(versi)}` : ''}`;
  };
}
