import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { ACCEPTED, mayBeApplied, REFUSED } from '@/shared/mutation-queue/row';

import type { SesiInspeksi } from '../rekaman';
import type { KepalaSesiServer } from '../rekaman-server';
import { dalamMasaSesiHp } from './hak';

/** How the server has a patrol. Null when it hasn't answered, or when its answer is outdated by now. */
export type PatroliDiServer = KepalaSesiServer | 'tiada' | null;

interface PatroliDitolak {
  /** All of the patrol's changes in the outbox, in their order. */
  baris: readonly PatrolRow[];
  lokal: SesiInspeksi | null;
  server: PatroliDiServer;
  hariIni: string;
}

/** Which steps of a session are sent to the server once more. */
export interface KeadaanBaru {
  mulai: boolean;
  lanjut: boolean;
  /** The end, which goes behind all other changes of the patrol. */
  selesai: boolean;
}

export interface RencanaUlang {
  /** The refused changes that go again, in their order. */
  ulang: readonly PatrolRow[];
  /** Changes that leave the outbox, because `baru` takes their place. */
  lepas: readonly PatrolRow[];
  /** Null when the changes go as they are. */
  baru: KeadaanBaru | null;
  /** Those results of `ulang` that belong to a late entry which has ended. It takes no more, and never runs again. */
  terlambat?: readonly PatrolRow[];
}

const JALAN: readonly string[] = ['inspeksi_rutin.mulai', 'inspeksi_rutin.lanjut', 'inspeksi_rutin.selesai'];
const PEMBATALAN: readonly string[] = ['inspeksi_rutin.batal', 'inspeksi_rutin.pulihkan'];

/** Whether a change says how a session stands. */
export const menentukanStatus = ({ type }: Pick<PatrolRow, 'type'>): boolean =>
  JALAN.includes(type) || PEMBATALAN.includes(type);

const ditolak = ({ status }: PatrolRow) => REFUSED.includes(status);

/** Whether the server may have applied a change although no answer came. */
const tanpaJawaban = (satu: PatrolRow) => satu.status !== ACCEPTED && mayBeApplied(satu);

/** Whether the server has ended a patrol too. Whose days were over by this phone's clock may still run there. */
const sudahBerakhir = ({ status, lewatHari }: SesiInspeksi) =>
  status === 'SELESAI' || (status === 'DITUTUP_OTOMATIS' && !lewatHari);

/**
 * The refused changes as they are, but for two. An old finish would end a patrol that has gone on since. And a continuation whose finish
 * has gone already would let the patrol run on at the server alone: it waits until that has answered.
 */
function apaAdanya({ baris, lokal }: PatroliDitolak): RencanaUlang {
  const terakhir = baris.filter(({ type }) => JALAN.includes(type)).at(-1);
  // The outbox forgets a finish some minutes after the server has accepted it. The patrol itself then tells of it.
  const selesaiPergi =
    terakhir?.type === 'inspeksi_rutin.selesai'
      ? !ditolak(terakhir) && mayBeApplied(terakhir)
      : !!lokal && sudahBerakhir(lokal);
  const usang = (satu: PatrolRow) =>
    satu.type === 'inspeksi_rutin.selesai'
      ? lokal?.status === 'AKTIF' || satu !== terakhir
      : satu.type === 'inspeksi_rutin.lanjut' && !!lokal && selesaiPergi;
  return { ulang: baris.filter((satu) => ditolak(satu) && !usang(satu)), lepas: [], baru: null };
}

/** Only with the server's answer, and with the patrol on this phone, can its session be told anew. */
type PatroliDiketahui = PatroliDitolak & { lokal: SesiInspeksi; server: KepalaSesiServer | 'tiada' };

function isDibatalkan({ baris, lokal, server }: PatroliDiketahui): boolean {
  if (server !== 'tiada' && server.status === 'DIBATALKAN') return true;
  // Once the server has got a cancellation from here, only its own word counts: somebody may have restored the patrol.
  const batalTertahan = baris.some(({ type, status }) => type === 'inspeksi_rutin.batal' && status !== ACCEPTED);
  return lokal.status === 'DIBATALKAN' && (server === 'tiada' || batalTertahan);
}

/** For a session that is cancelled or has ended for good: nothing starts, continues or finishes it any more. */
function tanpaJalan({ baris }: PatroliDitolak): RencanaUlang {
  const lepas = baris.filter((satu) => ditolak(satu) && JALAN.includes(satu.type));
  return { ulang: baris.filter((satu) => ditolak(satu) && !lepas.includes(satu)), lepas, baru: null };
}

/** The refused changes of a session that can still run. Its start, continuation and finish are written anew around them. */
function denganKeadaanBaru({ baris, lokal, server, hariIni }: PatroliDiketahui, berakhir: boolean): RencanaUlang {
  const tiada = server === 'tiada';
  const berjalan = lokal.status === 'AKTIF';
  const adaHasil = baris.some((satu) => satu.type === 'inspeksi_rutin.hasil' && satu.status !== ACCEPTED);
  const lewatHari = !!lokal.dilanjutkanAt && !dalamMasaSesiHp({ tanggalInspeksi: lokal.tanggalInspeksi }, hariIni);
  const lanjut = berakhir ? adaHasil || berjalan : tiada && lewatHari;
  const lepas = baris.filter((satu) => JALAN.includes(satu.type) || (PEMBATALAN.includes(satu.type) && ditolak(satu)));
  return {
    ulang: baris.filter((satu) => ditolak(satu) && !lepas.includes(satu)),
    lepas,
    baru: { mulai: tiada, lanjut, selesai: !berjalan && (!berakhir || lanjut) },
  };
}

/**
 * What sends a patrol's refused changes into a session that takes them, and leaves that session as the phone shows it. Its
 * start, continuation and finish never go again themselves, because the session may have gone on since.
 */
export function rencanaUlang(patroli: PatroliDitolak): RencanaUlang {
  const { baris, lokal, server } = patroli;
  // One of these, once it has arrived, would undo what is written anew.
  const belumPasti = baris.some((satu) => JALAN.includes(satu.type) && tanpaJawaban(satu));
  if (!lokal || !server || belumPasti) return apaAdanya(patroli);

  const diketahui = { ...patroli, lokal, server };
  if (isDibatalkan(diketahui)) return server === 'tiada' ? apaAdanya(patroli) : tanpaJalan(patroli);

  const berakhir = server !== 'tiada' && server.status !== 'AKTIF';
  const susulan = lokal.sumber === 'WEB' || (server !== 'tiada' && server.sumber === 'WEB');
  if (!susulan || !berakhir) return denganKeadaanBaru(diketahui, berakhir);

  const rencana = tanpaJalan(patroli);
  const terlambat = rencana.ulang.filter((satu) => satu.type === 'inspeksi_rutin.hasil' && !tanpaJawaban(satu));
  return { ...rencana, terlambat };
}
