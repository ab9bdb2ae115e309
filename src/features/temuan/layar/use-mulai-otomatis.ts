import type { Href } from 'expo-router';
import { useEffect, useRef } from 'react';

import { bacaAntreEksekutor } from '@/features/work-order/data/laporan-di-hp';
import { laporanMenungguUntuk } from '@/features/work-order/data/laporan-menunggu';
import { resolveEksekusiRoute } from '@/features/work-order/rute';
import { useAuth } from '@/shared/auth/store';

import type { TemuanRecord } from '../rekaman';

/** The form that answers a finding, filled from it. Null when this role has none for its class. */
export function ruteEksekusi(role: string | undefined, { id, klasifikasi }: TemuanRecord): Href | null {
  const rute = resolveEksekusiRoute(role, klasifikasi);
  return rute ? (`${rute}?fromTemuan=${encodeURIComponent(id)}` as Href) : null;
}

interface MulaiOtomatis {
  diminta: boolean;
  /** The user may start the report, and all that could speak against it has answered. */
  siap: boolean;
  temuan: TemuanRecord;
  fokus: boolean;
  /** Shared with the button that does the same, so that only one of them opens the form. */
  buka: (rute: Href) => void;
}

/** Opens the report's form by itself when a link has asked for it, once. */
export function useMulaiOtomatis({ diminta, siap, temuan, fokus, buka }: MulaiOtomatis): void {
  const dimulai = useRef(false);
  const role = useAuth(({ user }) => user?.role);
  const userId = useAuth(({ user }) => user?.id ?? '');
  const masihFokus = useRef(fokus);
  useEffect(() => {
    masihFokus.current = fokus;
    return () => {
      masihFokus.current = false;
    };
  }, [fokus]);
  useEffect(() => {
    if (!diminta || !siap || !fokus || dimulai.current) return;
    dimulai.current = true;
    const rute = ruteEksekusi(role, temuan);
    if (!rute) return;
    // The outbox may not have been read yet, and a report in it must not be begun a second time.
    void bacaAntreEksekutor(userId)
      .catch(() => [])
      .then((antre) => {
        const belumAda = laporanMenungguUntuk(antre, { temuanId: temuan.id }) === 'tidak-ada';
        if (belumAda && masihFokus.current) buka(rute);
      });
  }, [diminta, siap, fokus, role, userId, temuan, buka]);
}
