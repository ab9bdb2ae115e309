import type { READ_AT } from '@/shared/offline/merge-pending';
import { angkaLonggar, daftarTeks, objekAtauKosong, teksAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import { bakukanIndikasi } from './aturan/dasar';

/** What the user has queued for an outage, or what the server refused of it. */
export interface KirimGangguan {
  keadaan: 'antre' | 'gagal';
  aksi: 'catat' | 'ubah' | 'batal';
  /** Why it was refused. */
  pesan: string | null;
}

/** What this phone adds to an outage of the server. */
interface DiHp {
  /** Null when nothing waits on this phone. */
  kirim: KirimGangguan | null;
  /** Only this phone has the outage. */
  lokal: boolean;
  /** When the row was read, if it comes from the phone's copies. */
  [READ_AT]?: number;
}
const TANPA_ANTREAN: DiHp = { kirim: null, lokal: false };

const statusDari = (nilai: unknown): 'AKTIF' | 'DIBATALKAN' => (nilai === 'DIBATALKAN' ? nilai : 'AKTIF');
const sumberDari = (nilai: unknown): 'HP' | 'WEB' | 'SPREADSHEET' =>
  nilai === 'WEB' || nilai === 'SPREADSHEET' ? nilai : 'HP';

/** One outage of a feeder. */
export type BarisGangguan = NonNullable<ReturnType<typeof bacaBarisServer>>;

/** Null for a row that can't be read. */
export function bacaBarisServer(nilai: unknown) {
  const isi = objekAtauKosong(nilai);
  const { id, waktuKejadian } = isi;
  if (typeof id !== 'string' || typeof waktuKejadian !== 'string') return null;
  const createdAt = teksAtauNull(isi.createdAt) ?? waktuKejadian;
  return {
    id,
    idLaporan: teksAtauKosong(isi.idLaporan),
    status: statusDari(isi.status),
    sumber: sumberDari(isi.sumber),
    idSumber: teksAtauNull(isi.idSumber),
    waktuKejadian,
    /** When the power came back. */
    waktuNyala: teksAtauNull(isi.waktuNyala),
    cuaca: teksAtauNull(isi.cuaca),
    /** When the outage went missing from its spreadsheet. */
    sheetHilangAt: teksAtauNull(isi.sheetHilangAt),
    up3: teksAtauKosong(isi.up3),
    ulp: teksAtauKosong(isi.ulp),
    penyulang: teksAtauKosong(isi.penyulang),
    penyulangKey: teksAtauKosong(isi.penyulangKey),
    zona: teksAtauKosong(isi.zona),
    segmen: teksAtauKosong(isi.segmen),
    latitude: angkaLonggar(isi.latitude),
    longitude: angkaLonggar(isi.longitude),
    kategoriId: teksAtauKosong(isi.kategoriId),
    kategoriKode: angkaLonggar(isi.kategoriKode) ?? 0,
    kategoriNama: teksAtauNull(isi.kategoriNama) ?? 'Kategori',
    rincianSebab: teksAtauNull(isi.rincianSebab),
    deskripsi: teksAtauNull(isi.deskripsi),
    indikasi: bakukanIndikasi(isi.indikasi),
    arusR: angkaLonggar(isi.arusR),
    arusS: angkaLonggar(isi.arusS),
    arusT: angkaLonggar(isi.arusT),
    arusN: angkaLonggar(isi.arusN),
    fotoEvidenUrls: daftarTeks(isi.fotoEvidenUrls),
    fotoTindakLanjutUrls: daftarTeks(isi.fotoTindakLanjutUrls),
    /** When the first photo arrived. */
    evidenPertamaAt: teksAtauNull(isi.evidenPertamaAt),
    alasanBatal: teksAtauNull(isi.alasanBatal),
    createdBy: teksAtauNull(isi.createdBy),
    createdByName: teksAtauNull(isi.createdByName),
    createdAt,
    updatedAt: teksAtauNull(isi.updatedAt) ?? createdAt,
    ...TANPA_ANTREAN,
  };
}

/** An outage as its own request gives it, with the viewer's right to it. The offline copy holds it in this form too. */
export type DetailGangguan = NonNullable<ReturnType<typeof bacaDetail>>;
export function bacaDetail(nilai: unknown) {
  const baris = bacaBarisServer(nilai);
  if (!baris) return null;
  const isi = objekAtauKosong(nilai);
  return {
    ...baris,
    kategoriWajibRincian: isi.kategoriWajibRincian === true,
    kategoriAktif: isi.kategoriAktif !== false,
    dibatalkanAt: teksAtauNull(isi.dibatalkanAt),
    /** Null when only the outage's row of the list is known, which doesn't say. */
    bolehKelola: typeof isi.bolehKelola === 'boolean' ? isi.bolehKelola : null,
  };
}

export type KategoriGangguan = NonNullable<ReturnType<typeof bacaKategoriServer>>;
export function bacaKategoriServer(nilai: unknown) {
  const { id, kode, nama, wajibRincian, aktif } = objekAtauKosong(nilai);
  if (typeof id !== 'string' || typeof nama !== 'string') return null;
  return {
    id,
    kode: angkaLonggar(kode) ?? 0,
    nama,
    /** An outage of this category must name its cause in words. */
    wajibRincian: wajibRincian === true,
    /** Whether a new outage may have this category. */
    aktif: aktif !== false,
  };
}
