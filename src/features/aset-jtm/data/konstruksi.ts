import { useMemo } from 'react';

import { teksOpsi } from '@/shared/master/dropdown';
import type { Baris } from '@/shared/master/rekaman';
import { useLiveQuery } from '@/shared/replica/use-live-query';
import { parseJson } from '@/shared/util/json';

import { KATEGORI_KONSTRUKSI, NAMA_DROPDOWN_KONSTRUKSI_LAMA, namaDropdownKonstruksi } from '../format';

export type TipePerKategori = ReadonlyMap<string, readonly string[]>;

function tipePerKategori(rows: readonly Baris<'master_dropdown'>[]): TipePerKategori {
  const perNama = new Map<unknown, string[]>();
  for (const { nama, values, data } of rows) {
    const teks = values ?? data;
    const opsi = typeof teks === 'string' ? parseJson(teks) : null;
    if (Array.isArray(opsi)) perNama.set(nama, [...new Set(opsi.map((satu) => teksOpsi(satu).trim()).filter(Boolean))]);
  }
  return new Map(
    KATEGORI_KONSTRUKSI.map(({ nilai }) => {
      const lama = nilai === 'SUTM' ? perNama.get(NAMA_DROPDOWN_KONSTRUKSI_LAMA) : undefined;
      return [nilai, perNama.get(namaDropdownKonstruksi(nilai)) ?? lama ?? []];
    }),
  );
}

/** The construction types of each category, from the replica. */
export function useOpsiKonstruksiPS(): { perKategori: TipePerKategori; isLoading: boolean } {
  const sql = 'SELECT * FROM master_dropdown WHERE nama LIKE ?';
  const { rows, isLoading } = useLiveQuery<Baris<'master_dropdown'>>(sql, ['jtm_konstruksi%']);
  return { perKategori: useMemo(() => tipePerKategori(rows), [rows]), isLoading };
}
