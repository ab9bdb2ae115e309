import { type Random } from '../../../demo/random';
import { type Kuas, type Titik } from '../../../gambar/kuas';
import { antara, pinggirJalan, rimbun } from './alam';

export const BETON = ['#d9d7cf', '#aeaca4', '#6f6e69'];
export const BAJA = '#59616a';
export const KAWAT = '#23272b';

/** From the foot of a pole to the wires on it, and from its middle to the outer wires. */
const TINGGI_KAWAT = 262;
const FASA = [-27, 0, 27];

export function batangTiang(kuas: Kuas, x: number) {
  kuas.isi(`M${x - 6} 0L${x - 3.4} -252h6.8L${x + 6} 0Z`, { dari: [x - 6, 0], ke: [x + 6, 0], warna: BETON });
  kuas.isi(`M${x - 6} 0l.3 -24h11.4l.3 24Z`, '#2a2a2ad0');
}

/** A stack of sheds, standing on a point. */
export function isolator(kuas: Kuas, [x, y]: Titik, warna = '#6b3a26') {
  kuas.kotak([x - 1, y - 11, 2, 11], '#3a2a22');
  for (const naik of [3, 6, 9]) {
    kuas.oval([x, y - naik], [3.6 - naik * 0.08, 1.3], warna);
    kuas.oval([x - 1, y - naik - 0.4], [1, 0.35], '#ffffff80');
  }
}

/** A concrete pole with its cross arm, with its foot at the origin. */
function tiang(kuas: Kuas) {
  batangTiang(kuas, 0);
  kuas.garis('M-20 -249L0 -226L20 -249', BAJA, 1.2);
  kuas.kotak([-32, -251, 64, 3.6], { dari: [0, -251], ke: [0, -247], warna: ['#9aa3ab', BAJA] });
  for (const x of FASA) isolator(kuas, [x, -251]);
  kuas.kotak([-4, -84, 8, 11], '#e8c42a');
  kuas.isi('M.8 -83l-2.8 5h1.8l-1 4l3.2 -5.2h-1.8Z', '#b3261e');
}

interface Letak {
  asal: Titik;
  skala: number;
  /** How far the pole leans, in degrees. */
  putar?: number;
}

/** Three sagging wires from one pole to the next. */
function bentang(kuas: Kuas, dari: Letak, ke: Letak, kendur: number) {
  const ujung = ({ asal: [x, y], skala, putar = 0 }: Letak, fasa: number): Titik => {
    const [s, c] = [Math.sin((putar * Math.PI) / 180), Math.cos((putar * Math.PI) / 180)];
    return [x + (fasa * c + TINGGI_KAWAT * s) * skala, y + (fasa * s - TINGGI_KAWAT * c) * skala];
  };
  const rata = (dari.skala + ke.skala) / 2;
  for (const fasa of FASA) {
    const [[x1, y1], [x2, y2]] = [ujung(dari, fasa), ujung(ke, fasa)];
    kuas.garis(
      `M${x1} ${y1}Q${(x1 + x2) / 2} ${(y1 + y2) / 2 + kendur * Math.min(rata, 1)} ${x2} ${y2}`,
      KAWAT,
      0.25 + 0.55 * rata,
    );
  }
}

const DERET: Letak[] = [
  { asal: [46, 279], skala: 0.1 },
  { asal: [58, 288], skala: 0.22 },
  { asal: [98, 320], skala: 0.6 },
  { asal: [400, 560], skala: 2.1 },
];

/** A row of poles along the road, whose wires pass over the viewer's right shoulder. */
export function saluran(kuas: Kuas, deret = DERET, kendur = 22) {
  deret.forEach((letak, ke) => {
    if (ke > 0) bentang(kuas, deret[ke - 1]!, letak, kendur);
    kuas.di(letak, () => tiang(kuas));
  });
}

type KeadaanTiang = 'baik' | 'kerja' | 'miring' | 'retak' | 'keropos' | 'skoor' | 'kendur' | 'rambat' | 'kawat-tanah';

/** The height on the pole that a photo is taken of from close by, in units of the pole. */
const DARI_DEKAT: Partial<Record<KeadaanTiang, number>> = { retak: 120, keropos: 20, 'kawat-tanah': 30 };

/** One pole beside the road, with a lineman on his ladder or with something wrong. `tampak` is what the photo is of. */
export function tiangDekat(kuas: Kuas, random: Random, keadaan: KeadaanTiang, tampak = keadaan) {
  const dekat: Letak = { asal: [antara(random, 160, 185), 384], skala: antara(random, 1.15, 1.3) };
  if (keadaan === 'miring') dekat.putar = 13;
  const [x, y] = dekat.asal;
  const tinggi = DARI_DEKAT[tampak];
  const bidik = tinggi
    ? { asal: [150 - x * 4.6, 200 - (y - tinggi * dekat.skala) * 4.6] as const, skala: 4.6 }
    : { asal: [0, 0] as const };
  kuas.di(bidik, () => {
    const warna = pinggirJalan(kuas, random, [215, 265]);
    kuas.oval([x + 16, 385], [26, 3], { warna: '#0b160890', kabur: 2 });
    const deret = [...DERET.slice(0, 2), { asal: [84, 308], skala: 0.46 } as const, dekat];
    saluran(kuas, [...deret, { asal: [520, 640], skala: 2.9 }], keadaan === 'kendur' ? 130 : 26);
    if (keadaan === 'miring') kuas.oval([x - 2, y - 1], [24, 6], '#5a4329');
    kuas.di(dekat, () => {
      if (tampak === 'skoor') skoor(kuas, keadaan === 'skoor');
      if (tampak === 'kawat-tanah') kawatTanah(kuas, keadaan === 'kawat-tanah');
      if (keadaan === 'rambat') rambat(kuas, random, { x: 0, tinggi: 190, warna });
      if (keadaan === 'retak') retak(kuas);
      if (keadaan === 'keropos') keropos(kuas);
      if (keadaan === 'kerja') petugas(kuas);
    });
  });
}

/** The guy wire of a pole, whole or broken. */
function skoor(kuas: Kuas, isPutus: boolean) {
  kuas.garis('M88 4l-4 -7', BAJA, 3);
  if (!isPutus) return kuas.garis('M0 -238L84 -2', KAWAT, 1.3);
  kuas.garis('M0 -238Q14 -190 9 -150t6 44l-3 12M84 -3l-14 -34q-6 -14 -16 -6t-14 -4', KAWAT, 1.3);
}

/** The earth wire that runs down a pole. Of a stolen one only a stub is left. */
function kawatTanah(kuas: Kuas, isHilang: boolean) {
  kuas.garis(isHilang ? 'M-1 -90V-44l-1 3' : 'M-1 -90V-6q0 5 -7 8', '#c8702c', 0.9);
  for (const y of [-58, -38, -18]) kuas.garis(`M-5.4 ${y}h10.8`, '#8d979f', 1.1);
  if (isHilang) kuas.garis('M-1.3 -36v34', '#8a887f', 0.7);
}

function retak(kuas: Kuas) {
  const celah =
    'M-4.2 -136l2.3 4l-.8 5l3 5l-1.6 6l2.6 4l-.6 7l2.4 5l-1 6l1.5 5M-.4 -122l3.4 -3M-.5 -112l-3.2 4l.6 4M1.8 -104l2.2 2';
  kuas.garis(celah, '#f1eee4', 0.9);
  kuas.garis(celah, '#1d1b18', 0.5);
}

/** Crumbled concrete with rusty steel behind it. */
function keropos(kuas: Kuas) {
  kuas.isi('M-5 -33l3 -4l3 2l2 5l2 6l-1 8l1 6l-3 7l-4 1l-2 -5l-2 -8l1 -7Z', '#8f8a7c');
  kuas.isi('M-4 -31l3 -3l2 3l2 5l1 6l-1 7l1 5l-3 5l-3 -1l-1 -5l-2 -7l1 -7Z', '#2a2119');
  kuas.garis('M-2 -33L-1.6 -5M.4 -34L1.4 -4M-4 -24h7M-3.6 -14h7', '#a4501f', 0.8);
  for (const x of [-9, -6, 5, 8, 11]) kuas.oval([x, (x * x) % 3], [1.7, 1.1], '#b9b5a8');
}

/** Vines that climb a pole from its foot. */
export function rambat(
  kuas: Kuas,
  random: Random,
  { x, tinggi, warna }: { x: number; tinggi: number; warna: readonly string[] },
) {
  for (let y = tinggi; y > 0; y -= 11) {
    const r = 5 + (1 - y / tinggi) ** 2 * 17;
    rimbun(kuas, random, { pusat: [x + antara(random, -4, 4), -y], jari: [r, 10], jumlah: 110, daun: 2.6, warna });
  }
}

function petugas(kuas: Kuas) {
  const anakTangga = Array.from({ length: 20 }, (_, ke) => `M${-52 + ke * 2.05} ${-8 - ke * 10}h11`);
  kuas.garis(`M-53 0L-10 -210M-42 0L1 -210${anakTangga.join('')}`, '#d9a514', 1.3);
  kuas.di({ asal: [-14, -178] }, () => {
    kuas.garis('M0 0l1 -12l-3 -12M5 -9l3 -8l-8 -7', '#1f2c44', 5);
    kuas.garis('M-1 -27l2 -14', '#e8641b', 9.5);
    kuas.garis('M3 -42l8 -5l1 -10M0 -41l11 4', '#e8641b', 3.4);
    kuas.garis('M-5 -33h9', '#eef0ea', 1.4);
    kuas.garis('M-6 -26L18 -31', '#202020', 1.2);
    kuas.oval([2, -50], [3.4, 3.8], '#9a6a48');
    kuas.isi('M-2.6 -51a4.4 4.8 0 0 1 8.8 0l1.6 .8h-10.4Z', '#f5f5ee');
  });
}
