import { createQueue, type Queue } from '@/platform/queue';
import { hasilTakPasti } from '@/shared/api/client';
import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED } from '@/shared/mutation-queue/row';
import { onNetworkBack } from '@/shared/network/net';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';

import { TidakTersediaError } from './baca-rekaman';

type Salin = (id: string) => Promise<void>;
type Perbarui = (id: string) => void;

// In each, one after the other, so that an answer from before never replaces a newer one.
const bacaServer = createQueue();
const catatDiHp = createQueue();

/** Resolves when the phone has noted, without the server, all that was accepted so far. */
export const catatanTuntas = (): Promise<void> => catatDiHp(() => {});

/** Resolves when the copies have all that the server has accepted so far. */
export async function salinanTuntas(): Promise<void> {
  await Promise.all([bacaServer(() => {}), catatanTuntas()]);
}

interface Pekerjaan {
  giliran: Queue;
  salin: Salin;
  onGagal?: (id: string, failure: unknown) => void;
}

/** Queues the work on a record. What comes for the same one before that begins is covered by it. */
function perRekaman(resourceType: string, { giliran, salin, onGagal }: Pekerjaan): Perbarui {
  const menunggu = new Set<string>();
  return (id) => {
    if (menunggu.has(id)) return;
    menunggu.add(id);
    giliran(() => {
      menunggu.delete(id);
      return salin(id);
    }).catch((failure: unknown) => {
      log.warn(`[${resourceType.replaceAll('_', '-')}] salin cache offline gagal`, { id, err: failureText(failure) });
      onGagal?.(id, failure);
    });
  };
}

const ikutiServer = (resourceType: string, perbarui: Perbarui): (() => void) =>
  onRecordChanged((berubah) => {
    if (berubah.resourceType === resourceType && berubah.where === 'server') perbarui(berubah.resourceId);
  });

/** What follows an accepted change also late, when the copies may be newer than it. */
const susulan = new Set<{ resourceType: string; perbarui: Perbarui }>();

function ikutiSusulan(resourceType: string, perbarui: Perbarui): () => void {
  const satu = { resourceType, perbarui };
  susulan.add(satu);
  return () => void susulan.delete(satu);
}

const MAKS_SUSULAN = 1000;
const BATAS_SUSULAN_MS = 5 * SECOND_MS;

/**
 * Follows what the server had accepted just before the app was closed. Resolves when the phone has noted all that it can tell by
 * itself, or after some seconds.
 */
export async function susulkanYangDiterima(): Promise<void> {
  const diterima = await getMutations({ status: ACCEPTED, limit: MAKS_SUSULAN });
  for (const { resourceType, perbarui } of susulan) {
    for (const row of diterima) if (row.resource_type === resourceType) perbarui(row.resource_id);
  }
  await dalamBatas(catatanTuntas(), BATAS_SUSULAN_MS);
}

/**
 * Keeps the offline copies of a type's records up to date, whatever screen is open: most changes are accepted while none of
 * theirs is, and the outbox forgets them some minutes later. Where the signal goes before the server has answered, it is asked
 * again once that is back. Returns the function that ends it.
 */
export function jagaSalinan(resourceType: string, salin: Salin): () => void {
  const tanpaJawaban = new Set<string>();
  const perbarui = perRekaman(resourceType, {
    giliran: bacaServer,
    salin,
    onGagal(id, failure) {
      if (hasilTakPasti(failure) || failure instanceof TidakTersediaError) tanpaJawaban.add(id);
    },
  });
  const berhenti = [
    ikutiServer(resourceType, perbarui),
    ikutiSusulan(resourceType, perbarui),
    onFotoUploaded(({ laporanType, laporanId }) => {
      if (laporanType === resourceType) perbarui(laporanId);
    }),
    onNetworkBack(() => {
      const semua = [...tanpaJawaban];
      tanpaJawaban.clear();
      semua.forEach(perbarui);
    }),
  ];
  return () => berhenti.forEach((satu) => satu());
}

/** What a full phone couldn't note is tried again after these times. The outbox forgets an accepted change after five minutes. */
const CATAT_LAGI_MS = [SECOND_MS, 30 * SECOND_MS, 2 * MINUTE_MS];

/**
 * Notes what the phone can tell by itself from an accepted change, such as that a task was reported. It never waits for an
 * answer of the server: on a thin line the outbox would have forgotten the change by then. It is noted once more when the app
 * starts, so it must leave alone what was read since.
 */
export function jagaCatatan(resourceType: string, catat: Salin): () => void {
  const gagal = new Map<string, number>();
  const perbarui: Perbarui = perRekaman(resourceType, {
    giliran: catatDiHp,
    async salin(id) {
      await catat(id);
      gagal.delete(id);
    },
    onGagal(id) {
      const kali = gagal.get(id) ?? 0;
      gagal.set(id, kali + 1);
      if (kali < CATAT_LAGI_MS.length) setTimeout(() => perbarui(id), CATAT_LAGI_MS[kali]);
      else gagal.delete(id);
    },
  });
  const berhenti = [ikutiServer(resourceType, perbarui), ikutiSusulan(resourceType, perbarui)];
  return () => berhenti.forEach((satu) => satu());
}
