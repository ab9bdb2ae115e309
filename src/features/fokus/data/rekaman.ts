import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, objekAtauKosong } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';
import { ISO_DATE_PATTERN } from '@/shared/util/wita';

const GRUP_FOTO_REKAP = ['collage', 'sesudah', 'sebelum', 'kondisi'] as const;

const AMBANG_INSPEKSI_BULAN = 3;
/** Holds until the server has named another. */
export const AMBANG_UKUR_BULAN = 6;

function tanggalAtauNull(nilai: unknown) {
  const tanggal = typeof nilai === 'string' ? nilai.slice(0, 10) : '';
  return ISO_DATE_PATTERN.test(tanggal) ? tanggal : null;
}

/** The photo that stands for a record. `diperbarui` changes with the photo. */
function fotoRekap(nilai: unknown) {
  if (!isPlainObject(nilai)) return null;
  const grup = GRUP_FOTO_REKAP.find((satu) => satu === nilai.grup);
  return grup ? { grup, diperbarui: teksTerisi(nilai.diperbarui) } : null;
}

/** The user's team, with the number of its accounts. */
export type TimRekap = NonNullable<ReturnType<typeof timRekap>>;
function timRekap(nilai: unknown) {
  const label = isPlainObject(nilai) ? teksTerisi(nilai.label) : null;
  return isPlainObject(nilai) && label ? { label, anggota: angkaLonggar(nilai.anggota) ?? 1 } : null;
}

/** A record that was handed in today. */
export type ItemRekap = NonNullable<ReturnType<typeof bacaItem>>;
function bacaItem(baris: PlainObject) {
  const modul = teksTerisi(baris.modul);
  const id = teksTerisi(baris.id);
  if (!modul || !id) return null;
  return {
    /** The folder of the module's screens, such as "eksekusi-row". */
    modul,
    label: teksTerisi(baris.label) ?? modul,
    id,
    status: teksTerisi(baris.status),
    tanggal: teksTerisi(baris.tanggal),
    createdAt: teksTerisi(baris.createdAt),
    penyulang: teksTerisi(baris.penyulang),
    zona: teksTerisi(baris.zona),
    segmen: teksTerisi(baris.segmen),
    kodeGardu: teksTerisi(baris.kodeGardu),
    asetGarduId: teksTerisi(baris.asetGarduId),
    waktu: teksTerisi(baris.waktu),
    latitude: angkaLonggar(baris.latitude),
    longitude: angkaLonggar(baris.longitude),
    createdBy: teksTerisi(baris.createdBy),
    createdByName: teksTerisi(baris.createdByName),
    jenisPohon: teksTerisi(baris.jenisPohon),
    jumlah: angkaLonggar(baris.jumlah),
    eksekusi: teksTerisi(baris.eksekusi),
    foto: fotoRekap(baris.foto),
  };
}

export type DataRekapHariIni = ReturnType<typeof normalisasiRekap>;
export function normalisasiRekap(jawaban: unknown) {
  const { tim, items } = objekAtauKosong(jawaban);
  return {
    /** Null when the items are the user's own. */
    tim: timRekap(tim),
    items: daftarDari(items, bacaItem),
  };
}

function ambangBulan(nilai: unknown, bawaan: number): number {
  const bulan = angkaLonggar(nilai) ?? 0;
  return bulan > 0 ? bulan : bawaan;
}

/** Null for a row that doesn't say which substation it is about. */
function bacaGardu(baris: PlainObject) {
  const id = teksTerisi(baris.id);
  const kodeGardu = teksTerisi(baris.kodeGardu);
  if (!id || !kodeGardu) return null;
  const { nama, latitude, longitude } = baris;
  const letak = { latitude: angkaLonggar(latitude), longitude: angkaLonggar(longitude) };
  return { id, kodeGardu, nama: teksTerisi(nama), ...letak };
}

export type GarduJatuhTempo = NonNullable<ReturnType<typeof bacaJatuhTempo>>;
function bacaJatuhTempo(baris: PlainObject) {
  const gardu = bacaGardu(baris);
  return (
    gardu && {
      ...gardu,
      ulp: teksTerisi(baris.ulp),
      /** Null when nobody ever inspected the substation. */
      inspeksiTerakhir: teksTerisi(baris.inspeksiTerakhir),
    }
  );
}

export type DataGarduJatuhTempo = NonNullable<ReturnType<typeof normalisasiGarduJatuhTempo>>;

/** Null for an answer of another kind. */
export function normalisasiGarduJatuhTempo(jawaban: unknown) {
  if (!isPlainObject(jawaban)) return null;
  return {
    /** An inspection is due after so many months. */
    ambangBulan: ambangBulan(jawaban.ambangBulan, AMBANG_INSPEKSI_BULAN),
    gardu: daftarDari(jawaban.gardu, bacaJatuhTempo),
  };
}

export type GarduPerluUkur = NonNullable<ReturnType<typeof bacaPerluUkur>>;
function bacaPerluUkur(baris: PlainObject) {
  const gardu = bacaGardu(baris);
  const beban = angkaLonggar(baris.bebanPersen);
  return (
    gardu && {
      ...gardu,
      /** The days of the last measurements by day and by night. */
      siangTerakhir: tanggalAtauNull(baris.siangTerakhir),
      malamTerakhir: tanggalAtauNull(baris.malamTerakhir),
      /** The last known load. */
      bebanPersen: beban !== null && beban >= 0 ? Math.round(beban) : null,
    }
  );
}

export type DataGarduPerluUkur = NonNullable<ReturnType<typeof normalisasiGarduPerluUkur>>;

/** Null for an answer of another kind. */
export function normalisasiGarduPerluUkur(jawaban: unknown) {
  if (!isPlainObject(jawaban)) return null;
  return {
    /** A measurement is due after so many months. */
    ambangBulan: ambangBulan(jawaban.ambangBulan, AMBANG_UKUR_BULAN),
    gardu: daftarDari(jawaban.gardu, bacaPerluUkur),
  };
}
