import { sesiBerhasil } from '@/features/inspeksi-rutin/aturan/sesi';
import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import type { ActiveFotoRow } from '@/shared/foto-queue/queue/daftar';
import { listRefusedContents } from '@/shared/mutation-queue/queue/daftar';
import { createsRecord } from '@/shared/mutation-queue/row';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { kindOfResource } from '@/shared/offline/server-record';
import { listKind } from '@/shared/offline/write-cache';
import { parseJson } from '@/shared/util/json';

import { namaRekaman, tulisanPerubahan } from '../aturan/tulisan';

/** A patrol's result has no copy of its own, but stands in its session on this phone. */
function hasilPatroli(userId: string, id: string): object | undefined {
  const toko = useSesiInspeksi.getState();
  const sesi = toko.userId === userId ? sesiBerhasil(toko, id) : undefined;
  return sesi && { ...sesi.hasil.find((satu) => satu.id === id), idLaporan: sesi.idLaporan };
}

/**
 * Makes a reader of what a user wrote in his refused changes, and of what the records of his photos are called, by their ids. The
 * screen reads it again and again, so it works out only what is new.
 */
export function buatPembacaTulisan(): (
  userId: string,
  foto?: readonly Pick<ActiveFotoRow, 'id' | 'resource' | 'resource_client_id'>[],
) => Promise<Map<string, string>> {
  let terbaca = new Map<string, { payload: string; tulisan: string }>();
  return async (userId, foto = []) => {
    const ditolak = await listRefusedContents(userId);
    /** A refused record has no copy. Its create names it, also for what was dropped with it and for its photos. */
    const baca = async (kind: string, id: string) => {
      const create = ditolak.find(({ type, resource_id }) => resource_id === id && createsRecord(type));
      // Of a record that nobody has opened for days, only its row in the list is left.
      const salinan = (await bacaSalinan(kind, id)) ?? (await bacaSalinan(listKind(kind), id));
      const rekaman = salinan?.data ?? hasilPatroli(userId, id) ?? parseJson(create?.payload ?? 'null');
      return { judul: create?.draft_title ?? null, rekaman };
    };
    const perubahan = ditolak.map(async (satu) => {
      const { id, payload, resource_type, resource_id } = satu;
      const lama = terbaca.get(id);
      if (lama?.payload === payload) return [id, lama] as const;
      const { judul, rekaman } = await baca(resource_type, resource_id);
      return [id, { payload, tulisan: tulisanPerubahan({ ...satu, draft_title: judul }, rekaman) }] as const;
    });
    const milikFoto = foto.map(async ({ id, resource, resource_client_id }) => {
      const lama = terbaca.get(id);
      // The copy of a new record is made only once the server has accepted it.
      if (lama?.tulisan) return [id, lama] as const;
      const { judul, rekaman } = await baca(kindOfResource(resource), resource_client_id);
      return [id, { payload: '', tulisan: judul || namaRekaman(rekaman) }] as const;
    });
    terbaca = new Map(await Promise.all([...perubahan, ...milikFoto]));
    return new Map([...terbaca].map(([id, { tulisan }]) => [id, tulisan]));
  };
}
