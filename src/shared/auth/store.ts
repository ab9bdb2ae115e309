import { create } from 'zustand';

import { createQueue } from '@/platform/queue';
import { failureText, log } from '@/shared/monitoring/log';
import { adaJaringan, isTerhubung } from '@/shared/network/net';
import { lupakanPushToken } from '@/shared/push/token';
import { getDeviceId } from '@/shared/secure/device';
import { showDialog } from '@/shared/ui/dialog/dialog';

import { AkunTakDikenaliError, authApi } from './auth-api';
import { buangToken, cabutSesiServer, cabutTersimpan } from './cabut-sesi';
import { setCrashScope } from './crash-scope';
import { AKUN_NONAKTIF, alasanOffline, bolehCobaOffline, galatAkunNonaktif, sandiDitolakServer } from './galat-masuk';
import { buangKredensialBasi, setelahLoginOnline, type Kredensial } from './kredensial';
import {
  adaKredensialBerlaku,
  clearOfflineCredentialForUser,
  OfflineCredentialExpiredError,
  perbaruiUserKredensialOffline,
  signInNameOf,
  verifyOffline,
} from './offline-auth';
import { type SessionUser } from './schemas';
import { session } from './session';
import { noteLeftBy, wipeLocalDataOnLogout, wipeWhatOthersLeft } from './wipe-local-data';

/** What became of an attempt to turn the offline session into a server session. */
export type HasilSambungUlang = 'tidak-perlu' | 'offline' | 'perlu-update' | 'sandi-salah' | 'berhasil';

export interface AuthState {
  user: SessionUser | null;
  /** Somebody is signing in or out. */
  isLoading: boolean;
  /** The stored session has been read. */
  isReady: boolean;
  /** The server's token is held for `user`. Without it the session is an offline one, and nothing is sent. */
  sesiServer: boolean;
  /** Only the password, typed again, can turn this offline session into a server session. */
  butuhPassword: boolean;

  /** Restores the stored session, once: further calls share the first that could read it. */
  bootstrap: () => Promise<void>;
  login: (pengenal: string, password: string) => Promise<void>;
  /** Without a password it takes that of the last offline sign-in, which a restart forgets. */
  sambungUlang: (password?: string) => Promise<HasilSambungUlang>;
  turunKeOffline: () => Promise<void>;
  /** Takes over the profile photo that the server has accepted, if that user is still signed in. Never fails. */
  gantiFoto: (userId: string, image: string | null) => Promise<void>;
  logout: (opsi?: { hapusKredensialOffline?: boolean }) => Promise<void>;
}

/** One try to get a session. A newer sign-in or a sign-out overtakes it, and then it must change nothing. */
interface Percobaan {
  kredensial: Kredensial;
  masihBerlaku: () => boolean;
  otomatis?: boolean;
}

/** Steps that change the stored session together with the state. `logout` takes a turn itself: no step may await it. */
export const giliranSesi = createQueue();

/** Counts sign-ins and sign-outs, so that a late answer can tell that its session is over. */
let nomorSesi = 0;
/** What the last offline sign-in was made with. It is never stored. */
let kredensialDiingat: Kredensial | null = null;
let pemulihan: Promise<void> | null = null;
let penyambungan: Promise<HasilSambungUlang> | null = null;

/** The phone doesn't know this account, or not with this password. */
class TakBisaOfflineError extends Error {
  override readonly name = 'TakBisaOfflineError';

  constructor() {
    super(
      'Tidak bisa masuk tanpa sinyal: akun ini belum pernah masuk online di HP ini, atau password berbeda dengan yang terakhir dipakai saat online.',
    );
  }
}

const PESAN_TANPA_SERVER =
  'Tidak bisa terhubung ke server. Tanpa server, yang bisa masuk hanya akun yang masuk di HP ini dalam 14 hari terakhir, dengan password yang sama.';

export const useAuth = create<AuthState>()(() => ({
  user: null,
  isLoading: false,
  isReady: false,
  sesiServer: false,
  butuhPassword: false,

  bootstrap() {
    pemulihan ??= giliranSesi(pulihkan);
    return pemulihan;
  },
  login,
  sambungUlang(password) {
    penyambungan ??= sambungSekali(password).finally(() => {
      penyambungan = null;
    });
    return penyambungan;
  },
  turunKeOffline,
  gantiFoto,
  logout,
}));

useAuth.subscribe(({ user }, sebelumnya) => {
  if (user !== sebelumnya.user) setCrashScope(user);
});

async function pulihkan(): Promise<void> {
  try {
    // Somebody may have signed in since a try that failed.
    if (useAuth.getState().user) return;
    const { user, token } = await session.restore();
    if (user && !token && !(await adaKredensialBerlaku(user.id))) {
      log.warn('auth bootstrap — sesi offline tanpa kredensial berlaku, dibuang');
      // No wipe: with a clock that is put right, the same user may sign in again, still without a signal.
      await noteLeftBy(user.id);
      await session.clear();
      return;
    }
    useAuth.setState({ user, sesiServer: !!user && !!token, butuhPassword: !!user && !token });
    log.info('auth bootstrap', { authenticated: !!user, sesiServer: !!token });
  } catch (failure) {
    log.error('auth bootstrap gagal', failure);
    // The phone may have started this run in the background, and the user opens the app hours later.
    pemulihan = null;
  } finally {
    useAuth.setState({ isReady: true });
  }
}

const tanyaServer = ({ pengenal, password }: Kredensial) => authApi.login({ email: pengenal, password });

async function login(pengenal: string, password: string): Promise<void> {
  const nomor = ++nomorSesi;
  const percobaan = { kredensial: { pengenal, password }, masihBerlaku: () => nomor === nomorSesi };
  useAuth.setState({ isLoading: true });
  try {
    if (adaJaringan()) {
      if (!(await masukOnline(percobaan))) await masukOffline(percobaan).catch(tolakTanpaServer);
    } else {
      log.info('perangkat offline — langsung verifikasi offline');
      await masukOffline(percobaan).catch(async (failure: unknown) => {
        // A network that the phone calls one without internet may still lead to the server.
        if (!isTerhubung()) throw failure;
        if (!(await masukOnline(percobaan))) tolakTanpaServer(failure);
      });
    }
  } finally {
    if (percobaan.masihBerlaku()) useAuth.setState({ isLoading: false });
  }
}

/** The server was asked in vain, and so was the phone. Whoever reads of a missing signal would go and look for one. */
function tolakTanpaServer(failure: unknown): never {
  const tidakDikenal = failure instanceof TakBisaOfflineError || failure instanceof OfflineCredentialExpiredError;
  throw tidakDikenal ? new Error(PESAN_TANPA_SERVER) : failure;
}

/** Keeps a user from signing in without a network. Never fails. */
async function hapusMasukOffline(userId: string): Promise<void> {
  await clearOfflineCredentialForUser(userId).catch((failure: unknown) =>
    log.error('masuk offline tidak terhapus dari HP', failure, { userId }),
  );
}

/** Signs in at the server. Returns false when the server gave no verdict, so the phone has to check. */
async function masukOnline(percobaan: Percobaan): Promise<boolean> {
  const { kredensial } = percobaan;
  let jawaban;
  try {
    jawaban = await tanyaServer(kredensial);
  } catch (failure) {
    if (bolehCobaOffline(failure)) {
      log.info('online login gagal — coba offline verify', { reason: alasanOffline(failure) });
      return false;
    }
    if (failure instanceof AkunTakDikenaliError) void buangToken(failure.token, null);
    if (sandiDitolakServer(failure) || galatAkunNonaktif(failure)) await buangKredensialBasi(kredensial);
    throw failure;
  }
  const { token, user } = jawaban;
  if (!user.isActive) {
    void buangToken(token, user.id);
    await hapusMasukOffline(user.id);
    throw new Error(AKUN_NONAKTIF);
  }
  await pakaiSesiServer(percobaan, token, user);
  return true;
}

/** Before somebody signs in: ends what the phone still has of an earlier session. */
async function lepaskanPenggunaLama(userId: string): Promise<void> {
  // An offline session that becomes one of the server keeps everything.
  if (useAuth.getState().user) return;
  // When the key store couldn't be read at the start, the last user is still signed in, and nobody knows.
  const sisa = await session.restore().catch(() => null);
  if (sisa?.token) void buangToken(sisa.token, sisa.user?.id ?? null);
  if (sisa?.user) {
    await noteLeftBy(sisa.user.id);
    await session.clear();
  }
  await wipeWhatOthersLeft(userId);
}

async function masukOffline({ kredensial, masihBerlaku }: Percobaan): Promise<void> {
  const user = await verifyOffline(kredensial.pengenal, kredensial.password);
  if (!user) throw new TakBisaOfflineError();
  await giliranSesi(async () => {
    await lepaskanPenggunaLama(user.id);
    if (!masihBerlaku()) return;
    await session.saveOffline(user);
    kredensialDiingat = kredensial;
    useAuth.setState({ user, sesiServer: false, butuhPassword: false });
    log.info('offline login berhasil', { userId: user.id });
  });
}

async function sambungSekali(password?: string): Promise<HasilSambungUlang> {
  const { user, sesiServer } = useAuth.getState();
  if (!user || sesiServer) return 'tidak-perlu';
  const nomor = nomorSesi;
  const kredensial = password === undefined ? kredensialDiingat : { pengenal: await signInNameOf(user), password };
  if (!kredensial) {
    useAuth.setState({ butuhPassword: true });
    return 'tidak-perlu';
  }
  if (!adaJaringan()) return 'offline';

  const masihBerlaku = () => {
    const kini = useAuth.getState();
    return nomor === nomorSesi && kini.user?.id === user.id && !kini.sesiServer;
  };
  const percobaan = { kredensial, masihBerlaku, otomatis: password === undefined };
  let jawaban;
  try {
    jawaban = await tanyaServer(kredensial);
  } catch (failure) {
    if (failure instanceof AkunTakDikenaliError) void buangToken(failure.token, user.id);
    return gagalSambung(percobaan, failure);
  }

  const { token, user: pemilik } = jawaban;
  if (pemilik.id !== user.id || !pemilik.isActive) {
    void buangToken(token, pemilik.id);
    if (masihBerlaku()) {
      log.warn('[sambung-ulang] akun lain / nonaktif — keluar', { nonaktif: !pemilik.isActive });
      await keluarkan({ nonaktif: !pemilik.isActive });
    }
    return 'tidak-perlu';
  }
  if (await pakaiSesiServer(percobaan, token, pemilik)) {
    log.info('[sambung-ulang] sesi offline naik jadi sesi server', { userId: user.id });
    return 'berhasil';
  }
  log.info('[sambung-ulang] sesi sudah berakhir — token dibuang');
  return 'tidak-perlu';
}

async function gagalSambung({ kredensial, masihBerlaku }: Percobaan, failure: unknown): Promise<HasilSambungUlang> {
  if (failure instanceof AkunTakDikenaliError) {
    if (masihBerlaku()) mintaPassword();
    return 'perlu-update';
  }
  if (!masihBerlaku()) return 'tidak-perlu';
  if (galatAkunNonaktif(failure)) {
    log.warn('[sambung-ulang] akun nonaktif (403) — keluar');
    await keluarkan({ nonaktif: true });
    return 'tidak-perlu';
  }
  if (!sandiDitolakServer(failure)) return 'offline';
  // This takes seconds. If the question for the new password came before it, a quick answer would get this refusal too.
  await buangKredensialBasi(kredensial);
  if (masihBerlaku()) mintaPassword();
  return 'sandi-salah';
}

function mintaPassword(): void {
  kredensialDiingat = null;
  useAuth.setState({ butuhPassword: true });
}

/** Answers whether the session was still wanted. If not, the server is told to end it. */
async function pakaiSesiServer(percobaan: Percobaan, token: string, user: SessionUser): Promise<boolean> {
  const { kredensial, otomatis } = percobaan;
  const dipakai = await giliranSesi(async () => {
    await lepaskanPenggunaLama(user.id);
    if (!percobaan.masihBerlaku()) return false;
    await session.save(token, user);
    kredensialDiingat = null;
    useAuth.setState({ user, sesiServer: true, butuhPassword: false });
    return true;
  }).catch((failure: unknown) => {
    void buangToken(token, user.id);
    throw failure;
  });
  const masihMasuk = () => {
    const kini = useAuth.getState();
    return kini.sesiServer && kini.user?.id === user.id;
  };
  void (dipakai ? setelahLoginOnline(kredensial, user, { masihMasuk, otomatis }) : buangToken(token, user.id));
  return dipakai;
}

function turunKeOffline(): Promise<void> {
  return giliranSesi(async () => {
    const { user, sesiServer } = useAuth.getState();
    if (!user || !sesiServer) return;
    useAuth.setState({ sesiServer: false, butuhPassword: true });
    await session.saveOffline(user);
    log.warn('[sesi] token ditolak server — turun ke sesi offline');
  });
}

function gantiFoto(userId: string, image: string | null): Promise<void> {
  return giliranSesi(async () => {
    const { user } = useAuth.getState();
    if (user?.id !== userId) return;
    const baru = { ...user, image };
    useAuth.setState({ user: baru });
    try {
      await session.saveUser(baru);
      await perbaruiUserKredensialOffline(baru);
    } catch (failure) {
      log.warn('[sesi] foto profil tidak tersimpan di sesi', { err: failureText(failure) });
    }
  });
}

async function logout({ hapusKredensialOffline = false } = {}): Promise<void> {
  nomorSesi += 1;
  useAuth.setState({ isLoading: true });
  await giliranSesi(async () => {
    const { user } = useAuth.getState();
    // First of all, so that nothing is sent without a token: the refusal would mark a report as failed.
    useAuth.setState({ sesiServer: false });
    // Before the slow reads below: people close the app right after the tap, and the next one to open it would be signed in as them.
    if (user) {
      await noteLeftBy(user.id);
      await session.removeUser();
    }
    try {
      const pushToken = lupakanPushToken();
      const authToken = user && (await session.getToken());
      if (authToken) {
        const deviceId = await getDeviceId();
        void cabutSesiServer({ authToken, pushToken, deviceId, dibuat: Date.now(), userId: user.id });
        // Before the token goes: nothing else could end that session, and its notices would go on coming to this phone.
        await cabutTersimpan();
      }
    } catch (failure) {
      log.warn('logout — menyiapkan pencabutan sesi gagal', { err: failureText(failure) });
    }
    await session.clear();
    kredensialDiingat = null;
    if (user && hapusKredensialOffline) await hapusMasukOffline(user.id);
    // Before the wipe, which takes seconds: people close the app right after signing out, and would go on being reminded of
    // their work. The next user's session waits for the wipe in this chain.
    useAuth.setState({ user: null, isLoading: false, butuhPassword: false });
    await wipeLocalDataOnLogout();
    log.info('logout complete');
  });
}

/** Ends the session of a user whom the server no longer lets in. He has done nothing himself, so he is told why. */
export async function keluarkan({ nonaktif }: { nonaktif: boolean }): Promise<void> {
  showDialog(
    'Anda dikeluarkan dari aplikasi',
    nonaktif ? AKUN_NONAKTIF : 'Login Anda tidak berlaku lagi. Silakan masuk lagi.',
  );
  await logout({ hapusKredensialOffline: true });
}
