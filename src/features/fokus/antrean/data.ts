import { useEffect, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { getCreates } from '@/shared/mutation-queue/queue/rekaman';

import { antreDariMutasi, MODUL_DRAF_EKSEKUTOR, type AntreEksekutor } from './kunci';

const JENIS_REKAMAN = MODUL_DRAF_EKSEKUTOR.map((modul) => modul.replaceAll('-', '_'));
const KOSONG: AntreEksekutor[] = [];

/** The executor reports that this user has made on this phone and that the outbox still knows. */
export async function bacaAntreEksekutor(userId: string): Promise<AntreEksekutor[]> {
  return (await getCreates(userId, JENIS_REKAMAN)).flatMap((row) => antreDariMutasi(row) ?? []);
}

/** Follows `bacaAntreEksekutor` of the signed-in user. The last list stays when a read fails. */
export function useAntreEksekutor(): AntreEksekutor[] {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const [terbaca, setTerbaca] = useState({ userId, antre: KOSONG });

  useEffect(() => {
    let terakhir = 0;
    async function baca(): Promise<void> {
      const bacaan = ++terakhir;
      try {
        const antre = userId ? await bacaAntreEksekutor(userId) : KOSONG;
        if (bacaan === terakhir) setTerbaca({ userId, antre });
      } catch (galat) {
        log.warn('[fokus] antrean kirim gagal dibaca', { err: failureText(galat) });
      }
    }
    void baca();
    const berhenti = onRecordChanged(({ resourceType }) => {
      if (JENIS_REKAMAN.includes(resourceType)) void baca();
    });
    return () => {
      terakhir = -1;
      berhenti();
    };
  }, [userId]);

  return terbaca.userId === userId ? terbaca.antre : KOSONG;
}
