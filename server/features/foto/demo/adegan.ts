import { crc32 } from 'node:zlib';

import { createRandom, type Random } from '../../../demo/random';
import { type Kuas } from '../../../gambar/kuas';
import { type PengukuranDikirim } from '../../temuan/pengukuran';
import { LEBAR, lensa, TINGGI } from './alam';
import { garduPortal, kubikel, nameplate, phbtr } from './gardu';
import { alatUkur, termal } from './meter';
import { batang, type JenisPohon, pohonDiJalur } from './pohon';
import { arrester, bushing, fco, isolatorTumpu, puncak } from './puncak';
import { tiangDekat } from './tiang';

type Lukisan = (kuas: Kuas, random: Random, foto: Foto) => void;

interface Foto {
  /** Which photo of its place it is. On a meter it is the reading, and on the other instruments ten times that. */
  nomor: number;
  /** The place after the defect was mended. */
  selesai: boolean;
  pohon?: JenisPohon;
}

/** Half of the views along a road are mirrored. Scenes with writing in them cannot be. */
const duaArah =
  (lukisan: Lukisan): Lukisan =>
  (kuas, random, foto) => {
    const cermin = random.next() < 0.5;
    kuas.di({ asal: [cermin ? LEBAR : 0, 0], cermin }, () => lukisan(kuas, random, foto));
  };

const pohon = (letak?: 'dekat' | 'jauh' | 'lapuk', keadaan?: 'pangkas' | 'tebang') =>
  duaArah((kuas, random, { selesai, pohon: jenis }) => {
    const sesudah = letak === 'lapuk' ? 'tebang' : 'pangkas';
    pohonDiJalur(kuas, random, { jenis, letak, keadaan: selesai ? sesudah : keadaan });
  });

const tiang = (keadaan: Parameters<typeof tiangDekat>[2]) =>
  duaArah((kuas, random, { selesai }) => tiangDekat(kuas, random, selesai ? 'baik' : keadaan, keadaan));

const gardu = (tampak: Parameters<typeof garduPortal>[2], keadaan?: Parameters<typeof garduPortal>[3]) =>
  duaArah((kuas, random, { selesai }) => garduPortal(kuas, random, tampak, selesai ? 'baik' : keadaan));

/** These lie on the conductor, beside the insulator. */
const DI_KAWAT = ['rantas', 'layang', 'klem', 'panas'];

/** A part at the top of a pole, sound when it was mended. */
const diPuncak = <Keadaan extends string>(
  bagian: (kuas: Kuas, keadaan: Keadaan | 'baik', random: Random) => void,
  keadaan: Keadaan | 'baik' = 'baik',
) =>
  duaArah((kuas, random, { selesai }) =>
    puncak(kuas, random, () => bagian(kuas, selesai ? 'baik' : keadaan, random), DI_KAWAT.includes(keadaan) ? 66 : 0),
  );

/** An instrument in front of what it measures. */
const diukur =
  (dasar: Lukisan, alat: Lukisan): Lukisan =>
  (kuas, random, foto) => {
    dasar(kuas, random, foto);
    alat(kuas, random, foto);
  };

const meter = (satuan: 'A' | 'V' | 'Ω', baca: (nomor: number) => number = Number) =>
  diukur(
    (kuas, random) => kuas.di({ asal: [-90, -230], skala: 1.6 }, () => phbtr(kuas, random)),
    (kuas, random, { nomor }) => alatUkur(kuas, random, { nilai: String(baca(nomor)), satuan }),
  );

const ALAT: Record<string, Lukisan | undefined> = {
  termal: (kuas, _, { nomor }) => termal(kuas, nomor / 10),
  pd: (kuas, random, { nomor }) => alatUkur(kuas, random, { nilai: (nomor / 10).toFixed(1), satuan: 'dB' }),
};

const UMUM = {
  pohon: pohon(),
  pangkas: pohon(undefined, 'pangkas'),
  tebang: pohon(undefined, 'tebang'),
  batang,
  tiang: tiang('baik'),
  'tiang-kerja': tiang('kerja'),
  gardu: gardu('gardu'),
  trafo: gardu('trafo'),
  nameplate,
  lemari: gardu('lemari'),
  phbtr: (kuas, random) => phbtr(kuas, random),
  kubikel,
  fco: diPuncak(fco),
  ampere: meter('A'),
  volt: meter('V'),
} satisfies Record<string, Lukisan>;

/** By the names of the master list and of the measured points, in the form that they have in an address. */
const TEMUAN: Record<string, Lukisan> = {
  'pohon-menyentuh-konduktor': pohon(),
  'pohon-kurang-dari-1-m-dari-konduktor': pohon('dekat'),
  'pohon-1-sampai-3-m-dari-konduktor': pohon('jauh'),
  'pohon-rawan-tumbang-di-luar-row': pohon('lapuk'),
  'tanaman-merambat-di-tiang-atau-skoor': tiang('rambat'),
  'tiang-miring': tiang('miring'),
  'tiang-retak': tiang('retak'),
  'tiang-keropos': tiang('keropos'),
  'skoor-putus': tiang('skoor'),
  'andongan-terlalu-rendah': tiang('kendur'),
  'kawat-tanah-hilang': tiang('kawat-tanah'),
  'konduktor-rantas': diPuncak(isolatorTumpu, 'rantas'),
  'ikatan-konduktor-lepas': diPuncak(isolatorTumpu, 'lepas'),
  'layang-layang-di-konduktor': diPuncak(isolatorTumpu, 'layang'),
  'isolator-pecah': diPuncak(isolatorTumpu, 'pecah'),
  'isolator-flek': diPuncak(isolatorTumpu, 'flek'),
  'isolator-kotor': diPuncak(isolatorTumpu, 'kotor'),
  'sambungan-panas': diPuncak(isolatorTumpu, 'panas'),
  'arrester-rusak': diPuncak(arrester, 'pecah'),
  'arrester-pecah': diPuncak(arrester, 'pecah'),
  'arrester-tidak-terpasang': diPuncak(arrester, 'tidak-ada'),
  'fco-dijumper': diPuncak(fco, 'dijumper'),
  'tabung-fco-rusak': diPuncak(fco, 'rusak'),
  'fuse-link-tidak-sesuai': diPuncak(fco, 'salah'),
  'minyak-trafo-merembes': gardu('trafo', 'minyak'),
  'bodi-trafo-berkarat': gardu('trafo', 'karat-trafo'),
  'suhu-trafo-tinggi': diukur(UMUM.trafo, (kuas, _, { selesai }) => termal(kuas, selesai ? 41 : 88.5)),
  'rel-tembaga-panas': diukur(UMUM.phbtr, (kuas, _, { selesai }) => termal(kuas, selesai ? 38 : 91.5)),
  'bushing-retak': (kuas, random, { selesai }) => bushing(kuas, random, !selesai),
  'nh-fuse-dijumper': (kuas, random, { selesai }) => phbtr(kuas, random, !selesai),
  'pintu-phbtr-rusak': gardu('lemari', 'pintu'),
  'lemari-berkarat': gardu('lemari', 'karat-lemari'),
  'papan-bahaya-hilang': gardu('lemari', 'tanpa-papan'),
  'gardu-tertutup-tanaman': gardu('gardu', 'tertutup'),
  'kawat-pembumian-hilang': tiang('kawat-tanah'),
  'tahanan-pembumian-tinggi': meter('Ω', (nomor) => 11 + nomor * 3),
  isolator: diPuncak(isolatorTumpu),
  'klem-konektor': diPuncak(isolatorTumpu, 'klem'),
  arrester: diPuncak(arrester),
  'terminal-trafo': (kuas, random) => bushing(kuas, random),
  'sambungan-bushing': (kuas, random) => bushing(kuas, random),
  'phb-tr': UMUM.phbtr,
  'tahanan-pembumian': meter('Ω', (nomor) => 1 + nomor),
  'papan-bahaya': UMUM.lemari,
  'nameplate-trafo': nameplate,
};

type AdeganPohon = 'pohon' | 'pangkas' | 'tebang' | 'kolase-pangkas' | 'kolase-tebang';
export type Adegan = keyof typeof UMUM | AdeganPohon | `${AdeganPohon}-${JenisPohon}`;

/** How the tree looks that a text names. */
export const rupaPohon = (teks: string) => (/kelapa|bambu/.exec(teks.toLowerCase())?.[0] ?? 'rindang') as JenisPohon;

/** So many places exist of each scene: enough for a list to look varied, and few enough to be remembered. */
const JUMLAH_TEMPAT = 24;
const JUDUL_KOLASE = ['SEBELUM', 'SESUDAH'];

/**
 * The address of a drawn photo. The photos of one owner, such as a report's number, show the same place, each from
 * nearer than the one before. For "ampere" and "volt", `nomor` is the reading.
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

const NAMA = /^(selesai-)?(?:(termal|pd)-)?(.+?)(?:-(kelapa|bambu|rindang))?$/;

function cariLukisan(nama: string): ((kuas: Kuas, random: Random, nomor: number) => void) | undefined {
  const [, selesai, alat, benda = '', jenis] = NAMA.exec(nama) ?? [];
  const dasar = ({ ...UMUM, ...TEMUAN } as Record<string, Lukisan | undefined>)[benda];
  if (!dasar) return undefined;
  const lukisan = alat ? diukur(dasar, ALAT[alat]!) : dasar;
  return (kuas, random, nomor) =>
    lukisan(kuas, random, { nomor, selesai: selesai !== undefined, pohon: jenis as JenisPohon | undefined });
}

/** What such an address shows, or undefined when it names no scene. `kunci` is the same for equal pictures. */
export function bacaAdegan(alamat: string) {
  const [, pemilik = '', nama = '', angka] = /^\/foto\/([^/]+)\/([a-z\d-]*[a-z])-(-?\d{1,5})\.jpg$/.exec(alamat) ?? [];
  const [, sesudah] = /^kolase-(.+)$/.exec(nama) ?? [];
  const panel = (sesudah ? [sesudah.replace(/^[a-z]+/, 'pohon'), sesudah] : [nama]).map(cariLukisan);
  if (panel.includes(undefined)) return undefined;
  const nomor = Number(angka);
  const isAlat = /^(ampere|volt|termal|pd|tahanan)/.test(nama);
  const tempat = crc32(pemilik) % JUMLAH_TEMPAT;
  // Another photo of the same place is taken from nearer.
  const skala = isAlat ? 1 : 1 + 0.25 * Math.min(nomor - 1, 3);

  function gambar(kuas: Kuas, lebar: number) {
    const lebarPanel = lebar / panel.length;
    panel.forEach((lukisan, ke) => {
      kuas.di({ asal: [ke * lebarPanel, 0], skala: lebarPanel / LEBAR, potong: [0, 0, LEBAR, TINGGI] }, () => {
        kuas.di({ asal: [150 * (1 - skala), 180 * (1 - skala)], skala }, () =>
          lukisan!(kuas, createRandom(tempat * 7919 + 1), nomor),
        );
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
    kunci: `${nama} ${tempat} ${nomor}`,
    lebar,
    tinggi: Math.floor((lebar / panel.length / LEBAR) * TINGGI),
    gambar,
  };
}
