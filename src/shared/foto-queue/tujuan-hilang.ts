import { ON_ITS_WAY, type MutationStatus } from '@/shared/mutation-queue/row';

import { GRUP_UKUR } from './jenis';
import { fotoPerJurusan } from './kunci-slot';

/** After this many refusals the photo is given up. */
export const BATAS_PERCOBAAN_TUJUAN = 5;
/** The wait while the report still has changes on their way. */
export const JEDA_TUNGGU_MS = 5000;
const JEDA_ULANG_MS = [5000, 15_000, 30_000, 60_000];

/** Changes of a report that its photos wait for. */
export const STATUS_MUTASI_MENAHAN: readonly MutationStatus[] = [...ON_ITS_WAY, 'conflict'];

/** How the last error of a photo begins whose target is missing. The count of its refusals follows. */
const PENANDA = 'Tujuan foto belum ada';

/** These answer with 404 also when the user has no right to add photos. */
const RESOURCE_PERIKSA_HAK = ['inspeksi_gardu'];

const ALASAN = {
  /** The part of the report isn't on the server: not yet, or no longer. */
  jurusan_belum_ada: 'baris jurusan tidak ada di server (mungkin sudah dihapus)',
  /** The report is measured per circuit, and this photo belongs to none. */
  mode_jurusan: 'laporan diukur per jurusan — foto induk tidak punya tujuan',
};
export type JenisTujuanHilang = keyof typeof ALASAN;

export function grupFotoUkur(group: string | null | undefined): boolean {
  return GRUP_UKUR.some((satu) => satu === group);
}

const ukurPerJurusan = (resource: string, group: string | null) => fotoPerJurusan(resource) && grupFotoUkur(group);

/** The statuses of a report's changes that hold a photo back. A conflict holds only measurements: it may change the circuits. */
export function statusMutasiPenahan(resource: string, group: string | null) {
  return STATUS_MUTASI_MENAHAN.filter((status) => status !== 'conflict' || ukurPerJurusan(resource, group));
}

interface Penolakan {
  status: number | undefined;
  body?: unknown;
  resource: string;
  group: string | null;
  parentChildId: string | null;
  /** The server was asked to attach a photo that it may have already. */
  viaAttach?: boolean;
}

const isiBody = (body: unknown): Record<string, unknown> =>
  typeof body === 'object' && body !== null ? { ...body } : {};

/** Whether the server refused a photo because what it belongs to is missing. */
export function jenisTolakanTujuan(penolakan: Penolakan): JenisTujuanHilang | null {
  const { status, body, resource, group, parentChildId, viaAttach = false } = penolakan;
  if (parentChildId) return status === (viaAttach ? 409 : 404) ? 'jurusan_belum_ada' : null;
  if (viaAttach || status !== 409 || !ukurPerJurusan(resource, group)) return null;
  const { error, detail, message } = isiBody(body);
  return /per jurusan/i.test([error, detail, message].join(' ')) ? 'mode_jurusan' : null;
}

export function tolakanHakFoto({ status, body, resource }: Pick<Penolakan, 'status' | 'body' | 'resource'>): boolean {
  return status === 404 && RESOURCE_PERIKSA_HAK.includes(resource) && isiBody(body).category === 'rbac';
}

export function adaPenandaTujuan(lastError: string | null): lastError is string {
  return lastError?.startsWith(PENANDA) ?? false;
}

export function percobaanTujuan(lastError: string | null): number {
  const angka = adaPenandaTujuan(lastError) && /percobaan (\d+)\//.exec(lastError)?.[1];
  return Number(angka || 0);
}

export type KeputusanTujuanFoto =
  | { aksi: 'tunggu'; jedaMs: number; lastError: string }
  | { aksi: 'ulang'; percobaan: number; jedaMs: number; lastError: string }
  | { aksi: 'gagal'; percobaan: number; alasan: string };

interface TujuanHilang {
  jenis: JenisTujuanHilang;
  /** The report still has changes on their way. */
  menunggu: boolean;
  /** The photo's last error from before this refusal. */
  lastError: string | null;
  batas?: number;
}

export function putuskanTujuanBelumAda(tujuan: TujuanHilang): KeputusanTujuanFoto {
  const { jenis, menunggu, lastError, batas = BATAS_PERCOBAAN_TUJUAN } = tujuan;
  if (menunggu)
    return { aksi: 'tunggu', jedaMs: JEDA_TUNGGU_MS, lastError: `${PENANDA} (menunggu laporan tersinkron)` };

  const percobaan = percobaanTujuan(lastError) + 1;
  if (percobaan >= batas) {
    return { aksi: 'gagal', percobaan, alasan: `Foto tanpa tujuan: ${ALASAN[jenis]} — ${percobaan}× ditolak` };
  }
  return {
    aksi: 'ulang',
    percobaan,
    jedaMs: JEDA_ULANG_MS[percobaan - 1] ?? 60_000,
    lastError: `${PENANDA} (percobaan ${percobaan}/${batas}): ${ALASAN[jenis]}`,
  };
}
