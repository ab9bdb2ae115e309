import { Inflate } from 'fflate';

import { files } from '@/platform/files';
import { crc32 } from '@/shared/util/crc32';

import { isSafeTileEntry, MAKS_NAMA } from './bundel-entri';

/** A tile has about 20 kB, so an entry that claims more than this is refused. */
const MAKS_ISI = 4 * 1024 * 1024;
/** Unpacked at once, so that a few bytes can't swell to more than some megabytes unnoticed. */
const SEKALI_KEMBANG = 4096;
/** This much is read at once, because the next tiles lie right behind the wanted one. */
const SEKALI_BACA = 512 * 1024;
/** After this many entries of the directory, the loop yields to other work. */
const SEKALI_DAFTAR = 1000;

const TANDA = { akhir: 0x06054b50, akhir64: 0x06064b50, letakAkhir64: 0x07064b50, daftar: 0x02014b50, isi: 0x04034b50 };
const PANJANG = { akhir: 22, akhir64: 56, letakAkhir64: 20, daftar: 46, isi: 30 };
const MAKS_KOMENTAR = 0xffff;
const LIHAT_AKHIR64 = 0xffffffff;
const TAUTAN = 0xa;

class ZipRusak extends Error {
  constructor() {
    super('Berkas yang diterima bukan bundle peta yang utuh. Cek koneksi Anda, lalu coba lagi.');
  }
}

export interface EntriZip {
  nama: string;
  /** Bytes, packed and unpacked, as the archive claims. */
  padat: number;
  ukuran: number;
  crc: number;
  metode: number;
  letak: number;
}

type Baca = (awal: number, panjang: number) => Promise<Uint8Array>;

/** An archive on the phone, of which only a small part is in memory at any time. */
export async function bukaZip(uri: string) {
  const ukuran = (await files.info(uri))?.size ?? 0;
  let letak = 0;
  let bagian: Uint8Array = new Uint8Array();

  const baca: Baca = async (awal, panjang) => {
    if (awal < 0 || awal + panjang > ukuran) throw new ZipRusak();
    if (awal < letak || awal + panjang > letak + bagian.length) {
      bagian = await files.readPart(uri, awal, Math.max(panjang, SEKALI_BACA));
      letak = awal;
    }
    return bagian.subarray(awal - letak, awal - letak + panjang);
  };

  return {
    ...(await bacaDaftar(baca, await cariDaftar(baca, ukuran))),
    bacaIsi: (entri: EntriZip) => bacaIsi(baca, entri),
  };
}

const lihat = ({ buffer, byteOffset, byteLength }: Uint8Array) => new DataView(buffer, byteOffset, byteLength);

async function bacaKepala(baca: Baca, awal: number, jenis: keyof typeof PANJANG): Promise<DataView> {
  const kepala = lihat(await baca(awal, PANJANG[jenis]));
  if (kepala.getUint32(0, true) !== TANDA[jenis]) throw new ZipRusak();
  return kepala;
}

interface Daftar {
  awal: number;
  panjang: number;
}

/** Where the table of contents is, which is told at the end of an archive, before a comment of any length. */
async function cariDaftar(baca: Baca, ukuran: number): Promise<Daftar> {
  const awalEkor = Math.max(0, ukuran - PANJANG.akhir - MAKS_KOMENTAR);
  const ekor = lihat(await baca(awalEkor, ukuran - awalEkor));
  let akhir = ekor.byteLength - PANJANG.akhir;
  while (akhir >= 0 && ekor.getUint32(akhir, true) !== TANDA.akhir) akhir -= 1;
  if (akhir < 0) throw new ZipRusak();

  const awal = ekor.getUint32(akhir + 16, true);
  if (awal !== LIHAT_AKHIR64) return { awal, panjang: ekor.getUint32(akhir + 12, true) };
  // With very many entries, some programs write the figures elsewhere and wider. Ours never need the upper half.
  const penunjuk = await bacaKepala(baca, awalEkor + akhir - PANJANG.letakAkhir64, 'letakAkhir64');
  const akhir64 = await bacaKepala(baca, penunjuk.getUint32(8, true), 'akhir64');
  return { awal: akhir64.getUint32(48, true), panjang: akhir64.getUint32(40, true) };
}

/** The files that may be unpacked, and the number of the others. */
async function bacaDaftar(baca: Baca, { awal, panjang }: Daftar): Promise<{ entri: EntriZip[]; dilewati: number }> {
  const bytes = await baca(awal, panjang);
  const daftar = lihat(bytes);
  const entri: EntriZip[] = [];
  let dilewati = 0;
  let posisi = 0;
  for (let ke = 1; posisi < panjang; ke += 1) {
    if (posisi + PANJANG.daftar > panjang || daftar.getUint32(posisi, true) !== TANDA.daftar) throw new ZipRusak();
    const awalNama = posisi + PANJANG.daftar;
    const akhirNama = awalNama + daftar.getUint16(posisi + 28, true);
    const satu: EntriZip = {
      // Letters beyond ASCII come out wrong, but names with any of them are refused anyway.
      nama: String.fromCharCode(...bytes.subarray(awalNama, Math.min(akhirNama, awalNama + MAKS_NAMA + 1))),
      metode: daftar.getUint16(posisi + 10, true),
      crc: daftar.getUint32(posisi + 16, true),
      padat: daftar.getUint32(posisi + 20, true),
      ukuran: daftar.getUint32(posisi + 24, true),
      letak: daftar.getUint32(posisi + 42, true),
    };
    const isTautan = daftar.getUint32(posisi + 38, true) >>> 28 === TAUTAN;
    const isFolder = bytes[akhirNama - 1] === 0x2f;
    if (isSafeTileEntry(satu.nama) && !isTautan && Math.max(satu.padat, satu.ukuran) <= MAKS_ISI) entri.push(satu);
    else if (!isFolder) dilewati += 1;
    posisi = akhirNama + daftar.getUint16(posisi + 30, true) + daftar.getUint16(posisi + 32, true);
    if (ke % SEKALI_DAFTAR === 0) await new Promise((resolve) => setTimeout(resolve));
  }
  return { entri, dilewati };
}

/** What is in an entry. Refuses what isn't exactly what the table of contents says. */
async function bacaIsi(baca: Baca, { letak, padat, ukuran, metode, crc }: EntriZip): Promise<Uint8Array> {
  const kepala = await bacaKepala(baca, letak, 'isi');
  const awal = letak + PANJANG.isi + kepala.getUint16(26, true) + kepala.getUint16(28, true);
  const isi = await baca(awal, padat);
  try {
    const bytes = metode === 0 ? isi : kembangkan(isi, ukuran);
    if (bytes.length === ukuran && crc32(bytes) === crc) return bytes;
  } catch {
    // The failure is thrown below with a text for the user.
  }
  throw new ZipRusak();
}

function kembangkan(padat: Uint8Array, ukuran: number): Uint8Array {
  const hasil = new Uint8Array(ukuran);
  let terisi = 0;
  const inflate = new Inflate((bagian) => {
    if (terisi + bagian.length > ukuran) throw new ZipRusak();
    hasil.set(bagian, terisi);
    terisi += bagian.length;
  });
  for (let awal = 0; awal < padat.length; awal += SEKALI_KEMBANG) {
    inflate.push(padat.subarray(awal, awal + SEKALI_KEMBANG), awal + SEKALI_KEMBANG >= padat.length);
  }
  return hasil;
}
