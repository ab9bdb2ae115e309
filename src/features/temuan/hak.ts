import { ROLE_PEMBUAT_PENUGASAN } from '@/features/work-order/jenis';
import type { Role } from '@/shared/auth/roles';

import type { TemuanRecord, WorkOrderTemuan } from './rekaman';
import { besar, PERAN_PELAKSANA } from './status';

export const PERAN_PENGELOLA_TEMUAN: readonly Role[] = ['TL_ULP', 'TL_UP3', 'ADMIN'];
export const PERAN_PELAPOR_TEMUAN: readonly Role[] = [
  'INSPEKSI',
  'INSPEKTOR',
  'KOORDINATOR',
  'MANAGER_UP3',
  'MANAGER_ULP',
];

const BATAL = ['CANCELLED', 'BATAL'];
const SELESAI = ['CLOSED', 'SELESAI'];

export const woBelumBatal = ({ status }: Pick<WorkOrderTemuan, 'status'>) => !BATAL.includes(besar(status));
/** The work order still runs. One that is finished isn't cancelled, but doesn't run either. */
export const woAktif = (wo: Pick<WorkOrderTemuan, 'status'>) => woBelumBatal(wo) && !SELESAI.includes(besar(wo.status));

export interface FaktaTemuan {
  temuan: Pick<TemuanRecord, 'status' | 'objek' | 'delegatedToRole' | 'createdBy' | 'workOrders'>;
  user: { id: string; role: string } | null;
  /** Reports were started from it, also such that are still on this phone. */
  adaLaporan: boolean;
  /** One of them answers it still: see `masihMenjawab`. By default any of them does. */
  dilaporkan?: boolean;
  /** Its create still waits, or was refused. Then nothing can be done with it at the server. */
  belumDiServer: boolean;
}

export interface HakTemuan {
  buatWorkOrder: boolean;
  mulai: boolean;
  bukaKembali: boolean;
  edit: boolean;
  batalkan: boolean;
  hapus: boolean;
}

/** For a finding that was deleted, of which the phone still has a copy. */
export const TANPA_HAK: HakTemuan = {
  buatWorkOrder: false,
  mulai: false,
  bukaKembali: false,
  edit: false,
  batalkan: false,
  hapus: false,
};

/** What a user is offered on a finding. The server decides whether it lies in their area. */
export function hakTemuan(fakta: FaktaTemuan): HakTemuan {
  const { temuan, user, adaLaporan, dilaporkan = adaLaporan, belumDiServer } = fakta;
  const role = besar(user?.role) as Role;
  const status = besar(temuan.status);
  const berstatus = (...daftar: string[]) => daftar.includes(status);
  const workOrders = temuan.workOrders ?? [];
  const adaWo = workOrders.some(woBelumBatal);
  const berjalan = workOrders.some(woAktif);

  const admin = role === 'ADMIN';
  const pengelola = PERAN_PENGELOLA_TEMUAN.includes(role);
  const pembuat = !!user?.id && user.id === temuan.createdBy;
  const pelaporSendiri = pembuat && PERAN_PELAPOR_TEMUAN.includes(role);

  if (belumDiServer) return { ...TANPA_HAK, edit: pembuat && berstatus('OPEN'), hapus: pembuat || admin };
  const diserahkanKe = besar(temuan.delegatedToRole);
  const cocok = status !== 'DELEGASI' || diserahkanKe === '' || diserahkanKe === role;
  return {
    buatWorkOrder: ROLE_PEMBUAT_PENUGASAN.includes(role) && berstatus('OPEN') && !adaWo,
    mulai:
      temuan.objek !== 'GARDU' &&
      berstatus('OPEN', 'DELEGASI') &&
      !berjalan &&
      !dilaporkan &&
      (admin || (PERAN_PELAKSANA.includes(role) && cocok)),
    bukaKembali: pengelola && berstatus('CLOSED', 'CANCELLED') && !berjalan,
    edit: admin || (pembuat && berstatus('OPEN')) || (pengelola && berstatus('OPEN', 'DELEGASI')),
    batalkan:
      !berjalan &&
      ((pengelola && berstatus('OPEN', 'DELEGASI', 'ON_PROGRESS')) || (pelaporSendiri && berstatus('OPEN'))),
    hapus:
      admin ||
      (berstatus('OPEN', 'CANCELLED') &&
        !adaLaporan &&
        !adaWo &&
        (role === 'TL_UP3' || role === 'TL_ULP' || pelaporSendiri)),
  };
}
