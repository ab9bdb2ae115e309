import { type Random } from '../../../demo/random';
import { type Kuas } from '../../../gambar/kuas';
import { antara, LEBAR, TINGGI } from './alam';
import { phbtr } from './gardu';

const CAT_BADAN = [
  ['#f6c928', '#c99708'],
  ['#d8402f', '#971f14'],
  ['#2f8a6b', '#175640'],
];

/** The seven bars of a digit, and for each digit the bars that are dark. */
const RUAS = ['M3 0h10', 'M16 3v11', 'M16 20v11', 'M3 34h10', 'M0 20v11', 'M0 3v11', 'M3 17h10'];
const ANGKA = ['012345', '12', '01346', '01236', '1256', '02356', '023456', '012', '0123456', '012356'];

/** A clamp meter in an open board, showing a reading. */
export function tangAmpere(kuas: Kuas, random: Random, { nilai, satuan }: { nilai: number; satuan: 'A' | 'V' }) {
  kuas.di({ asal: [-90, -230], skala: 1.6 }, () => phbtr(kuas, random));
  kuas.kotak([0, 0, LEBAR, TINGGI], '#10121466');
  const warna = random.pick(CAT_BADAN);
  const badan = { dari: [-60, 0], ke: [60, 0], warna } as const;
  kuas.di({ asal: [150, 215], putar: antara(random, -7, 7) }, () => {
    kuas.kotak([-52, -76, 122, 270], { warna: '#000000a0', kabur: 8 });
    if (satuan === 'A') kuas.garis('M-170 -140Q0 -112 170 -146', '#0e0f10', 24);
    kuas.garis('M-30 -84C-66 -124 -42 -178 0 -182C42 -178 66 -124 30 -84', badan, 19);
    kuas.garis('M0 -192v19', '#00000080', 1);
    kuas.kotak([-62, -92, 124, 268], badan, 22);
    kuas.kotak([-53, -80, 106, 244], '#2b2e32', 15);
    kuas.oval([0, -34], [29, 29], '#15171a');
    kuas.oval([0, -35], [25, 25], { dari: [-20, -55], ke: [20, -15], warna: ['#5a5f66', '#25282c'] });
    kuas.garis(satuan === 'A' ? 'M-14 -20L14 -50' : 'M14 -20L-14 -50', '#15171a', 9);
    kuas.teks('A~', [32, -60], { ukuran: 10, warna: '#f1f1ec' });
    kuas.teks('V~', [-32, -60], { ukuran: 10, warna: '#f1f1ec' });
    layar(kuas, String(nilai), satuan);
    for (const x of [-30, 0, 30]) kuas.kotak([x - 11, 94, 22, 11], x === 0 ? '#3d78c2' : '#6d737a', 4);
    for (const [x, cat] of [
      [-22, '#0c0c0c'],
      [22, '#c4271c'],
    ] as const) {
      kuas.oval([x, 138], [9, 9], cat);
      if (satuan === 'V') kuas.garis(`M${x} 138q0 70 ${x * 3} 60T${x * 6} -150`, cat, 5);
    }
  });
}

function layar(kuas: Kuas, angka: string, satuan: string) {
  kuas.kotak([-49, 16, 98, 64], { dari: [0, 16], ke: [0, 80], warna: ['#aebba3', '#cfd9c2'] }, 4);
  for (let ke = 0; ke < angka.length; ke++) {
    const nyala = ANGKA[Number(angka[ke])]!;
    const ruas = RUAS.filter((_, nomor) => nyala.includes(String(nomor)));
    const skala = angka.length > 3 ? 0.8 : 1.05;
    kuas.di({ asal: [33 - (angka.length - ke) * 24 * skala, 30], skala }, () =>
      kuas.garis(ruas.join(''), '#161c15', 3.6),
    );
  }
  kuas.teks(satuan, [39, 68], { ukuran: 13, warna: '#161c15' });
}
