import { useEffect, useMemo } from 'react';

import { idTemuanDiKotakTugas, sidikTugas } from '@/features/work-order/tugas/aturan';
import { kunciItemTugas, type ItemTugas } from '@/features/work-order/tugas/item';
import { urlFotoMini } from '@/features/work-order/tugas/rute';
import { appState } from '@/platform/app-state';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

import { LEBAR_FOTO_BARIS } from '../aturan';
import { useBolehBacaServer } from '../data/use-sumber-tersimpan';
import { kunciTemuan, siapkanOffline, usePenyiapOffline, type BahanSiap } from './penyiap';
import { useRingkasOfflineFokus } from './ringkas';

export interface SiapOfflineFokus {
  /** "kosong" when there is nothing to prepare, also for whoever only follows the work. */
  keadaan: 'offline' | 'menyiapkan' | 'kosong' | 'siap' | 'sebagian';
  /** How many tasks can be worked on without a signal. */
  tersimpan: number;
  total: number;
  /** How many have a photo in the list. */
  foto: number;
}

/** As the rows ask for them: the phone keeps photos by their address. */
const fotoDaftar = (items: readonly ItemTugas[]): string[] =>
  items.flatMap((item) => urlFotoMini(item, LEBAR_FOTO_BARIS) ?? []);

function susunBahan(items: readonly ItemTugas[]): BahanSiap {
  return {
    wo: items.flatMap(({ sumber, id }) => (sumber === 'WO' ? id : [])).sort(),
    temuan: [...idTemuanDiKotakTugas(items)].sort(),
    foto: fotoDaftar(items),
  };
}

/** A work order that was made from a finding needs that finding too. */
function isTersimpan(item: ItemTugas, tersimpan: ReadonlySet<string>): boolean {
  const temuanId = item.sumber === 'WO' ? item.temuanId : null;
  return tersimpan.has(kunciItemTugas(item)) && (!temuanId || tersimpan.has(kunciTemuan(temuanId)));
}

const hitungTersimpan = (items: readonly ItemTugas[], tersimpan: ReadonlySet<string>): number =>
  items.filter((item) => isTersimpan(item, tersimpan)).length;

/** Keeps the tasks of the box ready for work without a signal, and tells the settings how far that is. */
export function useSiapkanTugas(items: readonly ItemTugas[], terjawab: boolean): void {
  const unduh = useBolehBacaServer();
  const userId = useAuth(({ user }) => user?.id ?? '');
  // The copies last some days, and the app may stay open for longer.
  const hariIni = useHariIniWita();
  const bahan = useMemo(() => susunBahan(items), [items]);
  // A box that was read again with the same tasks starts nothing.
  const sidik = useMemo(() => sidikTugas(items), [items]);
  const kunci = `${hariIni} ${sidik}`;

  const mulai = useFungsiStabil(() => siapkanOffline(bahan, { unduh }));
  useEffect(() => {
    if (!terjawab || !userId) return;
    let hentikan = mulai();
    // What has failed, or has grown old, gets its next try when the officer takes out the phone again.
    const lepas = appState.subscribe((keadaan) => {
      if (keadaan !== 'active' || usePenyiapOffline.getState().berjalan > 0) return;
      hentikan();
      hentikan = mulai();
    });
    return () => {
      lepas();
      hentikan();
    };
  }, [terjawab, userId, unduh, kunci, mulai]);

  const ada = usePenyiapOffline(({ tersimpan }) => tersimpan);
  useEffect(() => {
    if (!terjawab || !userId) return;
    useRingkasOfflineFokus.setState({ ringkas: { tersimpan: hitungTersimpan(items, ada), total: items.length } });
  }, [terjawab, userId, items, ada]);
}

/** How far the tasks of the box are ready, for the queue that shows them. */
export function useSiapOfflineFokus(items: readonly ItemTugas[], nyala: boolean): SiapOfflineFokus {
  const terhubung = useTerhubung();
  const berjalan = usePenyiapOffline((penyiap) => penyiap.berjalan > 0);
  const tersimpan = usePenyiapOffline((penyiap) => hitungTersimpan(items, penyiap.tersimpan));
  const total = items.length;
  const foto = useMemo(() => fotoDaftar(items).length, [items]);
  const dilihat = useRingkasOfflineFokus(({ ringkas }) => ringkas !== null);

  function keadaan(): SiapOfflineFokus['keadaan'] {
    if (!terhubung) return 'offline';
    if (berjalan) return 'menyiapkan';
    if (!nyala || total === 0) return 'kosong';
    if (!dilihat) return 'menyiapkan';
    return tersimpan >= total ? 'siap' : 'sebagian';
  }
  return { keadaan: keadaan(), tersimpan, total, foto };
}
