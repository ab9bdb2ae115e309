import { usePrefetchQuery, useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useMemo } from 'react';

import { appState } from '@/platform/app-state';
import { galatKueri } from '@/shared/api/galat-kueri';
import { cakupanAkun } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { useSekarang } from '@/shared/util/use-sekarang';
import { whenIdle } from '@/shared/util/when-idle';

import { asetJtmApi } from '../api';
import type { JtmLine } from '../rekaman';
import { asetJtmCache, type SalinanKatalog, type SalinanLines } from './berkas';
import { DISIMPAN_MS, SEGAR_MS, useUserId } from './kueri';

const UMUR_SALINAN_MS = DAY_MS;
const JEDA_COBA_UNDUH_MS = 10 * MINUTE_MS;
const TUNDA_SIAPKAN_MS = 1500;

const KOSONG: readonly JtmLine[] = [];

const DARI_BERKAS = { ...TANPA_MENUNGGU, staleTime: Infinity, gcTime: DISIMPAN_MS };
const DARI_SERVER = { ...TANPA_MENUNGGU, staleTime: SEGAR_MS, gcTime: DISIMPAN_MS, refetchOnWindowFocus: false };

/** For each user, when the data-saver mode last tried to download, and for how long it then waits. */
const gerbangUnduh = new Map<string, { sejak: number; jeda: number }>();
/** The users whose copy has been checked since the app started. */
const sudahDisiapkan = new Set<string>();

// Who has been given another role or unit gets other lines, perhaps only after signing in again, and needn't wait for them.
useAuth.subscribe(({ user }, { user: lama }) => {
  if ((user && cakupanAkun(user)) === (lama && cakupanAkun(lama))) return;
  gerbangUnduh.clear();
  sudahDisiapkan.clear();
});

/** Whether less than a span lies between then and now. A time far ahead is old too: the phone's clock was put back since. */
const belumLewat = (sejak: number, ms: number, sekarang = Date.now()) => Math.abs(sekarang - sejak) < ms;

const kunciLines = (sumber: 'cache' | 'server' | 'info' | 'unit-lama', userId: string) => [
  'aset-jtm',
  'lines',
  sumber,
  userId,
];

const segarkan = (client: QueryClient, sumber: 'cache' | 'info', userId: string) =>
  client.invalidateQueries({ queryKey: kunciLines(sumber, userId) });

/** Changes a line in the lists that have been read, until the server's own one comes. It may get another id. */
export function ubahLineTermuat(client: QueryClient, id: string, ubahan: Pick<JtmLine, 'id'> & Partial<JtmLine>): void {
  const userId = useAuth.getState().user?.id ?? '';
  const ubah = (line: JtmLine): JtmLine => {
    if (line.id === id) return { ...line, ...ubahan };
    return line.indukId === id ? { ...line, indukId: ubahan.id } : line;
  };
  for (const sumber of ['cache', 'server'] as const) {
    client.setQueryData<SalinanLines | null>(
      kunciLines(sumber, userId),
      (salinan) => salinan && { ...salinan, lines: salinan.lines.map(ubah) },
    );
  }
}

/**
 * Tells the screens that the file was downloaded. Those that have an older copy keep it: parsing the new one now would stall
 * whatever the officer is doing.
 */
function kabarkanUnduhan(client: QueryClient, userId: string): Promise<void> {
  if (!client.getQueryData(kunciLines('cache', userId))) void segarkan(client, 'cache', userId);
  return segarkan(client, 'info', userId);
}

async function bacaBerkas(userId: string): Promise<SalinanLines | null> {
  const salinan = await asetJtmCache.baca(userId);
  // A download that looked whole may prove unreadable. It then counts as a failed one.
  const gerbang = gerbangUnduh.get(userId);
  if (!salinan && gerbang) gerbang.jeda = JEDA_COBA_UNDUH_MS;
  return salinan;
}

const kueriBerkas = (userId: string) => ({
  ...DARI_BERKAS,
  queryKey: kunciLines('cache', userId),
  queryFn: () => bacaBerkas(userId),
});

/**
 * Starts to read the large file while a screen is still being prepared, instead of after it is shown. Call it before
 * `useAsetJtmLines`.
 */
export function useBacaLinesLebihAwal(): void {
  usePrefetchQuery(kueriBerkas(useUserId()));
}

async function bacaServer(userId: string): Promise<SalinanLines> {
  const ditanya = Date.now();
  const lines = await asetJtmApi.lines();
  // Later: in one task with the drawing of the map, the copy of a large network would hold up the phone twice as long.
  whenIdle(() => void asetJtmCache.tulis(userId, lines, ditanya));
  return { lines, disimpan: Date.now() };
}

async function unduhHemat(client: QueryClient, userId: string): Promise<void> {
  const terakhir = gerbangUnduh.get(userId);
  if (terakhir && belumLewat(terakhir.sejak, terakhir.jeda)) return;
  gerbangUnduh.set(userId, { sejak: Date.now(), jeda: JEDA_COBA_UNDUH_MS });
  if (!(await asetJtmCache.unduhJalurLangsung(userId))) {
    // From Android 15 on, it breaks off when the phone is put away. It begins anew as soon as that is taken out.
    if (appState.current() !== 'active') gerbangUnduh.delete(userId);
    return;
  }
  gerbangUnduh.set(userId, { sejak: Date.now(), jeda: UMUR_SALINAN_MS });
  await kabarkanUnduhan(client, userId);
}

function useBisaMengunduh(userId: string): boolean {
  const sesiServer = useAuth((auth) => auth.sesiServer);
  return useTerhubung() && sesiServer && userId !== '';
}

interface OpsiLines {
  enabled?: boolean;
  /** False keeps the server from being asked. The file on the phone is read all the same. */
  bertanya?: boolean;
  /** The data-saver mode reads only the file, and downloads it again when it is missing or a day old. */
  hemat?: boolean;
  /** The ULP of a patrol. When the user has left that unit since, the patrol goes on with the lines from there. */
  ulp?: string | null;
}

const adaDiUlp = (salinan: SalinanLines | null | undefined, ulp: string) =>
  salinan?.lines.some((line) => kunciWilayah(line.ulp, 'ULP') === ulp) === true;

/** The lines of the unit before, if only they have any of a ULP. */
function useLinesUnitLama(kini: SalinanLines | null | undefined, { ulp, aktif }: { ulp: string; aktif: boolean }) {
  const userId = useUserId();
  const perlu = useMemo(() => ulp !== '' && !adaDiUlp(kini, ulp), [kini, ulp]);
  const { data, isLoading } = useQuery({
    ...DARI_BERKAS,
    queryKey: kunciLines('unit-lama', userId),
    queryFn: () => asetJtmCache.bacaUnitLama(userId),
    enabled: aktif && perlu,
  });
  const lama = useMemo(() => (perlu && data && adaDiUlp(data, ulp) ? data : null), [perlu, data, ulp]);
  return { lama, isLoading };
}

/** The user's lines: the copy on the phone at once, and the server's list when it has answered. */
export function useAsetJtmLines({ enabled = true, bertanya = true, hemat = false, ulp }: OpsiLines = {}) {
  const client = useQueryClient();
  const userId = useUserId();
  const bisaTanya = useBisaTanya();
  const aktif = enabled && userId !== '';

  const berkas = useQuery({ ...kueriBerkas(userId), enabled: aktif });
  const server = useQuery({
    ...DARI_SERVER,
    queryKey: kunciLines('server', userId),
    queryFn: () => bacaServer(userId),
    enabled: aktif && bertanya && bisaTanya && !hemat,
  });

  const adaSalinan = !!berkas.data;
  const basi = !belumLewat(berkas.data?.disimpan ?? 0, UMUR_SALINAN_MS, useSekarang());
  const perluUnduh = useBisaMengunduh(userId) && enabled && hemat && !berkas.isLoading && basi;
  useEffect(() => {
    if (!perluUnduh) return;
    const coba = () => void unduhHemat(client, userId);
    coba();
    // A patrol's screen stays open for hours. After a failure it gets the next try as soon as that is allowed.
    const berkala = setInterval(coba, MINUTE_MS);
    return () => clearInterval(berkala);
  }, [perluUnduh, client, userId]);

  const kini = server.data ?? berkas.data;
  const memuat = !kini && (berkas.isLoading || server.isLoading);
  const unitLama = useLinesUnitLama(kini, { ulp: kunciWilayah(ulp, 'ULP'), aktif: aktif && !memuat });
  const data = unitLama.lama ?? (unitLama.isLoading ? null : kini);
  return {
    lines: data?.lines ?? KOSONG,
    isLoading: memuat || unitLama.isLoading,
    isFetching: server.isFetching,
    error: galatKueri(server),
    dariCache: !server.data && adaSalinan,
    disimpan: data?.disimpan ?? null,
    refetch: server.refetch,
  };
}

async function bacaKatalogServer(userId: string): Promise<SalinanKatalog> {
  const katalog = await asetJtmApi.katalog();
  const disimpan = Date.now();
  void asetJtmCache.tulisKatalog(userId, katalog, disimpan);
  return { katalog, disimpan };
}

/** The names of the user's lines. It never reads the large file while a smaller source has them. */
export function useKatalogJtm() {
  const client = useQueryClient();
  const userId = useUserId();
  const terhubung = useTerhubung();

  const dariLines = useMemo((): SalinanKatalog | undefined => {
    const termuat = client.getQueryData<SalinanLines>(kunciLines('server', userId));
    return termuat && { katalog: termuat.lines, disimpan: termuat.disimpan };
  }, [client, userId]);
  const berkas = useQuery({
    ...DARI_BERKAS,
    queryKey: ['aset-jtm', 'katalog', 'cache', userId],
    queryFn: () => asetJtmCache.bacaKatalog(userId),
    enabled: userId !== '' && !dariLines,
  });
  const server = useQuery({
    ...DARI_SERVER,
    queryKey: ['aset-jtm', 'katalog', 'server', userId],
    queryFn: () => bacaKatalogServer(userId),
    enabled: userId !== '' && terhubung,
  });

  const data = server.data ?? dariLines ?? berkas.data;
  return {
    katalog: data?.katalog ?? KOSONG,
    isLoading: !data && (berkas.isLoading || server.isLoading),
    disimpan: data?.disimpan ?? null,
  };
}

/** Tells whether the lines are on the phone and since when, and gives a function that downloads them now. */
export function useJalurJtmOffline() {
  const client = useQueryClient();
  const userId = useUserId();
  const { data, isLoading } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: kunciLines('info', userId),
    queryFn: () => asetJtmCache.infoJalur(userId),
    enabled: userId !== '',
    staleTime: MINUTE_MS,
  });

  const unduh = useCallback(async () => {
    if (!userId) return;
    if (!(await asetJtmCache.unduhJalurLangsung(userId))) throw new Error('Jalur JTM gagal diunduh');
    await kabarkanUnduhan(client, userId);
  }, [client, userId]);

  return { membaca: isLoading, ada: data?.ada ?? false, waktu: data?.waktu ?? null, unduh };
}

async function siapkan(client: QueryClient, userId: string, batal: AbortSignal): Promise<void> {
  const { waktu } = await asetJtmCache.infoJalur(userId);
  if (batal.aborted) return;
  sudahDisiapkan.add(userId);
  if (waktu !== null && belumLewat(waktu, UMUR_SALINAN_MS)) return;
  if (await asetJtmCache.unduhJalurLangsung(userId)) await kabarkanUnduhan(client, userId);
  else sudahDisiapkan.delete(userId);
}

/** Checks once after each start that the copy is recent, and downloads it if not. It waits until the screen is drawn. */
export function useSiapkanJalurJtm(aktif = true): void {
  const client = useQueryClient();
  const userId = useUserId();
  const cakupan = useAuth(({ user }) => user && cakupanAkun(user));
  const bisa = useBisaMengunduh(userId) && aktif;

  useEffect(() => {
    if (!bisa || sudahDisiapkan.has(userId)) return;
    const batal = new AbortController();
    const timer = setTimeout(() => void siapkan(client, userId, batal.signal), TUNDA_SIAPKAN_MS);
    return () => {
      clearTimeout(timer);
      batal.abort();
    };
    // With another unit the copy counts as missing.
  }, [bisa, client, userId, cakupan]);
}
