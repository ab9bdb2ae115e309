import type { SessionUser } from '@/shared/auth/schemas';
import type { EditMode } from '@/shared/form/opening';
import type { LaporanModul } from '@/shared/schemas/modul';
import { stripUlpPrefix } from '@/shared/wilayah/scope';

import { bolehTarikKembali, sedangDiperiksa, statusBolehDiubah, type LaporanAction } from './alur';
import { statusLaporan, type Laporan } from './rekaman';

export type AksiBilah = Exclude<LaporanAction, 'withdraw'> | 'edit-submit';
/** "edit-draf" opens a refused new report as the draft that it was. */
export type AksiMenu = EditMode | 'edit-draf' | 'withdraw' | 'hapus';
/** What can be done on a report's screen: move its status, delete it, or open its form. */
export type Aksi = AksiBilah | AksiMenu;

/** What a user is offered, in the order in which it is drawn. The server checks the rights again. */
export interface Tawaran {
  bilah: AksiBilah[];
  menu: AksiMenu[];
}

type Pengguna = Pick<SessionUser, 'id' | 'role' | 'ulp'>;
type Diperiksa = Pick<Laporan, 'status' | 'ulp' | 'createdBy'>;

export type AturanTawaran = (modul: LaporanModul, laporan: Diperiksa, user: Pengguna) => Tawaran;

/** These act for the creator on every report of their ULP. */
const PERAN_KELOLA_ULP = ['HAR_ROW', 'HAR_KONSTRUKSI', 'KOORDINATOR', 'TL_ULP'];

/** Whether a record belongs to the user's ULP. One that either of them leaves empty isn't compared. */
export function diUlpSama(user: Partial<Pick<Pengguna, 'ulp'>>, laporan: Pick<Diperiksa, 'ulp'>): boolean {
  const milikUser = stripUlpPrefix(user.ulp);
  const milikLaporan = stripUlpPrefix(laporan.ulp);
  return user.ulp === 'ALL' || !milikUser || !milikLaporan || milikUser === milikLaporan;
}

/** The rights of all reports but KMS. */
export const tawaranLaporan: AturanTawaran = (modul, laporan, user) => {
  const { role } = user;
  const status = statusLaporan(laporan);
  const isOwner = laporan.createdBy === user.id;
  const sameUlp = diUlpSama(user, laporan);
  const canManage = isOwner || role === 'ADMIN' || (sameUlp && PERAN_KELOLA_ULP.includes(role));
  const canApprove = role === 'ADMIN' || role === 'TL_UP3' || (sameUlp && role === 'TL_ULP');
  const canChange = canManage && statusBolehDiubah(modul, status, role);
  const canWithdraw = bolehTarikKembali(status, isOwner);

  const bilah: AksiBilah[] = [];
  if (canApprove && sedangDiperiksa(status)) bilah.push('reject', 'approve');
  if (canApprove && status === 'CLOSED') bilah.push('reopen');
  if (canManage && status === 'DRAFT') bilah.push('submit_new');
  if (canManage && status === 'REJECT') bilah.push('edit-submit');

  const menu: AksiMenu[] = [];
  if (canChange) menu.push(status === 'REJECT' ? 'edit-submit' : 'edit');
  if (canChange && status === 'DRAFT') menu.push('edit-kirim');
  if (canWithdraw) menu.push('withdraw');
  if (canChange) menu.push('hapus');
  return { bilah, menu };
};
