import { useQuery, useQueryClient } from '@tanstack/react-query';

import { formDraft, type FormDraft } from '@/shared/form/draft';
import { DRAFT_MODULES, type DraftModuleKey } from '@/shared/form/draft-id';
import { failureText, log } from '@/shared/monitoring/log';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { QK_BACAAN_HP } from '@/shared/sync/use-bacaan-hp';
import { showDialog } from '@/shared/ui/dialog/dialog';

export interface SeksiDraf {
  modul: DraftModuleKey;
  drafts: FormDraft[];
}

interface Opsi {
  visible: boolean;
  userId: string | null;
  /** All modules when left out. */
  hanya?: DraftModuleKey;
}

async function bacaDraf(userId: string, modul: readonly DraftModuleKey[]): Promise<SeksiDraf[]> {
  const semua = await Promise.all(
    modul.map(async (satu) => ({ modul: satu, drafts: await formDraft.list(satu, userId) })),
  );
  return semua.filter(({ drafts }) => drafts.length > 0);
}

const hitung = (seksi: readonly SeksiDraf[] | null | undefined) =>
  seksi?.reduce((jumlah, { drafts }) => jumlah + drafts.length, 0) ?? 0;

/** The modules that have drafts, read again each time their sheet opens. `seksi` is null until they are read. */
export function useDaftarDraf({ visible, userId, hanya }: Opsi) {
  const client = useQueryClient();
  const { data, refetch } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['draf', userId, 'daftar', hanya ?? 'semua'],
    queryFn: () => bacaDraf(userId ?? '', hanya ? [hanya] : DRAFT_MODULES),
    enabled: visible && !!userId,
    staleTime: 0,
    // Another screen may change the drafts, and a list that was kept would offer one that is gone.
    gcTime: 0,
  });

  /** Answers how many drafts are left. Null when this one couldn't be deleted, which the user is told. */
  async function hapus(modul: DraftModuleKey, id: string): Promise<number | null> {
    if (!userId) return null;
    try {
      await formDraft.remove(modul, userId, id);
      // The work queue lies below the sheet, and would go on offering this draft instead of its task.
      void client.invalidateQueries({ queryKey: QK_BACAAN_HP });
      return hitung((await refetch()).data);
    } catch (failure) {
      log.warn('[draft] gagal dihapus', { modul, error: failureText(failure) });
      showDialog('Draft gagal dihapus', 'Penyimpanan HP sedang bermasalah. Coba lagi.');
      return null;
    }
  }

  const seksi = userId ? (data ?? null) : [];
  return { seksi, total: hitung(seksi), hapus };
}
