import { useCallback, useRef, useState } from 'react';

import { garduTanpaFoto, hitungFotoMenyusul } from '@/features/aset-gardu-request/form/foto-tertinggal';
import { daftarAkunTersimpan } from '@/shared/auth/offline-auth';
import { useAuth } from '@/shared/auth/store';
import { getLastSuccessAt, listRecentActivity, type SyncActivityRow } from '@/shared/db/sync-activity';
import { countGlobalDrafts } from '@/shared/form/draft-list';
import {
  listActiveFotoRows,
  listFotosOfOthers,
  listHeldFotoIds,
  type ActiveFotoRow,
} from '@/shared/foto-queue/queue/daftar';
import { countFotosOfUser } from '@/shared/foto-queue/queue/hitung';
import { getCacheStats, type FotoCacheStats } from '@/shared/media/cache-gambar';
import {
  listActiveMutationRows,
  listMutationsOfOthers,
  type ActiveMutationRow,
} from '@/shared/mutation-queue/queue/daftar';
import { countMutations } from '@/shared/mutation-queue/queue/hitung';
import { usePolling } from '@/shared/network/polling';
import type { OtherFotoCounts } from '@/shared/sync/foto-lain';

import { AKUN_TIDAK_DIKENAL } from '../aturan/hp-bersama';
import { detectOrphanKeys, getStorageStats, type StorageStats } from './list';
import { buatPembacaTulisan } from './tulisan';

const JEDA_BACA_MS = 2000;

/** The figures of the signed-in user's work in one queue. */
export interface Jumlah {
  /** Everything that the server doesn't have yet. */
  belum: number;
  gagal: number;
}

/** Both queues at one moment. */
export interface Antrean {
  /** When they were read. All ages and countdowns on the screen are counted from it. */
  sekarang: number;
  foto: ActiveFotoRow[];
  mutasi: ActiveMutationRow[];
  jumlahFoto: Jumlah;
  jumlahMutasi: Jumlah;
  /** Photos of the user's saved requests for substations. They have no rows, and `jumlahFoto` counts them too. */
  fotoPengajuan: OtherFotoCounts;
  /** The substations whose requests were approved without some of them. */
  garduTanpaFoto: readonly string[];
  /** The user's changes that wait for their turn. The list doesn't hold them. */
  mutasiMenunggu: number;
  /** The ids of the photos that wait for a refused change. */
  fotoTertahan: ReadonlySet<string>;
  /** For the id of each undelivered row of another account, that account's name. */
  milikLain: ReadonlyMap<string, string>;
  /** For the id of each refused change of the user, what he wrote in it, and for that of each photo what its record is called. */
  tulisan: ReadonlyMap<string, string>;
  /** The user's drafts. None of them goes by itself, also not a refused report that was opened to be corrected. */
  draf: number;
}

async function namaPemilik(rows: readonly { id: string; owner: string }[]): Promise<Map<string, string>> {
  const akun = rows.length > 0 ? await daftarAkunTersimpan().catch(() => []) : [];
  return new Map(rows.map(({ id, owner }) => [id, akun.find((satu) => satu.id === owner)?.name ?? AKUN_TIDAK_DIKENAL]));
}

/** Fails as a whole when one read fails, because a list without its owners would show a colleague's work as the user's. */
async function bacaAntrean(bacaTulisan: ReturnType<typeof buatPembacaTulisan>): Promise<Antrean> {
  const userId = useAuth.getState().user?.id ?? '';
  const [foto, fotoLain] = await Promise.all([listActiveFotoRows(), listFotosOfOthers(userId)]);
  const lain = new Set(fotoLain.map(({ id }) => id));
  const [mutasi, fotoSaya, mutasiSaya, mutasiLain, tertahan, tulisan, fotoPengajuan, tanpaFoto, draf] =
    await Promise.all([
      listActiveMutationRows(),
      countFotosOfUser(userId),
      countMutations(userId),
      listMutationsOfOthers(userId),
      listHeldFotoIds(),
      bacaTulisan(
        userId,
        foto.filter(({ id }) => !lain.has(id)),
      ),
      hitungFotoMenyusul(userId),
      garduTanpaFoto(),
      countGlobalDrafts(userId),
    ]);
  const fotoGagal = fotoSaya.failed + fotoPengajuan.failed;
  return {
    sekarang: Date.now(),
    foto,
    mutasi,
    jumlahFoto: { belum: fotoSaya.waiting + fotoPengajuan.waiting + fotoGagal, gagal: fotoGagal },
    fotoPengajuan,
    garduTanpaFoto: tanpaFoto,
    jumlahMutasi: { belum: mutasiSaya.unsettled + mutasiSaya.givenUp, gagal: mutasiSaya.refused },
    mutasiMenunggu: mutasiSaya.onItsWay - mutasiSaya.inFlight,
    fotoTertahan: new Set(tertahan),
    milikLain: await namaPemilik([...fotoLain, ...mutasiLain]),
    tulisan,
    draf,
  };
}

export interface StatusAntrean {
  /** Null until they have been read once. */
  antrean: Antrean | null;
  /** The last reading failed, so `antrean` is older than it seems. */
  takTerbaca: boolean;
  orphanKeys: ReadonlySet<string>;
  storage: StorageStats | null;
  lastSuccessAt: number | null;
  aktivitas: readonly SyncActivityRow[];
  cache: FotoCacheStats | null;
}

const AWAL: StatusAntrean = {
  antrean: null,
  takTerbaca: false,
  orphanKeys: new Set(),
  storage: null,
  lastSuccessAt: null,
  aktivitas: [],
  cache: null,
};

/**
 * What the sync status screen shows, read again and again. `refresh` rejects when the queues can't be read; each of the
 * other figures keeps its old value when it fails.
 */
export function useStatusAntrean(): { status: StatusAntrean; refresh: () => Promise<void> } {
  const [status, setStatus] = useState(AWAL);
  const terbaru = useRef(0);
  const [bacaTulisan] = useState(buatPembacaTulisan);

  const refresh = useCallback(async () => {
    const giliran = ++terbaru.current;
    const simpan = (baru: Partial<StatusAntrean>) => {
      if (giliran === terbaru.current) setStatus((lama) => ({ ...lama, ...baru }));
    };
    const antrean = await bacaAntrean(bacaTulisan).catch((failure: unknown) => {
      simpan({ takTerbaca: true });
      throw failure;
    });
    simpan({ antrean, takTerbaca: false });

    simpan({ orphanKeys: await detectOrphanKeys(antrean.foto) });
    const storage = await getStorageStats().catch(() => null);
    const [lastSuccessAt, aktivitas] = await Promise.all([getLastSuccessAt(), listRecentActivity(30)]);
    simpan({ lastSuccessAt, aktivitas, cache: await getCacheStats(), ...(storage && { storage }) });
  }, [bacaTulisan]);

  usePolling(refresh, JEDA_BACA_MS, { pauseWhenBlurred: true });
  return { status, refresh };
}
