import { fixedId } from '../../../demo/ids';
import { type Gardu } from '../../gardu/gardu';
import { TITIK_UKUR } from '../isian';
import { type Bahan } from './bahan';
import { buatMaterial } from './pemeliharaan';

type Ukuran = Record<(typeof TITIK_UKUR)[number], number | null>;

export function isiPengukuran(bahan: Bahan) {
  const { random, foto } = bahan;
  const waktu = random.pick(['Siang', 'Malam']);
  const { mode, perJurusan, total } = ukurGardu(bahan, 0.02 + random.next() ** 2 * 0.4, waktu === 'Siang' ? 0.8 : 1.05);
  return {
    mode,
    data: { waktu },
    keterangan: random.pick(['Diukur saat beban puncak.', 'Pintu PHBTR sulit dibuka.', null, null]),
    jurusan: perJurusan?.map((ukuran, urutan) => ({
      id: fixedId(bahan.id, 'jurusan', String(urutan)),
      nomor: urutan + 1,
      ...kolomUkur(ukuran, '', foto),
    })),
    ...kolomUkur(total, '', mode === 'INDUK' ? foto : undefined),
  };
}

export function isiPenyeimbangan(bahan: Bahan) {
  const { random, foto } = bahan;
  const { mode, perJurusan, total } = ukurGardu(bahan, 0.3 + random.next() * 0.2);
  return {
    mode,
    keterangan: random.pick(['Dua pelanggan dipindah dari fasa R ke T.', 'Beban dipindah di tiang pertama.', null]),
    fotoEvidenGarduUrls: [foto('gardu')],
    fotoEvidenPekerjaanUrls: [foto('phbtr')],
    materials: buatMaterial(bahan, 'Kabel TR'),
    jurusan: perJurusan?.map((ukuran, urutan) => ({
      id: fixedId(bahan.id, 'jurusan', String(urutan)),
      nomor: urutan + 1,
      diseimbangkan: true,
      ...keduaSisi(ukuran, foto),
    })),
    ...keduaSisi(total, mode === 'INDUK' ? foto : undefined),
  };
}

function keduaSisi(ukuran: Ukuran, foto?: Bahan['foto']) {
  return Object.assign(kolomUkur(ukuran, 'Sebelum', foto), kolomUkur(seimbangkan(ukuran), 'Sesudah', foto));
}

/** From 0 to 1, and the same in all reports of one substation, so that they tell one story. */
const watak = ({ id }: Bahan['gardu'], sifat: string) => parseInt(fixedId(id, sifat).slice(0, 4), 16) / 0x10000;

/** At the busbar, or at each direction that leaves the substation. */
function ukurGardu(bahan: Bahan, timpang: number, bagianPuncak = 1) {
  const { random, gardu } = bahan;
  const beban = (0.2 + watak(gardu, 'beban') * 0.9) * bagianPuncak * (0.88 + (random.next() + random.next()) * 0.12);
  const banyak = random.pick([1, 1, 2, 3, 4]);
  const jurusan = Array.from({ length: banyak }, () => ukur(bahan, beban / banyak, timpang));
  const total = Object.fromEntries(
    TITIK_UKUR.map((titik) => {
      const nilai = jurusan.map((ukuran) => ukuran[titik] ?? 0);
      const gabungan = titik.startsWith('f') ? Math.min(...nilai) : nilai.reduce((a, b) => a + b);
      return [titik, jurusan[0]![titik] === null ? null : gabungan];
    }),
  ) as Ukuran;
  return banyak === 1 ? { mode: 'INDUK', total } : { mode: 'JURUSAN', total, perJurusan: jurusan };
}

function ukur({ random, gardu }: Bahan, beban: number, timpang: number): Ukuran {
  // At the far end of a feeder the voltage sags, and next to its source it is high.
  const fn = 190 + Math.floor(Math.sqrt(watak(gardu, 'tegangan')) * 40 + random.next() * 6);
  return bacaan(gardu, { beban, timpang, fn });
}

export interface Beban {
  /** A share of the transformer's capacity. */
  beban: number;
  /** How far the outer phases are from the mean current, as a share of it. */
  timpang: number;
  /** The voltage between a phase and neutral. */
  fn: number;
}

export function bacaan({ fasa: banyakFasa, kapasitas }: Gardu, { beban, timpang, fn }: Beban): Ukuran {
  const fasa = banyakFasa ?? 3;
  const rata = (beban * (kapasitas ?? 100) * 1000) / fn / fasa;
  const arus = (bagian: number) => Math.round(rata * bagian);
  if (fasa === 1) return { r: arus(1), s: null, t: null, n: arus(1), ff: null, fn };
  const [r, s, t, n] = [arus(1 + timpang), arus(1), arus(1 - timpang), arus(timpang * 1.7)];
  return { r, s, t, n, ff: Math.round(fn * Math.sqrt(3)), fn };
}

function seimbangkan(ukuran: Ukuran): Ukuran {
  const { r, s, t } = ukuran;
  if (r === null || s === null || t === null) return ukuran;
  const rata = Math.round((r + s + t) / 3);
  // Customers are moved whole, so some of the difference remains.
  const sisa = Math.round((r - t) / 12);
  return { ...ukuran, r: rata + sisa, s: rata, t: rata - sisa, n: Math.round(sisa * 1.7) };
}

/** A set of readings and their photos under the names in a record: "rSebelum" and "fotoRSebelumUrl". */
export function kolomUkur(
  ukuran: Ukuran,
  sisi: '' | 'Sebelum' | 'Sesudah',
  foto?: Bahan['foto'],
): Record<string, unknown> {
  return Object.fromEntries<unknown>(
    TITIK_UKUR.flatMap((titik) => {
      const nama = `${titik.charAt(0).toUpperCase()}${titik.slice(1)}${sisi}`;
      const nilai = ukuran[titik];
      return [
        [`${titik}${sisi}`, nilai],
        [`foto${nama}Url`, foto && nilai !== null ? foto(titik.startsWith('f') ? 'volt' : 'ampere', nilai) : null],
      ];
    }),
  );
}
