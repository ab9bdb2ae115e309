import { fixedId } from '../../demo/ids';
import { namaTempat } from '../../demo/nama-tempat';
import { createRandom, type Random } from '../../demo/random';
import { DAFTAR_ULP, type Titik, type Ulp } from '../../demo/wilayah';

/** One segment of a feeder, as master data and as a line on the map. */
export interface Segmen {
  id: string;
  up3: string;
  ulp: string;
  up3Key: string;
  ulpKey: string;
  subUlp: string | null;
  penyulang: string;
  penyulangKey: string;
  zona: string;
  segmen: string;
  status: string;
  jalur: Titik[];
  /** The street that it follows. */
  jalan: string;
  /** The segment at whose end this one begins; null where the feeder begins. */
  induk: string | null;
  cabang: boolean;
}

/** Half the height and width, in degrees, of the area that a ULP's feeders stay in. */
const JANGKAUAN: Titik = [0.07, 0.085];
/** From one bend of a line to the next, in degrees: about 250 metres. */
const LANGKAH = 0.0022;
const ZONA = ['Zona 1', 'Zona 2', 'Zona 3'];

export function buatSegmen(): Segmen[] {
  const random = createRandom(7);
  const semua = DAFTAR_ULP.flatMap((ulp) => ulp.penyulang.flatMap((_, urutan) => buatPenyulang(ulp, urutan, random)));
  return semua.map((satu, nomor) => ({ ...satu, ...namaTempat(nomor) }));
}

export type SegmenMaster = Omit<Segmen, 'jalur' | 'jalan' | 'induk' | 'cabang'>;

/**
 * Segments that stand in the master data, and that nobody has drawn yet: one of the first feeder, and all of two others.
 * The second of these has the name of a feeder of the other UP3.
 */
export function segmenBelumDigambar(semua: readonly Segmen[]): SegmenMaster[] {
  const contoh = (cocok: (satu: Segmen) => boolean, ubahan: Partial<SegmenMaster>): SegmenMaster => {
    const { jalur: _, jalan: __, induk: ___, cabang: ____, ...terakhir } = semua.filter(cocok).at(-1)!;
    const baru = { ...terakhir, ...ubahan };
    return { ...baru, id: fixedId('segmen', 'belum digambar', baru.ulp, baru.penyulang, baru.segmen) };
  };
  const penyulangBaru = (ulp: string, penyulang: string) =>
    ['Gardu Induk sampai Pelabuhan', 'Pasar Ikan'].map((segmen) =>
      contoh((satu) => satu.ulp === ulp, { penyulang, penyulangKey: penyulang.toUpperCase(), zona: 'Zona 1', segmen }),
    );
  return [
    contoh(({ penyulang }) => penyulang === semua[0]!.penyulang, { segmen: 'Terminal Bus' }),
    ...penyulangBaru('Batulengi', 'Teratai'),
    ...penyulangBaru('Wolibu', 'Pinus'),
  ];
}

/** A feeder leaves the middle of its ULP; each zone has two segments in a row and a branch from where they meet. */
function buatPenyulang(ulp: Ulp, urutan: number, random: Random): Omit<Segmen, 'segmen' | 'jalan'>[] {
  const penyulang = ulp.penyulang[urutan]!;
  const tarik = (dari: Ujung) => tarikJalur(dari, ulp.pusat, random);
  let ujung: Ujung = { titik: ulp.pusat, arah: (urutan / ulp.penyulang.length) * 2 * Math.PI };
  let sebelumnya: string | null = null;

  return ZONA.flatMap((zona) => {
    const id = [0, 1, 2].map((nomor) => fixedId('segmen', penyulang, zona, String(nomor))) as [string, string, string];
    const induk = [sebelumnya, id[0], id[0]];
    sebelumnya = id[1];
    const pertama = tarik(ujung);
    const kedua = tarik(pertama.ujung);
    const cabang = tarik({ ...pertama.ujung, arah: pertama.ujung.arah + Math.PI / 2 });
    ujung = kedua.ujung;
    return [pertama, kedua, cabang].map(({ jalur }, nomor) => ({
      id: id[nomor]!,
      up3: ulp.up3,
      ulp: ulp.ulp,
      up3Key: ulp.up3.toUpperCase(),
      ulpKey: ulp.ulp.toUpperCase(),
      subUlp: ulp.subUlp[urutan % ulp.subUlp.length] ?? null,
      penyulang,
      penyulangKey: penyulang.toUpperCase(),
      zona,
      status: 'AKTIF',
      jalur,
      induk: induk[nomor]!,
      cabang: nomor === 2,
    }));
  });
}

interface Ujung {
  titik: Titik;
  /** In radians, from east towards north. */
  arah: number;
}

/** Continues a line from its end with random bends. It turns back towards the middle when it leaves the area. */
function tarikJalur({ titik, arah }: Ujung, pusat: Titik, random: Random) {
  const jalur = [titik];
  const langkah = 6 + Math.floor(random.next() * 6);
  for (let ke = 0; ke < langkah; ke++) {
    const [utara, timur] = [titik[0] - pusat[0], titik[1] - pusat[1]];
    const diLuar = Math.abs(utara) > JANGKAUAN[0] || Math.abs(timur) > JANGKAUAN[1];
    arah = diLuar ? Math.atan2(-utara, -timur) : arah + (random.next() - 0.5) * 0.9;
    titik = [titik[0] + Math.sin(arah) * LANGKAH, titik[1] + Math.cos(arah) * LANGKAH];
    jalur.push(titik);
  }
  return { jalur, ujung: { titik, arah } };
}
