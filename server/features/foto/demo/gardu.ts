import { type Random } from '../../../demo/random';
import { type Kuas } from '../../../gambar/kuas';
import { antara, DAUN, jalanDesa, latar, LEBAR, rimbun, rumah, TINGGI } from './alam';
import { BAJA, batangTiang, isolator, KAWAT, rambat } from './tiang';

const CAT_TRAFO = [
  ['#c3cbd0', '#8f9aa2', '#5f6a73'],
  ['#b4c6bd', '#80978c', '#52675e'],
  ['#b3c2d2', '#7d91a7', '#506277'],
];
const WARNA_FASA = ['#c0392b', '#e5b91e', '#22262a'];

/** A substation on two poles: as a whole, overgrown before its maintenance, or only its transformer. */
export function garduPortal(kuas: Kuas, random: Random, keadaan: 'baik' | 'kotor' | 'trafo') {
  const isDekat = keadaan === 'trafo';
  kuas.di(isDekat ? { asal: [-240, -310], skala: 2.6 } : { asal: [0, 0] }, () => {
    latar(kuas, random);
    rumah(kuas, random, [antara(random, 235, 275), 290]);
    jalanDesa(kuas, random);
    const [warna, cat] = [random.pick(DAUN), random.pick(CAT_TRAFO)];
    kuas.garis('M288 312V250', '#3d3024', 6);
    for (let ke = 0; ke < 9; ke++) {
      const pusat = [antara(random, 258, 320), 205 + ke * 8] as const;
      rimbun(kuas, random, { pusat, jari: [24, 19], jumlah: 300, daun: 2.6, warna });
    }
    kuas.di({ asal: [isDekat ? 150 : antara(random, 150, 172), 382], skala: 1.3 }, () => {
      kuas.oval([10, 1], [62, 5], { warna: '#0b160880', kabur: 3 });
      rangka(kuas);
      kuas.di({ asal: [0, -118] }, () => trafo(kuas, cat));
      lemari(kuas);
      if (keadaan !== 'kotor') return;
      for (let ke = 0; ke < 9; ke++) {
        const y = random.pick([-140, -128, -52, -36]);
        kuas.oval([antara(random, -15, 15), y], [antara(random, 1.5, 4), antara(random, 3, 8)], {
          warna: '#7a3f16b0',
          kabur: 1.2,
        });
      }
      rambat(kuas, random, { x: -38, tinggi: 130, warna });
      rambat(kuas, random, { x: 38, tinggi: 60, warna });
    });
  });
}

function rangka(kuas: Kuas) {
  batangTiang(kuas, -38);
  batangTiang(kuas, 38);
  for (const y of [-249, -204, -118, -62])
    kuas.kotak([-46, y, 92, 3.6], { dari: [0, y], ke: [0, y + 4], warna: ['#9aa3ab', BAJA] });
  for (const x of [-22, 0, 22]) {
    isolator(kuas, [x, -249]);
    isolator(kuas, [x, -204], '#b9bfc4');
    kuas.garis(
      `M-140 ${-236 + x * 0.7}Q-60 ${-238 + x * 0.3} ${x} -260Q70 ${-262 + x * 0.3} 140 ${-292 + x * 0.7}`,
      KAWAT,
      0.7,
    );
    kuas.garis(`M${x} -260q9 22 0 45M${x + 4} -196Q${x + 5} -178 ${x * 0.55} -167`, KAWAT, 0.7);
    kuas.garis(`M${x + 2} -214l3 18`, '#d8d2c2', 1.7);
  }
}

/** With the middle of its base at the origin. */
function trafo(kuas: Kuas, cat: string[]) {
  kuas.kotak([-21, -36, 42, 36], { dari: [-21, 0], ke: [21, 0], warna: cat }, 1.5);
  kuas.kotak([-23, -38, 46, 2.6], cat[1]!, 0.6);
  for (let x = -27; x <= 25; x += 3.25) {
    kuas.kotak([x, -26, 2.2, 23], { dari: [x, 0], ke: [x + 2.2, 0], warna: [cat[0]!, cat[2]!] }, 0.8);
  }
  kuas.kotak([-6, -34, 12, 6.4], '#e9ebe8', 0.5);
  kuas.garis('M-4.5 -32.4h9M-4.5 -30.8h6M-4.5 -29.2h8', '#33383c', 0.4);
  for (const x of [-12, 0, 12]) isolator(kuas, [x, -38]);
  kuas.garis('M18 -38q14 -9 13 12V56q0 8 -12 8', '#17191b', 2.2);
}

/** The low-voltage board, closed, between the poles. */
function lemari(kuas: Kuas) {
  kuas.garis('M-8 -22V0M0 -22V0M8 -22V0', '#6f7479', 2.4);
  kuas.kotak([-21, -64, 42, 44], { dari: [-21, 0], ke: [21, 0], warna: ['#dfe2df', '#a9afad'] }, 1);
  kuas.isi('M-24 -63l3 -4h42l3 4Z', '#8b9290');
  kuas.garis('M0 -62V-21M-2.5 -42v5', '#4d5352', 0.6);
  kuas.isi('M10 -57l6 10h-12Z', '#e8c42a');
  kuas.isi('M10.5 -54l-2 3.6h1.3l-.6 2.6l2.3 -3.7h-1.3Z', '#1d1d1d');
}

/** The inside of a low-voltage board: three busbars, and fuses with their outgoing cables. */
export function phbtr(kuas: Kuas, random: Random) {
  kuas.kotak([0, 0, LEBAR, TINGGI], { dari: [0, 0], ke: [LEBAR, TINGGI], warna: ['#c5cac8', '#878e8c'] });
  kuas.di({ asal: [150, 200], putar: antara(random, -3, 3) }, () => {
    kuas.kotak([-132, -182, 264, 400], { dari: [0, -182], ke: [0, 60], warna: ['#26292a', '#6c7271'] }, 3);
    WARNA_FASA.forEach((warna, fasa) => {
      const y = -146 + fasa * 30;
      kuas.kotak([-122, y, 244, 13], { dari: [0, y], ke: [0, y + 13], warna: ['#e5a172', '#a85a2c', '#6f3718'] });
      kuas.kotak([-114, y, 14, 13], warna);
    });
    const jurusan = random.pick([2, 3]);
    for (let ke = 0; ke < jurusan * 3; ke++) {
      const x = -88 + (ke + Math.floor(ke / 3) * 0.4) * (190 / (jurusan * 3.4 - 1.4));
      const y = -140 + (ke % 3) * 30;
      kuas.kotak([x - 3.5, y, 7, 60 - y], { dari: [x - 4, 0], ke: [x + 4, 0], warna: ['#d8925f', '#7c401d'] });
      kuas.oval([x, y + 1], [2.8, 2.8], '#d5d8da');
      kuas.kotak([x - 7, -34, 19, 72], { warna: '#00000070', kabur: 2.5 });
      kuas.kotak([x - 9, -38, 18, 68], { dari: [x - 9, 0], ke: [x + 9, 0], warna: ['#fbf8ee', '#c9c3b2'] }, 2);
      kuas.isi(`M${x - 9} -40h18v7h-18ZM${x - 9} 25h18v7h-18Z`, '#9aa0a4');
      kuas.teks('160A', [x, -2], { ukuran: 5.5, warna: '#2a4f8f' });
      kuas.garis(`M${x} 62C${x} 130 ${x * 0.6} 140 ${x * 0.55 + antara(random, -5, 5)} 215`, '#141516', 10);
      kuas.kotak([x - 5.5, 58, 11, 17], WARNA_FASA[ke % 3]!, 2);
    }
  });
}

/** A transformer's rating plate. It leaves out the figures that differ between substations. */
export function nameplate(kuas: Kuas, random: Random) {
  kuas.kotak([0, 0, LEBAR, TINGGI], { dari: [0, 0], ke: [LEBAR, TINGGI], warna: random.pick(CAT_TRAFO) });
  const isi = [
    ['FREKUENSI', '50 Hz'],
    ['TEGANGAN PRIMER', '20.000 V'],
    ['TEGANGAN SEKUNDER', '400 V'],
    ['IMPEDANSI', '4 %'],
    ['PENDINGINAN', 'ONAN'],
    ['JENIS MINYAK', 'MINERAL'],
    ['KENAIKAN SUHU', '50 / 55 K'],
  ] as const;
  kuas.di({ asal: [150, 200], putar: antara(random, -5, 5) }, () => {
    kuas.kotak([-113, -136, 232, 282], { warna: '#00000070', kabur: 4 });
    kuas.kotak(
      [-116, -140, 232, 280],
      { dari: [-116, -140], ke: [116, 140], warna: ['#c9cdd0', '#f4f5f5', '#aeb3b7'] },
      6,
    );
    kuas.kotak([-100, -118, 200, 36], '#20262b', 2);
    kuas.teks('TRANSFORMATOR DISTRIBUSI', [0, -95], { ukuran: 12.5, warna: '#e8eaeb' });
    isi.forEach(([nama, nilai], ke) => {
      const y = -70 + ke * 27;
      kuas.garis(`M-100 ${y}h200v22h-200ZM24 ${y}v22`, '#20262b', 0.8);
      kuas.teks(nama, [-38, y + 14.5], { ukuran: 9.5, warna: '#20262b' });
      kuas.teks(nilai, [62, y + 15], { ukuran: 11, warna: '#20262b' });
    });
    for (const x of [-106, 106]) for (const y of [-130, 130]) kuas.oval([x, y], [3.6, 3.6], '#70767b');
  });
}
