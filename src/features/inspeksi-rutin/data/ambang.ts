import { useQuery, useQueryClient, type QueryFunctionContext } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { keyValueStore } from '@/platform/key-value';
import { apiClient } from '@/shared/api/client';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { log } from '@/shared/monitoring/log';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { nowIsoUtc } from '@/shared/util/wita';

import { AMBANG_BAWAAN, type AmbangTier2 } from '../aturan/ukur';

const KUNCI_SALINAN = 'inspeksi-tier:ambang:v1';

interface SalinanAmbang {
  ambang: AmbangTier2;
  disimpanAt: string | null;
}

/** The thresholds in use, and where they come from: the server just now, the phone's copy, or the app itself. */
export interface InfoAmbang extends SalinanAmbang {
  sumber: 'server' | 'salinan' | 'bawaan';
}

const BAWAAN: InfoAmbang = { ambang: AMBANG_BAWAAN, sumber: 'bawaan', disimpanAt: null };

/** The four thresholds, or null unless each is a number: a level must not follow from half an answer. */
export function ambangSah(nilai: unknown): AmbangTier2 | null {
  if (!isPlainObject(nilai)) return null;
  const { termoWaspadaC, termoKritisC, pdWaspadaDb, pdKritisDb } = nilai;
  const ambang = { termoWaspadaC, termoKritisC, pdWaspadaDb, pdKritisDb };
  return Object.values(ambang).every(Number.isFinite) ? (ambang as AmbangTier2) : null;
}

/** The phone's copy, for all users alike. */
export async function bacaSalinanAmbang(): Promise<SalinanAmbang | null> {
  const isi = parseJson((await keyValueStore.get(KUNCI_SALINAN).catch(() => null)) ?? '');
  const ambang = ambangSah(isi);
  return ambang && { ambang, disimpanAt: teksAtauNull(objekAtauKosong(isi).disimpanAt) };
}

const QK_AMBANG = ['inspeksi-tier', 'ambang'];
const QK_SALINAN = [...QK_AMBANG, 'salinan'];

async function ambilAmbang({ client }: QueryFunctionContext): Promise<AmbangTier2 | null> {
  const ambang = ambangSah((await apiClient.get('/api/inspeksi-tier/ambang')).data);
  if (!ambang) return null;
  const disimpanAt = nowIsoUtc();
  client.setQueryData<SalinanAmbang>(QK_SALINAN, { ambang, disimpanAt });
  keyValueStore.set(KUNCI_SALINAN, JSON.stringify({ ...ambang, disimpanAt })).catch((gagal: unknown) => {
    log.warn('[inspeksi-tier] salinan ambang gagal disimpan', { err: String(gagal) });
  });
  return ambang;
}

const KUERI_AMBANG = { queryKey: QK_AMBANG, queryFn: ambilAmbang, staleTime: MINUTE_MS, retry: 1 };

/**
 * Fetches each day's thresholds while there is a signal: measurements are made where there is none. It doesn't hold on to the answer,
 * so that a form says hours later that it has a copy.
 */
export function useSiapkanAmbang(): void {
  const client = useQueryClient();
  const bisaTanya = useBisaTanya();
  const hariIni = useHariIniWita();
  useEffect(() => {
    if (bisaTanya) void client.prefetchQuery(KUERI_AMBANG);
  }, [client, bisaTanya, hariIni]);
}

/** From which value on a measurement is Waspada or Kritis. Without a signal, the last known thresholds hold. */
export function useAmbangTier2(enabled = true): InfoAmbang {
  const { data: ambang } = useQuery({ ...KUERI_AMBANG, enabled });
  const { data: salinan } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: QK_SALINAN,
    queryFn: bacaSalinanAmbang,
    staleTime: Infinity,
    enabled,
  });
  return useMemo(() => {
    if (ambang) return { ambang, sumber: 'server', disimpanAt: null };
    return salinan ? { ...salinan, sumber: 'salinan' } : BAWAAN;
  }, [ambang, salinan]);
}
