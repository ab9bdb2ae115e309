import { hitungTerlambatTugas } from '@/features/work-order/tugas/aturan';
import { kunciItemTugas, type ItemTugas } from '@/features/work-order/tugas/item';
import {
  cocokKunci,
  kunciTugas,
  laporanTugas,
  type AntreEksekutor,
  type DrafEksekutor,
} from '@/features/work-order/tugas/kunci';
import { ruteDetailTugas } from '@/features/work-order/tugas/rute';
import type { StatusTampil } from '@/features/work-order/tugas/status';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import { koordinatTerpakai, type Letak } from '@/shared/geo/koordinat';
import type { Alamat } from '@/shared/ui/alamat';
import { nomorHari } from '@/shared/util/hari-teks';
import { naik } from '@/shared/util/urutan';
import { dateStringWita, toInstant } from '@/shared/util/wita';

/** In the order of the queue. */
const KELAS = ['dikerjakan', 'draf', 'terlambat', 'hariIni', 'lainnya', 'temuanOpen', 'antre'] as const;
export type KelasAntrean = (typeof KELAS)[number];

export const STATUS_SEDANG_DIKERJAKAN: readonly StatusTampil[] = ['DIKERJAKAN', 'DIKEMBALIKAN'];

/** Where a report that wasn't accepted is dealt with. */
export const RUTE_ANTREAN_KIRIM = '/sync-status';

export interface ItemAntrean {
  /** `kunciItemTugas` of the task. */
  kunci: string;
  tugas: ItemTugas;
  kelas: KelasAntrean;
  rute: Alamat;
  /** The route opens the form of a new report. */
  form: boolean;
  hariTerlambat: number | null;
  jarakM: number | null;
  draf: DrafEksekutor | null;
  /** A report of this task is in the outbox. */
  menunggu: boolean;
  /** Every such report was refused. */
  gagal: boolean;
  /** The age of an open finding. Null for everything else. */
  umurHari: number | null;
  /** The user can only watch the task. */
  pantau?: true;
}

export interface OpsiAntrean {
  /** The day in WITA. */
  hariIni: string;
  role: string | null | undefined;
  posisi: Letak | null;
  /** The form that starts work on a task, or null when the user can't start it now. */
  ruteMulai: (tugas: ItemTugas) => Alamat | null;
  draf?: readonly DrafEksekutor[];
  antre?: readonly AntreEksekutor[];
  pemantau?: boolean;
}

export const ruteLanjutkanDraf = ({ modul, id }: Pick<DrafEksekutor, 'modul' | 'id'>): Alamat =>
  `/${modul}/create?draftId=${encodeURIComponent(id)}`;

/** What a draft's own card is known by. */
export const kunciDrafLepas = ({ modul, id }: DrafEksekutor) => `draf:${modul}:${id}`;

/** Null without a position, and for a point that nobody has measured. */
export function jarakKe(posisi: Letak | null, lat: number | null, lng: number | null): number | null {
  if (!posisi || lat === null || lng === null || !koordinatTerpakai(lat, lng)) return null;
  const meter = haversineDistanceMeters(
    { latitude: posisi.lat, longitude: posisi.lng },
    { latitude: lat, longitude: lng },
  );
  return Number.isFinite(meter) ? meter : null;
}

function umurHariTemuan(dibuatPada: string, hariIni: string): number | null {
  const saat = toInstant(dibuatPada);
  if (Number.isNaN(saat.getTime())) return null;
  return Math.max(0, nomorHari(hariIni) - nomorHari(dateStringWita(saat)));
}

interface Keadaan {
  dikerjakan: boolean;
  menunggu: boolean;
  draf: DrafEksekutor | null;
  terlambat: boolean;
}

function kelasDari(tugas: ItemTugas, hariIni: string, keadaan: Keadaan): KelasAntrean {
  if (keadaan.menunggu) return 'antre';
  if (keadaan.dikerjakan) return 'dikerjakan';
  if (keadaan.draf) return 'draf';
  // A team lead's task box has the open findings too, and they would pass for work orders.
  if (tugas.temuanOpen || tugas.statusTampil === 'PERLU_DITUGASKAN') return 'temuanOpen';
  if (keadaan.terlambat) return 'terlambat';
  return tugas.tenggat === hariIni ? 'hariIni' : 'lainnya';
}

/** One entry of the queue, or null for a task that the user has nothing to do with. `ambilDraf` gives each draft once. */
function susunItem(
  tugas: ItemTugas,
  opsi: OpsiAntrean,
  ambilDraf: (kunci: ReturnType<typeof kunciTugas>) => DrafEksekutor | null,
): ItemAntrean | null {
  const { hariIni, role, posisi, pemantau, antre = [] } = opsi;
  const mulai = opsi.ruteMulai(tugas);
  const dikerjakan =
    !mulai && STATUS_SEDANG_DIKERJAKAN.includes(tugas.statusTampil) && (!tugas.peran || tugas.peran === role);
  const pantau = !mulai && !dikerjakan && !!pemantau;
  if (!mulai && !dikerjakan && !pantau) return null;

  const kunci = kunciTugas(tugas, mulai);
  const laporan = laporanTugas(kunci, antre);
  const menunggu = laporan.length > 0 || (dikerjakan && !!tugas.dilaporkan);
  const gagal = laporan.length > 0 && laporan.every((satu) => satu.gagal);
  const draf = menunggu ? null : ambilDraf(kunci);
  const terlambat = hitungTerlambatTugas(tugas, hariIni);
  const kelas = kelasDari(tugas, hariIni, { dikerjakan, menunggu, draf, terlambat });
  const rute = menunggu ? gagal && RUTE_ANTREAN_KIRIM : draf ? ruteLanjutkanDraf(draf) : mulai;

  return {
    kunci: kunciItemTugas(tugas),
    tugas,
    kelas,
    rute: rute || ruteDetailTugas(tugas),
    form: !menunggu && !!mulai,
    hariTerlambat: terlambat && tugas.tenggat ? Math.max(1, nomorHari(hariIni) - nomorHari(tugas.tenggat)) : null,
    jarakM: jarakKe(posisi, tugas.latitude, tugas.longitude),
    draf,
    menunggu,
    gagal,
    umurHari: kelas === 'temuanOpen' ? umurHariTemuan(tugas.dibuatPada, hariIni) : null,
    ...(pantau && { pantau }),
  };
}

const berkoordinat = ({ latitude, longitude }: ItemTugas) => koordinatTerpakai(latitude, longitude);
const prioritasTemuan = ({ prioritasTemuan: teks }: ItemTugas) => Number(/^P(\d)$/.exec(teks ?? '')?.[1] ?? 99);

function bandingkan(a: ItemAntrean, b: ItemAntrean): number {
  const kelas = KELAS.indexOf(a.kelas) - KELAS.indexOf(b.kelas);
  if (kelas !== 0) return kelas;
  const [x, y] = [a.tugas, b.tugas];
  const temuan = a.kelas === 'temuanOpen';
  const menurutJarak = temuan || a.kelas === 'lainnya';
  return (
    (a.kelas === 'draf' && (b.draf?.savedAt ?? 0) - (a.draf?.savedAt ?? 0)) ||
    (temuan && prioritasTemuan(x) - prioritasTemuan(y)) ||
    (menurutJarak && Number(berkoordinat(y)) - Number(berkoordinat(x))) ||
    (menurutJarak && a.jarakM !== null && b.jarakM !== null && a.jarakM - b.jarakM) ||
    Number(!x.tenggat) - Number(!y.tenggat) ||
    naik(x.tenggat ?? '', y.tenggat ?? '') ||
    naik(x.dibuatPada, y.dibuatPada) ||
    x.kode.localeCompare(y.kode)
  );
}

/** The work that an executor can start or is working on, in the order in which it is best done. */
export function susunAntrean(tugas: readonly ItemTugas[], opsi: OpsiAntrean): ItemAntrean[] {
  const bebas = [...(opsi.draf ?? [])].sort((a, b) => b.savedAt - a.savedAt);
  const ambilDraf: Parameters<typeof susunItem>[2] = (kunci) => {
    const cocok = kunci ? bebas.filter((draf) => cocokKunci(draf.kunci, kunci)) : [];
    // A newer one that only has the substation in common may be other work there.
    const draf = cocok.find(({ kunci: { wo } }) => wo && wo === kunci?.wo) ?? cocok[0];
    if (!draf) return null;
    bebas.splice(bebas.indexOf(draf), 1);
    return draf;
  };
  return tugas.flatMap((satu) => susunItem(satu, opsi, ambilDraf) ?? []).sort(bandingkan);
}

/** The drafts that continue no task of the queue. */
export function drafLepas(draf: readonly DrafEksekutor[], antrean: readonly ItemAntrean[]): DrafEksekutor[] {
  const terpakai = new Set(antrean.flatMap((item) => (item.draf ? kunciDrafLepas(item.draf) : [])));
  return draf.filter((satu) => !terpakai.has(kunciDrafLepas(satu)));
}

/** @public The app itself doesn't call it. */
export function ringkasAntrean(antrean: readonly ItemAntrean[]): { total: number; terlambat: number; hariIni: number } {
  const hitung = (kelas: KelasAntrean) => antrean.filter((item) => item.kelas === kelas).length;
  return { total: antrean.length, terlambat: hitung('terlambat'), hariIni: hitung('hariIni') };
}
