import { useQueryClient, type QueryClient } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';

import { usePasangUpdate } from '@/features/app-update/use-pasang-update';
import { cekPembaruanSekarang, type VersionCheckInfo } from '@/features/app-update/versi';
import { denganPeriode } from '@/shared/dashboard/periode-alamat';
import { log, type LogContext } from '@/shared/monitoring/log';
import { alamatAda, type Alamat } from '@/shared/ui/alamat';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { alihDiSet } from '@/shared/util/alih';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { sanitizeDeepLink } from './deep-link';
import { useTandaiDibaca } from './kirim';
import type { NotifikasiItem } from './rekaman';
import { tujuanGrup } from './susunan';
import { usangkanDaftar } from './usangkan';

function alamatTautan(tautan: string | null): Alamat | null {
  const rute = sanitizeDeepLink(tautan);
  return rute ? alamatAda(rute) : null;
}

function buka(client: QueryClient, alamat: Alamat): void {
  usangkanDaftar(client, alamat);
  router.push(denganPeriode(alamat));
}

function bukaTautan(client: QueryClient, tautan: string, konteks: LogContext): void {
  const alamat = alamatTautan(tautan);
  if (alamat) buka(client, alamat);
  else if (sanitizeDeepLink(tautan)) log.warn('[notifikasi] tautan belum punya layar', konteks);
  else log.warn('[notifikasi] tautan ditolak allowlist', konteks);
}

async function periksaDanPasangUpdate(pasang: (info: VersionCheckInfo) => Promise<void>): Promise<void> {
  const info = await cekPembaruanSekarang().catch(() => null);
  if (!info) showDialog('Tidak bisa memeriksa pembaruan', 'Periksa koneksi internet, lalu ketuk pengumumannya lagi.');
  else if (info.updateAvailable) await pasang(info);
  else showDialog('Sudah versi terbaru', 'Aplikasi di HP ini sudah memakai versi terbaru.');
}

/** What taps and swipes on the rows do. The handlers keep their identity. */
export function useAksiNotifikasi() {
  const client = useQueryClient();
  const { mutate: tandai } = useTandaiDibaca();
  const { mulai, persen } = usePasangUpdate();
  const [grupTerbuka, setGrupTerbuka] = useState<ReadonlySet<string>>(() => new Set());
  const [idDiperiksa, setIdDiperiksa] = useState<string | null>(null);

  const onBaca = useFungsiStabil((semua: readonly NotifikasiItem[]) => {
    for (const n of semua) if (!n.dibaca) tandai(n);
  });

  const onAlihGrup = useFungsiStabil((key: string) => setGrupTerbuka((lama) => alihDiSet(lama, key)));

  async function perbarui(id: string): Promise<void> {
    if (idDiperiksa !== null || persen !== null) return;
    setIdDiperiksa(id);
    await periksaDanPasangUpdate(mulai);
    setIdDiperiksa(null);
  }

  const onPress = useFungsiStabil((n: NotifikasiItem) => {
    onBaca([n]);
    if (n.kategori === 'update_aplikasi') void perbarui(n.id);
    else if (n.deepLink) bukaTautan(client, n.deepLink, { kategori: n.kategori });
  });

  const onGrup = useFungsiStabil((key: string, items: readonly NotifikasiItem[]) => {
    const alamat = alamatTautan(tujuanGrup(items));
    if (!alamat) return onAlihGrup(key);
    onBaca(items);
    buka(client, alamat);
  });

  return {
    grupTerbuka,
    aksi: { onPress, onGrup, onAlihGrup, onBaca },
    bukaTindakan: (tautan: string) => bukaTautan(client, tautan, { tautan }),
    /** The notice whose update is being checked or fetched, and what its row says meanwhile. */
    idDiperiksa,
    statusUpdate: persen === null ? 'Memeriksa pembaruan…' : `Mengunduh ${persen}%`,
  };
}

export type AksiBaris = ReturnType<typeof useAksiNotifikasi>['aksi'];
