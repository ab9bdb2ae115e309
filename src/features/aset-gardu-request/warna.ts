import type { Palet } from '@/shared/ui/palet';
import { statusPengajuan } from '@/shared/ui/token';

import type { RequestStatus } from './aturan/model';

export interface WarnaStatus {
  bg: string;
  fg: string;
  dot: string;
}

/** The colours of a request's status on the detail and in the approvers' queue. */
export const warnaStatusRequest = (palet: Palet): Readonly<Record<RequestStatus, WarnaStatus>> => ({
  DRAFT: { bg: palet.abu[100], fg: palet.sekunderLembut, dot: palet.pudar },
  PENDING: { bg: palet.pendingTint, fg: palet.pendingTeks, dot: palet.pending },
  REVISION: { bg: palet.infoTint, fg: palet.infoTeks, dot: palet.biru[500] },
  REJECT: { bg: palet.bahayaTint, fg: palet.bahayaTeks, dot: palet.bahaya },
  CLOSED: { bg: palet.okTint, fg: palet.okTeks, dot: palet.ok },
});

/** Tells a change from a new substation in the approvers' queue. */
export const warnaUpdate = ({ gelap }: Palet) =>
  gelap ? { ikon: '#fb923c', latar: '#2e2218' } : { ikon: '#F97316', latar: '#FFF7ED' };

export const BELUM_BERKOORDINAT = '#B45309';

/** Of the dashboard's groups and rows. The charts and texts that take them suit them to the theme. */
export const WARNA_STATUS: Readonly<Record<RequestStatus, string>> = {
  DRAFT: statusPengajuan.DRAFT.dot,
  PENDING: statusPengajuan.PENDING.dot,
  REVISION: statusPengajuan.REVISION.dot,
  REJECT: statusPengajuan.REJECT.dot,
  CLOSED: statusPengajuan.CLOSED.dot,
};
export const WARNA_KARTU_DRAF = statusPengajuan.DRAFT.fg;
