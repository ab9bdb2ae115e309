import { PENGAWAS, type Role } from '../../accounts/roles';
import { type NamaKeluarga } from '../laporan/keluarga';
import { type BarisLaporan, type Laporan } from '../laporan/laporan';

export const VERSI_TARIF = 3;
export const STATUS_DIHITUNG = ['PENDING', 'REVISION', 'CLOSED'];
export const PEMBACA_POIN: readonly Role[] = [...PENGAWAS, 'YANTEK', 'HAR_KONSTRUKSI', 'HAR_ROW'];

export interface ModulBerpoin {
  nama: NamaKeluarga;
  label: string;
  peran: readonly Role[];
  perUlp?: true;
  perItem?: true;
  /** Coefficients of sub-ULPs where the work is harder. */
  wilayahKhusus?: Record<string, number>;
}

export const MODUL_BERPOIN = new Map<string, ModulBerpoin>([
  ['eksekusi_row', { nama: 'eksekusi-row', label: 'Eksekusi ROW', peran: ['HAR_ROW'], perUlp: true }],
  [
    'eksekusi_p0',
    { nama: 'eksekusi-p0', label: 'Eksekusi P0', peran: ['YANTEK'], wilayahKhusus: { 'Lawaro Pesisir': 1.2 } },
  ],
  [
    'pemeliharaan_jtmr',
    { nama: 'pemeliharaan-jtmr', label: 'Pemeliharaan JTMR', peran: ['HAR_KONSTRUKSI', 'YANTEK'], perItem: true },
  ],
]);

/** More trees or items than these in one report earn nothing more. */
const UNIT_TERBANYAK = 10;

const bulat = (poin: number) => Math.round(poin * 100) / 100;

interface EntriPoin {
  poin: number;
  /** Trees, or pieces of an item. */
  jumlah: number;
  /** What else the breakdown tells of the entry. */
  isi: Record<string, unknown>;
}

/** What a report earns: one entry, or one for each item of its work. */
export function entriPoin(modul: ModulBerpoin, laporan: Laporan): EntriPoin[] {
  if (modul.perItem) return (laporan.items ?? []).map(entriItem);
  const jumlah = Number(laporan.jumlah ?? 0);
  const tebang = laporan.eksekusi === 'TEBANG';
  const rincian = {
    poinDasar: 2,
    koefEksekusi: tebang ? 1.5 : 1,
    unitEfektif: Math.min(jumlah, UNIT_TERBANYAK),
    koefWilayah: modul.wilayahKhusus?.[laporan.subUlp ?? ''] ?? 1,
    eksekusi: laporan.eksekusi,
    jumlah,
    ...(jumlah > UNIT_TERBANYAK && { jumlahAsli: String(jumlah) }),
  };
  const { poinDasar, koefEksekusi, unitEfektif, koefWilayah } = rincian;
  return [{ jumlah, poin: bulat(poinDasar * koefEksekusi * unitEfektif * koefWilayah), isi: { rincian } }];
}

function entriItem({ id, item, kategoriPkr, tindakan, jenisPkr, jumlah: ditulis }: BarisLaporan): EntriPoin {
  const jumlah = Number(ditulis ?? 0);
  const rincianItem = {
    poinDasar: 5,
    koefKategori: 1,
    koefTindakan: /ganti|pasang/i.test(String(tindakan)) ? 2 : 1,
    koefJenis: 1,
    unitEfektif: Math.min(jumlah, UNIT_TERBANYAK),
    jenis: jenisPkr,
    jumlah,
  };
  const { poinDasar, koefTindakan, unitEfektif } = rincianItem;
  const isi = { itemId: id, label: item ?? kategoriPkr, rincianItem };
  return { jumlah, poin: bulat(poinDasar * koefTindakan * unitEfektif), isi };
}
