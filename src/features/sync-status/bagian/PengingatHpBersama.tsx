import { useEffect } from 'react';

import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { adaJaringan } from '@/shared/network/net';
import { hitungAntreanAkunLain } from '@/shared/sync/antrean-akun-lain';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { dalamBatas } from '@/shared/util/batas-waktu';

import { pesanHpBersama } from '../aturan/hp-bersama';
import { cekWilayahDataAset } from '../data/wilayah-aset';

const JEDA_MS = 1500;
/** A replica that doesn't open must not hold back what is known of the others' work. */
const BATAS_WILAYAH_MS = 10_000;

/** The users who were checked since the last sign-out. A listener empties it, because a sign-out unmounts the component. */
const sudahDiingatkan = new Set<string>();
useAuth.subscribe(({ user }) => {
  if (!user) sudahDiingatkan.clear();
});

async function ingatkan(userId: string, dibatalkan: AbortSignal): Promise<void> {
  const { user, sesiServer } = useAuth.getState();
  if (user?.id !== userId) return;
  sudahDiingatkan.add(userId);

  // A phone that can sync gets the user's own register in a moment.
  const [akunLain, wilayah] = await Promise.all([
    hitungAntreanAkunLain(userId),
    sesiServer && adaJaringan() ? null : dalamBatas(cekWilayahDataAset(user), BATAS_WILAYAH_MS).catch(() => null),
  ]);
  const pesan = pesanHpBersama(akunLain, wilayah);
  if (dibatalkan.aborted || !pesan) return;
  log.info('[hp-bersama] pengingat ditampilkan', { akunLain: akunLain.length, wilayahLain: wilayah !== null });
  showDialog('HP dipakai bergantian', pesan, [{ label: 'Mengerti', kind: 'cancel' }]);
}

/** Tells a user once after the sign-in that others have left work on this phone, or that its register is another unit's. */
export function PengingatHpBersama() {
  const userId = useAuth((state) => state.user?.id);

  useEffect(() => {
    if (!userId || sudahDiingatkan.has(userId)) return;
    const batal = new AbortController();
    const timer = setTimeout(() => {
      ingatkan(userId, batal.signal).catch((failure: unknown) => {
        log.warn('[hp-bersama] cek gagal', { err: failureText(failure) });
      });
    }, JEDA_MS);
    return () => {
      clearTimeout(timer);
      batal.abort();
    };
  }, [userId]);

  return null;
}
