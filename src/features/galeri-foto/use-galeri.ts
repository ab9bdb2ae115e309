import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';

import { useSegarKueri } from '@/components/daftar/segar';
import { appState } from '@/platform/app-state';
import { useAuth } from '@/shared/auth/store';
import { periodRange } from '@/shared/dashboard/periode';
import { useTerhubung } from '@/shared/network/net';
import { hariIniLokal, keTanggal } from '@/shared/util/hari';

import { bangunSeksi, gabungHalaman, susunKisi } from './aturan';
import { useHalamanGaleri } from './data';
import { cakupanGaleri, SARINGAN_AWAL, type SaringanGaleri } from './saringan';
import { bacaSaringan, simpanSaringan } from './saringan-tersimpan';

export type KeadaanGaleri = 'offline' | 'tanpa-collage' | 'memuat' | 'gagal' | 'berisi' | 'kosong';

/** What is known of the next page. */
type LanjutanGaleri = 'diam' | 'memuat' | 'gagal';

/** Null until the filters of the last visit have been read. */
function useSaringan() {
  const [saringan, setSaringan] = useState<SaringanGaleri | null>(null);
  useEffect(() => void bacaSaringan().then((tersimpan) => setSaringan((dipilih) => dipilih ?? tersimpan)), []);

  function ubahSaringan(ubahan: Partial<SaringanGaleri>): void {
    setSaringan((lama) => ({ ...(lama ?? SARINGAN_AWAL), ...ubahan }));
    void simpanSaringan(ubahan);
  }
  return [saringan, ubahSaringan] as const;
}

/** The gallery's filters, and the photos that the server has for them. */
export function useGaleri() {
  const [terbaca, ubahSaringan] = useSaringan();
  const saringan = terbaca ?? SARINGAN_AWAL;
  const role = useAuth(({ user }) => user?.role);
  // Without a signal nothing else draws a gallery anew that was left open overnight.
  const hariIni = useSyncExternalStore(appState.subscribe, hariIniLokal);
  const cakupan = useMemo(() => cakupanGaleri(saringan, role), [saringan, role]);
  const { modul, collage, collageMustahil } = cakupan;
  const enabled = terbaca !== null && modul.length > 0 && !collageMustahil;
  const kueri = useHalamanGaleri({ ...periodRange(saringan.period), modul, collage, enabled });

  // A query that is switched off still answers with what the cache has under its key.
  const halaman = enabled ? kueri.data?.pages : undefined;
  const isi = useMemo(() => {
    const foto = gabungHalaman(halaman ?? []);
    const { total = 0, jumlahPerTanggal = {} } = halaman?.[0] ?? {};
    const terpotong = halaman?.some((satu) => satu.terpotong) ?? false;
    return { foto, total, terpotong, kisi: susunKisi(bangunSeksi(foto, jumlahPerTanggal, keTanggal(hariIni)!)) };
  }, [halaman, hariIni]);

  const terhubung = useTerhubung();
  function keadaan(): KeadaanGaleri {
    // A query is paused when the phone has a network without internet.
    if ((!terhubung || kueri.isPaused) && isi.foto.length === 0) return 'offline';
    if (collageMustahil) return 'tanpa-collage';
    if (!terbaca || kueri.isLoading) return 'memuat';
    // Photos that are there stay, whatever else couldn't be read.
    if (isi.foto.length > 0) return 'berisi';
    return kueri.isError ? 'gagal' : 'kosong';
  }
  function lanjutan(): LanjutanGaleri {
    if (kueri.isFetchingNextPage) return 'memuat';
    return kueri.isFetchNextPageError || (kueri.isPaused && kueri.hasNextPage) ? 'gagal' : 'diam';
  }

  return {
    saringan,
    ubahSaringan,
    cakupan,
    ...isi,
    keadaan: keadaan(),
    segar: useSegarKueri(kueri),
    /** How fresh the photos are. A read that has failed without a network doesn't say so: it waits. */
    kesegaran: {
      dataUpdatedAt: kueri.dataUpdatedAt,
      isRefetching: kueri.isRefetching,
      isRefetchError: kueri.isRefetchError || kueri.isPaused,
    },
    lanjutan: lanjutan(),
    muatLanjutan: () => void kueri.fetchNextPage(),
    /** The reader comes near the end. After a failure he asks for the next try, or a phone without a signal would try for ever. */
    dekatAkhir: () => void (kueri.hasNextPage && !kueri.isFetching && lanjutan() === 'diam' && kueri.fetchNextPage()),
  };
}

export type Galeri = ReturnType<typeof useGaleri>;
