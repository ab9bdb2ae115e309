import type { Statements } from '@/platform/database/types';
import { isServersVerdict } from '@/shared/api/http';
import { failureText, log } from '@/shared/monitoring/log';
import { compareQueueOrder } from '@/shared/mutation-queue/lanes';
import { retryNow } from '@/shared/mutation-queue/queue/enqueue';
import {
  dateNoLaterThan,
  getPatrolRows,
  getSessionsOfResults,
  type PatrolRow,
} from '@/shared/mutation-queue/queue/patroli';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { ACCEPTED } from '@/shared/mutation-queue/row';
import { adaJaringan } from '@/shared/network/net';
import { SECOND_MS } from '@/shared/util/durasi';
import { nowIsoUtc, todayWita, toInstant } from '@/shared/util/wita';

import { inspeksiRutinApi } from '../api';
import { mutasiSesi } from '../aturan/mutasi';
import { belumDiketahui, kepalaKini, type JawabanServer } from '../aturan/patroli';
import { cariSesi, keluarkanHasil, ubahSesiHp, type SesiHp } from '../aturan/sesi';
import { menentukanStatus, rencanaUlang, type KeadaanBaru, type PatroliDiServer } from '../aturan/ulangi';
import { bacaAntrean, tanyaServer } from '../data/antrean';
import type { SesiInspeksi } from '../rekaman';
import { detailDariHp, type KepalaSesiServer } from '../rekaman-server';
import { mutasiMulai } from './sesi';
import type { Penulisan } from './simpan';
import { catatTersendiri } from './susulan-tersendiri';

const TUNGGU_SERVER_MS = 5 * SECOND_MS;

export type JawabanUlang = JawabanServer<KepalaSesiServer | 'tiada'> | null;

/**
 * Asks how the server has a patrol, before its refused changes go again. Null without an answer within some seconds. Nobody
 * may have the turn of `simpanTindakan` meanwhile: the next result would wait for this request.
 */
export async function tanyaUntukUlang(sesiId: string): Promise<JawabanUlang> {
  if (!adaJaringan()) return null;
  try {
    return await tanyaServer(async () => {
      try {
        return (await inspeksiRutinApi.detail(sesiId, { timeoutMs: TUNGGU_SERVER_MS })).inspeksi;
      } catch (failure) {
        if (isServersVerdict(failure, 404)) return 'tiada';
        throw failure;
      }
    });
  } catch (failure) {
    log.warn('[inspeksi-rutin] sesi tidak terbaca sebelum coba ulang', { id: sesiId, err: failureText(failure) });
    return null;
  }
}

/** All changes of a patrol in the outbox, in their order, and the whole lane in which they are. */
export async function bacaPatroli(userId: string, sesiId: string, lokal: SesiInspeksi | null, tx: Statements) {
  const jalur = await getPatrolRows(userId, null, tx);
  const sesiHasil = await getSessionsOfResults(userId, tx);
  const diHp = new Set(lokal?.hasil.map(({ id }) => id));
  const baris = jalur.filter(({ resource_id: id }) => id === sesiId || diHp.has(id) || sesiHasil.get(id) === sesiId);
  return { jalur, baris };
}

/** An answer is outdated once the server has accepted another word on how the session stands. */
async function statusDiServer(jawaban: JawabanUlang, userId: string, tx: Statements): Promise<PatroliDiServer> {
  if (!jawaban) return null;
  const { isi, sebelum } = jawaban;
  const { perubahan } = belumDiketahui(sebelum, await bacaAntrean(userId, tx));
  const usang = perubahan.some((satu) => satu.status === ACCEPTED && menentukanStatus(satu));
  return usang ? null : isi;
}

interface Diulang {
  userId: string;
  sesiHp: SesiHp;
  sesiId: string;
  jawaban: JawabanUlang;
}

/** Within an act, sends all refused changes of a patrol again. Returns the phone's sessions after it. */
export async function ulangiPatroli(
  penulisan: Penulisan,
  { userId, sesiHp, sesiId, jawaban }: Diulang,
): Promise<SesiHp> {
  const { tx } = penulisan;
  const lokal = cariSesi(sesiHp, sesiId);
  const { jalur, baris } = await bacaPatroli(userId, sesiId, lokal, tx);
  const server = await statusDiServer(jawaban, userId, tx);
  const { ulang, lepas, baru, terlambat = [] } = rencanaUlang({ baris, lokal, server, hariIni: todayWita() });
  await removeMutations(tx, lepas.map(idBaris));
  await ulangiBaris(ulang, tx);
  // The server would take the patrol for one that ended long before a result that was recorded by a clock far ahead.
  if (lokal) await dateNoLaterThan(tx, ulang.map(idBaris), waktuUlang(lokal));
  const dihapus = ulang.filter(({ type }) => type === 'inspeksi_rutin.hasil_hapus');
  const tersisa = dihapus.reduce((lama, { resource_id }) => keluarkanHasil(lama, resource_id), sesiHp);
  if (lokal && terlambat.length > 0) {
    const kosong = server !== 'tiada' && server?.jumlahHasil === 0;
    const berikut = sesudah(jalur, ulang.at(-1));
    const clientActionAt = waktuUlang(lokal);
    return catatTersendiri(penulisan, { sesiHp: tersisa, lama: lokal, kosong, terlambat, berikut, clientActionAt });
  }
  if (!lokal || !server || !baru) return tersisa;

  const tetap = (satu: PatrolRow) => !lepas.includes(satu);
  const pergi = baris.filter((satu) => tetap(satu) && satu.status !== ACCEPTED);
  const sesi = await tulisKeadaan(penulisan, { baru, lokal, server, pergi, jalur: jalur.filter(tetap) });
  return ubahSesiHp(tersisa, sesiId, ({ hasil }) => ({ ...sesi, hasil }));
}

const idBaris = ({ id }: PatrolRow) => id;

const sesudah = (jalur: readonly PatrolRow[], terakhir: PatrolRow | undefined): PatrolRow | null =>
  (terakhir && jalur.find((satu) => compareQueueOrder(satu, terakhir) > 0)) ?? null;

export async function ulangiBaris(baris: readonly PatrolRow[], tx: Statements): Promise<void> {
  const [pertama, ...lain] = baris.map(idBaris);
  if (pertama) await retryNow(pertama, lain, tx);
}

interface Keadaan {
  baru: KeadaanBaru;
  lokal: SesiInspeksi;
  server: KepalaSesiServer | 'tiada';
  /** The patrol's other changes that the server has yet to get, and all that are in the lane. */
  pergi: readonly PatrolRow[];
  jalur: readonly PatrolRow[];
}

/** The present time. A clock that was set back must not put anything before the patrol's own day. */
const waktuUlang = ({ mulaiAt }: SesiInspeksi) => Math.max(Date.now(), toInstant(mulaiAt).getTime() || 0);

/** When a session ended. One that was closed because nobody ended it did so with its last result, not now. */
function waktuAkhir({ selesaiAt, mulaiAt, hasil }: SesiInspeksi, kini: number): string {
  const mulai = toInstant(mulaiAt).getTime();
  const saatHasil = hasil.map(({ diambilAt }) => toInstant(diambilAt ?? '').getTime());
  const selamaSesi = saatHasil.filter((saat) => saat >= mulai && saat <= kini);
  return selesaiAt ?? nowIsoUtc(selamaSesi.length > 0 ? Math.max(...selamaSesi) : kini);
}

/** Writes how the session stands: what it needs before its other changes, and its end behind them. */
async function tulisKeadaan({ antreSebelum }: Penulisan, keadaan: Keadaan): Promise<SesiInspeksi> {
  const { baru, lokal, server, pergi, jalur } = keadaan;
  const { id } = lokal;
  const clientActionAt = waktuUlang(lokal);
  const saat = nowIsoUtc(clientActionAt);

  const depan = [
    baru.mulai && mutasiMulai(lokal),
    baru.lanjut && mutasiSesi('inspeksi_rutin.lanjut', id, { inspeksiId: id, lanjutAt: saat }),
  ].filter((satu) => satu !== false);
  for (const satu of depan) await antreSebelum({ ...satu, clientActionAt }, pergi[0] ?? null);

  const diServer = server === 'tiada' ? { ...detailDariHp(lokal).inspeksi, catatan: null } : server;
  const catatanServer = kepalaKini(diServer, pergi).catatan;
  const catatan = catatanServer ?? lokal.catatan;
  const selesaiAt = waktuAkhir(lokal, clientActionAt);
  const belakang = baru.selesai
    ? mutasiSesi('inspeksi_rutin.selesai', id, { inspeksiId: id, selesaiAt, catatan })
    : catatan !== catatanServer && mutasiSesi('inspeksi_rutin.ubah', id, { inspeksiId: id, catatan });
  // Another patrol that was begun since can't start before this one has ended.
  if (belakang) await antreSebelum({ ...belakang, clientActionAt }, sesudah(jalur, pergi.at(-1)));

  return {
    ...lokal,
    catatan,
    ...(baru.mulai && { tanpaMulai: false }),
    ...(baru.lanjut && { dilanjutkanAt: saat }),
    ...(baru.selesai && {
      selesaiAt,
      status: lokal.selesaiAt && lokal.status !== 'DIBATALKAN' ? lokal.status : 'SELESAI',
    }),
  };
}
