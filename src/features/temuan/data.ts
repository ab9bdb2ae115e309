import { useQuery } from '@tanstack/react-query';

import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { bacaDariHp } from '@/shared/laporan/baca-rekaman';
import type { ParamsDaftar } from '@/shared/laporan/bacaan';
import { bacaDaftarUtuh, dalamJawaban } from '@/shared/laporan/salinan-daftar';
import { SABAR_MS } from '@/shared/network/tanpa-jawaban';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { MINUTE_MS } from '@/shared/util/durasi';
import { tunggu } from '@/shared/util/tunggu';

import { temuanApi } from './api';
import { QK_TEMUAN } from './kunci';
import { bacaTemuan, type TemuanRecord } from './rekaman';

const SEGAR_MS = 5 * MINUTE_MS;

export function useTemuanList(params: ParamsDaftar = {}, { enabled = true } = {}) {
  const queryKey = QK_TEMUAN.daftar(params);
  // By default each new answer is compared with the old one in depth. For a long list that costs more than drawing it.
  const queryFn = () =>
    bacaDaftarUtuh({
      kind: 'temuan',
      ambil: () => temuanApi.list(params),
      rows: ({ temuan }) => temuan,
      mencakup: (salinan, { temuan }) => dalamJawaban(salinan, params, temuan.length),
    });
  return useQuery({ queryKey, queryFn, staleTime: SEGAR_MS, structuralSharing: false, enabled });
}

/** The findings that came from this phone instead of the server. */
const dariHp = new WeakSet<object>();

async function bacaSatuDariHp(id: string): Promise<TemuanRecord | null> {
  const salinan = await bacaDariHp('temuan', id, { barisUtuh: true });
  if (!salinan) return null;
  const temuan = { ...bacaTemuan(salinan) };
  dariHp.add(temuan);
  return temuan;
}

/**
 * The server's finding, which the phone keeps: whoever has opened the form of its report must find it there again without a signal,
 * also when the app has ended meanwhile.
 */
async function bacaDariServer(id: string): Promise<TemuanRecord> {
  const userId = useAuth.getState().user?.id;
  const dibaca = Date.now();
  const temuan = await temuanApi.get(id);
  // Who has signed out meanwhile leaves nothing on the phone.
  if (useAuth.getState().user?.id === userId) cacheDetail('temuan', id, temuan, { dibaca }).catch(() => {});
  return temuan;
}

/**
 * Without an answer of the server, the phone's copy: an executor fills in the report of a saved finding from it. An answer that comes
 * after that goes to `terlambat`.
 */
async function bacaSatu(id: string, terlambat: (temuan: TemuanRecord) => void): Promise<TemuanRecord> {
  const jawaban = bacaDariServer(id);
  try {
    const lama = await Promise.race([jawaban.then(() => false), tunggu(SABAR_MS).then(() => true)]);
    const salinan = lama ? await bacaSatuDariHp(id).catch(() => null) : null;
    if (!salinan) return await jawaban;
    jawaban.then(terlambat, () => {});
    return salinan;
  } catch (failure) {
    const salinan = isServersVerdict(failure, 403, 404) ? null : await bacaSatuDariHp(id);
    if (!salinan) throw failure;
    return salinan;
  }
}

export function useTemuanDetail(temuanId: string | null | undefined) {
  const id = temuanId ?? '';
  return useQuery({
    queryKey: QK_TEMUAN.detail(id),
    queryFn: ({ client, queryKey }) =>
      // Another user may have signed in meanwhile. Then there is nothing left to replace.
      bacaSatu(id, (temuan) => client.setQueryData<TemuanRecord>(queryKey, (lama) => lama && temuan)),
    // A copy is read again as soon as there is a network.
    staleTime: ({ state: { data } }) => (data && dariHp.has(data) ? 0 : SEGAR_MS),
    structuralSharing: false,
    enabled: id !== '',
  });
}

/** Reads the reports of a finding. It always asks the server again, because one may have been started just now. */
export function useTemuanLaporanChain(temuanId: string | null | undefined) {
  const id = temuanId ?? '';
  return useQuery({
    queryKey: QK_TEMUAN.rantai(id),
    queryFn: () => temuanApi.getLaporanChain(id),
    staleTime: 0,
    refetchOnMount: 'always',
    refetchOnWindowFocus: 'always',
    enabled: id !== '',
  });
}
