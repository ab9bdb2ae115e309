import { type Account } from '../../../accounts/accounts';
import { type Seed } from '../../../core/state';
import { fixedId } from '../../../demo/ids';
import { type Random } from '../../../demo/random';
import { DAFTAR_ULP, type Titik } from '../../../demo/wilayah';
import { pilihPetugas } from '../../laporan/demo/buat';
import { type Laporan, type StatusLaporan } from '../../laporan/laporan';
import { tambahLangkah } from '../../laporan/riwayat';
import { type Temuan } from '../../temuan/temuan';
import { type WorkOrder } from '../work-order';

// What demo findings and demo work orders are made with.

/** The steps that a report has put its work through, by the status that it has now. */
const PERJALANAN: Record<StatusLaporan, Exclude<StatusLaporan, 'DRAFT'>[]> = {
  DRAFT: [],
  PENDING: ['PENDING'],
  REJECT: ['PENDING', 'REJECT'],
  REVISION: ['PENDING', 'REJECT', 'REVISION'],
  CLOSED: ['PENDING', 'CLOSED'],
};

/** Moves a work order or a finding along with the report that answers it. */
export function ikuti(
  rekaman: WorkOrder | Temuan,
  status: StatusLaporan,
  { idLaporan, createdAt, updatedAt }: Laporan,
) {
  const sistem = { id: fixedId('akun', 'sistem'), name: 'Sistem', email: '', role: 'ADMIN' as const };
  const [dari, sampai] = [Date.parse(createdAt), Date.parse(updatedAt)];
  const langkah = PERJALANAN[status];
  for (const [ke, to] of langkah.entries()) {
    const saat = dari + ((sampai - dari) * (ke + 1)) / langkah.length;
    tambahLangkah(
      rekaman as WorkOrder,
      { action: 'auto_transition', to, note: idLaporan, via: 'api' },
      { oleh: sistem, saat },
    );
  }
}

/** The account that gives work out in a place, or a colleague of it. */
export const pemimpinDi = ({ state }: Seed, tempat: { ulp: string | null }, random: Random) =>
  pilihPetugas([...state.accounts.values()], 'TL_ULP', tempat, random);

export const terdekat = <Tempat extends { latitude: number | null; longitude: number | null }>(
  daftar: readonly Tempat[],
  [lat, lng]: Titik,
) => {
  const jarak = ({ latitude, longitude }: Tempat) => Math.hypot((latitude ?? 0) - lat, (longitude ?? 0) - lng);
  return [...daftar].sort((a, b) => jarak(a) - jarak(b));
};

/** The middle of a user's ULP, where its feeders begin. */
export const pusatDari = ({ ulp }: Account) => (DAFTAR_ULP.find((satu) => satu.ulp === ulp) ?? DAFTAR_ULP[0]!).pusat;
