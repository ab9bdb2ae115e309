import { type Account } from '../../accounts/accounts';
import { alasanLuarLingkup, alasanTakBolehSebut, dalamLingkup, type Milik, type Unit } from '../../accounts/lingkup';
import { checkRole, found } from '../../core/checks';
import { type Context } from '../../core/context';
import { Refusal } from '../../core/reply';
import { cariKeluarga, KELUARGA_LAPORAN, type KeluargaLaporan, type NamaKeluarga } from './keluarga';
import { type Laporan } from './laporan';

// The reasons are in English where the company's server has them so: the app recognises and translates them.

export type Pemanggil = Context & { user: Account };

/** A report that somebody has opened, with its family. */
export interface Terbuka {
  nama: NamaKeluarga;
  keluarga: KeluargaLaporan;
  laporan: Laporan;
}

export function bukaKeluarga({ state, user }: Pemanggil, sebutan: string) {
  const nama = found(cariKeluarga(sebutan), 'Jenis laporan');
  const keluarga = KELUARGA_LAPORAN[nama];
  checkRole(user, keluarga.pembaca);
  return { nama, keluarga, semua: state.laporan[nama] };
}

/** Refuses a report that the user may not read. */
export function bukaLaporan(call: Pemanggil, { keluarga: sebutan, id }: { keluarga: string; id: string }): Terbuka {
  const { nama, keluarga, semua } = bukaKeluarga(call, sebutan);
  const laporan = found(semua.get(id), 'Laporan');
  if (laporan.createdBy !== call.user.id) periksaLingkup(call.user, laporan);
  return { nama, keluarga, laporan };
}

/**
 * Opens a report to look at it. Its author may do so whatever his role is by now: his phone reads the report before it sends a photo, so
 * that it replaces no colleague's.
 */
export function bukaUntukDibaca(call: Pemanggil, { keluarga: sebutan, id }: { keluarga: string; id: string }): Terbuka {
  const nama = found(cariKeluarga(sebutan), 'Jenis laporan');
  const laporan = call.state.laporan[nama].get(id);
  if (laporan?.createdBy !== call.user.id) return bukaLaporan(call, { keluarga: nama, id });
  return { nama, keluarga: KELUARGA_LAPORAN[nama], laporan };
}

/** Users see the records of their units, and their own ones wherever those are. */
export function bolehLihat(user: Account, rekaman: Milik & Unit): boolean {
  return rekaman.createdBy === user.id || dalamLingkup(user, rekaman);
}

export function periksaLingkup(user: Account, tempat: Unit) {
  const alasan = alasanLuarLingkup(user, tempat);
  if (alasan) throw new Refusal(403, alasan);
}

/** Refuses a place that a change may not name. Callers leave out what the record has already. */
export function periksaSebutan(user: Account, tempat: Unit, rekaman?: Milik) {
  const alasan = alasanTakBolehSebut(user, tempat, rekaman);
  if (alasan) throw new Refusal(403, alasan);
}

/** Refuses a substation that a change may not name, unless its record has it already. */
export function periksaGardu(
  { state, user }: Pick<Pemanggil, 'state' | 'user'>,
  id: unknown,
  { lama, rekaman }: { lama?: string | null; rekaman?: Milik } = {},
) {
  const gardu = id === lama ? undefined : state.gardu.get(id as string);
  if (gardu) periksaSebutan(user, { up3: gardu.up3, ulp: gardu.ulp }, rekaman);
}

/** A refusal for good. A plain 409 would be a conflict, for which the phone holds back what follows. */
export const tolak = (pesan: string) => new Refusal(422, pesan, { category: 'business_rule' });

export function periksaBukanManajer({ role }: Account) {
  if (role === 'MANAGER_UP3' || role === 'MANAGER_ULP') throw new Refusal(403, 'manager is read-only');
}

/** Refuses a user who may not edit, submit or delete this report, whatever its status. */
export function periksaPengelola(user: Account, { keluarga, laporan }: Terbuka) {
  periksaBukanManajer(user);
  if (laporan.createdBy === user.id || keluarga.pengelola.includes(user.role)) return;
  throw new Refusal(403, user.role === 'YANTEK' && !user.subUlp ? 'no sub_ulp assigned' : 'not owner');
}

export function periksaPenyetuju(user: Account, { keluarga }: Terbuka) {
  periksaBukanManajer(user);
  checkRole(user, keluarga.penyetuju);
}

/** While a report waits for approval only an approver may change it, and a closed one nobody. */
export function periksaBisaDiubah(user: Account, terbuka: Terbuka) {
  periksaPengelola(user, terbuka);
  const { status } = terbuka.laporan;
  if (status === 'DRAFT' || status === 'REJECT') return;
  if (status !== 'CLOSED' && terbuka.keluarga.penyetuju.includes(user.role)) return;
  throw new Refusal(403, `cannot modify laporan in status ${status}`);
}
