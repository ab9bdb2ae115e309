import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';
import { ISO_DATE_PATTERN } from '@/shared/util/wita';

type Teks = string | null;

const GRUP_FOTO_REKAP = ['collage', 'sesudah', 'sebelum', 'kondisi'] as const;

export interface FotoRekap {
  grup: (typeof GRUP_FOTO_REKAP)[number];
  /** Changes with the photo. */
  diperbarui: Teks;
}

/** A record that was handed in today. */
export interface ItemRekap {
  /** The folder of its screens, such as "eksekusi-row". */
  modul: string;
  label: string;
  id: string;
  status: Teks;
  tanggal: Teks;
  createdAt: Teks;
  penyulang: Teks;
  zona: Teks;
  segmen: Teks;
  kodeGardu: Teks;
  asetGarduId: Teks;
  waktu: Teks;
  latitude: number | null;
  longitude: number | null;
  createdBy: Teks;
  createdByName: Teks;
  jenisPohon: Teks;
  jumlah: number | null;
  eksekusi: Teks;
  foto: FotoRekap | null;
}

export interface TimRekap {
  label: string;
  /** How many accounts it has. */
  anggota: number;
}

export interface DataRekapHariIni {
  /** Null when the items are the user's own. */
  tim: TimRekap | null;
  items: ItemRekap[];
}

/** What both lists of substations tell of one. */
interface Gardu {
  id: string;
  kodeGardu: string;
  nama: Teks;
  latitude: number | null;
  longitude: number | null;
}

export interface GarduJatuhTempo extends Gardu {
  ulp: Teks;
  /** Null when nobody ever inspected it. */
  inspeksiTerakhir: Teks;
}

export interface DataGarduJatuhTempo {
  /** An inspection is due after so many months. */
  ambangBulan: number;
  gardu: GarduJatuhTempo[];
}

export interface GarduPerluUkur extends Gardu {
  /** The days of the last measurements by day and by night. */
  siangTerakhir: Teks;
  malamTerakhir: Teks;
  /** The last known load. */
  bebanPersen: number | null;
}

export interface DataGarduPerluUkur {
  /** A measurement is due after so many months. */
  ambangBulan: number;
  gardu: GarduPerluUkur[];
}

const AMBANG_INSPEKSI_BULAN = 3;
const AMBANG_UKUR_BULAN = 6;

function tanggalAtauNull(nilai: unknown): Teks {
  const tanggal = typeof nilai === 'string' ? nilai.slice(0, 10) : '';
  return ISO_DATE_PATTERN.test(tanggal) ? tanggal : null;
}

function fotoRekap(nilai: unknown): FotoRekap | null {
  if (!isPlainObject(nilai)) return null;
  const grup = GRUP_FOTO_REKAP.find((satu) => satu === nilai.grup);
  return grup ? { grup, diperbarui: teksTerisi(nilai.diperbarui) } : null;
}

function timRekap(nilai: unknown): TimRekap | null {
  const label = isPlainObject(nilai) ? teksTerisi(nilai.label) : null;
  return isPlainObject(nilai) && label ? { label, anggota: angkaLonggar(nilai.anggota) ?? 1 } : null;
}

export function normalisasiRekap(jawaban: unknown): DataRekapHariIni {
  if (!isPlainObject(jawaban)) return { tim: null, items: [] };
  return {
    tim: timRekap(jawaban.tim),
    items: daftarDari(jawaban.items, (baris) => {
      const modul = teksTerisi(baris.modul);
      const id = teksTerisi(baris.id);
      if (!modul || !id) return null;
      return {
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
    }),
  };
}

function ambangBulan(nilai: unknown, bawaan: number): number {
  const bulan = angkaLonggar(nilai) ?? 0;
  return bulan > 0 ? bulan : bawaan;
}

/** Null for a row that doesn't say which substation it is about. */
function bacaGardu(baris: PlainObject): Gardu | null {
  const id = teksTerisi(baris.id);
  const kodeGardu = teksTerisi(baris.kodeGardu);
  if (!id || !kodeGardu) return null;
  const { nama, latitude, longitude } = baris;
  const letak = { latitude: angkaLonggar(latitude), longitude: angkaLonggar(longitude) };
  return { id, kodeGardu, nama: teksTerisi(nama), ...letak };
}

/** Null for an answer of another kind. */
export function normalisasiGarduJatuhTempo(jawaban: unknown): DataGarduJatuhTempo | null {
  if (!isPlainObject(jawaban)) return null;
  return {
    ambangBulan: ambangBulan(jawaban.ambangBulan, AMBANG_INSPEKSI_BULAN),
    gardu: daftarDari(jawaban.gardu, (baris) => {
      const gardu = bacaGardu(baris);
      return gardu && { ulp: teksTerisi(baris.ulp), inspeksiTerakhir: teksTerisi(baris.inspeksiTerakhir), ...gardu };
    }),
  };
}

/** Null for an answer of another kind. */
export function normalisasiGarduPerluUkur(jawaban: unknown): DataGarduPerluUkur | null {
  if (!isPlainObject(jawaban)) return null;
  return {
    ambangBulan: ambangBulan(jawaban.ambangBulan, AMBANG_UKUR_BULAN),
    gardu: daftarDari(jawaban.gardu, (baris) => {
      const gardu = bacaGardu(baris);
      const beban = angkaLonggar(baris.bebanPersen);
      return (
        gardu && {
          siangTerakhir: tanggalAtauNull(baris.siangTerakhir),
          malamTerakhir: tanggalAtauNull(baris.malamTerakhir),
          bebanPersen: beban !== null && beban >= 0 ? Math.round(beban) : null,
          ...gardu,
        }
      );
    }),
  };
}
