import { denganSebutan, labelUlp, ZONA_KOSONG } from '@/features/aset-jtm/format';
import { hitungGarisPohon, pilihLanjutan, type GarisPohonBaris } from '@/features/aset-jtm/pohon';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { bandingAlami } from '@/features/aset-jtm/urutan';
import { kunciPenyulang, type KunciPenyulang } from '@/features/buku-penyulang/identitas';
import type { SessionUser } from '@/shared/auth/schemas';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';

type Teks = string | null | undefined;

/** What is read of a row of the master data. */
export type BarisMaster = {
  readonly [kolom in 'penyulang' | 'zona' | 'segmen' | 'ulp' | 'ulpKey' | 'up3' | 'up3Key']?: Teks;
};

/** A segment's parent in the network. */
export interface IndukSegmen {
  segmen: string;
  zona: string;
  /** It lies in another zone than the segment. */
  lainZona: boolean;
}

/** A segment of the master data that is drawn in the medium-voltage network. */
export interface SegmenTerpetakan {
  nama: string;
  jtm: JtmLine;
  /** Null where the feeder starts. */
  induk: IndukSegmen | null;
  /** It carries on where its parent ends. */
  lanjutan: boolean;
  /** Its place in a walk through the whole feeder, from 1. */
  urutan: number;
  /** 0 is the trunk of its zone. */
  tingkat: number;
  pohon: GarisPohonBaris;
}

export type SegmenPenyulang = SegmenTerpetakan | { nama: string; jtm: null };

export interface ZonaPenyulang {
  /** Empty for the segments without a zone. */
  nama: string;
  segmen: readonly SegmenPenyulang[];
}

/** A feeder of the register: what the master data has of it, joined with its lines. */
export interface PenyulangAset {
  id: KunciPenyulang;
  nama: string;
  ulp: string;
  up3: string;
  /** In the order in which the network runs through them. */
  zona: readonly ZonaPenyulang[];
  jumlahSegmen: number;
  terpetakan: number;
  /** Of the segments that are drawn. */
  panjangMeter: number;
  jumlahTiang: number;
}

export const atas = (teks: Teks): string => (teks ?? '').trim().toUpperCase();

export const namaZona = (zona: string): string => denganSebutan('Zona', zona) || ZONA_KOSONG;

/** The master rows of the user's units. Unlike in other lists, a row without a unit is nobody's. */
export function saringLingkupMaster(
  rows: readonly BarisMaster[],
  user: Pick<SessionUser, 'role' | 'up3' | 'ulp'> | null,
): readonly BarisMaster[] {
  if (!user || user.role === 'ADMIN') return rows;
  const seUp3 = user.role === 'MANAGER_UP3' || user.role === 'TL_UP3' || user.ulp === 'ALL';
  const up3 = kunciWilayah(user.up3, 'UP3');
  const ulp = seUp3 ? '' : kunciWilayah(user.ulp, 'ULP');
  if (!up3 && !ulp) return rows;
  return rows.filter(({ up3Key, ulpKey }) => (!up3 || up3Key === up3) && (!ulp || ulpKey === ulp));
}

interface ZonaMaster {
  nama: string;
  segmen: Map<string, { nama: string; jtm: JtmLine | null }>;
}

interface PenyulangMaster extends Pick<PenyulangAset, 'id' | 'nama' | 'ulp' | 'up3'> {
  zona: Map<string, ZonaMaster>;
}

/** Of several spellings of a name, the first stays. */
function ambilAtauBuat<Isi>(peta: Map<string, Isi>, kunci: string, buat: () => Isi): Isi {
  const ada = peta.get(kunci);
  if (ada) return ada;
  const baru = buat();
  peta.set(kunci, baru);
  return baru;
}

function kelompokkanMaster(rows: readonly BarisMaster[], lines: readonly JtmLine[]): PenyulangMaster[] {
  const perNama = new Map(
    lines.map((line) => [`${atas(line.penyulang)}|${atas(line.zona)}|${atas(line.segmen)}`, line]),
  );
  const semua = new Map<string, PenyulangMaster>();
  for (const row of rows) {
    const nama = (row.penyulang ?? '').trim();
    if (!nama) continue;
    const id = kunciPenyulang(row);
    const penyulang = ambilAtauBuat<PenyulangMaster>(semua, id, () => ({
      id,
      nama,
      ulp: labelUlp(row),
      up3: atas(row.up3 ?? row.up3Key) || '—',
      zona: new Map(),
    }));
    const zona = ambilAtauBuat<ZonaMaster>(penyulang.zona, atas(row.zona), () => ({
      nama: (row.zona ?? '').trim(),
      segmen: new Map(),
    }));
    const segmen = atas(row.segmen);
    if (!segmen) continue;
    ambilAtauBuat(zona.segmen, segmen, () => ({
      nama: (row.segmen ?? '').trim(),
      jtm: perNama.get(`${atas(nama)}|${atas(row.zona)}|${segmen}`) ?? null,
    }));
  }
  return [...semua.values()];
}

interface Simpul extends Omit<SegmenTerpetakan, 'induk' | 'pohon'> {
  zona: ZonaMaster;
  atasnya: Simpul | null;
  lainZona: boolean;
  anak: Simpul[];
}

const bandingLetak = (a: Simpul, b: Simpul) =>
  (a.jtm.dariPangkalMeter ?? 0) - (b.jtm.dariPangkalMeter ?? 0) || bandingAlami(a.nama, b.nama);

function tingkatDi({ atasnya, lainZona, lanjutan }: Simpul): number {
  if (!atasnya || lainZona) return 0;
  return atasnya.tingkat + (lanjutan ? 0 : 1);
}

/** Joins the drawn segments of a feeder to their parents, and numbers them in the order in which the network runs. */
function urutkanJaringan(zona: readonly ZonaMaster[]): Simpul[] {
  const simpul = zona.flatMap((satu) =>
    Array.from(satu.segmen.values()).flatMap(({ nama, jtm }): Simpul[] => {
      const awal = { lanjutan: false, urutan: 0, tingkat: 0, atasnya: null, lainZona: false };
      return jtm ? [{ ...awal, nama, jtm, zona: satu, anak: [] }] : [];
    }),
  );
  const perId = new Map(simpul.map((satu) => [satu.jtm.id, satu]));
  for (const satu of simpul) {
    const atasnya = perId.get(satu.jtm.indukId ?? '');
    if (!atasnya || atasnya === satu) continue;
    satu.atasnya = atasnya;
    satu.lainZona = atasnya.zona !== satu.zona;
    atasnya.anak.push(satu);
  }
  for (const { jtm, anak } of simpul) {
    anak.sort(bandingLetak);
    const lanjutan = pilihLanjutan(
      jtm.sampaiPangkalMeter,
      anak.map((satu) => satu.jtm),
    );
    for (const satu of anak) satu.lanjutan = satu.jtm === lanjutan;
  }

  let terakhir = 0;
  function kunjungi(satu: Simpul): void {
    // Parents may form a circle.
    if (satu.urutan > 0) return;
    satu.urutan = ++terakhir;
    satu.tingkat = tingkatDi(satu);
    satu.anak.filter(({ lanjutan }) => !lanjutan).forEach(kunjungi);
    satu.anak.filter(({ lanjutan }) => lanjutan).forEach(kunjungi);
  }
  const urut = [...simpul].sort(bandingLetak);
  urut.filter(({ atasnya }) => !atasnya).forEach(kunjungi);
  urut.forEach(kunjungi);
  return simpul.sort((a, b) => a.urutan - b.urutan);
}

/** The segments of a zone that are drawn, in their order, and after them the others by name. */
function susunZona(zona: ZonaMaster, jaringan: readonly Simpul[]): ZonaPenyulang {
  const pohon = hitungGarisPohon(
    jaringan.map(({ jtm, tingkat, lanjutan, atasnya, lainZona }) => ({
      id: jtm.id,
      tingkat,
      lanjutan,
      // No connector runs from one zone's card to another's.
      indukId: atasnya && !lainZona ? jtm.indukId : null,
    })),
  );
  const terpetakan = jaringan.map(
    ({ nama, jtm, lanjutan, urutan, tingkat, atasnya, lainZona }, ke): SegmenTerpetakan => {
      const induk = atasnya && { segmen: atasnya.nama, zona: atasnya.zona.nama, lainZona };
      return { nama, jtm, induk, lanjutan, urutan, tingkat, pohon: pohon[ke]! };
    },
  );
  const belum = Array.from(zona.segmen.values())
    .flatMap(({ nama, jtm }) => (jtm ? [] : { nama, jtm }))
    .sort((a, b) => bandingAlami(a.nama, b.nama));
  return { nama: zona.nama, segmen: [...terpetakan, ...belum] };
}

const urutanZona = ({ segmen: [pertama] }: ZonaPenyulang) => (pertama?.jtm ? pertama.urutan : Infinity);

function bandingZona(a: ZonaPenyulang, b: ZonaPenyulang): number {
  const [letakA, letakB] = [urutanZona(a), urutanZona(b)];
  return letakA === letakB ? bandingAlami(a.nama, b.nama) : letakA - letakB;
}

function susunSatu({ zona: perNama, ...penyulang }: PenyulangMaster): PenyulangAset {
  const zona = [...perNama.values()];
  const perZona = new Map(zona.map((satu) => [satu, [] as Simpul[]]));
  const jaringan = urutkanJaringan(zona);
  for (const simpul of jaringan) perZona.get(simpul.zona)!.push(simpul);
  return {
    ...penyulang,
    zona: zona.map((satu) => susunZona(satu, perZona.get(satu)!)).sort(bandingZona),
    jumlahSegmen: zona.reduce((jumlah, { segmen }) => jumlah + segmen.size, 0),
    terpetakan: jaringan.length,
    panjangMeter: jaringan.reduce((jumlah, { jtm }) => jumlah + jtm.panjangMeter, 0),
    jumlahTiang: jaringan.reduce((jumlah, { jtm }) => jumlah + jtm.jumlahTiang, 0),
  };
}

/** The feeders of the master data with their segments in network order, by unit and name. */
export function susunPenyulang(rows: readonly BarisMaster[], lines: readonly JtmLine[]): PenyulangAset[] {
  return kelompokkanMaster(rows, lines)
    .map(susunSatu)
    .sort((a, b) => bandingAlami(a.ulp, b.ulp) || bandingAlami(a.nama, b.nama));
}
