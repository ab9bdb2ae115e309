import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { gabungTeks } from '@/shared/util/teks';
import { formatWita, hariWita, jamWita, toInstant } from '@/shared/util/wita';

import type { HasilInspeksi, ItemHasil, KondisiHasil, StatusSesi } from '../rekaman';
import { angkaUkur, LABEL_FOTO_ALAT, LABEL_TINGKAT, type AlatTier2, type PengukuranTier2 } from './ukur';

type Teks = string | null | undefined;

/** A result that lies farther from its substation is marked, in metres. */
export const AMBANG_DEKAT_GARDU_M = 200;

export const TEKS_HASIL_KOSONG = 'Belum ada hasil. Tekan “Tambah hasil” di setiap titik yang diperiksa.';

export const LABEL_KONDISI: Readonly<Record<KondisiHasil, string>> = { BAIK: 'Baik', TEMUAN: 'Terdapat temuan' };

const LABEL_STATUS_SESI: Readonly<Record<StatusSesi, string>> = {
  AKTIF: 'Aktif',
  SELESAI: 'Selesai',
  DITUTUP_OTOMATIS: 'Ditutup otomatis',
  DIBATALKAN: 'Dibatalkan',
};

export const labelStatusSesi = (status: string): string => LABEL_STATUS_SESI[status as StatusSesi] ?? status;

const LABEL_STATUS_TEMUAN_SESI: Readonly<Record<string, string>> = {
  OPEN: 'Open',
  DELEGASI: 'Delegasi',
  ON_PROGRESS: 'Delegasi',
  PENDING: 'Pending',
  REVISION: 'Revisi',
  CLOSED: 'Selesai',
  REJECT: 'Ditolak',
  CANCELLED: 'Dibatalkan',
};

/** The status of a finding, as patrols name it. */
export const labelStatusTemuanSesi = (status: string): string => LABEL_STATUS_TEMUAN_SESI[status] ?? status;

export const LABEL_KLASIFIKASI_SESI: Readonly<Record<string, string>> = {
  VEGETASI: 'Vegetasi',
  NON_VEGETASI: 'Non-vegetasi',
};

export const namaItem = ({ jenis, kategori }: Pick<ItemHasil, 'jenis' | 'kategori'>): string => jenis || kategori;

/** "Isolator retak (3), Ranting". */
export const teksItem = (items: readonly ItemHasil[]): string =>
  items.map((item) => namaItem(item) + ((item.jumlah ?? 0) > 1 ? ` (${item.jumlah})` : '')).join(', ');

/** "Terminal trafo · 65,5 °C Waspada · 0,5 dBµV Normal". The level of a single measurement is left out. */
export function ringkasUkurBaris(daftar: readonly PengukuranTier2[]): string {
  const nilai = daftar.map((satu) =>
    daftar.length > 1 ? `${angkaUkur(satu)} ${LABEL_TINGKAT[satu.tingkat]}` : angkaUkur(satu),
  );
  return gabungTeks(' · ', [daftar[0]?.titikUkur, ...nilai]);
}

/** "P1/P2 · Isolator retak (3) · Dekat jembatan". */
export function rincianHasil({ kondisi, items, catatan, temuanDihapus }: HasilInspeksi): string {
  const temuan = kondisi === 'TEMUAN' ? items : [];
  const prioritas = [...new Set(temuan.flatMap((item) => item.prioritas || []))].sort();
  return gabungTeks(' · ', [prioritas.join('/'), teksItem(temuan), catatan?.trim(), temuanDihapus && 'temuan dihapus']);
}

/** When a result was taken. Empty for a late entry without a time, which the records keep as the year 1970. */
export const tanggalHasil = ({ diambilAt }: Pick<HasilInspeksi, 'diambilAt'>): string =>
  toInstant(diambilAt).getTime() > 0 ? formatWita(diambilAt, { withTime: true }) : '';

/** When a result was recorded, without the date if that was today. */
export const waktuHasil = (hasil: Pick<HasilInspeksi, 'diambilAt'>, hariIni: string): string =>
  hariWita(hasil.diambilAt) === hariIni ? jamWita(hasil.diambilAt) : tanggalHasil(hasil);

/** "T-012 · 8 m", or the code alone. */
export const denganJarak = (kode: string, jarak: number | null | undefined, satuan = 'm'): string =>
  gabungTeks(' · ', [kode, (jarak ?? null) !== null && `${jarak} ${satuan}`]);

export const terlaluJauh = ({ jarakGarduM }: Pick<HasilInspeksi, 'jarakGarduM'>): boolean =>
  (jarakGarduM ?? 0) > AMBANG_DEKAT_GARDU_M;

/** "P 02 · Zona 1 · Segmen 3", without what is missing. */
export const tempatHasil = (...bagian: readonly Teks[]): string => gabungTeks(' · ', bagian);

/** The photos of a result, in the order in which its sheet shows them. */
export interface FotoHasil {
  utama: LightboxImage | null;
  /** Other photos of its findings. */
  eviden: readonly LightboxImage[];
  ukur: readonly (LightboxImage & { alat: AlatTier2 })[];
}

export function fotoHasil(hasil: HasilInspeksi): FotoHasil {
  const { fotoUrl, fotoUri, temuan, fotoUkurUris } = hasil;
  const ukur = (hasil.pengukuran ?? []).flatMap(({ alat, fotoUrls }) =>
    (fotoUrls.length > 0 ? fotoUrls : (fotoUkurUris?.[alat] ?? [])).map((url, ke) => ({
      url,
      alat,
      label: `${LABEL_FOTO_ALAT[alat]} ${ke + 1}`,
    })),
  );
  const punyaUkur = new Set(ukur.map(({ url }) => url));
  const eviden = temuan.flatMap(({ idLaporan, fotoEvidenUrls = [] }) =>
    fotoEvidenUrls.filter((url) => !punyaUkur.has(url)).map((url) => ({ url, meta: idLaporan ?? undefined })),
  );
  const url = fotoUrl || fotoUri;
  return {
    utama: url ? { url, label: 'Foto hasil', meta: tanggalHasil(hasil) } : null,
    eviden: eviden.map((foto, ke) => ({ ...foto, label: `Eviden lain ${ke + 1}` })),
    ukur,
  };
}
