import type { SessionUser } from '@/shared/auth/schemas';
import { stripUlpPrefix } from '@/shared/dashboard/scope';
import type { EditMode } from '@/shared/form/opening';

import { bolehTarikKembali, sedangDiperiksa, statusBolehDiubah, type LaporanAction } from './alur';
import type { LaporanModul } from './modul';
import { statusLaporan, type Laporan } from './rekaman';

export type AksiBilah = Exclude<LaporanAction, 'withdraw'> | 'edit-submit';
export type AksiMenu = EditMode | 'withdraw' | 'hapus';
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

function diUlpSama(user: Pengguna, laporan: Diperiksa): boolean {
  const milikUser = stripUlpPrefix(user.ulp);
  const milikLaporan = stripUlpPrefix(laporan.ulp);
  return user.ulp === 'ALL' || !milikUser || !milikLaporan || milikUser === milikLaporan;
}

/** The rights of all reports but KMS. */
export const tawaranLaporan: AturanTawaran = (modul, laporan, user) => {
  const { role } = user;
  const status = statusLaporan(laporan);
  const pembuat = laporan.createdBy === user.id;
  const seUlp = diUlpSama(user, laporan);
  const mengelola = pembuat || role === 'ADMIN' || (seUlp && PERAN_KELOLA_ULP.includes(role));
  const menyetujui = role === 'ADMIN' || role === 'TL_UP3' || (seUlp && role === 'TL_ULP');
  const mengubah = mengelola && statusBolehDiubah(modul, status, role);

  const bilah: AksiBilah[] = [];
  if (menyetujui && sedangDiperiksa(status)) bilah.push('reject', 'approve');
  if (menyetujui && status === 'CLOSED') bilah.push('reopen');
  if (mengelola && status === 'DRAFT') bilah.push('submit_new');
  if (mengelola && status === 'REJECT') bilah.push('edit-submit');

  const menu: AksiMenu[] = [];
  if (mengubah) menu.push(status === 'REJECT' ? 'edit-submit' : 'edit');
  if (mengubah && status === 'DRAFT') menu.push('edit-kirim');
  if (bolehTarikKembali(status, pembuat)) menu.push('withdraw');
  if (mengubah) menu.push('hapus');
  return { bilah, menu };
};
