import type { ItemTugas } from '@/features/work-order/tugas/item';
import type { AntreEksekutor, DrafEksekutor } from '@/features/work-order/tugas/kunci';
import { ruteMulaiDariDaftar } from '@/features/work-order/tugas/rute';
import { STATUS_TAMPIL_DIPERIKSA } from '@/features/work-order/tugas/status';
import type { Role } from '@/shared/auth/roles';
import type { Letak } from '@/shared/geo/koordinat';

import { ringkasKartu, susunKartuEksekutor } from '../antrean/kartu';
import { drafLepas, susunAntrean } from '../antrean/susun';
import type { Ditunggu } from '../antrean/teks';
import type { ButirRingkas } from '../bagian/daftar/RingkasAtas';
import type { BarisTemuanOpen } from '../data/rekaman-temuan-open';
import type { TugasDiingatkan } from '../pengingat/jadwal';
import { tampilKartu, type BarisFokus } from './tampil';
import { tugasTemuanOpen } from './temuan-open';

export interface SumberEksekutor {
  kotak: readonly ItemTugas[];
  temuanOpen: readonly BarisTemuanOpen[];
  draf: readonly DrafEksekutor[];
  antre: readonly AntreEksekutor[];
  role: Role | null;
  pemantau: boolean;
  posisi: Letak | null;
  hariIni: string;
  ditunggu?: Ditunggu;
}

/**
 * The executor's queue from all that belongs in it. A task first becomes an item, which tells how far its work has got; then a
 * card, among those of the drafts that continue no task; and then a row, with its words and colours.
 */
export function susunBarisEksekutor(sumber: SumberEksekutor): BarisFokus[] {
  const { kotak, temuanOpen, draf, antre, role, pemantau, posisi, hariIni, ditunggu } = sumber;
  const tugas = [...kotak, ...tugasTemuanOpen(temuanOpen, { kotak, role, pemantau, posisi })];
  const antrean = susunAntrean(tugas, {
    hariIni,
    draf,
    antre,
    posisi,
    role,
    pemantau,
    // Only the server's side: the queue itself finds the reports on this phone, and shows their tasks as waiting.
    ruteMulai: (satu) => ruteMulaiDariDaftar(satu, role),
  });
  return susunKartuEksekutor(antrean, drafLepas(draf, antrean), posisi).map((kartu) => tampilKartu(kartu, ditunggu));
}

interface AntreanDihitung {
  baris: readonly BarisFokus[];
  /** Whether the phone knows the task box. */
  kotakTerjawab: boolean;
}

/** What is left for the user to do. Undefined while that isn't known: a 0 would send him home. */
export const hitungSisaTugas = ({ baris, kotakTerjawab }: AntreanDihitung): number | undefined =>
  kotakTerjawab
    ? baris.filter(({ menunggu, kelas, pantau }) => !menunggu && kelas !== 'temuanOpen' && !pantau).length
    : undefined;

/** The figures of the top card. */
export function ringkasBaris(baris: readonly BarisFokus[], ditunggu: Ditunggu = 'sinyal'): ButirRingkas[] {
  const jumlah = ringkasKartu(baris.map(({ tugas, kelas }) => ({ jenis: tugas ? 'tugas' : 'draf', kelas })));
  const gagal = baris.filter((satu) => satu.gagal).length;
  return [
    { label: 'tugas', nilai: jumlah.tugas },
    { label: 'terlambat', nilai: jumlah.terlambat, nada: 'merah' },
    { label: 'hari ini', nilai: jumlah.hariIni, nada: 'amber' },
    { label: 'draf', nilai: jumlah.draf, nada: 'ungu' },
    { label: 'temuan open', nilai: jumlah.temuanOpen },
    { label: 'gagal terkirim', nilai: gagal, nada: 'merah' },
    { label: `menunggu ${ditunggu}`, nilai: jumlah.menunggu - gagal, nada: 'abu' },
  ];
}

/** Nobody is reminded of work that was reported: its report waits for a signal or for an approval. */
export function tugasDiingatkan(baris: readonly BarisFokus[]): TugasDiingatkan[] {
  return baris
    .filter(({ tenggat, menunggu, gagal }) => tenggat !== null && (!menunggu || gagal))
    .filter(({ tugas }) => !tugas || !STATUS_TAMPIL_DIPERIKSA.includes(tugas.statusTampil))
    .map(({ kunci, judul, tenggat, rute }) => ({ kunci, judul, tenggat, rute }));
}
