import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { getSessionsOfResults } from '@/shared/mutation-queue/queue/patroli';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { todayWita } from '@/shared/util/wita';

import { daftarSesiAktif } from '../aturan/sesi';
import { rencanaUlang } from '../aturan/ulangi';
import { useSesiInspeksi } from '../data/sesi';
import { simpanTindakan } from './simpan';
import { bacaPatroli, tanyaUntukUlang, ulangiBaris, ulangiPatroli } from './ulangi';

/** Sends a refused change again, and with it all of its patrol that was refused. */
export async function ulangiPerubahan({ user_id: userId, resource_id }: MutationQueueRow): Promise<boolean> {
  const milikSendiri = useAuth.getState().user?.id === userId;
  if (milikSendiri) await useSesiInspeksi.getState().muat(userId);
  const { aktifTier, riwayat } = useSesiInspeksi.getState();
  const diHp = milikSendiri ? [...daftarSesiAktif(aktifTier), ...riwayat] : [];
  const berisi = diHp.find(({ hasil }) => hasil.some((satu) => satu.id === resource_id));
  // Of a correction whose session nobody knows, only the result's own changes go.
  const sesiId = berisi?.id ?? (await getSessionsOfResults(userId)).get(resource_id) ?? resource_id;
  if (!milikSendiri) {
    await getDb().transaction(async (tx) => {
      const { baris } = await bacaPatroli(userId, sesiId, null, tx);
      await ulangiBaris(rencanaUlang({ baris, lokal: null, server: null, hariIni: todayWita() }).ulang, tx);
    });
    return true;
  }
  const jawaban = diHp.some(({ id }) => id === sesiId) ? await tanyaUntukUlang(sesiId) : null;
  await simpanTindakan(userId, (sesiHp) => ({
    membuang: true,
    tulis: async (penulisan) => ({
      sesi: await ulangiPatroli(penulisan, { userId, sesiHp, sesiId, jawaban }),
      hasil: null,
    }),
  }));
  return true;
}
