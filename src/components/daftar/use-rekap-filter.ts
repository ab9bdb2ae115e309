import { useDeferredValue, useMemo, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import {
  bangunIndeksCari,
  DIMENSI_BAKU,
  dimensiTampil,
  hitungKunci,
  kunciStatus,
  ujiPilihan,
  type BarisRekap,
  type KunciRekap,
  type PilihanRekap,
} from '@/shared/dashboard/rekap-filter';
import { alihNilai, lepasNilai } from '@/shared/dashboard/saring';
import { alihDiDaftar } from '@/shared/util/alih';
import { samaPerElemen } from '@/shared/util/pembanding';

/** Keep the functions stable: a new one goes through all rows again. */
export interface OpsiFilter<T> {
  /** What the sheet offers, where not `DIMENSI_BAKU`. */
  dimensions?: readonly KunciRekap[];
  /** Adds a search box, which looks into these values of a row. */
  cari?: { teks: (row: T) => readonly unknown[]; placeholder?: string };
  /** For rows whose fields have other names, or that have a derived one such as the load category. */
  bidang?: (row: T) => BarisRekap;
}

/** What `RekapFilterBar` shows and changes. */
export interface FilterRekap {
  /** All rows, as the filter reads them. */
  rows: readonly BarisRekap[];
  /** What the sheet offers to this user. */
  dimensi: readonly KunciRekap[];
  pilihan: PilihanRekap;
  alih: (key: KunciRekap, nilai: string) => void;
  lepas: (key: KunciRekap) => void;
  status: readonly string[];
  /** Without a status, all are shown again. */
  alihStatus: (status?: string) => void;
  /** How many rows pass the search and the sheet, in all and by status. */
  jumlah: number;
  jumlahStatus: ReadonlyMap<string, number>;
  cari?: { teks: string; placeholder?: string; ubah: (teks: string) => void };
  reset: () => void;
  /** A text that changes with each choice, for the `saringan` of a `DaftarSeksi`. */
  kunci: string;
}

const TANPA_PILIHAN: PilihanRekap = {};
const SEMUA_STATUS: readonly string[] = [];

/** A list that keeps its identity for as long as it holds the same rows. */
function useDaftarTetap<T>(daftar: readonly T[]): readonly T[] {
  const [terakhir, setTerakhir] = useState({ sumber: daftar, hasil: daftar });
  if (terakhir.sumber === daftar) return terakhir.hasil;
  const hasil = samaPerElemen(terakhir.hasil, daftar) ? terakhir.hasil : daftar;
  setTerakhir({ sumber: daftar, hasil });
  return hasil;
}

/** The search, the status pills and the filter sheet of a recap. Its choices stay when the rows change. */
export function useRekapFilter<T extends object>(
  rows: readonly T[],
  { dimensions = DIMENSI_BAKU, cari, bidang }: OpsiFilter<T> = {},
): { hasil: readonly T[]; filter: FilterRekap } {
  const role = useAuth(({ user }) => user?.role);
  const dimensi = useMemo(() => dimensiTampil(dimensions, role), [dimensions, role]);
  const [pilihan, setPilihan] = useState(TANPA_PILIHAN);
  // A choice goes with its dimension: nobody could see it any more, or take it back.
  const tersembunyi = (Object.keys(pilihan) as KunciRekap[]).find((key) => !dimensi.includes(key));
  if (tersembunyi) setPilihan(lepasNilai(pilihan, tersembunyi));
  const [status, setStatus] = useState(SEMUA_STATUS);
  const [diketik, setDiketik] = useState('');
  // The field shows each letter at once, and the list follows when there is time.
  const dicari = useDeferredValue(diketik).trim().toLowerCase();

  const terbaca = useMemo<readonly BarisRekap[]>(() => (bidang ? rows.map(bidang) : rows), [rows, bidang]);
  const teksCari = cari?.teks;
  const indeks = useMemo(() => teksCari && bangunIndeksCari(rows, teksCari), [rows, teksCari]);

  // The rows that pass the search and the sheet, both as they were given and as the filter reads them.
  const [cocok, cocokTerbaca] = useMemo(() => {
    const uji = ujiPilihan(pilihan);
    const lolos = terbaca.map((row, i) => (indeks?.[i]?.includes(dicari) ?? true) && uji(row));
    return [rows.filter((_, i) => lolos[i]), terbaca.filter((_, i) => lolos[i])];
  }, [rows, terbaca, indeks, dicari, pilihan]);
  const jumlahStatus = useMemo(() => hitungKunci(cocokTerbaca, kunciStatus), [cocokTerbaca]);

  const berstatus = useMemo(
    () => (status.length === 0 ? cocok : cocok.filter((_, i) => status.includes(kunciStatus(cocokTerbaca[i]!)))),
    [cocok, cocokTerbaca, status],
  );
  const hasil = useDaftarTetap(berstatus);

  const filter: FilterRekap = {
    rows: terbaca,
    dimensi,
    pilihan,
    alih: (key, nilai) => setPilihan((kini) => alihNilai(kini, key, nilai)),
    lepas: (key) => setPilihan((kini) => lepasNilai(kini, key)),
    status,
    alihStatus: (kode) => setStatus((kini) => (kode === undefined ? SEMUA_STATUS : alihDiDaftar(kini, kode))),
    jumlah: cocok.length,
    jumlahStatus,
    cari: cari && { teks: diketik, placeholder: cari.placeholder, ubah: setDiketik },
    kunci: JSON.stringify([pilihan, status, dicari]),
    reset() {
      setPilihan(TANPA_PILIHAN);
      setStatus(SEMUA_STATUS);
      setDiketik('');
    },
  };
  return { hasil, filter };
}
