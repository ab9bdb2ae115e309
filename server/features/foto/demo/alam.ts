import { type Random } from '../../../demo/random';
import { type Kuas, melalui, type Titik } from '../../../gambar/kuas';

// A photo is drawn in 300 by 400 units, whatever its size in pixels.
export const LEBAR = 300;
export const TINGGI = 400;
const CAKRAWALA = 272;

// Inside a test, each look-up of a global takes longer than what is done with it.
const { cos, floor, max, min, PI, sin, sqrt } = Math;

export const antara = (random: Random, dari: number, sampai: number) => dari + random.next() * (sampai - dari);

const CUACA = [
  { langit: ['#3f7fc9', '#86b8e6', '#dcebf3'], awan: '#ffffffb0', bukit: '#7f9fb4' },
  { langit: ['#5b96d2', '#a9cdea', '#eef2ee'], awan: '#ffffffd0', bukit: '#8fadb6' },
  { langit: ['#8b99a8', '#bcc5cd', '#e6e8e6'], awan: '#f4f5f6a0', bukit: '#8d9da3' },
  { langit: ['#5a84b8', '#b5c6d6', '#f6e3bf'], awan: '#fff1dcb0', bukit: '#95a0ad' },
];

/** Shades of foliage from the deepest shadow to full sun. */
export const DAUN = [
  ['#12240f', '#1f3a17', '#30541f', '#4a722a', '#6c9438', '#9ab855'],
  ['#101f14', '#1a3520', '#284d2b', '#3c6a37', '#5b8a46', '#88ad66'],
  ['#1a260e', '#2c4115', '#45601d', '#628127', '#86a236', '#b3c35a'],
];
const DAUN_JAUH = ['#2f4a3a', '#38553f', '#446347', '#527250', '#63825a', '#779467'];
const RUMPUT = ['#2f4718', '#41601f', '#587828', '#739035', '#93a648', '#b4b466'];

export interface Rimbun {
  pusat: Titik;
  jari: Titik;
  jumlah: number;
  /** The length of one leaf. */
  daun: number;
  warna: readonly string[];
}

/** A mass of leaves, lit from the upper left. */
export function rimbun(kuas: Kuas, random: Random, { pusat: [cx, cy], jari: [rx, ry], jumlah, daun, warna }: Rimbun) {
  kuas.oval([cx, cy + ry * 0.08], [rx * 0.78, ry * 0.74], warna[1]!);
  const perWarna = warna.map((): number[] => []);
  for (let ke = 0; ke < jumlah; ke++) {
    const arah = random.next() * 2 * PI;
    const jarak = sqrt(random.next()) * antara(random, 0.85, 1.15);
    const [u, v] = [cos(arah) * jarak, sin(arah) * jarak];
    const terang = 0.42 - v * 0.34 - u * 0.14 + (random.next() - 0.5) * 0.55;
    const [x, y] = [cx + u * rx, cy + v * ry];
    const [dx, dy] = [antara(random, -daun, daun), antara(random, -daun, daun) * 0.7];
    const sudut = perWarna[max(0, min(warna.length - 1, floor(terang * warna.length)))]!;
    sudut.push(
      x + dx,
      y + dy,
      x - dx * 0.6 - dy * 0.6,
      y - dy * 0.6 + dx * 0.6,
      x - dx * 0.6 + dy * 0.6,
      y - dy * 0.6 - dx * 0.6,
    );
  }
  perWarna.forEach((sudut, ke) => kuas.serpih(sudut, warna[ke]!));
}

/** The sky with its clouds down to a line. Gives the colours of the weather. */
export function langit(kuas: Kuas, random: Random, bawah: number) {
  const cuaca = random.pick(CUACA);
  const { langit: warna, awan } = cuaca;
  kuas.kotak([0, 0, LEBAR, bawah + 1], { dari: [0, 0], ke: [0, bawah], warna });
  for (let ke = 0; ke < 4; ke++) {
    const [x, y] = [antara(random, 0, LEBAR), antara(random, 20, 210)];
    const gumpal = Array.from({ length: 6 }, () => {
      const [r, kiri] = [antara(random, 9, 24), x + antara(random, -55, 25)];
      return `M${kiri} ${y + antara(random, -3, 3)}a${r} ${r * 0.75} 0 0 1 ${r * 2} 0a${r} ${r * 0.2} 0 0 1 ${-r * 2} 0`;
    });
    kuas.isi(gumpal.join(''), { warna: awan, kabur: 4.5 });
  }
  return cuaca;
}

/** Sky, hills, a far line of trees and a meadow. */
function latar(kuas: Kuas, random: Random) {
  const { langit: warnaLangit, bukit } = langit(kuas, random, CAKRAWALA);
  const fase = antara(random, 0, 6);
  const punggung = Array.from({ length: 31 }, (_, ke): Titik => [
    ke * 10,
    232 + 16 * sin(ke * 0.16 + fase) + 5 * sin(ke * 0.55 + fase * 2) + random.next() * 2,
  ]);
  const kaki: Titik[] = [
    [LEBAR, CAKRAWALA],
    [0, CAKRAWALA],
  ];
  kuas.isi(melalui([...punggung, ...kaki]), { dari: [0, 215], ke: [0, 300], warna: [bukit, warnaLangit[2]!] });
  kuas.kotak([0, CAKRAWALA, LEBAR, TINGGI], { dari: [0, CAKRAWALA], ke: [0, TINGGI], warna: ['#8b9a58', '#3f5423'] });
  for (let x = -5; x < LEBAR + 10; x += antara(random, 8, 17)) {
    const tinggi = antara(random, 7, 19);
    const pusat: Titik = [x, CAKRAWALA + 3 - tinggi * 0.7];
    rimbun(kuas, random, { pusat, jari: [antara(random, 11, 17), tinggi], jumlah: 130, daun: 2.2, warna: DAUN_JAUH });
  }
  rumput(kuas, random, { dari: CAKRAWALA + 4, jumlah: 3500 });
}

/** Blades of grass from a line down to the lower edge, taller towards the viewer. */
export function rumput(kuas: Kuas, random: Random, { dari, jumlah }: { dari: number; jumlah: number }) {
  const perWarna = RUMPUT.map((): number[] => []);
  for (let ke = 0; ke < jumlah; ke++) {
    const [x, y] = [random.next() * LEBAR, antara(random, dari, TINGGI + 8)];
    const tinggi = (1.5 + max(0, y - CAKRAWALA) * 0.09) * antara(random, 0.5, 1.3);
    const petak = 0.5 + 0.22 * sin(x * 0.05 + y * 0.21) + (random.next() - 0.5) * 0.55;
    const sudut = perWarna[min(RUMPUT.length - 1, floor(petak * RUMPUT.length))]!;
    sudut.push(x, y, x + 0.6 + tinggi * 0.08, y, x + antara(random, -0.5, 0.5) * tinggi, y - tinggi);
  }
  perWarna.forEach((sudut, ke) => kuas.serpih(sudut, RUMPUT[ke]!));
}

/** A village road from the lower left corner to the horizon, paved or not. */
function jalanDesa(kuas: Kuas, random: Random) {
  const isAspal = random.next() < 0.6;
  const tepi = (lebih: number) =>
    `M26 ${CAKRAWALA + 2}h${10 + lebih / 5}Q${66 + lebih / 2} 320 ${122 + lebih} 401H0V300Z`;
  kuas.isi(tepi(16), { warna: '#a08d66', kabur: 1.6 });
  const warna = isAspal ? ['#9a9c9d', '#5c5f63'] : ['#c4b08a', '#97794f'];
  kuas.isi(tepi(0), { dari: [0, CAKRAWALA], ke: [0, TINGGI], warna });
  if (isAspal) kuas.garis('M27 280l-2 5M22 294l-3 10M15 319l-4 17M6 358l-6 28', '#e9e7dcb0', 1.3);
}

/** A small house with a tin roof; `dasar` is the middle of its front wall at the ground. */
function rumah(kuas: Kuas, random: Random, dasar: Titik) {
  const dinding = random.pick(['#d9d3c0', '#b7cfc6', '#d8bfa4', '#b9c6d8']);
  const atap = random.pick([
    ['#9b5a3c', '#6f3d2a'],
    ['#8b9298', '#666d73'],
  ]);
  kuas.di({ asal: dasar }, () => {
    kuas.kotak([-22, -19, 44, 19], { dari: [0, -19], ke: [0, -8], warna: ['#5d5c55', dinding] });
    kuas.isi('M-27 -18l10 -13h34l10 13Z', { dari: [0, -31], ke: [0, -18], warna: atap });
    kuas.isi('M-4 0v-13h7v13ZM-17 -6v-7h8v7ZM9 -6v-7h8v7Z', '#33302c');
  });
}

/** Darkens the edges a little, as the lens of a cheap phone does. */
export function lensa(kuas: Kuas) {
  const warna = ['#00000030', '#00000000', '#00000000', '#00000000', '#00000048'];
  kuas.kotak([0, 0, LEBAR, TINGGI], { dari: [60, 0], ke: [240, TINGGI], warna });
}

/** The meadow beside a village road, with a house somewhere between two places. Gives the colours of its leaves. */
export function pinggirJalan(kuas: Kuas, random: Random, [dari, sampai]: Titik): readonly string[] {
  latar(kuas, random);
  if (random.next() < 0.75) rumah(kuas, random, [antara(random, dari, sampai), 288]);
  jalanDesa(kuas, random);
  const warna = random.pick(DAUN);
  rimbun(kuas, random, { pusat: [294, 292], jari: [36, antara(random, 24, 50)], jumlah: 900, daun: 3, warna });
  return warna;
}
