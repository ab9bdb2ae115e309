/*
 * Looks up named option lists in the replica's master_dropdown table and turns to the server when
 * the replica can't supply them. The general hook reduces options to texts, while the owner hook
 * passes the raw list to daftarPemilik, which keeps the active flags. Both use kueriDropdown, so
 * requests for the same name share one cache entry.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';

import { usePowerSyncEnabled } from '@/shared/replica/enabled';
import { useLiveQuery } from '@/shared/replica/use-live-query';
import { parseJson } from '@/shared/util/json';

import { type JawabanDropdown, masterApi } from './api';
import { hasilReplika, kueriServer, type MasterQueryResult } from './lookup';
import { daftarPemilik, NAMA_DROPDOWN_PEMILIK, type OpsiPemilik } from './material';
import { ingatPerDaftar } from './per-daftar';
import type { Baris } from './rekaman';

export interface MasterDropdownOptions {
  nama: string;
  options: readonly string[];
}

type BarisDropdown = Baris<'master_dropdown'>;

function opsiReplika(baris: BarisDropdown | undefined): string[] {
  // `??` skips only null and undefined: an empty text in `values` still hides `data`.
  const isi = baris?.values ?? baris?.data;
  const daftar = typeof isi === 'string' ? parseJson(isi) : null;
  // Only texts survive: `["A", {"label": "B"}]` gives `["A"]`. If none is left, the list counts as
  // empty and the server is asked.
  return Array.isArray(daftar) ? daftar.filter((opsi) => typeof opsi === 'string') : [];
}

const bacaReplika = ingatPerDaftar((rows: readonly BarisDropdown[], nama: string): MasterDropdownOptions => ({
  nama,
  options: opsiReplika(rows[0]),
}));

const useBarisDropdown = (nama: string) =>
  useLiveQuery<BarisDropdown>('SELECT * FROM master_dropdown WHERE nama = ? LIMIT 1', [nama]);

export function useMasterDropdownOptionsPS(nama: string): MasterQueryResult<MasterDropdownOptions> {
  const { rows, isLoading } = useBarisDropdown(nama);
  return hasilReplika(bacaReplika(rows, nama), isLoading);
}

/** The query for a named list, shared so that the server is asked only once. */
const kueriDropdown = (nama: string) => kueriServer(['dropdown', nama], () => masterApi.listDropdown(nama));

/** An option is a text, or an object that names one. */
export function teksOpsi(opsi: unknown): string {
  if (typeof opsi === 'string') return opsi;
  // Object() turns null and undefined into an empty object, so destructuring can't throw and the
  // result is an empty text.
  const { label, value, nama } = Object(opsi) as Record<string, string | undefined>;
  return String(label ?? value ?? nama ?? '');
}

/**
 * Being a module-level function, it keeps its identity between renders, so the query doesn't rerun
 * `select` without new data.
 */
function opsiServer(jawaban: JawabanDropdown): string[] {
  const values = jawaban.dropdown?.[0]?.values;
  return Array.isArray(values) ? values.map(teksOpsi).filter((teks) => teks !== '') : [];
}

/**
 * One shared array keeps the useMemo below stable while the server has no data; a new `[]` on each
 * render would defeat it.
 */
const TANPA_OPSI: readonly string[] = [];

/** The texts of a named list, from the server where the replica has none. */
export function useMasterDropdownOptions(nama: string) {
  const replika = useMasterDropdownOptionsPS(nama);
  // While the replica is still loading, its emptiness proves nothing, so the server has to wait
  // unless PowerSync is disabled.
  const kosong = !usePowerSyncEnabled() || (!replika.isLoading && replika.data.options.length === 0);
  const { data = TANPA_OPSI, isFetching } = useQuery({
    ...kueriDropdown(nama),
    select: opsiServer,
    subscribed: kosong && nama !== '',
  });
  // Options from the replica win even when the cache also holds an answer from the server.
  const options = replika.data.options.length > 0 ? replika.data.options : data;
  const isLoading = replika.isLoading || (kosong && isFetching);
  return useMemo(() => ({ ...replika, options, isLoading }), [replika, options, isLoading]);
}

/** Whose material a report can name. The server is asked only when the replica has no such list. */
export function usePemilikMaterial(): readonly OpsiPemilik[] {
  const { rows, isLoading } = useBarisDropdown(NAMA_DROPDOWN_PEMILIK);
  // Null means that the replica holds no value at all. A stored but empty list is not null, so it
  // doesn't lead to the server.
  const diReplika = rows[0]?.values ?? rows[0]?.data ?? null;
  const { data } = useQuery({ ...kueriDropdown(NAMA_DROPDOWN_PEMILIK), subscribed: !isLoading && diReplika === null });
  const sumber = diReplika ?? data?.dropdown?.[0]?.values;
  // Without a source, as during loading, daftarPemilik returns its built-in owners, so the choice
  // is never empty.
  return useMemo(() => daftarPemilik(sumber), [sumber]);
}
