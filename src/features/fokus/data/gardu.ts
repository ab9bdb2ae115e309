import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import type { Role } from '@/shared/auth/roles';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';

import { QK_FOKUS } from './kunci';
import { fokusApi } from './api';
import { bacaDiterimaDiGardu, denganInspeksi, denganUkur } from './gardu-dikerjakan';
import {
  normalisasiGarduJatuhTempo,
  normalisasiGarduPerluUkur,
  type DataGarduJatuhTempo,
  type DataGarduPerluUkur,
} from './rekaman';
import { useSumberTersimpan, type SumberTersimpan } from './use-sumber-tersimpan';

// An answer may lack what the server has accepted a moment ago. Without a signal after that, it would be asked for once more.

export const JATUH_TEMPO: SumberTersimpan<DataGarduJatuhTempo> = {
  nama: 'gardu-jatuh-tempo',
  async ambil() {
    const data = await fokusApi.garduJatuhTempo();
    return data && { ...data, gardu: [...denganInspeksi(data.gardu, await bacaDiterimaDiGardu('inspeksi_gardu'))] };
  },
  segarMs: 10 * MINUTE_MS,
  dariSalinan: normalisasiGarduJatuhTempo,
};

export const PERLU_UKUR: SumberTersimpan<DataGarduPerluUkur> = {
  nama: 'gardu-perlu-ukur',
  async ambil() {
    const data = await fokusApi.garduPerluUkur();
    return data && { ...data, gardu: [...denganUkur(data.gardu, await bacaDiterimaDiGardu('pengukuran_gardu'))] };
  },
  segarMs: 10 * MINUTE_MS,
  dariSalinan: normalisasiGarduPerluUkur,
};

/** The server works out the loads of substations some time after it has taken a measurement. */
const SUSULAN_MS = 35 * SECOND_MS;

const PENGUKUR: readonly Role[] = ['INSPEKSI', 'YANTEK', 'TL_ULP', 'TL_UP3'];

/** Whether the queue of a role offers substations to measure. */
export const bolehUkurFokus = (role: Role | null | undefined): boolean => !!role && PENGUKUR.includes(role);

/** The substations of the user's units that are due for an inspection. */
export const useGarduJatuhTempo = (aktif = true) => useSumberTersimpan(JATUH_TEMPO, { aktif });

/** The substations of the user's units whose load has to be measured. */
export function useGarduPerluUkur(aktif: boolean) {
  const client = useQueryClient();
  const hasil = useSumberTersimpan(PERLU_UKUR, { aktif });
  const { bolehBaca } = hasil;

  useEffect(() => {
    if (!bolehBaca) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const berhenti = onRecordChanged(({ where }) => {
      if (where !== 'server') return;
      clearTimeout(timer);
      timer = setTimeout(() => void client.invalidateQueries({ queryKey: [...QK_FOKUS, PERLU_UKUR.nama] }), SUSULAN_MS);
    });
    return () => {
      clearTimeout(timer);
      berhenti();
    };
  }, [bolehBaca, client]);

  return hasil;
}
