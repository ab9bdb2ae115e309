import { bacaHalamanKatalog, bacaPerUlp } from '@/components/daftar/katalog';
import { objectAnswer, UNKNOWN_ANSWER } from '@/shared/api/http';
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
/** The equipment's own position, and the one that the server has worked out from what the equipment stands on. */
const ANGKA = ['latitude', 'longitude', 'latEfektif', 'lngEfektif'] as const;

/** A switch, recloser, fuse or other piece of the network, or a whole switching station. */
export type Peralatan = NonNullable<ReturnType<typeof bacaPeralatan>>;
function bacaPeralatan(isi: PlainObject) {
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

/** Reads the record that the equipment stands in or on. A record without an id couldn't be opened, and counts as missing. */
function acuan<Isi>(nilai: unknown, baca: (isi: PlainObject, id: string) => Isi): Isi | null {
  const id = isPlainObject(nilai) ? sebagaiTeks(nilai.id) : '';
  return isPlainObject(nilai) && id !== '' ? baca(nilai, id) : null;
}

/** A piece of equipment with all that belongs to it. */
export type DetailPeralatan = NonNullable<ReturnType<typeof bacaDetail>>;

/** Null when the server has none to show. */
export function bacaDetail(jawaban: unknown) {
  const { peralatan } = objectAnswer(jawaban);
  if (peralatan === undefined) throw new Error(UNKNOWN_ANSWER);
  const isi = objekAtauKosong(peralatan);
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

export function bacaRingkasan(jawaban: unknown) {
  const { total, perJenis, perUlp } = objectAnswer(jawaban);
  return {
    total: cacah(total),
    perJenis: daftarDari(perJenis, ({ jenis, jumlah }) => ({ jenis: sebagaiTeks(jenis), jumlah: cacah(jumlah) })),
    perUlp: bacaPerUlp(perUlp),
  };
}
