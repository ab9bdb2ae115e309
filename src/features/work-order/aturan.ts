import { canCreateInModule } from '@/shared/auth/roles';
import { teksTerisi } from '@/shared/util/teks';
import { naik } from '@/shared/util/urutan';

import { jenisWo, ROLE_PEMBUAT_PENUGASAN } from './jenis';
import type { DetailWorkOrder, WorkOrder } from './rekaman';
import { STATUS_BISA_DIKERJAKAN, STATUS_DITUGASKAN_KE_SAYA, sudahDilaporkan } from './status';

type Peran = string | null | undefined;

/** A work order is late from the day after its due date. `hariIni` is the day in WITA. */
export function hitungTerlambat({ status, tenggat, terlambat }: WorkOrder, hariIni: string): boolean {
  return STATUS_BISA_DIKERJAKAN.includes(status) && (tenggat ? tenggat < hariIni : terlambat);
}

const PERINGKAT = { DARURAT: 0, TINGGI: 1, NORMAL: 2 };
const TANPA_TENGGAT = '9999';

/**
 * What is late or an emergency comes first; then by due date, priority and age.
 * @public The app itself doesn't call it.
 */
export function urutkanWorkOrder<Baris extends WorkOrder>(rows: readonly Baris[], hariIni: string): Baris[] {
  const mendesak = (wo: WorkOrder) => Number(wo.prioritas === 'DARURAT' || hitungTerlambat(wo, hariIni));
  return [...rows].sort(
    (a, b) =>
      mendesak(b) - mendesak(a) ||
      naik(a.tenggat ?? TANPA_TENGGAT, b.tenggat ?? TANPA_TENGGAT) ||
      PERINGKAT[a.prioritas] - PERINGKAT[b.prioritas] ||
      naik(a.createdAt, b.createdAt) ||
      a.kode.localeCompare(b.kode),
  );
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

/**
 * Why a work order was refused, unless it was reported after all: a colleague had no signal when it was refused. Beside his report, the
 * reason would pass for the team lead's.
 */
export const alasanTolakBerlaku = ({ status, alasanTolak }: WorkOrder): string | null =>
  sudahDilaporkan(status) ? null : alasanTolak;

export type LangkahLanjutanWo =
  | { jenis: 'mulai' | 'menunggu' }
  | { jenis: 'lanjutkan' | 'perbaiki'; laporanId: string };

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

/** @public The app itself doesn't call it. */
export function saringDitugaskanKeSaya<Baris extends WorkOrder>(rows: readonly Baris[], role: Peran): Baris[] {
  return rows.filter((wo) => !!role && wo.peranPenerima === role && STATUS_DITUGASKAN_KE_SAYA.includes(wo.status));
}

/** Counts the work orders that wait to be started. @public The app itself doesn't call it. */
export const hitungLencana = (rows: readonly WorkOrder[]): number =>
  rows.filter(({ status }) => status === 'DELEGASI').length;

/** Whether the server's answer means that this user will not see the work order again. */
export const woTidakTersediaLagi = (status: number | null | undefined): boolean => status === 404 || status === 403;
