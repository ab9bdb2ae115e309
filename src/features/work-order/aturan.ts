import { canCreateInModule } from '@/shared/auth/roles';
import { teksTerisi } from '@/shared/util/teks';

import { jenisWo, ROLE_PEMBUAT_PENUGASAN } from './jenis';
import type { DetailWorkOrder, WorkOrder } from './rekaman';
import { STATUS_BISA_DIKERJAKAN } from './status';

type Peran = string | null | undefined;

/** A work order is late from the day after its due date. `hariIni` is the day in WITA. */
export function hitungTerlambat({ status, tenggat, terlambat }: WorkOrder, hariIni: string): boolean {
  return STATUS_BISA_DIKERJAKAN.includes(status) && (tenggat ? tenggat < hariIni : terlambat);
}

export function sudahAdaLaporanWo({ jumlahLaporan, statusLaporan }: WorkOrder): boolean {
  return jumlahLaporan > 0 || teksTerisi(statusLaporan) !== null;
}

const belumDisentuh = (wo: WorkOrder) => wo.status === 'DELEGASI' && !sudahAdaLaporanWo(wo);

function bolehMelapor({ modul, temuanId }: WorkOrder, role: Peran): boolean {
  const jenis = jenisWo(modul);
  return !!jenis && (jenis.objek === 'gardu' || !!temuanId) && canCreateInModule(role, jenis.moduleKey);
}

/** Whoever may make such a report may start it, not only the role that it was given to. */
export const bolehMulaiKerjakan = (wo: WorkOrder, role: Peran): boolean => belumDisentuh(wo) && bolehMelapor(wo, role);

export const bolehTolak = (wo: WorkOrder, role: Peran): boolean =>
  belumDisentuh(wo) && !!role && role === wo.peranPenerima;

export function bolehBatal(wo: WorkOrder, role: Peran): boolean {
  return ROLE_PEMBUAT_PENUGASAN.some((satu) => satu === role) && (wo.status === 'DITOLAK' || belumDisentuh(wo));
}

export type LangkahLanjutanWo =
  { jenis: 'mulai' | 'menunggu' } | { jenis: 'lanjutkan' | 'perbaiki'; laporanId: string };

/** A report in one of these is no longer being filled in. */
const LAPORAN_SELESAI_DIISI = ['PENDING', 'REVISION', 'REJECT', 'CLOSED', 'DELETED', 'CANCELLED'];

const laporanYang = ({ laporan }: DetailWorkOrder, cocok: (status: string) => boolean) =>
  laporan.find(({ status }) => cocok(status?.trim().toUpperCase() ?? ''));

/** The report that the team lead wants corrected. */
export const laporanDikembalikan = (detail: DetailWorkOrder) =>
  detail.status === 'REJECT' ? laporanYang(detail, (status) => status === 'REJECT') : undefined;

/** What this user can do next about a work order, if anything. */
export function aksiLanjutanWo(detail: DetailWorkOrder, role: Peran): LangkahLanjutanWo | null {
  if (!bolehMelapor(detail, role)) return null;
  if (detail.status === 'DELEGASI' || detail.status === 'ON_PROGRESS') {
    const dimulai = laporanYang(detail, (status) => !LAPORAN_SELESAI_DIISI.includes(status));
    if (dimulai) return { jenis: 'lanjutkan', laporanId: dimulai.id };
    return sudahAdaLaporanWo(detail) ? null : { jenis: 'mulai' };
  }
  const dikembalikan = laporanDikembalikan(detail);
  if (dikembalikan) return { jenis: 'perbaiki', laporanId: dikembalikan.id };
  return detail.status === 'PENDING' || detail.status === 'REVISION' ? { jenis: 'menunggu' } : null;
}

/** Whether the server's answer means that this user will not see the work order again. */
export const woTidakTersediaLagi = (status: number | null | undefined): boolean => status === 404 || status === 403;
