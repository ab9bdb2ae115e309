import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { BATAS_JALUR_SEMPIT_MS } from '@/shared/foto-queue/unggah';
import { TidakTersediaError } from '@/shared/laporan/baca-rekaman';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED } from '@/shared/mutation-queue/row';
import { isOnline } from '@/shared/network/net';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { SECOND_MS } from '@/shared/util/durasi';

import { pengajuanApi } from '../api';
import type { ModePengajuan } from '../aturan/model';
import { unggahFoto } from '../kirim';
import { MODUL_BY_MODE } from '../ragam';
import { bacaPengajuan } from '../rekaman';
import { bacaFotoTertinggal, jagaFoto, simpanFotoTerlambat, sudahDisimpan, tahanFoto, TEMPAT } from './foto-tertinggal';

/** How many forms of a request are open or saving. They send its photos themselves. */
const diForm = new Map<string, number>();
const berjalan = new Map<string, { kiriman: Promise<void>; kendali: AbortController }>();

/** So long a form waits for the photo that is being sent. On a weak signal that takes a minute to fail. */
const SABAR_MS = 5 * SECOND_MS;

/** Leaves a request's photos to its form until the returned function is called. Those that it hasn't sent follow then. */
export function serahkanKeForm(mode: ModePengajuan, requestId: string): () => void {
  diForm.set(requestId, (diForm.get(requestId) ?? 0) + 1);
  let dilepas = false;
  return () => {
    if (dilepas) return;
    dilepas = true;
    const sisa = diForm.get(requestId)! - 1;
    if (sisa > 0) return void diForm.set(requestId, sisa);
    diForm.delete(requestId);
    kirimFotoMenyusul(mode, requestId).catch(() => {});
  };
}

/** Resolves when no photo of the request is being sent without its form. One that a weak signal holds up is left to the form. */
export async function tanpaKirimanFoto(requestId: string): Promise<void> {
  const { kiriman, kendali } = berjalan.get(requestId) ?? {};
  const selesai = kiriman?.catch(() => {});
  if (selesai) await dalamBatas(selesai, SABAR_MS);
  kendali?.abort();
  await selesai;
}

/**
 * Sends the photos that a saved request still lacks, once the server has all else of it. Rejects when some are left for which there
 * is no signal, so that the caller can try again.
 */
export async function kirimFotoMenyusul(mode: ModePengajuan, requestId: string): Promise<void> {
  if (diForm.has(requestId) || berjalan.has(requestId)) return;
  const kendali = new AbortController();
  const kiriman = kirim(mode, requestId, kendali.signal).finally(() => berjalan.delete(requestId));
  berjalan.set(requestId, { kiriman, kendali });
  await kiriman;
}

/** The form of the request has been opened, or its author has gone. */
class DiambilForm extends Error {}

async function kirim(mode: ModePengajuan, requestId: string, signal: AbortSignal): Promise<void> {
  const { user, sesiServer } = useAuth.getState();
  if (!sesiServer || !isOnline()) return;
  const userId = user?.id;
  const draf = await formDraft.get(TEMPAT, userId, requestId);
  if (!draf || !(await sudahDisimpan(draf))) return;
  const perubahan = await getMutationsOfRecord(MODUL_BY_MODE[mode], requestId);
  if (perubahan.some(({ status }) => status !== ACCEPTED)) return;
  const pengajuan = bacaPengajuan(await pengajuanApi.get(mode, requestId, signal));
  if (pengajuan.status === 'REJECT') return void (await tahanFoto(draf));
  if (pengajuan.status === 'CLOSED') return simpanFotoTerlambat(draf, pengajuan);

  const dijaga = await jagaFoto(requestId, await bacaFotoTertinggal(requestId, pengajuan.eviden), { userId });
  try {
    const gagal = await unggahFoto({
      mode,
      requestId,
      newFoto: dijaga.foto,
      signal,
      // Nobody waits for it, and on one bar a photo needs minutes.
      timeoutMs: BATAS_JALUR_SEMPIT_MS,
      onFotoBerangkat(foto, keberangkatan) {
        const diambil = signal.aborted || diForm.has(requestId);
        if (diambil || useAuth.getState().user?.id !== userId) throw new DiambilForm();
        // Only the number of photos tells whether one has arrived whose answer was lost.
        if (keberangkatan.diServer === null) throw new TidakTersediaError();
        return dijaga.berangkat(foto, keberangkatan);
      },
      onFotoTakSampai: dijaga.takSampai,
      onFotoSampai: dijaga.sampai,
    });
    if (gagal.length > 0) throw new TidakTersediaError();
  } catch (failure) {
    if (!(failure instanceof DiambilForm)) throw failure;
  } finally {
    await dijaga.selesai();
  }
}
