/*
 * Provides React hooks for the master tables, fed by live queries on the local replica and, where
 * a table's rule allows it, by the server. A hook pair from buatLookup maps rows with `rekaman`,
 * wraps them with `isi`, and lets `sumber` decide when useMaster switches to the server's answer.
 * With PowerSync disabled, useMaster takes the server's answer whatever the rule says. The
 * findings also share a module-level copy of their last filled list, and the evidence list is read
 * from the replica alone.
 */
import { useEffect } from 'react';

import { useLiveQuery } from '@/shared/replica/use-live-query';

import { masterApi } from './api';
import { buatLookup, type MasterQueryResult, sumber } from './lookup';
import { ingatPerDaftar } from './per-daftar';
import {
  type Baris,
  masterEvidenGardu,
  masterFormulaGardu,
  masterJenisPohon,
  masterMaterial,
  masterPekerjaan,
  masterPenyulang,
  type MasterTemuan,
  masterTemuan,
  masterUnit,
} from './rekaman';

/**
 * With hanyaReplika an empty table is a final answer: zero rows give a total of 0, and no request
 * follows while PowerSync is enabled.
 */
export const { usePS: useMasterPenyulangPS, useMaster: useMasterPenyulang } = buatLookup({
  sql: 'SELECT * FROM master_penyulang ORDER BY up3, ulp, penyulang',
  rekaman: masterPenyulang,
  // This shape must also satisfy the type of the server's answer, because useMaster returns one or
  // the other.
  isi: (penyulang) => ({ total: penyulang.length, penyulang }),
  kunci: 'penyulang',
  server: () => masterApi.listPenyulang(),
  sumber: sumber.hanyaReplika,
});

export const { usePS: useMasterUnitPS, useMaster: useMasterUnit } = buatLookup({
  sql: 'SELECT * FROM master_unit ORDER BY up3, ulp, sub_ulp',
  rekaman: masterUnit,
  isi: (unit) => ({ total: unit.length, unit }),
  kunci: 'unit',
  server: () => masterApi.listUnit(),
  sumber: sumber.hanyaReplika,
});

export const { usePS: useMasterJenisPohonPS, useMaster: useMasterJenisPohon } = buatLookup({
  sql: 'SELECT * FROM master_jenis_pohon ORDER BY nama ASC',
  rekaman: masterJenisPohon,
  isi: (jenisPohon) => ({ total: jenisPohon.length, jenisPohon }),
  kunci: 'jenis-pohon',
  server: () => masterApi.listJenisPohon(),
  sumber: sumber.hanyaReplika,
});

/**
 * The server query may start before the first read of the replica ends. Once rows arrive,
 * useMaster returns them and unsubscribes from the query.
 */
export const { usePS: useMasterPekerjaanJtmPS, useMaster: useMasterPekerjaanJtm } = buatLookup({
  sql: 'SELECT * FROM master_pekerjaan_jtm ORDER BY kategori, jenis, item',
  rekaman: masterPekerjaan,
  isi: (pekerjaan) => ({ total: pekerjaan.length, pekerjaan }),
  kunci: 'pekerjaan-jtm',
  server: () => masterApi.listPekerjaanJtm(),
  sumber: sumber.serverSelagiKosong,
});

/**
 * Shares its row reader with the JTM catalogue, but needs its own `kunci`, or both would use one
 * cache entry.
 */
export const { usePS: useMasterPekerjaanGarduPS, useMaster: useMasterPekerjaanGardu } = buatLookup({
  sql: 'SELECT * FROM master_pekerjaan_gardu ORDER BY kategori, jenis, item',
  rekaman: masterPekerjaan,
  isi: (pekerjaan) => ({ total: pekerjaan.length, pekerjaan }),
  kunci: 'pekerjaan-gardu',
  server: () => masterApi.listPekerjaanGardu(),
  sumber: sumber.serverSelagiKosong,
});

export const { usePS: useMasterMaterialPS, useMaster: useMasterMaterial } = buatLookup({
  sql: 'SELECT * FROM master_material ORDER BY kategori, item',
  rekaman: masterMaterial,
  isi: (material) => ({ total: material.length, material }),
  kunci: 'material',
  server: () => masterApi.listMaterial(),
  sumber: sumber.serverSelagiKosong,
});

/**
 * A NULL in `active` counts as active. Emptiness is judged after this filter, so a table with only
 * inactive rows also leads to the server.
 */
export const { usePS: useMasterFormulaGarduPS, useMaster: useMasterFormulaGardu } = buatLookup({
  sql: 'SELECT * FROM master_formula_gardu WHERE active = 1 OR active IS NULL ORDER BY urutan, nama',
  rekaman: masterFormulaGardu,
  isi: (formulas) => ({ formulas }),
  kunci: 'formula-gardu',
  server: () => masterApi.listFormulaGardu(),
  sumber: sumber.serverSetelahBacaKosong,
});

const temuan = buatLookup({
  sql: 'SELECT * FROM master_temuan WHERE aktif = 1 OR aktif IS NULL ORDER BY kategori, jenis, prioritas',
  rekaman: masterTemuan,
  isi: (temuan) => ({ total: temuan.length, temuan }),
  kunci: 'temuan',
  server: () => masterApi.listTemuan(),
  sumber: sumber.serverSetelahBacaKosong,
});
export const useMasterTemuanPS = temuan.usePS;

/**
 * Outlives the component that filled it, so a screen opened later can start from this list.
 */
let temuanTerakhir: MasterQueryResult<{ total: number; temuan: readonly MasterTemuan[] }> | null = null;

/** Returns the kinds of findings. While the replica is being read, it returns the last known list. */
export function useMasterTemuan() {
  const replika = useMasterTemuanPS();
  const hasil = temuan.useMaster();
  useEffect(() => {
    // An empty result must not replace the remembered list, or there would be nothing to show
    // during the next read.
    if (replika.data.total > 0) temuanTerakhir = replika;
  }, [replika]);
  // With nothing remembered yet, the caller gets the ordinary result, including its loading state.
  return replika.isLoading ? (temuanTerakhir ?? hasil) : hasil;
}

const bacaEviden = ingatPerDaftar((rows: readonly Baris<'master_eviden_gardu'>[], isLoading: boolean) => ({
  data: rows.map(masterEvidenGardu),
  isLoading,
}));

export function useMasterEvidenGarduListPS() {
  // Unlike the formulas and findings, a row with NULL in its flag is left out here.
  const sql = 'SELECT * FROM master_eviden_gardu WHERE is_active = 1 ORDER BY urutan ASC, nama ASC';
  const { rows, isLoading } = useLiveQuery<Baris<'master_eviden_gardu'>>(sql);
  return bacaEviden(rows, isLoading);
}
