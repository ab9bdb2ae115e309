import { fixedId } from '../../../demo/ids';
import { type Bahan } from '../laporan';
import { buatMaterial } from './pemeliharaan';
import { EKSEKUTOR } from './vegetasi';

/** Currents of the phases and the neutral, then the voltages between phases and from a phase to the neutral. */
const TITIK = ['r', 's', 't', 'n', 'ff', 'fn'] as const;
type Ukuran = Record<(typeof TITIK)[number], number | null>;

export function isiPengukuran(bahan: Bahan) {
  const { random, foto } = bahan;
  const waktu = random.pick(['Siang', 'Malam']);
  const { mode, perJurusan, total } = ukurGardu(bahan, 0.05 + random.next() * 0.3);
  return {
    waktu,
    mode,
    kvaTotal: kva(total),
    data: { waktu },
    keterangan: random.pick(['Diukur saat beban puncak.', 'Pintu PHBTR sulit dibuka.', null, null]),
    jurusan: perJurusan?.map((ukuran, urutan) => ({
      id: fixedId(bahan.id, 'jurusan', String(urutan)),
      nomor: urutan + 1,
      ...kolom(ukuran, '', (titik) => foto(`jurusan-${urutan + 1}-${titik}`)),
    })),
    ...kolom(total, '', mode === 'INDUK' ? foto : undefined),
  };
}

export function isiPenyeimbangan(bahan: Bahan) {
  const { random, foto } = bahan;
  const { mode, perJurusan, total } = ukurGardu(bahan, 0.3 + random.next() * 0.2);
  return {
    mode,
    kvaSebelum: kva(total),
    kvaSesudah: kva(seimbangkan(total)),
    keterangan: random.pick(['Dua pelanggan dipindah dari fasa R ke T.', 'Beban dipindah di tiang pertama.', null]),
    fotoEvidenGarduUrls: foto('eviden_gardu'),
    fotoEvidenPekerjaanUrls: foto('eviden_pekerjaan'),
    materials: buatMaterial(bahan),
    jurusan: perJurusan?.map((ukuran, urutan) => ({
      id: fixedId(bahan.id, 'jurusan', String(urutan)),
      nomor: urutan + 1,
      diseimbangkan: true,
      ...keduaSisi(ukuran, (titik) => foto(`jurusan-${urutan + 1}-${titik}`)),
    })),
    ...random.pick(EKSEKUTOR),
    ...keduaSisi(total, mode === 'INDUK' ? foto : undefined),
  };
}

function keduaSisi(ukuran: Ukuran, foto?: Bahan['foto']) {
  return Object.assign(kolom(ukuran, 'Sebelum', foto), kolom(seimbangkan(ukuran), 'Sesudah', foto));
}

/** At the busbar, or at each direction that leaves the substation. */
function ukurGardu(bahan: Bahan, timpang: number) {
  const { random } = bahan;
  const beban = 0.15 + random.next() * 0.95;
  const banyak = random.pick([1, 1, 2, 3, 4]);
  const jurusan = Array.from({ length: banyak }, () => ukur(bahan, beban / banyak, timpang));
  const total = Object.fromEntries(
    TITIK.map((titik) => {
      const nilai = jurusan.map((ukuran) => ukuran[titik] ?? 0);
      const gabungan = titik.startsWith('f') ? Math.min(...nilai) : nilai.reduce((a, b) => a + b);
      return [titik, jurusan[0]![titik] === null ? null : gabungan];
    }),
  ) as Ukuran;
  return banyak === 1 ? { mode: 'INDUK', total } : { mode: 'JURUSAN', total, perJurusan: jurusan };
}

/** What a share of the transformer's capacity gives, with the phases so much apart. */
function ukur({ random, gardu }: Bahan, beban: number, timpang: number): Ukuran {
  const fasa = gardu.fasa ?? 3;
  const fn = 210 + Math.floor(random.next() * 22);
  const rata = (beban * (gardu.kapasitas ?? 100) * 1000) / fn / fasa;
  const arus = (bagian: number) => Math.round(rata * bagian);
  if (fasa === 1) return { r: arus(1), s: null, t: null, n: arus(1), ff: null, fn };
  const [r, s, t, n] = [arus(1 + timpang), arus(1), arus(1 - timpang), arus(timpang * 1.7)];
  return { r, s, t, n, ff: Math.round(fn * Math.sqrt(3)), fn };
}

function seimbangkan(ukuran: Ukuran): Ukuran {
  const { r, s, t } = ukuran;
  if (r === null || s === null || t === null) return ukuran;
  const rata = Math.round((r + s + t) / 3);
  return { ...ukuran, r: rata + 1, s: rata, t: rata - 1, n: 2 };
}

const kva = ({ r, s, t, fn }: Ukuran) => Math.round(((r ?? 0) + (s ?? 0) + (t ?? 0)) * (fn ?? 0)) / 1000;

/** A set of readings and their photos under the names in a record: "rSebelum" and "fotoRSebelumUrl". */
function kolom(ukuran: Ukuran, sisi: '' | 'Sebelum' | 'Sesudah', foto?: Bahan['foto']): Record<string, unknown> {
  return Object.fromEntries<unknown>(
    TITIK.flatMap((titik) => {
      const nama = `${titik.charAt(0).toUpperCase()}${titik.slice(1)}${sisi}`;
      return [
        [`${titik}${sisi}`, ukuran[titik]],
        [`foto${nama}Url`, foto?.(sisi ? `${titik}-${sisi.toLowerCase()}` : titik)[0] ?? null],
      ];
    }),
  );
}
