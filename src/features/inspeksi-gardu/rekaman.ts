import { bacaPengukuran, rapikanAlat, TINGKAT_UKUR } from '@/features/inspeksi-rutin/aturan/ukur';
import { kodeKomponenSah } from '@/shared/master/komponen';
import type { PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, daftarTeks, objekAtauKosong } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';

import { bacaKomponenHasil, petaStatusKomponen } from './komponen';

/** The name of an inspection's record in the outbox, in the photo queue and among the offline copies. */
export const RESOURCE_LAPORAN_GARDU = 'inspeksi_gardu';

export const TIPE_MUTASI_LAPORAN_GARDU = {
  simpan: 'inspeksi_gardu.simpan',
  koreksi: 'inspeksi_gardu.koreksi',
  batal: 'inspeksi_gardu.batal',
} as const;

/** Recorded no farther than this from the substation, an inspection counts as made there. */
export const AMBANG_BUKTI_METER = 200;

/** 1 is the visual inspection, 2 the one with measuring instruments. */
export type Tier = 1 | 2;

export const judulModul = (tier: Tier): string => `Inspeksi Gardu Tier ${tier}`;

const BUKTI_HADIR = ['DI_LOKASI', 'JAUH', 'TANPA_GPS', 'TANGGAL_MUNDUR', 'WEB'] as const;
export type BuktiHadir = (typeof BUKTI_HADIR)[number];

const salahSatu = <Kode extends string>(pilihan: readonly Kode[], nilai: unknown): Kode | null =>
  pilihan.find((kode) => kode === nilai) ?? null;
const komponenDari = (nilai: unknown) => (kodeKomponenSah(nilai) ? nilai : null);

/** An inspection as a row of a list. */
export type LaporanInspeksiGardu = NonNullable<ReturnType<typeof bacaBarisLaporan>>;

/** Reads a row of any origin. Null without an id; every other field has a value of its kind, whatever was sent. */
export function bacaBarisLaporan(nilai: unknown) {
  const baris = objekAtauKosong(nilai);
  const id = teksTerisi(baris.id);
  if (id === null) return null;
  const tier: Tier = angkaLonggar(baris.tier) === 2 ? 2 : 1;
  return {
    id,
    /** The server's number. Empty until the server has the inspection. */
    idLaporan: teksTerisi(baris.idLaporan) ?? '',
    tier,
    status: salahSatu(['AKTIF', 'DIBATALKAN'], baris.status) ?? 'AKTIF',
    sumber: salahSatu(['HP', 'WEB'], baris.sumber) ?? 'HP',
    /** "YYYY-MM-DD", in WITA. */
    tanggalInspeksi: (teksTerisi(baris.tanggalInspeksi) ?? '').slice(0, 10),
    asetGarduId: teksTerisi(baris.asetGarduId),
    kodeGardu: teksTerisi(baris.kodeGardu) ?? '—',
    namaGardu: teksTerisi(baris.namaGardu),
    penyulang: teksTerisi(baris.penyulang),
    up3: teksTerisi(baris.up3),
    ulp: teksTerisi(baris.ulp),
    petugas: teksTerisi(baris.petugas) ?? teksTerisi(baris.createdByName),
    createdBy: teksTerisi(baris.createdBy),
    kondisi: salahSatu(['BAIK', 'TEMUAN'], baris.kondisi) ?? 'BAIK',
    jumlahTemuan: angkaLonggar(baris.jumlahTemuan) ?? 0,
    buktiHadir: salahSatu(BUKTI_HADIR, baris.buktiHadir),
    /** The distance from the substation to where the inspection was recorded. */
    jarakGarduM: angkaLonggar(baris.jarakGarduM),
    komponen: petaStatusKomponen(baris.komponen),
    tingkatTerburuk: salahSatu(TINGKAT_UKUR, baris.tingkatTerburuk),
    latitude: angkaLonggar(baris.latitude),
    longitude: angkaLonggar(baris.longitude),
    createdAt: teksTerisi(baris.createdAt) ?? '',
  };
}

/** One kind of defect that the inspection has recorded. */
export type ItemInspeksi = NonNullable<ReturnType<typeof bacaItem>>;

/** An item without a category says nothing, and is dropped. */
export function bacaItem(nilai: unknown) {
  const { masterTemuanId, kategori, jenis, prioritas, jumlah, komponen } = objekAtauKosong(nilai);
  const terisi = teksTerisi(kategori);
  if (terisi === null) return null;
  return {
    masterTemuanId: teksTerisi(masterTemuanId),
    kategori: terisi,
    jenis: teksTerisi(jenis),
    prioritas: teksTerisi(prioritas),
    jumlah: angkaLonggar(jumlah),
    komponen: komponenDari(komponen),
  };
}

export type TemuanInspeksi = NonNullable<ReturnType<typeof bacaTemuan>>;
function bacaTemuan({ id, idLaporan, status, komponen, deskripsi }: PlainObject) {
  const idTemuan = teksTerisi(id);
  if (idTemuan === null) return null;
  return {
    id: idTemuan,
    idLaporan: teksTerisi(idLaporan) ?? idTemuan,
    status: teksTerisi(status) ?? '',
    komponen: komponenDari(komponen),
    deskripsi: teksTerisi(deskripsi),
  };
}

function bacaGardu(nilai: unknown, kodeLaporan: string) {
  const { id, kodeGardu, nama, alamat, jenis, latitude, longitude } = objekAtauKosong(nilai);
  const idGardu = teksTerisi(id);
  if (idGardu === null) return null;
  return {
    id: idGardu,
    kodeGardu: teksTerisi(kodeGardu) ?? kodeLaporan,
    nama: teksTerisi(nama),
    alamat: teksTerisi(alamat),
    jenis: teksTerisi(jenis),
    latitude: angkaLonggar(latitude),
    longitude: angkaLonggar(longitude),
  };
}

/** An inspection in the history of its substation. */
export type RiwayatInspeksi = NonNullable<ReturnType<typeof bacaRiwayat>>;
function bacaRiwayat(nilai: unknown) {
  const baris = bacaBarisLaporan(nilai);
  if (!baris) return null;
  const { id, idLaporan, tier, tanggalInspeksi, kondisi, jumlahTemuan, petugas, status } = baris;
  return { id, idLaporan, tier, tanggalInspeksi, kondisi, jumlahTemuan, petugas, status };
}

/** The server closes the content to a reader who may not see all findings. Older answers tell only their numbers. */
function tertutup(rekaman: PlainObject, amplop: PlainObject, jumlahTemuan: number): boolean {
  const tanda = [rekaman.isiTertutup, amplop.isiTertutup].find((satu) => typeof satu === 'boolean');
  return tanda ?? (angkaLonggar(rekaman.jumlahTemuanTerbaca) ?? jumlahTemuan) < jumlahTemuan;
}

const terisiSaja = (nilai: unknown) => daftarTeks(nilai).filter((teks) => teks !== '');

/** An inspection with all that was recorded. */
export type LaporanLengkap = NonNullable<ReturnType<typeof bacaLengkap>>;
function bacaLengkap(rekaman: PlainObject, amplop: PlainObject) {
  const baris = bacaBarisLaporan(rekaman);
  if (!baris) return null;
  const { komponen: _peta, ...sisa } = baris;
  const komponen = bacaKomponenHasil(rekaman.komponen);
  return {
    ...sisa,
    alat: rapikanAlat(daftarTeks(rekaman.alat)),
    /** Null in a record from before there was a checklist. */
    komponen,
    statusKomponen: petaStatusKomponen(rekaman.statusKomponen) ?? petaStatusKomponen(komponen),
    items: daftarDari(rekaman.items, bacaItem),
    /** The measurements of a record without a checklist. */
    pengukuran: bacaPengukuran(rekaman.pengukuran),
    fotoUrl: teksTerisi(rekaman.fotoUrl),
    /** The photos and the numbers of the records that were merged into this one. */
    fotoGabungan: terisiSaja(rekaman.fotoGabungan),
    digabungDari: terisiSaja(rekaman.digabungDari),
    catatan: teksTerisi(rekaman.catatan),
    diambilAt: teksTerisi(rekaman.diambilAt),
    createdByEmail: teksTerisi(rekaman.createdByEmail),
    alasanBatal: teksTerisi(rekaman.alasanBatal),
    dibatalkanAt: teksTerisi(rekaman.dibatalkanAt),
    /** Only the date and the substation may still be corrected. */
    isiTertutup: tertutup(rekaman, amplop, baris.jumlahTemuan),
  };
}

/** One inspection with what belongs to it. */
export type DetailLaporanGardu = NonNullable<ReturnType<typeof bacaDetailLaporan>>;

/** Reads the server's answer, an offline copy, the snapshot of a queued inspection, or a bare record. */
export function bacaDetailLaporan(nilai: unknown) {
  const amplop = objekAtauKosong(nilai);
  const laporan = bacaLengkap(objekAtauKosong(amplop.laporan ?? amplop), amplop);
  if (!laporan) return null;
  return {
    laporan,
    temuan: daftarDari(amplop.temuan, bacaTemuan),
    gardu: bacaGardu(amplop.gardu, laporan.kodeGardu),
    /** The other inspections of the substation. */
    riwayat: daftarDari(amplop.riwayat, bacaRiwayat),
    ambangBuktiMeter: angkaLonggar(amplop.ambangBuktiMeter) ?? AMBANG_BUKTI_METER,
  };
}

/** The record as a row of the list. */
export function barisDariLaporan(laporan: LaporanLengkap): LaporanInspeksiGardu {
  // Reading it anew leaves out what only the record has.
  return bacaBarisLaporan({ ...laporan, komponen: laporan.statusKomponen })!;
}
