import type { LaporanModul } from '@/shared/schemas/modul';

export type LaporanStatus =
  | 'DRAFT'
  | 'PENDING'
  | 'REVISION'
  | 'REJECT'
  | 'CLOSED'
  // Only findings have the rest.
  | 'OPEN'
  | 'ON_PROGRESS'
  | 'DELEGASI'
  | 'CANCELLED';

/** Where each action on a report leads. A withdrawn revision goes elsewhere: see `tujuanTarikKembali`. */
export const STANDARD_ACTION_TARGET = {
  submit_new: 'PENDING',
  submit_revision: 'REVISION',
  approve: 'CLOSED',
  reject: 'REJECT',
  reopen: 'REJECT',
  withdraw: 'DRAFT',
} as const satisfies Record<string, LaporanStatus>;

export type LaporanAction = keyof typeof STANDARD_ACTION_TARGET;
export type WorkflowAction = LaporanAction | 'cancel' | 'delegasi' | 'pickup';

/** A status or a role as a record or a session has it: in any case, or not at all. */
type Kode = string | null | undefined;

const besar = (kode: Kode) => (kode ?? '').toUpperCase();

/** A move between two statuses. */
export interface Transisi {
  from?: Kode;
  target: LaporanStatus;
}

/** Names the action of a move. A withdrawn revision would be taken for a rejection, so its caller names the action. */
export function deriveWorkflowAction({ from, target }: Transisi): WorkflowAction {
  const asal = besar(from);
  switch (target) {
    case 'PENDING':
      return asal === 'DRAFT' ? 'submit_new' : 'submit_revision';
    case 'REVISION':
      return asal === 'CLOSED' ? 'reopen' : 'submit_revision';
    case 'CLOSED':
      return 'approve';
    case 'REJECT':
      return asal === 'CLOSED' ? 'reopen' : 'reject';
    case 'DRAFT':
      return asal === 'PENDING' ? 'withdraw' : 'submit_new';
    case 'CANCELLED':
      return 'cancel';
    case 'DELEGASI':
      return 'delegasi';
    case 'ON_PROGRESS':
      return 'pickup';
    case 'OPEN':
      return 'reopen';
    default:
      target satisfies never;
      return 'submit_new';
  }
}

const BISA_MENUNGGU: readonly WorkflowAction[] = ['submit_new', 'submit_revision', 'pickup', 'withdraw'];

/** Whether the action may wait in the outbox. A verdict on somebody's work needs the server at once. */
export const isOfflineCapableAction = (action: WorkflowAction) => BISA_MENUNGGU.includes(action);

/** @public The app itself doesn't call it. */
export const isOfflineCapableTransition = (transisi: Transisi) =>
  isOfflineCapableAction(deriveWorkflowAction(transisi));

/** @public The app itself doesn't call it. */
export const requiresNote = ({ from, target }: Transisi) => target === 'REJECT' || besar(from) === 'CLOSED';

/** Whether the report waits for the verdict of a team lead. */
export const sedangDiperiksa = (status: Kode) => ['PENDING', 'REVISION'].includes(besar(status));

/** Whether this role may still edit or delete a report in this status. The caller checks whose report it is. */
export function statusBolehDiubah(modul: LaporanModul, status: Kode, role: Kode): boolean {
  if (['DRAFT', 'REJECT'].includes(besar(status))) return true;
  const pemeriksa = modul === 'kms_row' ? ['TL_UP3', 'ADMIN'] : ['TL_ULP', 'TL_UP3', 'ADMIN'];
  return sedangDiperiksa(status) && pemeriksa.includes(besar(role));
}

export const bolehTarikKembali = (status: Kode, isCreator: boolean) => isCreator && sedangDiperiksa(status);

export const tujuanTarikKembali = (status: Kode): LaporanStatus => (besar(status) === 'REVISION' ? 'REJECT' : 'DRAFT');

export function teksTarikKembali(status: Kode): { judul: string; pesan: string; sukses: string } {
  if (besar(status) === 'REVISION') {
    return {
      judul: 'Tarik kembali revisi?',
      pesan:
        'Laporan kembali berstatus Ditolak dan keluar dari antrean pemeriksaan TL. Perbaiki lalu kirim ulang revisinya.',
      sukses: 'Revisi ditarik kembali menjadi Ditolak',
    };
  }
  return {
    judul: 'Tarik kembali laporan?',
    pesan: 'Laporan kembali menjadi Draft dan keluar dari antrean pemeriksaan TL. Perbaiki lalu kirim ulang.',
    sukses: 'Laporan ditarik kembali menjadi Draft',
  };
}
