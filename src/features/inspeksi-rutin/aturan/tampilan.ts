import { UNSETTLED, type MutationStatus } from '@/shared/mutation-queue/row';
import { formatWita } from '@/shared/util/wita';

import { tierSesi, type HasilInspeksi, type SesiInspeksi, type StatusSesi, type Tier } from '../rekaman';
import type { DetailSesiServer } from '../rekaman-server';
import { jumlahTemuanOpenSesi, type TujuanSesiTerencana } from './hak';
import { labelTujuan } from './kelompok';
import { teksItem } from './teks-hasil';
import type { AlatTier2 } from './ukur';

type Teks = string | null;

/** Where a shown session comes from. */
export interface SumberDetail {
  server: DetailSesiServer | null;
  lokal: SesiInspeksi | null;
}

/** A session as its screen shows it, from the server or, while there is nothing better, from this phone. */
export interface TampilanSesi extends TujuanSesiTerencana {
  idLaporan: Teks;
  status: StatusSesi;
  tanggal: string;
  mulaiAt: Teks;
  selesaiAt: Teks;
  tujuan: Teks;
  tier: Tier;
  alat: readonly AlatTier2[] | null;
  up3: Teks;
  ulp: Teks;
  catatan: Teks;
  hasil: readonly HasilInspeksi[];
  /** How many segments the server holds for walked. Null from the phone. */
  terbukti: number | null;
  dariServer: boolean;
}

/**
 * The server's copy holds over the phone's. Only the status may be ahead of it: `menyusul` is the one to which a change
 * leads that the server has yet to answer.
 */
export function susunTampilan(
  { server, lokal }: SumberDetail,
  menyusul: StatusSesi | null = null,
): TampilanSesi | null {
  const sesi = server?.inspeksi ?? lokal;
  if (!sesi) return null;
  const { idLaporan, mulaiAt, selesaiAt, penyulangTujuan, zonaTujuan, segmenTujuan, up3, ulp, catatan } = sesi;
  return {
    idLaporan,
    mulaiAt,
    selesaiAt,
    penyulangTujuan,
    zonaTujuan,
    segmenTujuan,
    up3,
    ulp,
    catatan,
    status: (server && menyusul) ?? sesi.status,
    tanggal: sesi.tanggalInspeksi,
    tujuan: labelTujuan(sesi),
    tier: tierSesi(sesi),
    alat: sesi.alat ?? null,
    hasil: server?.hasil ?? lokal?.hasil ?? [],
    terbukti: server && server.segmen.filter(({ terbukti }) => terbukti).length,
    dariServer: server !== null,
  };
}

/** The shown results, and those of this phone that the server has yet to get. */
function semuaHasil({ server, lokal }: SumberDetail): readonly HasilInspeksi[] {
  if (!server || !lokal) return server?.hasil ?? lokal?.hasil ?? [];
  const sampai = new Set(server.hasil.map(({ id }) => id));
  return [...server.hasil, ...lokal.hasil.filter(({ id }) => !sampai.has(id))];
}

/** The findings that were made from a session. */
export const temuanSesi = ({ server, lokal }: SumberDetail): readonly { id: string; status: Teks }[] =>
  server?.temuan ?? lokal?.hasil.flatMap(({ temuan }) => temuan) ?? [];

/** The open findings of the server's copy, as `DaftarTemuanSesi` lists them. */
export function temuanTerbuka(server: DetailSesiServer | null) {
  const segmen = new Map(server?.hasil.map((hasil) => [hasil.id, hasil.segmen]));
  return (server?.temuan ?? [])
    .filter(({ status }) => !status || status.toUpperCase() === 'OPEN')
    .map(({ items, deskripsi, inspeksiHasilId, ...temuan }) => ({
      ...temuan,
      rincian: teksItem(items),
      catatan: deskripsi,
      segmen: segmen.get(inspeksiHasilId ?? '') ?? null,
    }));
}

/** Why a session can't be counted or may run on, above the list of its results. */
export function keteranganSesi(
  { catatan, status, tanggal }: TampilanSesi,
  { alasanBatal, lanjutkan, hariIni }: { alasanBatal: Teks | undefined; lanjutkan: boolean; hariIni: string },
): string[] {
  const alasan = alasanBatal ? `: ${alasanBatal}` : '';
  const ajakan =
    tanggal === hariIni
      ? 'Lupa satu titik? Buka lagi sesi ini untuk menambah hasil.'
      : 'Buka lagi sesi ini untuk melanjutkan patroli — hasil baru tetap tercatat di tanggal sesi ini.';
  return [
    catatan ? `Catatan ${catatan}` : '',
    status === 'DIBATALKAN' ? `Dibatalkan${alasan}. Sesi ini tidak dihitung di rekap, target, maupun poin.` : '',
    lanjutkan ? ajakan : '',
  ].filter(Boolean);
}

/** What a session's own actions have to count, beyond what the screen shows. */
export function hitunganKelola(sumber: SumberDetail) {
  const hasil = semuaHasil(sumber);
  return {
    jumlahHasil: Math.max(hasil.length, sumber.server?.inspeksi.jumlahHasil ?? 0),
    jumlahTemuanOpen: jumlahTemuanOpenSesi(hasil),
    temuanBerjalan: temuanSesi(sumber).some(
      ({ status }) => status && !['OPEN', 'CANCELLED'].includes(status.toUpperCase()),
    ),
  };
}

/** The status to which each change of a session leads. A restored one counts as ended until the server says more. */
const MENUJU: Readonly<Record<string, StatusSesi>> = {
  'inspeksi_rutin.batal': 'DIBATALKAN',
  'inspeksi_rutin.pulihkan': 'SELESAI',
  'inspeksi_rutin.lanjut': 'AKTIF',
  'inspeksi_rutin.selesai': 'SELESAI',
};

/** The last change of a session's status in the outbox. */
export interface StatusMenyusul {
  id: string;
  status: StatusSesi;
  /** The server has taken it. Its next answer then shows it. */
  diterima: boolean;
}

export function bacaStatusMenyusul(
  rows: readonly { id: string; type: string; status: MutationStatus }[],
): StatusMenyusul | null {
  const jadi = rows.filter(({ status }) => status === 'sync_scheduled' || UNSETTLED.includes(status));
  const akhir = jadi.filter(({ type }) => MENUJU[type]).at(-1);
  return akhir ? { id: akhir.id, status: MENUJU[akhir.type]!, diterima: akhir.status === 'sync_scheduled' } : null;
}

export interface GagalMuat {
  pesan: string;
  tanpaSinyal: boolean;
  /** It may help to ask again. */
  bisaUlang: boolean;
}

/** Why there is no session to show. `kode` is the HTTP status of the failure, if it had one. */
export function gagalMuat({
  tanpaInternet,
  gagal,
  kode,
}: {
  tanpaInternet: boolean;
  gagal: boolean;
  kode: number | null;
}): GagalMuat {
  if (tanpaInternet) {
    const pesan =
      'Detail sesi ini belum tersimpan di HP. Buka sekali saat ada sinyal — sesudahnya bisa dibuka tanpa sinyal selama 3 hari.';
    return { pesan, tanpaSinyal: true, bisaUlang: false };
  }
  return { pesan: pesanGagal(gagal, kode), tanpaSinyal: false, bisaUlang: kode !== 404 };
}

function pesanGagal(gagal: boolean, kode: number | null): string {
  if (!gagal) return 'Sesi tidak ditemukan.';
  if (kode === null) return 'Detail sesi gagal dimuat — periksa sinyal, lalu coba lagi.';
  if (kode === 404) return 'Sesi tidak ditemukan — mungkin sudah dihapus, atau di luar wilayah/akses akun ini.';
  if (kode === 401 || kode === 403) return 'Akun ini tidak berhak membuka sesi ini.';
  return `Detail sesi gagal dimuat (kode ${kode}). Coba lagi sebentar.`;
}

/** Where the shown copy comes from, unless it is fresh from the server. */
export function asalSalinan(dariServer: boolean, salinan: { disimpan: number | null } | null): string | null {
  if (!dariServer) return 'Salinan di HP — belum terbaca dari server';
  if (!salinan) return null;
  const { disimpan } = salinan;
  return `Salinan offline${disimpan === null ? '' : ` · tersimpan ${formatWita(disimpan, { withTime: true })}`}`;
}
