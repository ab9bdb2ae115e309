import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

import { isModulWo, JENIS_WO_HP, labelJenisWo, type ModulWo } from '../jenis';
import { normalisasiWorkOrder, type WorkOrder } from '../rekaman';
import { LABEL_PRIORITAS_WO, type PrioritasWo } from '../status';
import { objekWoHp } from '../teks';
import {
  besar,
  isStatusTampil,
  rinciStatusTampil,
  statusTampilDari,
  type StatusTampil,
  type SumberTugas,
} from './status';

type Teks = string | null;

const LABEL_JENIS_TEMUAN = {
  temuan_vegetasi: 'Temuan Vegetasi',
  temuan_non_vegetasi: 'Temuan Non Vegetasi',
} as const;
export type JenisTugas = ModulWo | keyof typeof LABEL_JENIS_TEMUAN;

export const LABEL_JENIS_TUGAS: Readonly<Record<JenisTugas, string>> = {
  ...(Object.fromEntries(Object.entries(JENIS_WO_HP).map(([modul, { label }]) => [modul, label])) as Record<
    ModulWo,
    string
  >),
  ...LABEL_JENIS_TEMUAN,
};

/** One classified defect of a finding. */
export interface ItemTemuanTugas {
  kategori: Teks;
  jenis: Teks;
  jumlah: number | null;
}

/** Where a task's photo is. Its address is made by `urlFotoMini`. */
export interface FotoTugas {
  /** "kondisi" and "eviden" are photos of the finding, "rujukan" of the work order, "gardu" of the substation. */
  grup: string;
  urutan: number | null;
  /** The finding that the photo belongs to, when that isn't the task itself. */
  temuanId: Teks;
  /** The kind and the stored address of a substation's photo. */
  jenis: Teks;
  url: Teks;
}

/** One piece of work in the task box: a work order, or a finding that waits for a role. */
export interface ItemTugas {
  sumber: SumberTugas;
  id: string;
  kode: string;
  /** Null for a kind that this version of the app doesn't know. */
  jenis: JenisTugas | null;
  jenisLabel: string;
  objek: string;
  kodeGardu: Teks;
  penyulang: Teks;
  zona: Teks;
  segmen: Teks;
  up3: Teks;
  ulp: Teks;
  ulpKey: Teks;
  subUlp: Teks;
  latitude: number | null;
  longitude: number | null;
  /** The role that it is addressed to. Null means any role whose box holds it. */
  peran: Teks;
  statusTampil: StatusTampil;
  /** The work order's or finding's own status. */
  statusAsli: string;
  /** A day in WITA. Findings have none. */
  tenggat: Teks;
  prioritas: PrioritasWo | null;
  terlambat: boolean;
  ringkasan: string;
  dibuatOleh: Teks;
  dibuatPada: string;
  diperbarui: string;
  itemTemuan?: ItemTemuanTugas[];
  foto?: FotoTugas | null;
  asetGarduId?: Teks;
  temuanId?: Teks;
  namaGardu?: Teks;
  waktuUkur?: Teks;
  modeUkur?: Teks;
  statusLaporan?: Teks;
  /** The user's report of it is still on this phone. */
  dilaporkan?: boolean;
  /** The row came from its offline copy. */
  dariCache?: boolean;
  /** The item is an open finding that the user may take on, and isn't in the task box. */
  temuanOpen?: boolean;
  /** The most urgent priority of its items, such as "P1". */
  prioritasTemuan?: Teks;
}

const teks = (nilai: unknown): string => (typeof nilai === 'string' ? nilai : '');
const terhingga = (nilai: unknown) => (typeof nilai === 'number' && Number.isFinite(nilai) ? nilai : null);
const prioritasDari = (nilai: string) => (Object.hasOwn(LABEL_PRIORITAS_WO, nilai) ? (nilai as PrioritasWo) : null);

function jenisDari(nilai: unknown): JenisTugas | null {
  const jenis = teks(nilai).trim().toLowerCase();
  return Object.hasOwn(LABEL_JENIS_TUGAS, jenis) ? (jenis as JenisTugas) : null;
}

export function normalisasiItemTemuan(daftar: unknown): ItemTemuanTugas[] {
  if (!Array.isArray(daftar)) return [];
  return daftar.filter(isPlainObject).flatMap(({ kategori, jenis, jumlah }) => {
    const banyak = terhingga(jumlah);
    const item = {
      kategori: teksTerisi(kategori),
      jenis: teksTerisi(jenis),
      jumlah: banyak && banyak > 0 ? Math.round(banyak) : null,
    };
    return item.kategori || item.jenis ? [item] : [];
  });
}

function fotoDari(foto: unknown): FotoTugas | null {
  if (!isPlainObject(foto)) return null;
  const { grup, urutan, temuanId, jenis, url } = foto;
  return {
    grup: teks(grup),
    urutan: terhingga(urutan),
    temuanId: teksTerisi(temuanId),
    jenis: teksTerisi(jenis),
    url: teksTerisi(url),
  };
}

const KOLOM_TEKS = ['kodeGardu', 'penyulang', 'zona', 'segmen', 'up3', 'ulp', 'ulpKey', 'subUlp'] as const;
const KOLOM_PILIHAN = ['asetGarduId', 'temuanId', 'namaGardu', 'waktuUkur', 'modeUkur', 'statusLaporan'] as const;

/** Null for a row without a known source or an id. Fields that aren't known here are kept. */
export function normalisasiItemTugas(row: unknown): ItemTugas | null {
  if (!isPlainObject(row)) return null;
  const sumber = besar(row.sumber);
  const id = teksTerisi(row.id);
  if (id === null || (sumber !== 'WO' && sumber !== 'TEMUAN')) return null;

  const jenis = jenisDari(row.jenis);
  const statusAsli = besar(row.statusAsli);
  const statusLaporan = teksTerisi(row.statusLaporan);
  const dariServer = besar(row.statusTampil);
  const statusTampil = isStatusTampil(dariServer)
    ? dariServer
    : (statusTampilDari(sumber, statusAsli, statusLaporan) ?? 'DITUGASKAN');
  const dibuatPada = teks(row.dibuatPada);
  const { latitude, longitude } = row;

  // An object that begins with the spread is made many times slower, and a box holds thousands of these.
  const item = {
    id,
    ...row,
    sumber,
    kode: teksTerisi(row.kode) ?? id,
    jenis,
    jenisLabel:
      teksTerisi(row.jenisLabel) ?? (jenis ? LABEL_JENIS_TUGAS[jenis] : sumber === 'WO' ? 'Work Order' : 'Temuan'),
    objek: teksTerisi(row.objek) ?? teksTerisi(row.kodeGardu) ?? teksTerisi(row.segmen) ?? '',
    latitude: terhingga(latitude),
    longitude: terhingga(longitude),
    peran: teksTerisi(row.peran),
    statusTampil: rinciStatusTampil(statusTampil, statusAsli),
    statusAsli,
    tenggat: sumber === 'WO' ? teksTerisi(row.tenggat) : null,
    prioritas: prioritasDari(besar(row.prioritas)),
    terlambat: row.terlambat === true,
    ringkasan: teks(row.ringkasan),
    dibuatOleh: teksTerisi(row.dibuatOleh),
    dibuatPada,
    diperbarui: teks(row.diperbarui) || dibuatPada,
    itemTemuan: normalisasiItemTemuan(row.itemTemuan),
    foto: fotoDari(row.foto),
  } as ItemTugas;
  for (const kolom of KOLOM_TEKS) item[kolom] = teksTerisi(row[kolom]);
  for (const kolom of KOLOM_PILIHAN) if (row[kolom] !== undefined) item[kolom] = teksTerisi(row[kolom]);
  return item;
}

export function normalisasiDaftarTugas(rows: unknown): ItemTugas[] {
  return Array.isArray(rows) ? rows.flatMap((row) => normalisasiItemTugas(row) ?? []) : [];
}

/** What a task is known by: in the offline copies, on the map, and across the pages of an answer. */
export const kunciItemTugas = ({ sumber, id }: Pick<ItemTugas, 'sumber' | 'id'>): string => `${sumber}:${id}`;

/** A work order as the task box would list it. A server without a task box has only such rows. */
export function itemTugasDariWorkOrder(row: PlainObject): ItemTugas {
  const wo = normalisasiWorkOrder(row);
  return {
    sumber: 'WO',
    id: wo.id,
    kode: wo.kode,
    jenis: wo.modul,
    jenisLabel: labelJenisWo(wo.modul),
    objek: objekWoHp(wo, ' — '),
    kodeGardu: wo.kodeGardu,
    penyulang: wo.penyulang,
    zona: wo.zona,
    segmen: wo.segmen,
    up3: wo.up3,
    ulp: wo.ulp,
    ulpKey: null,
    subUlp: wo.subUlp,
    latitude: wo.latitude,
    longitude: wo.longitude,
    peran: wo.peranPenerima || null,
    statusTampil: statusTampilDari('WO', wo.status, wo.statusLaporan) ?? 'DITUGASKAN',
    statusAsli: wo.status,
    tenggat: wo.tenggat,
    prioritas: wo.prioritas,
    terlambat: wo.terlambat,
    ringkasan: wo.catatan,
    dibuatOleh: wo.createdByName,
    dibuatPada: wo.createdAt,
    diperbarui: wo.updatedAt,
    asetGarduId: wo.asetGarduId,
    temuanId: wo.temuanId,
    namaGardu: wo.namaGardu,
    waktuUkur: wo.waktuUkur,
    modeUkur: wo.modeUkur,
    statusLaporan: wo.statusLaporan,
  };
}

/** What a work order and its row in the task box call by the same name. */
const KOLOM_BERSAMA = [
  ...(['id', 'kode', 'kodeGardu', 'up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'] as const),
  ...(['latitude', 'longitude', 'temuanId', 'namaGardu', 'waktuUkur', 'modeUkur', 'statusLaporan'] as const),
  ...(['tenggat', 'terlambat'] as const),
];

/** The work order behind a row of the task box, as far as that row tells. Null for a finding. */
export function woRowDariItemTugas(item: ItemTugas): WorkOrder | null {
  if (item.sumber !== 'WO') return null;
  return normalisasiWorkOrder({
    modul: isModulWo(item.jenis) ? item.jenis : 'pemeliharaan_gardu',
    ...Object.fromEntries(KOLOM_BERSAMA.map((kolom) => [kolom, item[kolom]])),
    asetGarduId: item.asetGarduId ?? '',
    peranPenerima: item.peran ?? '',
    catatan: item.ringkasan,
    prioritas: item.prioritas ?? 'NORMAL',
    status: item.statusAsli || 'DELEGASI',
    createdByName: item.dibuatOleh,
    createdAt: item.dibuatPada,
    updatedAt: item.diperbarui,
  });
}
