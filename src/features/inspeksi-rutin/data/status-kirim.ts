import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { countFotosOfType } from '@/shared/foto-queue/queue/hitung';
import { countLostPatrols, getPatrolRows, getUnacceptedPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { reuseEntries, sameMap, usePolledValue } from '@/shared/network/polled-value';
import { followQueues } from '@/shared/sync/queue-changes';
import { SECOND_MS } from '@/shared/util/durasi';
import { samaDangkal, samaPerElemen } from '@/shared/util/pembanding';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { daftarSesiAktif, type SesiHp } from '../aturan/sesi';
import { statusHasil, statusTerparah, type BacaanKirim, type StatusKirim } from '../aturan/status-kirim';
import { bacaStatusMenyusul, type StatusMenyusul } from '../aturan/tampilan';
import { JENIS_FOTO } from '../kirim/foto';
import type { SesiInspeksi, StatusSesi } from '../rekaman';
import type { DetailSesiServer } from '../rekaman-server';
import { segarkanSetelahKelola } from './detail';
import { useSesiInspeksi } from './sesi';

/** A number that changes soon after a queue has changed. */
function useVersiAntrean(): number {
  const [versi, setVersi] = useState(0);
  useEffect(() => followQueues(() => setVersi((lama) => lama + 1)), []);
  return versi;
}

const hasilDiHp = ({ aktifTier, riwayat }: SesiHp): string[] =>
  [...daftarSesiAktif(aktifTier), ...riwayat].flatMap(({ hasil }) => hasil.map(({ id }) => id));

interface Bacaan {
  status: ReadonlyMap<string, StatusKirim>;
  /** The results that this phone had when the outbox was read. Null before the first read. */
  dibaca: readonly string[] | null;
}

const BELUM_DIBACA: Bacaan = { status: new Map(), dibaca: null };

async function bacaStatus(userId: string, lama: Bacaan): Promise<Bacaan> {
  const dibaca = hasilDiHp(useSesiInspeksi.getState());
  const status = reuseEntries(lama.status, statusTerparah(await getUnacceptedPatrolRows(userId)));
  return { status, dibaca };
}

const sama = (a: Bacaan, b: Bacaan) =>
  sameMap(a.status, b.status) && a.dibaca !== null && b.dibaca !== null && samaPerElemen(a.dibaca, b.dibaca);

/**
 * How far the phone's patrols have got on their way. `terbaca` tells whether the last read of the outbox covered a result:
 * only then does no status mean that it has arrived.
 */
export function useStatusKirimInspeksi(): BacaanKirim {
  const userId = useAuth((state) => state.user?.id ?? '');
  const { status, dibaca } = usePolledValue(
    { key: userId, initial: BELUM_DIBACA, read: (lama) => bacaStatus(userId, lama), equal: sama },
    2 * SECOND_MS,
    { maxIntervalMs: 3 * SECOND_MS, pauseWhenBlurred: true, resetKey: useVersiAntrean() },
  );
  const aktifTier = useSesiInspeksi((state) => state.aktifTier);
  const riwayat = useSesiInspeksi((state) => state.riwayat);
  return useMemo(() => {
    const tercakup = new Set(dibaca);
    const baru = new Set(hasilDiHp({ aktifTier, riwayat }).filter((id) => !tercakup.has(id)));
    return { status, terbaca: (id) => status.has(id) || (dibaca !== null && !baru.has(id)) };
  }, [status, dibaca, aktifTier, riwayat]);
}

/** The ended patrols on this phone of which something has yet to reach the server, or may have. */
export function useSesiMenunggu(): ReadonlySet<string> {
  const kirim = useStatusKirimInspeksi();
  const riwayat = useSesiInspeksi((state) => state.riwayat);
  return useMemo(() => {
    const menunggu = ({ id, hasil }: SesiInspeksi) =>
      kirim.status.has(id) || hasil.some((satu) => statusHasil(kirim, satu.id) !== null);
    return new Set(riwayat.filter(menunggu).map(({ id }) => id));
  }, [kirim, riwayat]);
}

const samaMenyusul = (a: StatusMenyusul | null, b: StatusMenyusul | null) =>
  a === b || (a !== null && b !== null && samaDangkal(a, b));

/**
 * The status to which this phone's last change of a session leads, while the server's copy doesn't show it yet. Until the
 * next answer that holds for a change that has just been taken, too.
 */
export function useStatusMenyusul(sesiId: string, server: DetailSesiServer | null): StatusSesi | null {
  const userId = useAuth((state) => state.user?.id ?? '');
  const perubahan = usePolledValue<StatusMenyusul | null>(
    {
      key: userId && sesiId && `${userId} ${sesiId}`,
      initial: null,
      read: async () => bacaStatusMenyusul(await getPatrolRows(userId, [sesiId])),
      equal: samaMenyusul,
    },
    2 * SECOND_MS,
    { maxIntervalMs: 10 * SECOND_MS, pauseWhenBlurred: true, resetKey: useVersiAntrean() },
  );
  const [dilihat, setDilihat] = useState<{ id: string; server: DetailSesiServer | null } | null>(null);

  const client = useQueryClient();
  const diterimaId = perubahan?.diterima ? perubahan.id : null;
  const segarkan = useFungsiStabil(() => {
    // A first answer that is still on its way to a screen opened since then shows the change already.
    if (server || dilihat?.id === diterimaId) segarkanSetelahKelola(client, sesiId);
  });
  // The shown answer may be older than the change, which the outbox forgets some minutes after the server has taken it.
  useEffect(() => {
    if (diterimaId) segarkan();
  }, [diterimaId, segarkan]);

  if (!perubahan) return null;
  const { id, status, diterima } = perubahan;
  const sudahDilihat = dilihat?.id === id && dilihat.server === server;
  if (!diterima && !sudahDilihat) setDilihat({ id, server });
  return diterima && !sudahDilihat ? null : status;
}

const hitungan = { initial: 0, equal: Object.is };

/** How many starts and results the server will never get unless somebody retries them. */
export function useJumlahGagalInspeksi(): number {
  const userId = useAuth((state) => state.user?.id ?? '');
  const read = () => countLostPatrols(userId);
  return usePolledValue({ ...hitungan, key: userId, read }, 15 * SECOND_MS, { pauseWhenBlurred: true });
}

/** How many photos of results are still on their way. */
export function useFotoMenungguInspeksi(): number {
  const userId = useAuth((state) => state.user?.id ?? '');
  const read = async () => (await countFotosOfType(JENIS_FOTO, userId)).waiting;
  return usePolledValue({ ...hitungan, key: userId, read }, 3 * SECOND_MS, {
    maxIntervalMs: 5 * SECOND_MS,
    pauseWhenBlurred: true,
  });
}
