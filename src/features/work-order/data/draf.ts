import { formDraft } from '@/shared/form/draft';

import type { Pekerjaan } from '../tugas/dijawab';
import { kunciDraf, MODUL_DRAF_EKSEKUTOR, pekerjaanDariKunci } from '../tugas/kunci';

/** The work that the user's drafts answer. Never fails. */
export async function bacaPekerjaanDraf(userId: string): Promise<Pekerjaan[]> {
  const perModul = MODUL_DRAF_EKSEKUTOR.map(async (modul) =>
    (await formDraft.list(modul, userId)).map(({ data }) => pekerjaanDariKunci(kunciDraf(modul, data))),
  );
  return (await Promise.all(perModul)).flat();
}
