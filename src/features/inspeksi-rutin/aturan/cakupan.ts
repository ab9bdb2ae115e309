import { nomorHari } from '@/shared/util/hari-teks';
import { gabungTeks } from '@/shared/util/teks';
import { urutkan } from '@/shared/util/urutan';

import { tierSesi, type HasilInspeksi, type SesiInspeksi, type Tier } from '../rekaman';
import type { KunjunganSegmen, RingkasanSesi } from '../rekaman-server';
import { kunciSegmen } from './segmen';
import { jumlahTemuanDariHasil } from './temuan';

/** Every segment is due for a patrol after so many days, and late after so many. */
export const TARGET_HARI = 90;
export const BATAS_TERLAMBAT_HARI = 120;

export type KategoriCakupan = 'BELUM_PERNAH' | 'DALAM_TARGET' | 'JATUH_TEMPO' | 'TERLAMBAT';

export interface UmurSegmen {
  id: string;
  /** Days since the last patrol. Null when there was none. */
  umur: number | null;
  kategori: KategoriCakupan;
}

export interface RingkasanCakupan {
  total: number;
  dalamTarget: number;
  jatuhTempo: number;
  terlambat: number;
  belumPernah: number;
}

export function kategoriUmur(umur: number | null): KategoriCakupan {
  if (umur === null) return 'BELUM_PERNAH';
  if (umur <= TARGET_HARI) return 'DALAM_TARGET';
  return umur <= BATAS_TERLAMBAT_HARI ? 'JATUH_TEMPO' : 'TERLAMBAT';
}

/** Each segment once, as it is first written: ids come in any letter case. */
function umurSegmen(ids: readonly string[], kunjungan: readonly KunjunganSegmen[], hariIni: string): UmurSegmen[] {
  const terakhir = new Map<string, string>();
  for (const { saluranId, tanggalTerakhir } of kunjungan) {
    const kunci = saluranId.toUpperCase();
    if (tanggalTerakhir > (terakhir.get(kunci) ?? '')) terakhir.set(kunci, tanggalTerakhir);
  }
  const unik = new Map<string, string>();
  for (const id of ids) if (!unik.has(id.toUpperCase())) unik.set(id.toUpperCase(), id);
  const hari = nomorHari(hariIni);
  return [...unik].map(([kunci, id]) => {
    const tanggal = terakhir.get(kunci);
    const umur = tanggal === undefined ? null : hari - nomorHari(tanggal);
    return { id, umur, kategori: kategoriUmur(umur) };
  });
}

/**
 * The segments that patrols on this phone have checked, which the server may not know yet. A result that it has refused is
 * no visit.
 */
export function kunjunganSesi(
  sesi: readonly SesiInspeksi[],
  { tier, ditolak }: { tier: Tier; ditolak: readonly string[] },
): KunjunganSegmen[] {
  const tanpa = new Set(ditolak);
  return sesi
    .filter((satu) => satu.status !== 'DIBATALKAN' && tierSesi(satu) === tier)
    .flatMap(({ tanggalInspeksi: tanggalTerakhir, hasil }) =>
      hasil.filter(({ id }) => !tanpa.has(id)).map((satu) => ({ saluranId: kunciSegmen(satu), tanggalTerakhir })),
    );
}

export function ringkasCakupan(
  ids: readonly string[],
  kunjungan: readonly KunjunganSegmen[],
  hariIni: string,
): RingkasanCakupan {
  const semua = umurSegmen(ids, kunjungan, hariIni);
  const jumlah = (kategori: KategoriCakupan) => semua.filter((satu) => satu.kategori === kategori).length;
  return {
    total: semua.length,
    dalamTarget: jumlah('DALAM_TARGET'),
    jatuhTempo: jumlah('JATUH_TEMPO'),
    terlambat: jumlah('TERLAMBAT'),
    belumPernah: jumlah('BELUM_PERNAH'),
  };
}

/** The segments that were never patrolled, then the others from the longest ago. */
export function kategoriSegmen(
  ids: readonly string[],
  kunjungan: readonly KunjunganSegmen[],
  hariIni: string,
): UmurSegmen[] {
  const umur = ({ umur }: UmurSegmen) => umur ?? Infinity;
  return urutkan(umurSegmen(ids, kunjungan, hariIni), ['id']).sort((a, b) =>
    umur(a) === umur(b) ? 0 : umur(b) - umur(a),
  );
}

export interface LingkupRekap {
  /** The user's own sessions, or those of their area. */
  bawaan: 'saya' | 'wilayah';
  bolehPilih: boolean;
  labelWilayah: string;
}

const LABEL_WILAYAH: Readonly<Record<string, string>> = {
  TL_ULP: 'ULP',
  MANAGER_ULP: 'ULP',
  TL_UP3: 'UP3',
  MANAGER_UP3: 'UP3',
  ADMIN: 'Semua',
};

/** Whose patrols a role sees first, and whether it may switch. */
export function cakupanRekapPeran(role: string | null | undefined): LingkupRekap {
  const peran = (role ?? '').toUpperCase();
  if (peran === 'KOORDINATOR') return { bawaan: 'saya', bolehPilih: true, labelWilayah: 'Tim' };
  const labelWilayah = Object.hasOwn(LABEL_WILAYAH, peran) ? LABEL_WILAYAH[peran]! : '';
  return { bawaan: labelWilayah ? 'wilayah' : 'saya', bolehPilih: labelWilayah !== '', labelWilayah };
}

/** The figures of a month ("YYYY-MM") without its cancelled sessions. An empty text takes all rows. */
export function ringkasPatroliBulan(baris: readonly RingkasanSesi[], bulan: string) {
  const sah = baris.filter((satu) => satu.tanggalInspeksi.startsWith(bulan) && satu.status !== 'DIBATALKAN');
  const jumlah = (kolom: 'jumlahSegmen' | 'jumlahHasil' | 'jumlahTemuan') =>
    sah.reduce((total, satu) => total + satu[kolom], 0);
  return {
    sesi: sah.length,
    segmen: jumlah('jumlahSegmen'),
    hasil: jumlah('jumlahHasil'),
    temuan: jumlah('jumlahTemuan'),
    petugas: new Set(sah.flatMap(({ createdBy, createdByName }) => createdBy || createdByName || [])).size,
  };
}

export function ringkasSesi(hasil: readonly HasilInspeksi[]) {
  return {
    segmen: new Set(hasil.map(kunciSegmen)).size,
    hasil: hasil.length,
    temuan: hasil.reduce((jumlah, satu) => jumlah + jumlahTemuanDariHasil(satu), 0),
  };
}

/** "3 hasil · 2 segmen · 1 temuan", for the header of a session. */
export function teksRingkasSesi(daftar: readonly HasilInspeksi[]): string {
  const { hasil, segmen, temuan } = ringkasSesi(daftar);
  return gabungTeks(' · ', [`${hasil} hasil`, `${segmen} segmen`, temuan > 0 && `${temuan} temuan`]);
}
