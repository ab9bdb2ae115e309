import { bacaBelumSampai } from '@/features/work-order/data/laporan-di-hp';
import {
  drafDariSimpanan,
  MODUL_DRAF_EKSEKUTOR,
  type AntreEksekutor,
  type DrafEksekutor,
} from '@/features/work-order/tugas/kunci';
import { formDraft } from '@/shared/form/draft';
import { useKueriHp, type BacaanHp } from '@/shared/sync/use-bacaan-hp';

interface DrafDanAntre {
  /** The last saved first. */
  draf: DrafEksekutor[];
  /** What the server doesn't have yet, the first made first. */
  antre: AntreEksekutor[];
}

const KOSONG: DrafDanAntre = { draf: [], antre: [] };

/**
 * The executor's reports that this phone holds. They are read together, since a report leaves the drafts as it is queued.
 * It rejects when the outbox can't be read: without it, work that was reported would be offered again.
 */
export async function bacaDrafDanAntre(userId: string): Promise<DrafDanAntre> {
  const [perModul, antre] = await Promise.all([
    Promise.all(
      MODUL_DRAF_EKSEKUTOR.map(async (modul) =>
        (await formDraft.list(modul, userId)).map((satu) => drafDariSimpanan(modul, satu)),
      ),
    ),
    bacaBelumSampai(userId),
  ]);
  return {
    draf: perModul.flat().sort((a, b) => b.savedAt - a.savedAt),
    antre,
  };
}

const BACAAN: BacaanHp<DrafDanAntre> = { nama: 'eksekutor', baca: bacaDrafDanAntre };

export function useDrafDanAntreEksekutor() {
  const { data, isError, refetch } = useKueriHp(BACAAN);
  return {
    ...(data ?? KOSONG),
    siap: data !== undefined,
    /** The phone can't be read, as when it is full, and nobody knows what was reported. */
    gagal: isError && data === undefined,
    bacaLagi: refetch,
  };
}
