/*
 * Offers the kinds of report to create and marks those where something is already under way. The
 * menu follows from the role and the optional list of kinds, and each of its items then passes
 * through denganInfo, which adds a running patrol or a number of drafts. LembarMenu does the
 * drawing and the navigation.
 */
import { useQuery } from '@tanstack/react-query';

import { tierSesi, type Tier } from '@/features/inspeksi-rutin/rekaman';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { TANPA_MENUNGGU } from '@/shared/network/net';

import type { ItemKisi } from '../../menu/kisi';
import { KUNCI_DRAF_LAPORAN, menuLaporanBaru, RUTE_LANGSUNG_LAPORAN, RUTE_BUAT_LAPORAN } from '../../menu/laporan-baru';
import { useSesiBerjalan } from '../use-sesi-berjalan';
import { LembarMenu, type MenuProps } from './LembarMenu';

interface CreateLaporanSheetProps extends MenuProps {
  /** The keys of the only kinds to offer. */
  hanya?: readonly string[];
  judul?: string;
  keterangan?: string;
}

/** The entries behind which a patrol may be running. */
const TIER_MENU: Partial<Record<string, Tier>> = { 'inspeksi-rutin': 1, 'inspeksi-tier-2': 2 };

export function CreateLaporanSheet({ role, hanya, ...lembar }: CreateLaporanSheetProps) {
  // Both also remain in lembar, so they are passed after the spread; before it, an undefined there
  // would undo the default.
  const { judul = 'Buat Laporan Baru', keterangan = 'Pilih jenis laporan yang ingin Anda buat' } = lembar;
  const jumlah = useJumlahDrafPerJenis(lembar.visible);
  const sesi = useSesiBerjalan(useAuth(({ user }) => user?.id ?? null));
  const denganInfo = (item: ItemKisi): ItemKisi => {
    const berjalan = sesi.find((satu) => TIER_MENU[item.key] === tierSesi(satu));
    // A running patrol goes before drafts. The tile shows only "Aktif", and screen readers get the
    // number of results.
    if (berjalan) {
      return { ...item, info: 'Aktif', infoLengkap: `Sesi berjalan, ${berjalan.hasil.length} hasil` };
    }
    // A kind with no count and one with zero drafts both stay unmarked.
    return jumlah[item.key] ? { ...item, info: `${jumlah[item.key]} draft` } : item;
  };
  const menu = menuLaporanBaru(role, hanya).map((bagian) => ({ ...bagian, items: bagian.items.map(denganInfo) }));
  return (
    <LembarMenu
      {...lembar}
      judul={judul}
      keterangan={keterangan}
      menu={menu}
      rute={RUTE_BUAT_LAPORAN}
      langsung={RUTE_LANGSUNG_LAPORAN}
    />
  );
}

/**
 * Counts all kinds at the same time, under the keys of the menu entries so that denganInfo can
 * look them up. If one count fails, the whole result does.
 */
async function hitungDrafPerJenis(userId: string): Promise<Partial<Record<string, number>>> {
  const hitungan = Object.entries(KUNCI_DRAF_LAPORAN).map(
    async ([key, modul]) => [key, await formDraft.count(modul, userId)] as const,
  );
  return Object.fromEntries(await Promise.all(hitungan));
}

/** Counts at each opening. The last counts stay until the new ones are there. */
function useJumlahDrafPerJenis(visible: boolean) {
  // The id is part of the query key, so counts cached for one user aren't shown to the next.
  const userId = useAuth((state) => state.user?.id ?? '');
  const { data = {} } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['draf', userId, 'per-jenis'],
    queryFn: () => hitungDrafPerJenis(userId),
    enabled: visible && userId !== '',
    staleTime: 0,
  });
  return data;
}
