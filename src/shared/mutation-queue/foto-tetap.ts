import { apiClient } from '@/shared/api/client';
import { isServersVerdict, UNKNOWN_ANSWER } from '@/shared/api/http';
import { photoHash } from '@/shared/offline/record-photos';
import { detailEndpoint } from '@/shared/offline/server-record';
import { parseJson } from '@/shared/util/json';
import { daftarTeks, objekAtauKosong } from '@/shared/util/nilai';

import type { MutationQueueRow } from './row';

/** The lists in which a change of an outage names the photos that stay, each with that of the record. The server drops all others. */
const MEDAN_REKAMAN = { evidenUrls: 'fotoEvidenUrls', tindakLanjutUrls: 'fotoTindakLanjutUrls' } as const;

/** What a change says of one list of photos. */
interface PilihanFoto {
  /** The photos that its author saw. Unknown for a change from an earlier version of the app. */
  dilihat: unknown;
  /** Those of them that he kept. Without a list, all. */
  tetap: unknown;
}

const kunciFoto = (url: string) => photoHash(url) ?? url;

/** Of the photos that a record has now, all but those that the author has taken out. */
export function tanpaYangDilepas(kini: readonly string[], { dilihat, tetap }: PilihanFoto): string[] {
  if (!Array.isArray(tetap)) return [...kini];
  const dipakai = daftarTeks(tetap).map(kunciFoto);
  const dilepas = daftarTeks(dilihat ?? kini)
    .map(kunciFoto)
    .filter((satu) => !dipakai.includes(satu));
  return kini.filter((url) => !dilepas.includes(kunciFoto(url)));
}

/**
 * The change as it is sent now. Since its author saw the photos, others may have added some, and a list from that time would
 * delete them. Rejects when the record can't be read.
 */
export async function denganFotoKini(row: MutationQueueRow): Promise<MutationQueueRow> {
  const payload = objekAtauKosong(parseJson(row.payload));
  const dilihat = objekAtauKosong(parseJson(row.seen ?? 'null'));
  const medan = Object.entries(MEDAN_REKAMAN).filter(([nama]) => nama in payload && nama in dilihat);
  if (row.type !== 'gangguan.ubah' || medan.length === 0) return row;
  try {
    const { data } = await apiClient.get(detailEndpoint(row.resource_type, row.resource_id));
    const rekaman = objekAtauKosong(objekAtauKosong(data).gangguan);
    if (rekaman.id !== row.resource_id) throw new Error(UNKNOWN_ANSWER);
    for (const [nama, diRekaman] of medan) {
      const pilihan = { dilihat: dilihat[nama], tetap: payload[nama] };
      payload[nama] = tanpaYangDilepas(daftarTeks(rekaman[diRekaman]), pilihan);
    }
    return { ...row, payload: JSON.stringify(payload) };
  } catch (failure) {
    // The server's answer to the change itself will tell why it doesn't show the record.
    if (isServersVerdict(failure, 403, 404)) return row;
    throw failure;
  }
}
