import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { QK_FOKUS } from '@/shared/api/kunci-kueri';
import type { Role } from '@/shared/auth/roles';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';

import { fokusApi } from './api';
import { bacaDiterimaDiGardu, denganInspeksi, denganUkur, type JenisDiGardu } from './gardu-dikerjakan';
import { NAMA_PERLU_UKUR } from './kunci';
import {
  normalisasiGarduJatuhTempo,
  normalisasiGarduPerluUkur,
  type DataGarduJatuhTempo,
  type DataGarduPerluUkur,
} from './rekaman';
import { useSumberTersimpan, type SumberTersimpan } from './use-sumber-tersimpan';

/** The server works out the loads of substations some time after it has taken a measurement. */
const SUSULAN_MS = 35 * SECOND_MS;

/**
 * An answer of the server, and what it may lack because that was accepted only a moment before. Without a signal after that,
 * the officer would be asked for it once more.
 */
async function denganBaruDiterima<Data>(tanya: () => Promise<Data>, resourceType: JenisDiGardu) {
  const sejak = Date.now() - SUSULAN_MS;
  const data = await tanya();
  return { data, pekerjaan: await bacaDiterimaDiGardu(resourceType, sejak) };
}

export const JATUH_TEMPO: SumberTersimpan<DataGarduJatuhTempo> = {
  nama: 'gardu-jatuh-tempo',
  async ambil() {
    const { data, pekerjaan } = await denganBaruDiterima(fokusApi.garduJatuhTempo, 'inspeksi_gardu');
    return data && { ...data, gardu: [...denganInspeksi(data.gardu, pekerjaan)] };
  },
  segarMs: 10 * MINUTE_MS,
  dariSalinan: normalisasiGarduJatuhTempo,
};

export const PERLU_UKUR: SumberTersimpan<DataGarduPerluUkur> = {
  nama: NAMA_PERLU_UKUR,
  async ambil() {
    const { data, pekerjaan } = await denganBaruDiterima(fokusApi.garduPerluUkur, 'pengukuran_gardu');
    return data && { ...data, gardu: [...denganUkur(data.gardu, pekerjaan)] };
  },
  segarMs: 10 * MINUTE_MS,
  dariSalinan: normalisasiGarduPerluUkur,
};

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
