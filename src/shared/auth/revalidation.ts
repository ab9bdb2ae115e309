import * as v from 'valibot';

import { appState } from '@/platform/app-state';
import { apiClient } from '@/shared/api/client';
import { log } from '@/shared/monitoring/log';
import { isOnline } from '@/shared/network/net';
import { pastikanPushToken } from '@/shared/push/token';
import { MINUTE_MS } from '@/shared/util/durasi';
import { buatGerbangJeda } from '@/shared/util/pembanding';

import { galatAkunNonaktif } from './galat-masuk';
import { perbaruiUserKredensialOffline } from './offline-auth';
import { ROLES } from './roles';
import { sessionUserSchema, type SessionUser } from './schemas';
import { session } from './session';
import { giliranSesi, keluarkan, useAuth } from './store';

const JARAK_MS = 15 * MINUTE_MS;
const JEDA_AWAL_MS = 5000;

const wilayahSchema = v.nullish(v.string(), null);
const akunSchema = v.object({
  id: v.string(),
  role: v.nullish(v.string()),
  email: v.fallback(v.optional(sessionUserSchema.entries.email), undefined),
  up3: wilayahSchema,
  ulp: wilayahSchema,
  subUlp: wilayahSchema,
});
type Akun = v.InferOutput<typeof akunSchema>;

const gerbang = buatGerbangJeda(JARAK_MS);
let pemeriksaan: Promise<void> | null = null;
let berhenti: (() => void) | null = null;

/** Null when the answer doesn't end the session. A maintenance page, for one, says nothing of the account. */
function alasanKeluar(jawaban: unknown, userId: string): 'kosong' | 'beda-user' | 'nonaktif' | null {
  if (jawaban === null) return 'kosong';
  const { id, isActive } = jawaban as { id?: unknown; isActive?: unknown };
  if (typeof id === 'string' && id !== userId) return 'beda-user';
  return isActive === false ? 'nonaktif' : null;
}

/** A role that came with a newer version of the server can't be used here, but the rest of the account still can. */
function peranDikenal(role: Akun['role']): SessionUser['role'] | undefined {
  const dikenal = ROLES.find((satu) => satu === role);
  if (role && !dikenal) log.warn('[session] peran dari server tidak dikenal — peran lama dipakai', { role });
  return dikenal;
}

/** The user with the role, unit and address that the server has now; null when nothing changed. */
function denganPerubahan(user: SessionUser, { role, email = user.email, up3, ulp, subUlp }: Akun): SessionUser | null {
  const baru = { ...user, role: peranDikenal(role) ?? user.role, email, up3, ulp, subUlp };
  const bagian = ['role', 'email', 'up3', 'ulp', 'subUlp'] as const;
  return bagian.some((nama) => baru[nama] !== (user[nama] ?? null)) ? baru : null;
}

async function terapkan(akun: Akun): Promise<void> {
  const baru = await giliranSesi(async () => {
    const { user } = useAuth.getState();
    const perubahan = user?.id === akun.id ? denganPerubahan(user, akun) : null;
    if (!perubahan) return null;
    if (await session.getToken()) await session.saveUser(perubahan);
    useAuth.setState({ user: perubahan });
    return perubahan;
  });
  if (!baru) return;
  await perbaruiUserKredensialOffline(baru);
  log.info('[session] peran/wilayah diperbarui dari server');
}

/** Asks the server whether the session still stands, and for whom. Never fails. Whoever calls it meanwhile waits for the same answer. */
export function revalidateSessionNow(): Promise<void> {
  pemeriksaan ??= periksa().finally(() => {
    pemeriksaan = null;
  });
  return pemeriksaan;
}

async function periksa(): Promise<void> {
  const { user, sesiServer } = useAuth.getState();
  if (!user || !sesiServer || !isOnline()) return;
  const masihSama = () => useAuth.getState().user?.id === user.id;
  gerbang.tandai(Date.now());
  try {
    const { data, isEmpty } = await apiClient.get('/api/me');
    // A gateway may answer without a body. Only the server says `null` where there is no account.
    if (isEmpty || !masihSama()) return;
    const reason = alasanKeluar(data, user.id);
    if (reason) {
      log.warn('[session] server menolak sesi — keluar', { reason });
      await keluarkan({ nonaktif: reason === 'nonaktif' });
    } else {
      await terapkan(v.parse(akunSchema, data));
      // Not awaited: the phone's push service can take long, and the next check would wait for it.
      if (masihSama()) void pastikanPushToken();
    }
  } catch (failure) {
    // Anything else says nothing about the session: the next check asks again.
    if (galatAkunNonaktif(failure) && masihSama()) {
      log.warn('[session] akun nonaktif (403) — keluar');
      await keluarkan({ nonaktif: true });
    }
  }
}

/** Checks soon after the start, and then when the app comes to the foreground after a while. */
export function startSessionRevalidation(): () => void {
  if (berhenti) return berhenti;
  const periksaBilaPerlu = () => {
    if (gerbang.boleh(Date.now())) void revalidateSessionNow();
  };
  const awal = setTimeout(periksaBilaPerlu, JEDA_AWAL_MS);
  const berhentiMendengar = appState.subscribe((keadaan) => {
    if (keadaan === 'active') periksaBilaPerlu();
  });
  berhenti = () => {
    clearTimeout(awal);
    berhentiMendengar();
    berhenti = null;
  };
  return berhenti;
}
