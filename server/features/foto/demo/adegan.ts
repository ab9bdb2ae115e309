import { crc32 } from 'node:zlib';

import { type PengukuranDikirim } from '../../temuan/pengukuran';
import { createRandom, type Random } from '../../../demo/random';
import { type Kuas } from '../../../gambar/kuas';
import { LEBAR, lensa, TINGGI } from './alam';
import { garduPortal, nameplate, phbtr } from './gardu';
import { tangAmpere } from './meter';
import { batang, pohonDiJalur } from './pohon';
import { tiangDekat } from './tiang';

type Lukisan = (kuas: Kuas, random: Random, nomor: number) => void;

/** Half of the views along a road are mirrored. Scenes with writing in them cannot be. */
const duaArah =
  (lukisan: Lukisan): Lukisan =>
  (kuas, random, nomor) => {
    const cermin = random.next() < 0.5;
    kuas.di({ asal: [cermin ? LEBAR : 0, 0], cermin }, () => lukisan(kuas, random, nomor));
  };

const FOTO = {
  pohon: duaArah((kuas, random) => pohonDiJalur(kuas, random, 'lebat')),
  pangkas: duaArah((kuas, random) => pohonDiJalur(kuas, random, 'pangkas')),
  tebang: duaArah((kuas, random) => pohonDiJalur(kuas, random, 'tebang')),
  batang,
  tiang: duaArah((kuas, random) => tiangDekat(kuas, random, 'baik')),
  'tiang-kerja': duaArah((kuas, random) => tiangDekat(kuas, random, 'kerja')),
  gardu: duaArah((kuas, random) => garduPortal(kuas, random, 'baik')),
  trafo: duaArah((kuas, random) => garduPortal(kuas, random, 'trafo')),
  nameplate,
  lemari: duaArah((kuas, random) => garduPortal(kuas, random, 'baik')),
  phbtr,
  ampere: (kuas, random, nilai) => tangAmpere(kuas, random, { nilai, satuan: 'A' }),
  volt: (kuas, random, nilai) => tangAmpere(kuas, random, { nilai, satuan: 'V' }),
} satisfies Record<string, Lukisan>;

type Foto = keyof typeof FOTO;

/** Defects without a scene of their own show the nearest kind. */
function cariLukisan(nama: string): Lukisan {
  if (Object.hasOwn(FOTO, nama)) return FOTO[nama as Foto];
  const selesai = nama.startsWith('selesai-');
  if (nama.includes('pohon')) return FOTO[selesai ? 'pangkas' : 'pohon'];
  if (/gardu|trafo|phb|lemari|fco|bushing/.test(nama)) {
    return duaArah((kuas, random) => garduPortal(kuas, random, selesai ? 'baik' : 'kotor'));
  }
  return duaArah((kuas, random) => tiangDekat(kuas, random, selesai ? 'baik' : 'rusak'));
}
export type Adegan = Foto | 'kolase-pangkas' | 'kolase-tebang';

/** So many places exist of each scene: enough for a list to look varied, and few enough to be remembered. */
const JUMLAH_TEMPAT = 24;
const JUDUL_KOLASE = ['SEBELUM', 'SESUDAH'];

/**
 * The address of a drawn photo. The photos of one owner, such as a report's number, show the same place. `nomor`
 * picks another spot; for "ampere" and "volt" it is the reading.
 */
export const fotoDemo = (pemilik: string, adegan: Adegan, nomor = 1) => `/foto/${pemilik}/${adegan}-${nomor}.jpg`;

/**
 * The photo of a defect by its name in the master list, such as "Tiang miring", or of a measured point by the name of
 * its item: "Terminal trafo 83 °C" shows the terminal. With `selesai`, the same place after it was mended.
 */
export function fotoTemuan(pemilik: string, jenis: string, nomor = 1, { selesai = false } = {}) {
  const nama = jenis.toLowerCase().replace(/ -?[\d,]+ (°c|dbµv)$/, '');
  return `/foto/${pemilik}/${selesai ? 'selesai-' : ''}${nama.replace(/[^a-z\d]+/g, '-')}-${nomor}.jpg`;
}

/** The screen of the instrument that has measured a point. */
export function fotoUkur(pemilik: string, ukur: PengukuranDikirim) {
  const [alat, nilai] = ukur.alat === 'PD' ? ['pd', ukur.nilaiDb] : ['termal', ukur.suhuTitikC];
  return fotoTemuan(pemilik, `${alat} ${ukur.titikUkur}`, Math.round(nilai * 10));
}

/** What such an address shows, or undefined when it names no scene. `kunci` is the same for equal pictures. */
export function bacaAdegan(alamat: string) {
  const [, pemilik = '', nama = '', angka] = /^\/foto\/([^/]+)\/([a-z\d-]*[a-z])-(-?\d{1,5})\.jpg$/.exec(alamat) ?? [];
  const panel = nama.startsWith('kolase-') ? ['pohon', nama.replace('kolase-', '')] : [nama];
  if (nama === '') return undefined;
  const nomor = Number(angka);
  const isMeter = nama === 'ampere' || nama === 'volt';
  const tempat = (crc32(pemilik) + (isMeter ? 0 : nomor)) % JUMLAH_TEMPAT;

  function gambar(kuas: Kuas, lebar: number) {
    const lebarPanel = lebar / panel.length;
    panel.forEach((satu, ke) => {
      kuas.di({ asal: [ke * lebarPanel, 0], skala: lebarPanel / LEBAR, potong: [0, 0, LEBAR, TINGGI] }, () => {
        cariLukisan(satu)(kuas, createRandom(tempat * 7919 + 1), nomor);
        lensa(kuas);
        if (panel.length === 1) return;
        kuas.kotak([12, 362, 96, 26], '#000000a0', 6);
        kuas.teks(JUDUL_KOLASE[ke]!, [60, 380], { ukuran: 14, warna: '#ffffff' });
        if (ke > 0) kuas.kotak([0, 0, 3, TINGGI], '#ffffff');
      });
    });
  }
  const lebar = panel.length === 1 ? 1200 : 1600;
  return {
    kunci: `${nama} ${tempat} ${isMeter ? nomor : ''}`,
    lebar,
    tinggi: Math.floor((lebar / panel.length / LEBAR) * TINGGI),
    gambar,
  };
}
