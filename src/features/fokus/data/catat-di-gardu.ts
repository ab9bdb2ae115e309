import type { QueryClient } from '@tanstack/react-query';

import { RESOURCE_LAPORAN_GARDU } from '@/features/inspeksi-gardu/rekaman';
import type { PlainObject } from '@/shared/util/json';

import { JATUH_TEMPO, PERLU_UKUR } from './gardu';
import { bacaDiterimaDiGardu, denganInspeksi, denganUkur } from './gardu-dikerjakan';
import { ubahDiHp } from './ubah-di-hp';
import type { SumberTersimpan } from './use-sumber-tersimpan';

function ubahSumber<Data extends object>(
  client: QueryClient,
  { nama, dariSalinan }: SumberTersimpan<Data>,
  data: (lama: Data) => Data,
): Promise<void> {
  const salinan = (tersimpan: PlainObject) => {
    const lama = dariSalinan(tersimpan);
    return lama && data(lama);
  };
  return ubahDiHp(client, { nama, data, salinan });
}

/** Notes in the kept lists what the server has just accepted: the outbox forgets it some minutes later. */
export async function catatPekerjaanDiGardu(kind: string, id: string, client: QueryClient): Promise<void> {
  const pekerjaan = await bacaDiterimaDiGardu(kind, { resourceId: id });
  if (pekerjaan.length === 0) return;
  await (kind === RESOURCE_LAPORAN_GARDU
    ? ubahSumber(client, JATUH_TEMPO, (lama) => ({ ...lama, gardu: [...denganInspeksi(lama.gardu, pekerjaan)] }))
    : ubahSumber(client, PERLU_UKUR, (lama) => ({ ...lama, gardu: [...denganUkur(lama.gardu, pekerjaan)] })));
}
