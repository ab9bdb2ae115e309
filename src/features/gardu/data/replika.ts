import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { IN_JSON_LIST } from '@/shared/db/sql';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { usePSAutoHeal } from '@/shared/replica/auto-heal';
import { usePowerSyncSyncFlags } from '@/shared/replica/status';
import { useLiveQuery } from '@/shared/replica/use-live-query';
import { ingatPerObjek } from '@/shared/util/ingat';
import { sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

import { kunciKodeGardu } from '../aturan/beban';
import { QK_GARDU } from '../kunci';
import { daftarTeksJson, rowToLocalGardu, type BarisReplika, type GarduEviden, type LocalGardu } from '../rekaman';
import { rowsToRiwayat } from '../rekaman-riwayat';

type Id = string | null | undefined;

const TIDAK_ADA: readonly LocalGardu[] = [];

/** Each column costs thousands of rows their time: the replica unpacks it from a JSON text. */
const KOLOM = {
  /** All but SSOT number, tap, serial number, sequence and owner. */
  daftar: `id, kode_gardu, up3, ulp, sub_ulp, penyulang, zona, segmen, alamat, latitude, longitude, jenis, merk,
    kapasitas, fasa, tahun, status_gardu, status_operasi, eviden_json, updated_at`,
  /** What tells substations apart. */
  pilihan: 'id, kode_gardu, ulp, penyulang, zona, segmen, alamat, latitude, longitude, kapasitas',
} as const;

const useBaris = (sql: string, aktif: boolean) => useLiveQuery<BarisReplika>(aktif ? sql : null);

const useBarisGardu = (sql: string, id: Id) => useLiveQuery<BarisReplika>(id ? sql : null, [id ?? null]);

const tabelCadangan = async () => (await import('./cadangan')).cadanganGardu;

/**
 * What the fallback table holds for a search or an id, read again after each write to it. It never starts a download,
 * which would write again. Null asks nothing, and a failed read counts as no answer.
 */
function useCadangan<Isi>(jenis: 'daftar' | 'satu', kunci: string | null, baca: (kunci: string) => Promise<Isi>) {
  const { data, isLoading, refetch } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [...QK_GARDU.semua, 'cadangan', jenis, kunci],
    queryFn: () => baca(kunci ?? ''),
    enabled: kunci !== null,
    retry: false,
    staleTime: 0,
    structuralSharing: false,
  });
  const aktif = kunci !== null;
  useEffect(() => {
    if (!aktif) return;
    // Without its script there is nothing to follow: the query has failed too.
    const berhenti = tabelCadangan().then(
      ({ onChange }) => onChange(() => void refetch()),
      () => () => {},
    );
    return () => void berhenti.then((selesai) => selesai());
  }, [aktif, refetch]);
  return { isi: aktif ? (data ?? null) : null, isLoading };
}

const cariCadangan = async (search: string) => (await tabelCadangan()).daftar(search);
const bacaCadangan = async (id: string) => (await tabelCadangan()).satu(id);

/**
 * The record of each row. The live query keeps its rows while screens come and go, and all but the changed ones when
 * something changes: so the records last too, and what is worked out for each of them.
 */
const garduDariBaris = ingatPerObjek(rowToLocalGardu);
const petakan = ingatPerObjek((rows: readonly BarisReplika[]): readonly LocalGardu[] => rows.map(garduDariBaris));

interface OpsiDaftar {
  enabled?: boolean;
  /** The columns that are read. All others are null in the records. */
  kolom?: keyof typeof KOLOM;
}

/** The register by code, whatever the user's scope. While the replica has none of it, the fallback table answers. */
export function useGarduListPS(search = '', { enabled = true, kolom = 'daftar' }: OpsiDaftar = {}) {
  const dicari = search.trim();
  const syarat = dicari && 'WHERE kode_gardu LIKE ? OR alamat LIKE ? OR penyulang LIKE ?';
  const sql = `SELECT ${KOLOM[kolom]} FROM aset_gardu ${syarat} ORDER BY kode_gardu ASC`;
  const { rows, isLoading } = useLiveQuery<BarisReplika>(
    enabled ? sql : null,
    dicari ? Array(3).fill(`%${dicari}%`) : [],
  );
  const kosong = enabled && rows.length === 0;
  // The fallback table still has what was removed from the register. A search without a hit must not find it there.
  const lainnya = useBaris('SELECT id FROM aset_gardu LIMIT 1', kosong && !isLoading && dicari !== '');
  const tanpaReplika = kosong && !isLoading && !lainnya.isLoading && lainnya.rows.length === 0;
  const cadangan = useCadangan('daftar', tanpaReplika ? dicari.replaceAll('%', '') : null, cariCadangan);

  const isOnline = useTerhubung();
  // A search without a hit says nothing about the replica, which must not be cleared for it.
  usePSAutoHeal({
    tableName: 'aset_gardu',
    isEmpty: kosong && !dicari,
    isLoading,
    isOnline,
    ...usePowerSyncSyncFlags(),
  });

  return {
    data: rows.length > 0 ? petakan(rows) : (cadangan.isi ?? TIDAK_ADA),
    isLoading: isLoading || lainnya.isLoading || cadangan.isLoading,
  };
}

function rowToEviden(row: BarisReplika): GarduEviden[] {
  const jenis = teksAtauNull(row.jenis);
  return jenis ? [{ jenis, fotoUrls: daftarTeksJson(row.foto_urls) }] : [];
}

/**
 * One substation, from the replica or else from the fallback table. It is loading until both have answered, also about its
 * photos: an edit that began without them would take them away.
 */
export function useGarduDetailPS(id: Id): { data: LocalGardu | null; isLoading: boolean } {
  const { rows, isLoading } = useBarisGardu('SELECT * FROM aset_gardu WHERE id = ? LIMIT 1', id);
  const foto = useBarisGardu(
    'SELECT jenis, foto_urls FROM aset_gardu_eviden WHERE aset_gardu_id = ? ORDER BY urutan ASC, jenis ASC',
    id,
  );
  const [row] = rows;
  const cadangan = useCadangan('satu', id && !row && !isLoading ? id : null, bacaCadangan);

  const replika = useMemo(() => {
    if (!row) return null;
    const gardu = rowToLocalGardu(row);
    const eviden = foto.rows.flatMap(rowToEviden);
    return eviden.length > 0 ? { ...gardu, eviden } : gardu;
  }, [row, foto.rows]);
  return { data: replika ?? cadangan.isi, isLoading: isLoading || foto.isLoading || cadangan.isLoading };
}

/** Of these substations, those that the register has. */
export function useGarduTerdaftar(ids: readonly string[]): readonly { id: string }[] {
  const sql = `SELECT id FROM aset_gardu WHERE id ${IN_JSON_LIST}`;
  return useLiveQuery<{ id: string }>(ids.length > 0 ? sql : null, [JSON.stringify(ids)]).rows;
}

export function useAsetGarduHistoryPS(id: Id) {
  const entri = useBarisGardu('SELECT * FROM aset_gardu_history WHERE aset_gardu_id = ? ORDER BY created_at DESC', id);
  const foto = useBarisGardu('SELECT * FROM aset_gardu_history_eviden WHERE aset_gardu_id = ?', id);
  const data = useMemo(() => (id ? rowsToRiwayat(entri.rows, foto.rows) : null), [id, entri.rows, foto.rows]);
  return { data, isLoading: entri.isLoading };
}

/** The photos of every substation, by its id. */
export function useAllGarduEvidenPS(enabled = true): ReadonlyMap<string, readonly GarduEviden[]> {
  const { rows } = useBaris(
    'SELECT aset_gardu_id, jenis, foto_urls FROM aset_gardu_eviden ORDER BY aset_gardu_id, urutan ASC, jenis ASC',
    enabled,
  );
  return useMemo(() => {
    const perGardu = new Map<string, GarduEviden[]>();
    for (const row of rows) {
      const id = teksAtauNull(row.aset_gardu_id);
      const [eviden] = rowToEviden(row);
      if (id && eviden) perGardu.set(id, [...(perGardu.get(id) ?? []), eviden]);
    }
    return perGardu;
  }, [rows]);
}

/** Whether the register has this code already, in any case of its letters. */
export function useKodeGarduTerpakai(kode: string): boolean {
  const sql = 'SELECT id FROM aset_gardu WHERE kode_gardu = ? COLLATE NOCASE LIMIT 1';
  return useBarisGardu(sql, kode.trim()).rows.length > 0;
}

export function useAlamatGarduPS(enabled: boolean): ReadonlyMap<string, string | null> {
  const { rows } = useBaris('SELECT id, alamat FROM aset_gardu', enabled);
  return useMemo(() => new Map(rows.map((row) => [sebagaiTeks(row.id), teksAtauNull(row.alamat)])), [rows]);
}

export type LokasiGardu = Pick<LocalGardu, 'penyulang' | 'zona' | 'segmen'>;

/** Where each substation hangs in the network. A change to any other column leaves both maps as they are. */
export function useLokasiGarduPS(enabled: boolean) {
  const { rows } = useBaris('SELECT id, kode_gardu, penyulang, zona, segmen FROM aset_gardu', enabled);
  return useMemo(() => {
    const perId = new Map<string, LokasiGardu>();
    const perKode = new Map<string, LokasiGardu>();
    for (const row of rows) {
      const lokasi = {
        penyulang: teksAtauNull(row.penyulang),
        zona: teksAtauNull(row.zona),
        segmen: teksAtauNull(row.segmen),
      };
      const kode = kunciKodeGardu(sebagaiTeks(row.kode_gardu));
      perId.set(sebagaiTeks(row.id), lokasi);
      if (kode && !perKode.has(kode)) perKode.set(kode, lokasi);
    }
    return { perId, perKode };
  }, [rows]);
}
