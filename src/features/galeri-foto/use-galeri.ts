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
    if (kueri.isError) return 'gagal';
    return isi.foto.length > 0 ? 'berisi' : 'kosong';
  }

  return {
    saringan,
    ubahSaringan,
    cakupan,
    ...isi,
    keadaan: keadaan(),
    segar: useSegarKueri(kueri),
    memuatLanjutan: kueri.isFetchingNextPage,
    muatLanjutan: () => void (kueri.hasNextPage && !kueri.isFetching && kueri.fetchNextPage()),
  };
}

export type Galeri = ReturnType<typeof useGaleri>;
