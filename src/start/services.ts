import type { Query } from '@tanstack/react-query';

import { normalizeError } from '@/shared/api/client';
import { startCabutTertunda } from '@/shared/auth/cabut-sesi';
import { startSessionRevalidation } from '@/shared/auth/revalidation';
import { startSambungUlangOtomatis } from '@/shared/auth/sambung-ulang';
import { cakupanAkun } from '@/shared/auth/schemas';
import { useAuth, type AuthState } from '@/shared/auth/store';
import { adaKabarKerusakan, kabarKerusakanDibaca, setKerusakanHandler } from '@/shared/db/kerusakan';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { msSejakBoot } from '@/shared/monitoring/boot-clock';
import { log } from '@/shared/monitoring/log';
import { initNetListener, onNetworkBack } from '@/shared/network/net';
import { preloadPowerSyncKey } from '@/shared/replica/powersync';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { muatModeRingan } from '@/shared/ui/mode-ringan';
import { muatTema } from '@/shared/ui/tema';
import { jelaskanPenuh } from '@/shared/util/penuh';
import { tunggu } from '@/shared/util/tunggu';

import { registerBackgroundSync, runSoonAfterLeaving } from './background-task';
import { watchPhoneDate } from './phone-date';
import { queryClient } from './query-client';
import { watchForRejectedSession } from './rejected-session';

const RETRY_MS = 30_000;

/** Tells the user that no report can be stored. Resolves when they ask for another try. */
function tellThatNothingCanBeStored(failure: unknown): Promise<void> {
  const message = `Laporan belum bisa disimpan di HP ini. ${jelaskanPenuh(normalizeError(failure).message)}`;
  return new Promise((tryAgain) => {
    showDialog('Penyimpanan tidak bisa dibuka', message, [
      { label: 'Tutup', kind: 'cancel' },
      { label: 'Coba lagi', onPress: tryAgain },
    ]);
  });
}

/** Tells, until that is read, that a damage of the phone's storage may have cost unsent work or drafts. */
async function tellOfLostWork(): Promise<void> {
  if (!(await adaKabarKerusakan(getDb()).catch(() => false))) return;
  showDialog(
    'Penyimpanan HP sempat rusak',
    'Data yang masih terbaca sudah dipulihkan dan tetap dikirim. Laporan, foto, atau draf yang belum terkirim mungkin ada yang hilang. Periksa laporan beberapa hari terakhir, termasuk milik rekan yang memakai HP ini, dan beri tahu TL bila ada yang kurang.',
    [{ label: 'Mengerti', kind: 'cancel', onPress: () => void kabarKerusakanDibaca(getDb()).catch(() => {}) }],
  );
}

/** Resolves when reports can be stored. Whoever makes room on a full phone needn't ask for another try. */
async function prepareDatabase(): Promise<void> {
  const startedAt = Date.now();
  let userAsks: Promise<void> | null = null;
  for (;;) {
    try {
      await initDatabase();
      setKerusakanHandler(() => void tellOfLostWork());
      void tellOfLostWork();
      log.info('[boot] initDatabase selesai', { ms: Date.now() - startedAt, sejakBoot: msSejakBoot() });
      return;
    } catch (failure) {
      userAsks ??= tellThatNothingCanBeStored(failure);
      await Promise.race([userAsks.then(() => (userAsks = null)), tunggu(RETRY_MS)]);
    }
  }
}

/** What an open form was filled from is read once, and kept no longer than the form. */
const outlivesItsScreen = ({ gcTime }: Query) => gcTime > 0;

/**
 * Clears the query cache when the user changes, so that nobody sees another user's data. Who was given another role or unit goes
 * on with what is there, until the server has answered again.
 */
function forgetServerDataOfPreviousUser({ user }: AuthState, { user: previous }: AuthState): void {
  if (!previous) return;
  if (previous.id !== user?.id) queryClient.clear();
  else if (cakupanAkun(previous) !== cakupanAkun(user))
    void queryClient.invalidateQueries({ predicate: outlivesItsScreen });
}

/** Leaves out a list of which only the next page has failed. It offers another try for that page, and would begin anew with the first. */
const hasFailed = ({ state }: Query) => state.fetchFailureCount > 0 && !state.fetchMeta?.fetchMore;

/** Asks again for what the open screens couldn't get: without a session of the server's every read is refused. */
async function readAgain(): Promise<void> {
  const failed = queryClient.getQueryCache().findAll({ predicate: hasFailed });
  const filter = { type: 'active', predicate: (query: Query) => failed.includes(query) } as const;
  await queryClient.cancelQueries(filter);
  // Some screens ask by themselves as soon as there is a session.
  await queryClient.refetchQueries(filter, { cancelRefetch: false });
}

function readAgainWithSession({ sesiServer }: AuthState, previous: AuthState): void {
  if (sesiServer && !previous.sesiServer) void readAgain();
}

/** The same with the network. A read under way goes on: a weak signal comes and goes, and it would never end. */
function readAgainWithNetwork(): void {
  if (!useAuth.getState().sesiServer) return;
  void queryClient.refetchQueries({ type: 'active', predicate: hasFailed }, { cancelRefetch: false });
}

/** Loads the queues after the first sign-in, so that they don't slow down the login page. */
function startQueuesWithFirstUser(databaseReady: Promise<void>): () => void {
  let stopped = false;
  let stop = () => {};
  async function load(): Promise<void> {
    try {
      const [{ startQueues }] = await Promise.all([import('./queues'), databaseReady]);
      if (!stopped) stop = startQueues();
    } catch (failure) {
      // A browser without a network may fail to load the queues' script.
      log.error('[boot] antrean gagal dimulai', failure);
      if (stopped) return;
      const retry = setTimeout(() => void load(), RETRY_MS);
      stop = () => clearTimeout(retry);
    }
  }
  let stopWaiting = () => {};
  function loadForUser({ user }: AuthState): void {
    if (!user) return;
    stopWaiting();
    void load();
  }
  stopWaiting = useAuth.subscribe(loadForUser);
  // After "Coba lagi" on a failed screen, somebody is signed in already.
  loadForUser(useAuth.getState());
  return () => {
    stopped = true;
    stopWaiting();
    stop();
  };
}

/**
 * Starts everything that runs beside the screens. Returns the function that stops it again. The login page has to load
 * everything that is named here, so a feature's service belongs in `startQueues`, which runs after the sign-in.
 */
export function startServices(): () => void {
  const databaseReady = prepareDatabase();
  void preloadPowerSyncKey();
  void muatModeRingan();
  void muatTema();
  initNetListener();
  void useAuth.getState().bootstrap();
  watchForRejectedSession();
  void registerBackgroundSync();
  const stops = [
    startQueuesWithFirstUser(databaseReady),
    runSoonAfterLeaving(),
    watchPhoneDate(),
    startSessionRevalidation(),
    startSambungUlangOtomatis(),
    startCabutTertunda(() => useAuth.getState().user?.id ?? null),
    onNetworkBack(readAgainWithNetwork),
  ];
  stops.push(useAuth.subscribe(forgetServerDataOfPreviousUser), useAuth.subscribe(readAgainWithSession));
  return () => {
    stops.forEach((stop) => stop());
  };
}
