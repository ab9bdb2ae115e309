import { formatWita } from '@/shared/util/wita';

import type { DetailSesiServer } from '../rekaman-server';
import { itemTemuan } from './hasil';
import { teksItem } from './teks-hasil';
import { jumlahTemuanOpenSesi, masihOpen, sudahDitindaklanjuti } from './temuan';

/** Why a session can't be counted or may run on, above the list of its results. */
export function keteranganSesi(
  { inspeksi }: DetailSesiServer,
  { lanjutkan, hariIni }: { lanjutkan: boolean; hariIni: string },
): string[] {
  const { catatan, status, alasanBatal, tanggalInspeksi } = inspeksi;
  const alasan = alasanBatal ? `: ${alasanBatal}` : '';
  const ajakan =
    tanggalInspeksi === hariIni
      ? 'Lupa satu titik? Buka lagi sesi ini untuk menambah hasil.'
      : 'Buka lagi sesi ini untuk melanjutkan patroli — hasil baru tetap tercatat di tanggal sesi ini.';
  return [
    catatan ? `Catatan ${catatan}` : '',
    status === 'DIBATALKAN' ? `Dibatalkan${alasan}. Sesi ini tidak dihitung di rekap, target, maupun poin.` : '',
    lanjutkan ? ajakan : '',
  ].filter(Boolean);
}

/** What a session's own actions have to count. */
export function hitunganKelola({ inspeksi, hasil, temuan }: DetailSesiServer) {
  return {
    jumlahHasil: Math.max(hasil.length, inspeksi.jumlahHasil ?? 0),
    jumlahTemuanOpen: jumlahTemuanOpenSesi(hasil),
    temuanBerjalan: temuan.some(sudahDitindaklanjuti),
  };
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

/** The open findings of a session, as `DaftarTemuanSesi` lists them. */
export function temuanTerbuka({ hasil, temuan: semua }: DetailSesiServer) {
  const asal = new Map(hasil.map((satu) => [satu.id, satu]));
  return semua.filter(masihOpen).map(({ items, deskripsi, inspeksiHasilId, ...temuan }) => {
    const milik = asal.get(inspeksiHasilId ?? '');
    // Only the server's copy tells what a finding is about. A result that has made a single one tells the same.
    const isi = items.length === 0 && milik?.temuan.length === 1 ? itemTemuan(milik) : items;
    return { ...temuan, rincian: teksItem(isi), catatan: deskripsi, segmen: milik?.segmen ?? null };
  });
}
