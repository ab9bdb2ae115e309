import { useQuery } from '@tanstack/react-query';

import { keyValueStore } from '@/platform/key-value';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { failureText, log } from '@/shared/monitoring/log';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';
import { daftarDari } from '@/shared/util/nilai';

import { gangguanApi } from '../api';
import { QK_GANGGUAN } from '../kunci';
import { bacaKategoriServer, type KategoriGangguan } from '../rekaman';

/** The phone's copy, for all users alike. */
const KUNCI = 'dorirur.gangguan.kategori.v1';

async function simpanKategoriLokal(kategori: readonly KategoriGangguan[]): Promise<void> {
  await keyValueStore.set(KUNCI, JSON.stringify(kategori)).catch((failure: unknown) => {
    log.warn('[gangguan] simpan kategori lokal gagal', { err: failureText(failure) });
  });
}

export async function bacaKategoriLokal(): Promise<KategoriGangguan[]> {
  const teks = await keyValueStore.get(KUNCI).catch(() => null);
  return daftarDari(parseJson(teks ?? ''), bacaKategoriServer);
}

async function ambilKategori(): Promise<KategoriGangguan[]> {
  try {
    const kategori = await gangguanApi.kategori();
    if (kategori.length > 0) await simpanKategoriLokal(kategori);
    return kategori;
  } catch (failure) {
    log.warn('[gangguan] kategori server gagal, pakai salinan HP', { err: failureText(failure) });
    return bacaKategoriLokal();
  }
}

/** Fetches the categories for a phone that has none, so that its first outage can be recorded without a signal. */
export async function siapkanKategori(): Promise<void> {
  if ((await bacaKategoriLokal()).length === 0) await ambilKategori();
}

const BELUM: readonly KategoriGangguan[] = [];

const BACAAN = {
  staleTime: ({ state }: { state: { data?: readonly KategoriGangguan[] } }) =>
    state.data?.length ? 10 * MINUTE_MS : 0,
  ...TANPA_MENUNGGU,
};

/** The categories of outages. The phone's copy stands in for the server's until those are there. */
export function useKategoriGangguan() {
  const bisaTanya = useBisaTanya();
  const salinan = useQuery({ queryKey: [...QK_GANGGUAN, 'kategori', false], queryFn: bacaKategoriLokal, ...BACAAN });
  const server = useQuery({
    queryKey: [...QK_GANGGUAN, 'kategori', true],
    queryFn: ambilKategori,
    enabled: bisaTanya,
    ...BACAAN,
  });
  return {
    kategori: server.data ?? salinan.data ?? BELUM,
    mengambil: server.isFetching || salinan.isFetching,
    refetch: bisaTanya ? server.refetch : salinan.refetch,
  };
}
