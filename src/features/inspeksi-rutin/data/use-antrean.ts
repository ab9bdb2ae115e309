import {
  replaceEqualDeep,
  useQuery,
  useQueryClient,
  type QueryClient,
  type UseQueryResult,
} from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { countFotosOfType } from '@/shared/foto-queue/queue/hitung';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { useLayarFokusAman } from '@/shared/network/polling';
import { followQueues } from '@/shared/sync/queue-changes';
import { MINUTE_MS } from '@/shared/util/durasi';
import { samaDangkal, samaPerElemen } from '@/shared/util/pembanding';
import { useSekarang } from '@/shared/util/use-sekarang';

import type { IsiAntrean, JawabanServer } from '../aturan/patroli';
import { daftarSesiAktif, type SesiHp } from '../aturan/sesi';
import { JENIS_FOTO } from '../kirim/foto';
import { bacaAntrean } from './antrean';
import { QK_INSPEKSI } from './kunci';
import { useSesiInspeksi } from './sesi';

/** One read of the queues. */
export interface BacaanAntrean {
  antrean: IsiAntrean;
  /** How many photos of results are on their way. */
  foto: number;
  /** The results that this phone had then. Of a later one, the queues say nothing yet. */
  hasilHp: readonly string[];
}

export const hasilDiHp = ({ aktifTier, riwayat }: SesiHp): string[] =>
  [...daftarSesiAktif(aktifTier), ...riwayat].flatMap(({ hasil }) => hasil.map(({ id }) => id));

async function baca(userId: string): Promise<BacaanAntrean> {
  const hasilHp = hasilDiHp(useSesiInspeksi.getState());
  const foto = await countFotosOfType(JENIS_FOTO, userId);
  return { antrean: await bacaAntrean(userId), foto, hasilHp };
}

const samaAtauBaru = <Isi>(lama: readonly Isi[], baru: readonly Isi[]) => (samaPerElemen(lama, baru) ? lama : baru);

/** The new read, with the last one's own rows wherever nothing has changed: a list then redraws only what has. */
function denganBarisLama(lama: BacaanAntrean | undefined, baru: BacaanAntrean): BacaanAntrean {
  if (!lama) return baru;
  const dikenal = new Map(lama.antrean.baris.map((satu) => [satu.id, satu]));
  const baris = baru.antrean.baris.map((satu) => {
    const ada = dikenal.get(satu.id);
    return ada && samaDangkal(ada, satu) ? ada : satu;
  });
  const antrean = {
    baris: samaAtauBaru(lama.antrean.baris, baris),
    fotoUtama: samaAtauBaru(lama.antrean.fotoUtama, baru.antrean.fotoUtama),
  };
  const isi = {
    antrean: samaDangkal(lama.antrean, antrean) ? lama.antrean : antrean,
    foto: baru.foto,
    hasilHp: samaAtauBaru(lama.hasilHp, baru.hasilHp),
  };
  return samaDangkal(lama, isi) ? lama : isi;
}

/** The screens that follow the queues. They share one listener, and each change is read once for all of them. */
let pengikut = 0;
let berhenti: () => void = () => {};

function ikuti(client: QueryClient): () => void {
  if (pengikut++ === 0) {
    berhenti = followQueues(() => void client.invalidateQueries({ queryKey: QK_INSPEKSI.antrean }));
  }
  return () => {
    if (--pengikut === 0) berhenti();
  };
}

/** What the queues hold of the signed-in officer's patrols, for as long as the screen is seen. Undefined until it was read. */
export function useAntrean(aktif = true): BacaanAntrean | undefined {
  const client = useQueryClient();
  const userId = useAuth((state) => state.user?.id ?? '');
  const diikuti = useLayarFokusAman() && aktif && userId !== '';
  const { data } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [...QK_INSPEKSI.antrean, userId],
    queryFn: () => baca(userId),
    enabled: diikuti,
    staleTime: 0,
    structuralSharing: (lama, baru) => denganBarisLama(lama as BacaanAntrean | undefined, baru as BacaanAntrean),
  });
  useEffect(() => (diikuti ? ikuti(client) : undefined), [client, diikuti]);
  return data;
}

/** For the query of an answer: keeps the parts of its content that haven't changed, but has the queues of its own time. */
export function bagikanJawaban(lama: unknown, baru: unknown): unknown {
  const { isi, sebelum } = baru as JawabanServer<unknown>;
  return { isi: replaceEqualDeep((lama as JawabanServer<unknown> | undefined)?.isi, isi), sebelum };
}

/** For so long the outbox remembers what the server has accepted. */
const DIINGAT_MS = 5 * MINUTE_MS;

/**
 * Whether the outbox still knows all that the server has accepted since an answer. While the phone is connected, each accepted
 * change brings a new answer.
 */
export function useJawabanSegar({
  dataUpdatedAt,
  error,
}: Pick<UseQueryResult<unknown, unknown>, 'dataUpdatedAt' | 'error'>): boolean {
  const sekarang = useSekarang();
  const [dibukaAt, setDibukaAt] = useState(sekarang);
  // The phone's clock was set back.
  if (sekarang < dibukaAt) setDibukaAt(sekarang);
  return useTerhubung() && error === null && dataUpdatedAt > dibukaAt - DIINGAT_MS;
}
