import { PERAN_PENGELOLA_SESI } from '@/features/inspeksi-rutin/aturan/hak';
import { KOMPONEN_GARDU } from '@/shared/master/komponen';
import { fmtBulat, fmtDesimal } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';
import { hariWita, ISO_DATE_PATTERN } from '@/shared/util/wita';

import { LABEL_KOMPONEN, type StatusKomponen } from '../komponen';
import type { BuktiHadir, LaporanInspeksiGardu, TemuanInspeksi } from '../rekaman';

/** Who manages the inspections of others manages their patrols too. */
const PERAN_PENGELOLA_INSPEKSI = PERAN_PENGELOLA_SESI;

/** The shortest reason that is accepted, trimmed. */
const MIN_HURUF_ALASAN = 3;

export interface Pengguna {
  id?: string | null;
  role?: string | null;
}

/** What a user may do with one inspection. */
export interface HakKelola {
  pemilik: boolean;
  koreksi: boolean;
  batal: boolean;
  /** A correction needs a reason. */
  wajibAlasan: boolean;
  /** May add or replace photos. */
  bolehFoto: boolean;
}

/** Somebody has taken the finding up, or ended it. */
export const sudahDitindaklanjuti = ({ status }: Pick<TemuanInspeksi, 'status'>): boolean =>
  !['OPEN', 'CANCELLED'].includes(status.toUpperCase());

const milikSendiri = ({ createdBy }: Pick<LaporanInspeksiGardu, 'createdBy'>, { id }: Pengguna) =>
  !!id && id === createdBy;
const mengelola = ({ role }: Pengguna) => PERAN_PENGELOLA_INSPEKSI.some((satu) => satu === role);

/** Whether a user may add or replace photos of an inspection. */
export const bolehFotoLaporan = (laporan: Pick<LaporanInspeksiGardu, 'createdBy'>, pengguna: Pengguna): boolean =>
  milikSendiri(laporan, pengguna) || mengelola(pengguna);

export function hakKelolaLaporan(
  laporan: Pick<LaporanInspeksiGardu, 'status' | 'createdBy' | 'createdAt'>,
  temuan: readonly TemuanInspeksi[],
  pengguna: Pengguna,
  hariIni: string,
): HakKelola {
  const { status, createdAt } = laporan;
  const pemilik = milikSendiri(laporan, pengguna);
  const pengelola = mengelola(pengguna);
  const koreksi = status === 'AKTIF' && (pemilik || pengelola);
  return {
    pemilik,
    koreksi,
    batal: koreksi && (pengelola || !temuan.some(sudahDitindaklanjuti)),
    wajibAlasan: !pemilik || hariWita(createdAt) !== hariIni,
    bolehFoto: bolehFotoLaporan(laporan, pengguna),
  };
}

export function periksaTanggalLaporan(tanggal: string, hariIni: string): string | null {
  if (!ISO_DATE_PATTERN.test(tanggal)) return 'isi tanggal inspeksi';
  return tanggal > hariIni ? 'tanggal tidak boleh melewati hari ini' : null;
}

export const alasanCukup = (alasan: string): boolean => alasan.trim().length >= MIN_HURUF_ALASAN;

export const periksaAlasanBatal = (alasan: string): string | null =>
  alasanCukup(alasan) ? null : `Alasan pembatalan wajib diisi (minimal ${MIN_HURUF_ALASAN} huruf).`;

/** "850 m", from a kilometre on "1,5 km". */
export const teksJarakGardu = (meter: number): string =>
  meter >= 1000 ? `${fmtDesimal(meter / 1000, 1)} km` : `${fmtBulat(meter)} m`;

export const diLokasi = (bukti: BuktiHadir | null): boolean => bukti === 'DI_LOKASI';

/** How the inspection is known to have been made at the substation, or why it isn't. */
export function teksBuktiHadir(bukti: BuktiHadir | null, jarak: number | null): string {
  switch (bukti) {
    case 'DI_LOKASI':
      return jarak === null ? 'Di lokasi' : `Di lokasi · ${teksJarakGardu(jarak)}`;
    case 'JAUH':
      return jarak === null ? 'Susulan · jauh dari gardu' : `Susulan · dicatat ${teksJarakGardu(jarak)} dari gardu`;
    case 'TANPA_GPS':
      return 'Susulan · tanpa GPS';
    case 'TANGGAL_MUNDUR':
      return 'Susulan · tanggal mundur';
    case 'WEB':
      return 'Susulan · dari web';
    case null:
      return 'Bukti hadir dihitung server';
    default:
      return bukti satisfies never;
  }
}

/** The labels of the components with a finding. */
export const komponenBertemuan = (status: StatusKomponen | null): string[] =>
  KOMPONEN_GARDU.flatMap((kode) => (status?.[kode] === 'TEMUAN' ? [LABEL_KOMPONEN[kode]] : []));

/** "Gardu, Trafo temuan · 1 tidak ada". */
export function ringkasStatusKomponen(status: StatusKomponen | null): string | null {
  if (!status) return null;
  const bertemuan = komponenBertemuan(status);
  const tidakAda = Object.values(status).filter((kondisi) => kondisi === 'TIDAK_ADA').length;
  return gabungTeks(' · ', [
    bertemuan.length > 0 ? `${bertemuan.join(', ')} temuan` : 'Semua komponen baik',
    tidakAda > 0 && `${tidakAda} tidak ada`,
  ]);
}
