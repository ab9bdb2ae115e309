import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { create } from 'zustand';

import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';

import type { JawabanServer } from '../aturan/patroli';
import { pilihTierAktif } from '../aturan/sesi';
import { gabungDariServer } from '../kirim/gabung';
import type { SesiInspeksi, Tier } from '../rekaman';
import type { DetailSesiServer } from '../rekaman-server';
import { QK_INSPEKSI } from './kunci';
import { tanyaSesi, usePulihkanSesiInspeksi } from './pulihkan';
import { useSesiInspeksi } from './sesi';

/** By session, the screens that watch it. The last one that came asks the server for all of them. */
const usePengamat = create<ReadonlyMap<string, readonly symbol[]>>()(() => new Map());

function usePenanya(sesiId: string | null): boolean {
  const [saya] = useState(() => Symbol('pengamat sesi'));
  useEffect(() => {
    if (!sesiId) return;
    const ubah = (susun: (pengamat: readonly symbol[]) => readonly symbol[]) =>
      usePengamat.setState((semua) => new Map(semua).set(sesiId, susun(semua.get(sesiId) ?? [])), true);
    ubah((pengamat) => [...pengamat, saya]);
    return () => ubah((pengamat) => pengamat.filter((satu) => satu !== saya));
  }, [sesiId, saya]);
  return usePengamat((semua) => sesiId !== null && semua.get(sesiId)?.at(-1) === saya);
}

/** Whether the phone still waits for something that only the server can tell of a session. */
function masihDinanti({ idLaporan, hasil }: SesiInspeksi): boolean {
  return (
    !idLaporan ||
    hasil.some(
      ({ fotoUrl, kondisi, temuan }) =>
        !fotoUrl || temuan.some((satu) => !satu.idLaporan) || (kondisi === 'TEMUAN' && temuan.length === 0),
    )
  );
}

/** By session, which answer was brought into the phone's copy last: several screens get the same one. */
const sudahDigabung = new Map<string, number>();

function gabungSekali(jawaban: JawabanServer<DetailSesiServer>, diterima: number): void {
  const { id } = jawaban.isi.inspeksi;
  if (sudahDigabung.get(id) === diterima) return;
  sudahDigabung.set(id, diterima);
  gabungDariServer(jawaban).catch((failure: unknown) =>
    log.warn('[inspeksi-rutin] salinan server gagal digabung', { id, err: failureText(failure) }),
  );
}

export interface SesiAktif {
  /** The phone's sessions are known. Until then `aktif` is null. */
  siap: boolean;
  aktif: SesiInspeksi | null;
  tier: Tier;
  /** The server is being asked for a session that could run here again. */
  melanjutkan: boolean;
}

/** The running session of a tier, kept up to date with the server. Without a tier, of the one that has a session. */
export function useSesiAktif(diminta?: Tier | '1' | '2'): SesiAktif {
  const { melanjutkan } = usePulihkanSesiInspeksi();
  const userId = useAuth((state) => state.user?.id);
  const sesiServer = useAuth((state) => state.sesiServer);
  const terhubung = useTerhubung();
  const siap = useSesiInspeksi((state) => state.siap && state.userId === userId);
  const tier = useSesiInspeksi(({ aktifTier }) => pilihTierAktif(aktifTier, diminta));
  const sesi = useSesiInspeksi(({ aktifTier }) => aktifTier[tier]);
  const aktif = siap ? sesi : null;

  const sesiId = aktif?.id ?? null;
  const penanya = usePenanya(sesiId);
  const { data, dataUpdatedAt } = useQuery({
    queryKey: [...QK_INSPEKSI.aktifServer, sesiId],
    queryFn: () => tanyaSesi(sesiId ?? ''),
    enabled: sesiId !== null && sesiServer && terhubung,
    staleTime: 30 * SECOND_MS,
    retry: false,
    refetchInterval: penanya && aktif ? (masihDinanti(aktif) ? 1 : 2) * MINUTE_MS : false,
    // An answer has to come with the queues of its own time, also when its content is that of the last one.
    structuralSharing: false,
  });
  useEffect(() => {
    if (data) gabungSekali(data, dataUpdatedAt);
  }, [data, dataUpdatedAt]);

  return { siap, aktif, tier, melanjutkan };
}
