import { type Account } from '../../accounts/accounts';
import { PENGAWAS, type Role } from '../../accounts/roles';
import { type State } from '../../core/state';
import { type StatusTemuan, type Temuan } from './temuan';

/** Who records findings. */
export const PENCATAT_TEMUAN: readonly Role[] = [...PENGAWAS, 'INSPEKSI', 'INSPEKTOR'];
const PENGELOLA: readonly Role[] = ['TL_ULP', 'TL_UP3', 'ADMIN'];
const PELAPOR: readonly Role[] = ['INSPEKSI', 'INSPEKTOR', 'KOORDINATOR', 'MANAGER_UP3', 'MANAGER_ULP'];

const milikSendiri = ({ id }: Account, temuan: Temuan) => temuan.createdBy === id;
const pelaporSendiri = (user: Account, temuan: Temuan) => PELAPOR.includes(user.role) && milikSendiri(user, temuan);

export const bolehUbah = (user: Account, temuan: Temuan) => PENGELOLA.includes(user.role) || milikSendiri(user, temuan);

/** An open finding may be corrected by its author too, one that was handed over only by who leads. */
export function bisaDiubah(user: Account, temuan: Temuan): boolean {
  if (user.role === 'ADMIN') return true;
  return temuan.status === 'OPEN' || (temuan.status === 'DELEGASI' && PENGELOLA.includes(user.role));
}

export const bolehBatalkan = (user: Account, temuan: Temuan) =>
  PENGELOLA.includes(user.role) || pelaporSendiri(user, temuan);
/** An author cancels a finding only before it was handed over. */
export const statusBisaBatal = ({ role }: Account): readonly StatusTemuan[] =>
  PENGELOLA.includes(role) ? ['OPEN', 'DELEGASI', 'ON_PROGRESS'] : ['OPEN'];
export const bolehBukaKembali = (user: Account) => PENGELOLA.includes(user.role);
export const bolehHapus = bolehBatalkan;

/** The work orders that were given out for a finding. */
export const workOrderTemuan = ({ workOrder }: State, { id }: Temuan) =>
  [...workOrder.values()].filter(({ temuanId }) => temuanId === id);

export const woBerjalan = (state: State, temuan: Temuan) =>
  workOrderTemuan(state, temuan).some(({ status }) => status !== 'CANCELLED' && status !== 'CLOSED');
