import { useEffect, useState } from 'react';

import { formDraft, type FormDraft } from '@/shared/form/draft';
import { DRAFT_MODULES, type DraftModuleKey } from '@/shared/form/draft-id';
import { failureText, log } from '@/shared/monitoring/log';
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

/** The modules that have drafts, read again each time their sheet opens. `seksi` is null until they are read. */
export function useDaftarDraf({ visible, userId, hanya }: Opsi) {
  const [hasil, setHasil] = useState<{ untuk: string; seksi: SeksiDraf[] } | null>(null);
  const [dihapus, setDihapus] = useState(0);
  const untuk = `${userId}|${hanya}`;
  useEffect(() => {
    if (!visible || !userId) return;
    let berlaku = true;
    const bacaan = (hanya ? [hanya] : DRAFT_MODULES).map(async (modul) => ({
      modul,
      drafts: await formDraft.list(modul, userId),
    }));
    void Promise.all(bacaan).then((semua) => {
      if (berlaku) setHasil({ untuk, seksi: semua.filter(({ drafts }) => drafts.length > 0) });
    });
    return () => {
      berlaku = false;
    };
  }, [visible, userId, hanya, untuk, dihapus]);

  async function hapus(modul: DraftModuleKey, id: string) {
    if (!userId) return;
    try {
      await formDraft.remove(modul, userId, id);
      setDihapus((jumlah) => jumlah + 1);
    } catch (failure) {
      log.warn('[draft] gagal dihapus', { modul, error: failureText(failure) });
      showDialog('Draft gagal dihapus', 'Penyimpanan HP menolak. Coba lagi.');
    }
  }

  const terbaca = hasil?.untuk === untuk ? hasil.seksi : null;
  const seksi = userId ? terbaca : [];
  return { seksi, total: seksi?.reduce((jumlah, { drafts }) => jumlah + drafts.length, 0) ?? 0, hapus };
}
