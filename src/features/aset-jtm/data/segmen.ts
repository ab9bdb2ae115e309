import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';

import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { asetJtmApi, asetJtmTulisApi } from '../api';
import { kunciDariId, kunciSegmenDariLine } from '../format';
import type { JtmLine, KunciSegmen } from '../rekaman';
import type { BingkaiJtm } from '../rekaman-segmen';
import { DISIMPAN_MS, SEGAR_MS } from './kueri';

const SEKALI_ULANG = { ...TANPA_MENUNGGU, retry: 1 };

/**
 * Finds a line by its id, with its key for the server. For a line that isn't in the list, the key is read from the id.
 */
export function useLineMenurutId(lines: readonly JtmLine[], id: string) {
  return useMemo(() => {
    const line = lines.find((satu) => satu.id === id);
    return { line, kunci: id === '' ? null : line ? kunciSegmenDariLine(line) : kunciDariId(id) };
  }, [lines, id]);
}

/** The full record of a segment. Its data is null when the user's area has none of that key. */
export function useAsetJtmSegmen(id: string, kunci: KunciSegmen | null) {
  return useQuery({
    ...SEKALI_ULANG,
    queryKey: ['aset-jtm', 'segmen', id],
    queryFn: () => kunci && asetJtmApi.segmen(kunci),
    enabled: useTerhubung() && kunci !== null,
    staleTime: SEGAR_MS,
    gcTime: DISIMPAN_MS,
  });
}

/** The record that the editor starts from. It is read at each opening, and never again while the editor is open. */
export function useSegmenAwal(id: string, kunci: KunciSegmen | null) {
  return useQuery({
    ...SEKALI_ULANG,
    queryKey: ['aset-jtm', 'editor-awal', id],
    queryFn: () => kunci && asetJtmApi.segmen(kunci),
    enabled: useTerhubung() && kunci !== null,
    staleTime: Infinity,
    gcTime: 0,
    refetchOnWindowFocus: false,
  });
}

export function useRiwayatSegmenJtm(id: string, aktif: boolean) {
  return useQuery({
    ...SEKALI_ULANG,
    queryKey: ['aset-jtm', 'riwayat', id],
    queryFn: () => asetJtmApi.riwayat(id),
    enabled: useTerhubung() && aktif && id !== '',
    staleTime: MINUTE_MS,
  });
}

export function useWilayahTulisJtm(aktif = true) {
  return useQuery({
    ...SEKALI_ULANG,
    queryKey: ['aset-jtm', 'wilayah-tulis'],
    queryFn: () => asetJtmTulisApi.wilayahTulis(),
    enabled: useTerhubung() && aktif,
    staleTime: 10 * MINUTE_MS,
  });
}

/** The poles inside a map's frame. While a new frame loads, the poles of the previous one stay. */
export function useTiangBingkaiJtm(bingkai: BingkaiJtm | null) {
  return useQuery({
    ...SEKALI_ULANG,
    queryKey: ['aset-jtm', 'tiang-bingkai', bingkai],
    queryFn: () => bingkai && asetJtmTulisApi.tiangBingkai(bingkai),
    enabled: useTerhubung() && bingkai !== null,
    staleTime: MINUTE_MS,
    placeholderData: keepPreviousData,
  });
}
