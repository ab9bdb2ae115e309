import type { QueryClient } from '@tanstack/react-query';

import { RESOURCE_LAPORAN_GARDU } from '@/features/inspeksi-gardu/rekaman';
import { ALL_ROWS, getMutations } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED, type MutationQueueRow } from '@/shared/mutation-queue/row';
import type { PlainObject } from '@/shared/util/json';

import { JATUH_TEMPO, PERLU_UKUR } from './gardu';
import { denganInspeksi, denganUkur, pekerjaanDari } from './gardu-dikerjakan';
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

/** The accepted changes that the kept lists have by now. */
const tercatat = new Set<string>();

const belumTercatat = ({ id }: MutationQueueRow) => !tercatat.has(id);

/**
 * Notes in the kept lists what the server has just accepted: the outbox forgets it some minutes later. With this record it notes all
 * others that are due. The lists have thousands of rows, and after weeks without a signal hundreds of records arrive one after another.
 */
export async function catatPekerjaanDiGardu(kind: string, id: string, client: QueryClient): Promise<void> {
  const diterima = { resourceType: kind, status: ACCEPTED, limit: ALL_ROWS } as const;
  if (!(await getMutations({ ...diterima, resourceId: id })).some(belumTercatat)) return;
  const semua = await getMutations(diterima);
  const baru = new Set(semua.filter(belumTercatat).map((satu) => satu.resource_id));
  const perubahan = semua.filter((satu) => baru.has(satu.resource_id));
  const pekerjaan = pekerjaanDari(perubahan);
  await (kind === RESOURCE_LAPORAN_GARDU
    ? ubahSumber(client, JATUH_TEMPO, (lama) => ({ ...lama, gardu: [...denganInspeksi(lama.gardu, pekerjaan)] }))
    : ubahSumber(client, PERLU_UKUR, (lama) => ({ ...lama, gardu: [...denganUkur(lama.gardu, pekerjaan)] })));
  for (const satu of perubahan) tercatat.add(satu.id);
}
