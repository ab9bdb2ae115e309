import { env } from '@/config/env';
import { createQueue } from '@/platform/queue';
import { createHttpClient, HttpError } from '@/shared/api/http';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { failureText, log } from '@/shared/monitoring/log';
import { adaJaringan, onNetworkBack } from '@/shared/network/net';
import { daftarkanPushToken } from '@/shared/push/token';
import { getDeviceId } from '@/shared/secure/device';
import { secureStore } from '@/shared/secure/storage';
import { DAY_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

import { session } from './session';

/** A server session that this phone has given up and the server doesn't know of yet. */
export interface EntriCabutTertunda {
  authToken: string;
  pushToken: string | null;
  deviceId: string;
  /** Epoch milliseconds. */
  dibuat: number;
  userId: string | null;
}

const KUNCI = 'dorirur.auth.cabut-tertunda';
const MAKS_ENTRI = 10;
const MAKS_UMUR_MS = 30 * DAY_MS;
const JEDA_AWAL_MS = 3000;

/** Without the hooks of the app's own client: a given-up token must neither be replaced nor end the present session. */
const klien = createHttpClient({
  baseUrl: () => env.apiUrl,
  timeoutMs: 8000,
  headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
});

/** Serialises reads and writes of the stored queue. */
const giliranAntrean = createQueue();
let sedangKirim = false;
let penggunaAktif: () => string | null = () => null;

/** A session that the server no longer knows, or won't let end, needs no further try. */
export function selesaiDicabut(status: number | null): boolean {
  return status !== null && ((status >= 200 && status < 300) || [401, 403, 404].includes(status));
}

/** A try that had no answer, or was only refused for now. */
const perluDiulang = (status: number | null) => status === null || status === 408 || status === 429 || status >= 500;

/** The server's own answer, or null without one. */
async function statusServer(panggilan: Promise<{ status: number }>): Promise<number | null> {
  const status = await panggilan.then(
    (jawaban) => jawaban.status,
    // A page instead of JSON comes from a gateway on the way: the server still knows the session.
    (failure: unknown) => (failure instanceof HttpError && failure.body !== undefined ? failure.status : undefined),
  );
  return status ?? null;
}

interface OpsiCabut {
  /** Also ends the phone's push registration, which belongs to the user and not to one session. */
  denganPush: boolean;
}

/** Keeps the push token of a user who has signed in again, because it was registered anew. */
const opsiBagi = ({ userId }: EntriCabutTertunda): OpsiCabut => ({
  denganPush: userId === null || userId !== penggunaAktif(),
});

/**
 * Registers whoever is signed in by now for notices once more. On a weak signal, the end of the last session may reach the server only
 * after his registration, and take that along. Never fails.
 */
async function daftarkanYangKembali({ authToken }: EntriCabutTertunda): Promise<void> {
  const kini = await session.getToken().catch(() => null);
  if (kini && kini !== authToken) await daftarkanPushToken({ bertanya: false });
}

async function cabut(entri: EntriCabutTertunda, opsi: OpsiCabut): Promise<boolean> {
  const dicabut = await mintaCabut(entri, opsi);
  void daftarkanYangKembali(entri);
  return dicabut;
}

async function mintaCabut(entri: EntriCabutTertunda, { denganPush }: OpsiCabut): Promise<boolean> {
  const { authToken, pushToken, deviceId } = entri;
  const headers = {
    Authorization: `Bearer ${authToken}`,
    Origin: env.apiUrl,
    'X-App-Source': 'mobile',
    'X-Device-Id': deviceId,
  };
  const pendaftaran = { ...(pushToken !== null && { token: pushToken }), deviceId };
  // First of all: with a session that has ended, the server would refuse it, and notices would go on coming to this phone. Refused for
  // good, it mustn't keep the session alive.
  const push = denganPush && statusServer(klien.delete('/api/push/token', pendaftaran, { headers }));
  if (push && perluDiulang(await push)) return false;
  return selesaiDicabut(await statusServer(klien.post('/api/auth/sign-out', {}, { headers })));
}

/** Rejects when it can't be read. Taken for empty, the next change would forget all that wait. */
async function bacaAntrean(): Promise<EntriCabutTertunda[]> {
  const antrean = parseJson((await secureStore.getSurely(KUNCI)) ?? '');
  return Array.isArray(antrean) ? (antrean as EntriCabutTertunda[]) : [];
}

async function simpanAntrean(antrean: EntriCabutTertunda[]): Promise<void> {
  if (antrean.length === 0) await secureStore.remove(KUNCI);
  else await secureStore.setJSON(KUNCI, antrean.slice(-MAKS_ENTRI));
}

/** Removes the revoked tokens from the queue and returns how many are left. */
function keluarkan(dicabut: ReadonlySet<string>): Promise<number> {
  return giliranAntrean(async () => {
    const sisa = (await bacaAntrean()).filter(({ authToken }) => !dicabut.has(authToken));
    await simpanAntrean(sisa);
    return sisa.length;
  });
}

/** Ends the session on the server, now or as soon as there is a network. Never fails. */
export async function cabutSesiServer(
  entri: EntriCabutTertunda,
  opsi: OpsiCabut = { denganPush: true },
): Promise<void> {
  try {
    // Stored before the request, because people often close the app right after signing out.
    await giliranAntrean(async () => simpanAntrean([...(await bacaAntrean()), entri]));
  } catch (failure) {
    log.warn('[cabut-sesi] gagal menyimpan antrean', { err: failureText(failure) });
  }
  if (adaJaringan() && (await cabut(entri, opsi))) {
    // An entry that can't be removed is only revoked a second time, which is harmless.
    await keluarkan(new Set([entri.authToken])).catch(() => {});
    log.info('[cabut-sesi] sesi server dicabut');
  } else {
    log.info('[cabut-sesi] ditunda sampai ada sinyal');
  }
}

/** Waits until the sessions that are to end are stored. */
export const cabutTersimpan = (): Promise<void> => giliranAntrean(() => Promise.resolve());

/** Ends a session that this phone has been given and won't use. Never fails. */
export async function buangToken(authToken: string, userId: string | null): Promise<void> {
  try {
    const entri = { authToken, pushToken: null, deviceId: await getDeviceId(), dibuat: Date.now(), userId };
    await cabutSesiServer(entri, opsiBagi(entri));
  } catch (failure) {
    log.error('[cabut-sesi] token tidak dapat dicabut', failure);
  }
}

/** Sends the stored revocations. Never fails. */
export async function kirimCabutTertunda(): Promise<void> {
  if (sedangKirim || !adaJaringan()) return;
  sedangKirim = true;
  try {
    const antrean = await giliranAntrean(bacaAntrean);
    if (antrean.length === 0) return;
    const dicabut = new Set<string>();
    // Notices would go on coming for whoever has signed out before the phone's date was put right.
    const sekarang = await patientPurgeTime();
    for (const entri of antrean) {
      const kedaluwarsa = sekarang - entri.dibuat > MAKS_UMUR_MS;
      if (kedaluwarsa || (await cabut(entri, opsiBagi(entri)))) dicabut.add(entri.authToken);
    }
    log.info('[cabut-sesi] antrean dikirim', { total: antrean.length, sisa: await keluarkan(dicabut) });
  } catch (failure) {
    log.warn('[cabut-sesi] kirim antrean gagal', { err: failureText(failure) });
  } finally {
    sedangKirim = false;
  }
}

/** Sends the queue soon after the start and whenever the network returns. Returns the function that ends it. */
export function startCabutTertunda(idPenggunaAktif: () => string | null): () => void {
  penggunaAktif = idPenggunaAktif;
  const awal = setTimeout(() => void kirimCabutTertunda(), JEDA_AWAL_MS);
  const berhentiMendengar = onNetworkBack(() => void kirimCabutTertunda());
  return () => {
    clearTimeout(awal);
    berhentiMendengar();
  };
}
