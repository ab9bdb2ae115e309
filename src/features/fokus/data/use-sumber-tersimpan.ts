import { useQuery } from '@tanstack/react-query';

import { keyValueStore } from '@/platform/key-value';
import { QK_FOKUS } from '@/shared/api/kunci-kueri';
import { useAuth } from '@/shared/auth/store';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { cakupanKini, cakupanLama } from '@/shared/offline/cakupan';
import { useSalinanAwal } from '@/shared/offline/use-salinan-awal';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/** Whether a server read may run: somebody has a session there, and the phone has a network. */
export function useBolehBacaServer(): boolean {
  const sesiServer = useAuth(({ user, sesiServer }) => user !== null && sesiServer);
  return useTerhubung() && sesiServer;
}

/** A list of the server that the phone keeps for a start without a signal. */
export interface SumberTersimpan<Data> {
  /** Names its query and its copy. */
  nama: string;
  /** Null when the server doesn't offer it. */
  ambil: () => Promise<Data | null>;
  segarMs: number;
  /** What is stored of an answer. By default the answer itself. */
  keSalinan?: (data: Data) => object;
  /** Null for a copy that is broken or too old. */
  dariSalinan: (salinan: unknown) => Data | null;
}

interface Pilihan {
  aktif?: boolean;
  /** What the answer depends on beside the user. */
  kunci?: readonly string[];
}

export const kunciSalinan = (nama: string, userId: string) => `dorirur.fokus.${nama}.${userId}`;

/** The last answer that the phone has kept, or null. */
export async function bacaSalinan<Data>(
  { nama, dariSalinan }: SumberTersimpan<Data>,
  userId: string,
): Promise<Data | null> {
  const teks = await keyValueStore.get(kunciSalinan(nama, userId)).catch(() => null);
  const salinan = parseJson(teks ?? '');
  if (salinan === undefined || (isPlainObject(salinan) && cakupanLama(salinan.cakupan, userId))) return null;
  return dariSalinan(salinan);
}

async function ambilDanSimpan<Data>(sumber: SumberTersimpan<Data>, userId: string): Promise<Data | null> {
  const { nama, ambil, keSalinan = (data: Data) => data } = sumber;
  const cakupan = cakupanKini(userId);
  const data = await ambil();
  if (data !== null) {
    keyValueStore.set(kunciSalinan(nama, userId), JSON.stringify({ ...keSalinan(data), cakupan })).catch(() => {});
  }
  return data;
}

/** The last known answer at once, and then the server's. `sumber` must be a constant. */
export function useSumberTersimpan<Data>(sumber: SumberTersimpan<Data>, { aktif = true, kunci = [] }: Pilihan = {}) {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const dipakai = aktif && userId !== '';
  const bolehBaca = useBolehBacaServer() && dipakai;
  const queryKey = [...QK_FOKUS, sumber.nama, userId, ...kunci];
  useSalinanAwal(queryKey, { aktif: dipakai, baca: () => bacaSalinan(sumber, userId) });

  const kueri = useQuery({
    ...TANPA_MENUNGGU,
    queryKey,
    queryFn: () => ambilDanSimpan(sumber, userId),
    enabled: bolehBaca,
    // What the server lacked may be there by the next time.
    staleTime: ({ state }) => (state.data === null ? 0 : sumber.segarMs),
    retry: false,
    // A network that leads nowhere counts as one, and may do so for hours.
    refetchOnReconnect: true,
  });
  return {
    data: dipakai ? kueri.data : undefined,
    /** The server has answered at some time, if only that it doesn't offer this. */
    terjawab: kueri.data !== undefined,
    isError: kueri.isError,
    isFetching: kueri.isFetching,
    /** Epoch milliseconds; 0 for a copy. */
    dataUpdatedAt: kueri.dataUpdatedAt,
    bolehBaca,
    /** Ends at once where nothing can be read, and never rejects. */
    muatUlang: useFungsiStabil(async () => {
      if (bolehBaca) await kueri.refetch();
    }),
  };
}
