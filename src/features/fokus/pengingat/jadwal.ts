/*
 * Turns what is known of a user's work into a list of dated notices, computed from its arguments
 * alone, without scheduling or storing anything. susunJadwalPengingat derives the WITA day from
 * `sekarang`, has one of two builders write candidates for the kind of user, and then drops what
 * is past, sorts and cuts. The builders may therefore name moments that have gone by. Texts for
 * later mornings are written in advance, so they tell what was known when the schedule was made.
 */
import { ruteSesiAktif } from '@/features/inspeksi-rutin/alamat';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';
import { nomorHari, selisihHari, tambahHari } from '@/shared/util/hari-teks';
import { gabungTeks } from '@/shared/util/teks';
import { naik } from '@/shared/util/urutan';
import { todayWita } from '@/shared/util/wita';

import type { JenisFokus } from '../peran';
import { AWALAN_PENGINGAT, AWALAN_TENGGAT } from './rute';

/**
 * Applied after sorting, so the latest reminders are the ones that fall off.
 */
export const MAKS_JADWAL = 30;
/** The morning summaries are for today and the days after it. */
export const HARI_RINGKASAN = 3;

const JAM_PAGI = 7;
const JAM_TENGGAT = 13;
const JAM_SESI = 16;

export interface JadwalPengingat {
  /** A reminder for the same day or task always has the same id. */
  id: string;
  /** Epoch milliseconds. */
  waktu: number;
  judul: string;
  isi: string;
  data: { fokus: 1; rute: string };
}

export interface TugasDiingatkan {
  kunci: string;
  judul: string;
  /** A day in WITA. */
  tenggat: string | null;
  rute: string | null;
}

export interface InspeksiDiingatkan {
  segmenLewat: number;
  gardu: number;
  temuan: number;
  ukur?: number;
  /** The patrol that is still open, with the number of its results. */
  sesi?: { judul: string; hasil: number } | null;
}

export interface BahanJadwal {
  /** Epoch milliseconds. */
  sekarang: number;
  jenis: JenisFokus;
  tugas?: readonly TugasDiingatkan[];
  inspeksi?: InspeksiDiingatkan | null;
}

/** The moment at which a clock in WITA shows this hour, whatever the phone's zone is. */
export function waktuWita(tanggal: string, jam: number): number {
  // WITA is eight hours ahead of UTC. Hour 7 on 2025-03-10 gives -1 hour, which is 23:00 UTC on 9
  // March.
  return nomorHari(tanggal) * DAY_MS + (jam - 8) * HOUR_MS;
}

type Isi = Pick<JadwalPengingat, 'judul' | 'isi'> & { rute?: string | null };

function pengingat(id: string, waktu: number, { judul, isi, rute }: Isi): JadwalPengingat {
  // ruteDariPengingat rejects '/', so a reminder without a route only brings the app to the front.
  return { id, waktu, judul, isi, data: { fokus: 1, rute: rute ?? '/' } };
}

/** One reminder for each of the coming mornings. */
function tiapPagi(hariIni: string, susun: (hari: string) => Isi): JadwalPengingat[] {
  return Array.from({ length: HARI_RINGKASAN }, (_, ke) => tambahHari(hariIni, ke)).map((hari) =>
    pengingat(`${AWALAN_PENGINGAT}pagi:${hari}`, waktuWita(hari, JAM_PAGI), susun(hari)),
  );
}

function ringkasanTugas(tugas: readonly TugasDiingatkan[], hari: string): Isi {
  // Tasks without a due day count in the title but can't lead the text. Equal days are ordered by
  // key, so the same tasks always give the same text.
  const bertenggat = tugas
    .flatMap(({ tenggat, ...sisa }) => (tenggat ? [{ ...sisa, tenggat }] : []))
    .sort((a, b) => naik(a.tenggat, b.tenggat) || naik(a.kunci, b.kunci));
  const terlambat = bertenggat.filter(({ tenggat }) => tenggat < hari);
  // The list is sorted, so the first late task is the one overdue longest. A task due on 10 March
  // leads that morning with 0 days, and the morning of the 12th with 2. When all due days lie
  // ahead, nothing leads and the general text is used.
  const utama = terlambat[0] ?? bertenggat.find(({ tenggat }) => tenggat === hari);
  const lewat = utama ? selisihHari(hari, utama.tenggat) : 0;
  return {
    judul: gabungTeks(', ', [
      `Hari ini ${tugas.length} tugas`,
      terlambat.length > 0 && `${terlambat.length} terlambat`,
    ]),
    isi: utama
      ? `Mulai dari ${utama.judul}${lewat > 0 ? ` (lewat ${lewat} hari)` : ''}.`
      : 'Ketuk untuk melihat urutan tugas.',
  };
}

function jadwalEksekutor(tugas: readonly TugasDiingatkan[], hariIni: string): JadwalPengingat[] {
  // Otherwise the mornings would announce 0 tasks.
  if (tugas.length === 0) return [];
  return [
    ...tiapPagi(hariIni, (hari) => ringkasanTugas(tugas, hari)),
    ...tugas.flatMap(({ kunci, judul, tenggat, rute }) =>
      tenggat
        ? pengingat(`${AWALAN_TENGGAT}${kunci}`, waktuWita(tenggat, JAM_TENGGAT), {
            judul: 'Tenggat hari ini belum dikerjakan',
            isi: `${judul}. Ketuk untuk mulai.`,
            rute,
          })
        : [],
    ),
  ];
}

function jadwalInspeksi(inspeksi: InspeksiDiingatkan, hariIni: string): JadwalPengingat[] {
  const { segmenLewat, gardu, temuan, ukur = 0, sesi } = inspeksi;
  const rincian = gabungTeks(', ', [
    `${segmenLewat} segmen lewat jatuh tempo`,
    `${gardu} gardu`,
    ukur > 0 && `${ukur} gardu perlu diukur`,
    `${temuan} temuan perlu tindakan.`,
  ]);
  // An open patrol doesn't count here: it has its own reminder and brings no morning summaries.
  const adaKerja = segmenLewat + gardu + temuan + ukur > 0;
  // The counts aren't worked out per day, so each morning carries the same text.
  return [
    ...(adaKerja ? tiapPagi(hariIni, () => ({ judul: 'Inspeksi hari ini', isi: rincian })) : []),
    ...(sesi
      ? [
          pengingat(`${AWALAN_PENGINGAT}sesi:${hariIni}`, waktuWita(hariIni, JAM_SESI), {
            judul: 'Sesi patroli belum ditutup',
            isi: `Patroli ${sesi.judul} masih berjalan (${sesi.hasil} hasil). Ketuk untuk menyelesaikan.`,
            rute: ruteSesiAktif(1),
          }),
        ]
      : []),
  ];
}

/** The reminders that are still to come, the earliest first. */
export function susunJadwalPengingat(bahan: BahanJadwal): JadwalPengingat[] {
  const { sekarang, jenis, tugas = [], inspeksi } = bahan;
  const hariIni = todayWita(sekarang);
  const semua =
    jenis === 'eksekutor' ? jadwalEksekutor(tugas, hariIni) : inspeksi ? jadwalInspeksi(inspeksi, hariIni) : [];
  // A reminder for this very moment is dropped too. Ties are broken by id, which also settles who
  // survives the cut.
  return semua
    .filter(({ waktu }) => waktu > sekarang)
    .sort((a, b) => a.waktu - b.waktu || naik(a.id, b.id))
    .slice(0, MAKS_JADWAL);
}

/** A text that changes whenever a reminder does. */
export function tandaJadwal(jadwal: readonly JadwalPengingat[]): string {
  // The route is included, since a reminder can lead elsewhere while its text stays the same.
  return jadwal.map(({ id, waktu, judul, isi, data }) => `${id}@${waktu}|${judul}|${isi}|${data.rute}`).join('\n');
}
