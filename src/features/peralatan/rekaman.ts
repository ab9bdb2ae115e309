import { bacaHalamanKatalog, bacaPerUlp, type JumlahUlp } from '@/components/daftar/katalog';
import { objectAnswer } from '@/shared/api/http';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import {
  anggotaSejenis,
  angkaLonggar,
  cacah,
  daftarDari,
  objekAtauKosong,
  sebagaiTeks,
  teksLonggar,
} from '@/shared/util/nilai';

type Teks = string | null;

/** A switch, recloser, fuse or other piece of the network, or a whole switching station. */
export interface Peralatan {
  id: string;
  kodePeralatan: string;
  nama: string;
  jenis: string;
  statusOperasi: string;
  up3: Teks;
  up3Key: Teks;
  ulp: Teks;
  ulpKey: Teks;
  penyulang: Teks;
  zona: Teks;
  segmen: Teks;
  merk: Teks;
  tipe: Teks;
  nomorSeri: Teks;
  tahunOperasi: Teks;
  kondisiNormal: Teks;
  scada: boolean | null;
  ssotNumberEam: Teks;
  assetNumberEam: Teks;
  keterangan: Teks;
  atribut: PlainObject;
  /** Its own position, and the one that the server has worked out from whatever it stands on. */
  latitude: number | null;
  longitude: number | null;
  latEfektif: number | null;
  lngEfektif: number | null;
  jumlahKubikel: number;
  indukNama: Teks;
  indukJenis: Teks;
  kodeGardu: Teks;
  kodeTiang: Teks;
  createdAt: Teks;
  updatedAt: Teks;
}

/** What only the full record tells. */
export interface DetailPeralatan extends Peralatan {
  kubikel: Peralatan[];
  induk: { id: string; jenis: string; nama: string; kodePeralatan: string } | null;
  gardu: { id: string; kodeGardu: string; alamat: string } | null;
  tiang: {
    id: string;
    nomorTiang: string;
    kodeTiang: string;
    latitude: number | null;
    longitude: number | null;
  } | null;
  foto: { url: string; keterangan: string }[];
}

export interface RingkasanPeralatan {
  total: number;
  perJenis: { jenis: string; jumlah: number }[];
  perUlp: JumlahUlp[];
}

const TEKS = [
  'up3',
  'up3Key',
  'ulp',
  'ulpKey',
  'penyulang',
  'zona',
  'segmen',
  'merk',
  'tipe',
  'nomorSeri',
  'tahunOperasi',
  'kondisiNormal',
  'ssotNumberEam',
  'assetNumberEam',
  'keterangan',
  'indukNama',
  'indukJenis',
  'kodeGardu',
  'kodeTiang',
  'createdAt',
  'updatedAt',
] as const;
const ANGKA = ['latitude', 'longitude', 'latEfektif', 'lngEfektif'] as const;

function bacaPeralatan(isi: PlainObject): Peralatan | null {
  const id = sebagaiTeks(isi.id);
  if (id === '') return null;
  return {
    ...anggotaSejenis(isi, TEKS, teksLonggar),
    ...anggotaSejenis(isi, ANGKA, angkaLonggar),
    id,
    kodePeralatan: sebagaiTeks(isi.kodePeralatan),
    nama: sebagaiTeks(isi.nama),
    jenis: sebagaiTeks(isi.jenis),
    statusOperasi: sebagaiTeks(isi.statusOperasi),
    scada: typeof isi.scada === 'boolean' ? isi.scada : null,
    atribut: objekAtauKosong(isi.atribut),
    jumlahKubikel: cacah(isi.jumlahKubikel),
  };
}

/** A record that names where something is. Without its id it is none, since nothing could be opened. */
function acuan<Isi>(nilai: unknown, baca: (isi: PlainObject, id: string) => Isi): Isi | null {
  const id = isPlainObject(nilai) ? sebagaiTeks(nilai.id) : '';
  return isPlainObject(nilai) && id !== '' ? baca(nilai, id) : null;
}

export function bacaDetail(jawaban: unknown): DetailPeralatan | null {
  const isi = objekAtauKosong(objectAnswer(jawaban).peralatan);
  const inti = bacaPeralatan(isi);
  return (
    inti && {
      ...inti,
      kubikel: daftarDari(isi.kubikel, bacaPeralatan),
      induk: acuan(isi.induk, ({ jenis, nama, kodePeralatan }, id) => ({
        id,
        jenis: sebagaiTeks(jenis),
        nama: sebagaiTeks(nama),
        kodePeralatan: sebagaiTeks(kodePeralatan),
      })),
      gardu: acuan(isi.gardu, ({ kodeGardu, alamat }, id) => ({
        id,
        kodeGardu: sebagaiTeks(kodeGardu),
        alamat: sebagaiTeks(alamat),
      })),
      tiang: acuan(isi.tiang, ({ nomorTiang, kodeTiang, latitude, longitude }, id) => ({
        id,
        nomorTiang: sebagaiTeks(nomorTiang),
        kodeTiang: sebagaiTeks(kodeTiang),
        latitude: angkaLonggar(latitude),
        longitude: angkaLonggar(longitude),
      })),
      foto: daftarDari(isi.foto, ({ url, keterangan }) => {
        const alamat = sebagaiTeks(url);
        return alamat === '' ? null : { url: alamat, keterangan: sebagaiTeks(keterangan) };
      }),
    }
  );
}

export const bacaHalaman = (jawaban: unknown, offsetDiminta: number) =>
  bacaHalamanKatalog(objectAnswer(jawaban), { offsetDiminta, daftar: 'peralatan', baca: bacaPeralatan });

export function bacaRingkasan(jawaban: unknown): RingkasanPeralatan {
  const { total, perJenis, perUlp } = objectAnswer(jawaban);
  return {
    total: cacah(total),
    perJenis: daftarDari(perJenis, ({ jenis, jumlah }) => ({ jenis: sebagaiTeks(jenis), jumlah: cacah(jumlah) })),
    perUlp: bacaPerUlp(perUlp),
  };
}
