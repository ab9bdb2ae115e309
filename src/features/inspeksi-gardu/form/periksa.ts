import {
  adaFotoDikirim,
  adaYangDicentang,
  alasanDaftarPeriksaBelum,
  daftarPeriksaDiisi,
  itemKirimKomponen,
  komponenKirimDari,
  type DenganDaftar,
} from '../aturan/daftar-periksa';
import {
  alasanCukup,
  bolehFotoLaporan,
  hakKelolaLaporan,
  periksaTanggalLaporan,
  sudahDitindaklanjuti,
  type HakKelola,
} from '../aturan/laporan';
import type { TemuanInspeksi } from '../rekaman';
import { laporanLama, titikGardu, type IsianInspeksi, type Koreksi } from './isian';

export const hakKoreksi = ({ laporan, temuan, pengguna }: Koreksi, hari: string): HakKelola =>
  hakKelolaLaporan(laporan, temuan, pengguna, hari);

export const bolehFoto = ({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): boolean =>
  koreksi === null || bolehFotoLaporan(koreksi.laporan, koreksi.pengguna);

/** The finding that somebody has taken up. Whoever is on the way to it must find it at its substation. */
export const temuanPengunci = ({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): TemuanInspeksi | undefined =>
  koreksi?.temuan.find(sudahDitindaklanjuti);

/** Why the checklist of a stored record can't be changed: it is closed to the user, or an old record has other data. */
export type KunciDaftar = 'tertutup' | 'temuan' | 'ukur';

export function kunciDaftar({ koreksi }: Pick<IsianInspeksi, 'koreksi'>): KunciDaftar | null {
  if (!koreksi) return null;
  const { laporan, temuan } = koreksi;
  if (laporan.isiTertutup) return 'tertutup';
  if (!laporanLama({ koreksi })) return null;
  if (laporan.jumlahTemuan > 0 || temuan.length > 0) return 'temuan';
  return laporan.tier === 2 && laporan.pengukuran?.length ? 'ukur' : null;
}

/** Whether the checklist is part of what is sent. In an old record it is optional, until a component is ticked. */
const daftarIkut = (isian: IsianInspeksi): boolean =>
  kunciDaftar(isian) === null && (!laporanLama(isian) || adaYangDicentang(isian.daftar));

export const fotoIkut = (isian: IsianInspeksi): boolean => daftarIkut(isian) && bolehFoto(isian);

/** What a correction changes. */
export interface Perubahan {
  tanggal: boolean;
  gardu: boolean;
  catatan: boolean;
  daftar: boolean;
  /** The defects within the checklist. */
  items: boolean;
}

const rapi = (catatan: string | null) => catatan?.trim() || null;

export function perubahanKoreksi(isian: IsianInspeksi & { koreksi: Koreksi }): Perubahan {
  const { laporan, awal } = isian.koreksi;
  const asal = { ...isian, ...awal };
  const beda = (kirim: (satu: DenganDaftar) => unknown) => JSON.stringify(kirim(isian)) !== JSON.stringify(kirim(asal));
  const items = beda(itemKirimKomponen);
  const isiBeda = () =>
    laporanLama(isian) || items || beda(komponenKirimDari) || (fotoIkut(isian) && adaFotoDikirim(isian));
  return {
    tanggal: isian.tanggalInspeksi !== laporan.tanggalInspeksi,
    gardu: (isian.gardu?.id ?? null) !== laporan.asetGarduId,
    catatan: !laporan.isiTertutup && rapi(isian.catatan) !== rapi(laporan.catatan),
    daftar: daftarIkut(isian) && isiBeda(),
    items,
  };
}

const adalahKoreksi = (isian: IsianInspeksi): isian is IsianInspeksi & { koreksi: Koreksi } => isian.koreksi !== null;

function adaPerubahan(isian: IsianInspeksi & { koreksi: Koreksi }): boolean {
  const { tanggal, gardu, catatan, daftar } = perubahanKoreksi(isian);
  return tanggal || gardu || catatan || daftar;
}

/** Whether the form holds input that would be lost. A chosen substation alone is none. */
export function isianKotor(isian: IsianInspeksi, hariIni: string): boolean {
  if (adalahKoreksi(isian)) return isian.alasan.trim() !== '' || adaPerubahan(isian);
  return daftarPeriksaDiisi(isian) || isian.catatan.trim() !== '' || isian.tanggalInspeksi !== hariIni;
}

/** The day that a stored record has may stay, also on a phone whose clock is behind it. */
const alasanTanggal = ({ tanggalInspeksi, koreksi }: IsianInspeksi, hariIni: string): string | null =>
  tanggalInspeksi === koreksi?.laporan.tanggalInspeksi ? null : periksaTanggalLaporan(tanggalInspeksi, hariIni);

/** Why the form can't be saved yet, for "Belum bisa disimpan: ". */
export function alasanBelum(isian: IsianInspeksi, hariIni: string): string | null {
  const { gardu, koreksi } = isian;
  const tanggal = alasanTanggal(isian, hariIni);
  if (tanggal) return tanggal;
  if (!gardu) return 'pilih gardu';
  if (!titikGardu(gardu)) return `gardu ${gardu.kodeGardu} belum berkoordinat — lengkapi di Kelola Aset Gardu`;

  const asal = koreksi && !laporanLama(isian) ? koreksi.awal : null;
  const daftar = daftarIkut(isian) ? alasanDaftarPeriksaBelum(isian, { bolehFoto: bolehFoto(isian), asal }) : null;
  if (daftar || !adalahKoreksi(isian)) return daftar;

  if (!adaPerubahan(isian)) return 'belum ada yang diubah';
  const kurang = hakKoreksi(isian.koreksi, hariIni).wajibAlasan && !alasanCukup(isian.alasan);
  return kurang ? 'isi alasan koreksi' : null;
}

/** What has to be asked again when the form is saved, since the day may have changed while it was open. */
export function alasanTerlambat(isian: IsianInspeksi, hariIni: string): string | null {
  const { koreksi, alasan } = isian;
  const tanggal = alasanTanggal(isian, hariIni);
  if (tanggal) return tanggal;
  const kurang = koreksi && hakKoreksi(koreksi, hariIni).wajibAlasan && !alasanCukup(alasan);
  return kurang ? 'isi alasan koreksi (wajib — sudah lewat hari simpan laporan)' : null;
}
