import type { PlainObject } from '@/shared/util/json';
import { putuskanLangsung, type Diberitahu } from '@/shared/versi/bentrok-langsung';
import { only } from '@/shared/versi/medan';

import type { TiangJalur } from './isian';
import {
  balikJalur,
  cariTiang,
  idTiang,
  kabelDi,
  kabelKe,
  konstruksiDi,
  searah,
  susunJalur,
  TANPA_KABEL,
  type Jalur,
  type Susunan,
  type Tiang,
} from './jalur-bersama';
import type { BadanEditor } from './keadaan';

const NAMA_LINE = ['up3Key', 'ulpKey', 'penyulang', 'penyulangKey', 'zona', 'segmen'];

type TigaBadan = Record<'seen' | 'mine' | 'theirs', BadanEditor>;

/** The new poles of a version, by the pole behind which they stand. */
function tiangBaru(jalur: Jalur, seen: Jalur, { bersama }: Susunan): Record<string, string[]> {
  const baru: Record<string, string[]> = {};
  let sebelum = '';
  for (const id of idTiang(jalur)) {
    if (bersama.has(id)) sebelum = id;
    else if (!cariTiang(seen, id)) (baru[`baru ${sebelum}`] ??= []).push(id);
  }
  return baru;
}

/** A version of the line, as fields that two people may change by themselves. The number of its first pole belongs to that pole. */
function medanLine({ tiang, urutanAwal, ...line }: BadanEditor, seen: Jalur, susunan: Susunan): PlainObject {
  const { urutan, lama } = susunan;
  const jalur = searah(tiang, seen);
  const medan: PlainObject = {
    ...line,
    [`urutanAwal ${tiang[0]?.tiangId}`]: urutanAwal,
    urutan: idTiang(jalur).filter((id) => lama.has(id)),
    ...tiangBaru(jalur, seen, susunan),
  };
  urutan.forEach((id, ke) => {
    const [satu, kabel] = [cariTiang(jalur, id), kabelKe(jalur, urutan, ke)];
    if (satu) medan[`konstruksi ${id}`] = konstruksiDi(satu);
    if (kabel) medan[`kabel ${id}`] = kabel;
  });
  return medan;
}

/** The joined line, with the fields of `medanLine` that the user has changed. */
function susunBadan({ seen, mine, theirs }: TigaBadan, { urutan }: Susunan, diubah: PlainObject): BadanEditor {
  const [saya, kini] = [mine, theirs].map(({ tiang }) => searah(tiang, seen.tiang)) as [Jalur, Jalur];
  const searahSeen = urutan.map((id, ke): Tiang => {
    const kabel = kabelKe(kini, urutan, ke) ?? kabelKe(saya, urutan, ke) ?? TANPA_KABEL;
    const bagian = { ...kabel, ...(diubah[`konstruksi ${id}`] as object), ...(diubah[`kabel ${id}`] as object) };
    return { ...(cariTiang(kini, id) ?? cariTiang(saya, id))!, ...bagian };
  });
  const tiang = saya === mine.tiang && kini === theirs.tiang ? searahSeen : balikJalur(searahSeen);

  // Whoever has put the first pole there knows its number. The register may hold a conductor there too, which belongs to no span.
  const pertama = tiang.find(({ tiangId }) => [mine, theirs].some((badan) => badan.tiang[0]?.tiangId === tiangId));
  const pemilik = pertama?.tiangId === theirs.tiang[0]?.tiangId ? theirs : mine;
  const { urutanAwal } = `urutanAwal ${pertama?.tiangId}` in diubah ? mine : pemilik;
  const kabelPangkal = pertama && pertama === tiang[0] ? kabelDi(pemilik.tiang[0]!) : TANPA_KABEL;
  return {
    ...theirs,
    ...only(diubah, Object.keys(theirs)),
    urutanAwal,
    tiang: tiang.map((satu, ke) => (ke === 0 ? { ...satu, ...kabelPangkal } : satu)),
  };
}

interface LineGabungan {
  /** The line as the server has it, with all that the user has changed laid over it. */
  badan: BadanEditor;
  /** The fields that somebody else has changed too. Without any, `badan` may be sent. */
  bentrok: readonly string[];
  /** For the next save, once the user has been told of them. */
  diberitahu: Diberitahu<BadanEditor>;
}

/**
 * Joins what two people have changed of one line: its own fields, the order of its poles, and of each pole its construction and its
 * conductor.
 */
export function gabungLine(versi: TigaBadan, terakhir: Diberitahu<BadanEditor> | null): LineGabungan {
  const { seen, mine, theirs } = versi;
  const searahSeen = ({ tiang }: BadanEditor) => searah(tiang, seen.tiang);
  const susunan = susunJalur({ seen: seen.tiang, mine: searahSeen(mine), theirs: searahSeen(theirs) });
  const isian = (badan: BadanEditor) => medanLine(badan, seen.tiang, susunan);
  const { changes, clashes, medan } = putuskanLangsung({
    seen: isian(seen),
    mine: isian(mine),
    theirs: isian(theirs),
    groups: [NAMA_LINE],
    diberitahu: terakhir && { ...terakhir, semula: isian(terakhir.semula), kini: isian(terakhir.kini) },
  });
  return {
    badan: susunBadan(versi, susunan, changes),
    bentrok: clashes,
    diberitahu: { semula: terakhir?.semula ?? seen, kini: theirs, medan },
  };
}

const PALING_BANYAK = 5;

/** Names the poles that have clashed, for the message. None if a field of the line itself has clashed too. */
export function namaBentrok(medan: readonly string[], jalur: readonly TiangJalur[]): string[] {
  const nomor = (id: string) => `tiang ${jalur.find(({ tiangId }) => tiangId === id)?.nomorTiang ?? id}`;
  const nama = medan.map((satu) => {
    const [jenis, id] = satu.split(' ');
    if (jenis === 'urutan') return 'urutan tiang';
    if (jenis === 'baru') return id ? `tiang baru di sebelah ${nomor(id)}` : 'tiang baru di ujung line';
    return id && nomor(id);
  });
  const unik = [...new Set(nama)].filter((satu) => satu !== undefined);
  if (nama.includes(undefined)) return [];
  const [disebut, lainnya] = [unik.slice(0, PALING_BANYAK), unik.length - PALING_BANYAK];
  return lainnya > 0 ? [...disebut, `dan ${lainnya} lainnya`] : disebut;
}
