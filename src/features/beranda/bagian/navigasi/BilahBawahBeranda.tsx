/*
 * Joins the navigation, the reminder pills, the map's buttons and four overlays. One value,
 * terbuka, names the open overlay, so two can't be open together; presses set it, and closing or
 * gaining focus clears it. A menu hands back the key of the picked entry, which a route table
 * turns into an address. The numbers of drafts and patrols decide whether the pills show, and with
 * that how high the map's buttons stand.
 */
import { router, useFocusEffect } from 'expo-router';
import { memo, useCallback, useMemo, useState } from 'react';

import { GlobalDraftListModal } from '@/components/form/draf/GlobalDraftListModal';
import { useKotakTugasSaya } from '@/features/work-order/data/kotak-tugas';
import { useLayarFokusAman } from '@/shared/network/polling';
import { useTerakhirTerlihat } from '@/shared/ui/istirahat';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

import { RUTE_ASET } from '../../menu/aset';
import type { TabelRute } from '../../menu/kisi';
import { RUTE_BUAT_LAPORAN } from '../../menu/laporan-baru';
import { RUTE_MODUL } from '../../menu/modul';
import { KapsulLipat } from '../../peta/KapsulLipat';
import { KapsulPeta, SISI_KAPSUL, type ItemKapsul } from '../../peta/KapsulPeta';
import { CreateLaporanSheet } from '../menu/CreateLaporanSheet';
import { GarduSheet } from '../menu/GarduSheet';
import { ModulSheet } from '../menu/ModulSheet';
import { useSesiBerjalan } from '../use-sesi-berjalan';
import { BarisPil, TINGGI_PIL } from './BarisPil';
import { BottomNav, type BottomNavProps, type KunciNav } from './BottomNav';
import { useJumlahDraf } from './use-jumlah-draf';

type Terbuka = 'laporan-baru' | 'modul' | 'gardu' | 'draf' | null;

const RUTE_NAV: TabelRute = { 'work-order': '/work-order', profile: '/settings' };

/**
 * A key without an address does nothing. With push a new screen is added even if the same one is
 * already on the stack.
 */
function buka(rute: TabelRute, key: string, cara: 'navigate' | 'push' = 'navigate'): void {
  const alamat = rute[key];
  if (alamat) router[cara](alamat);
}

interface BilahBawahBerandaProps {
  /** From the bottom of the screen to what floats above the bar. */
  fabBase: number;
  /** The map's buttons. On the right, "lokasi" stands apart and never folds. */
  itemKapsulKiri?: readonly ItemKapsul[];
  itemKapsulKanan?: readonly ItemKapsul[];
  userId: string | null;
  role: string | null;
}

/**
 * One shared list as the default, since a new one at each render would defeat the memo of
 * TombolPeta.
 */
const TANPA_TOMBOL: readonly ItemKapsul[] = [];

/** The lower part of the first screen: the navigation, the menus that open from it, and the map's buttons above it. */
export const BilahBawahBeranda = memo(function BilahBawahBeranda(props: BilahBawahBerandaProps) {
  const { fabBase, itemKapsulKiri = TANPA_TOMBOL, itemKapsulKanan = TANPA_TOMBOL, userId, role } = props;
  const [terbuka, setTerbuka] = useState<Terbuka>(null);
  // Has to stay the same function: useFocusEffect runs again when its callback changes, and would
  // then close a menu that has just opened.
  const tutup = useCallback(() => setTerbuka(null), []);
  // Coming back to this screen finds nothing open, whichever overlay led away from it.
  useFocusEffect(tutup);
  const jumlahDraf = useJumlahDraf(userId, terbuka === 'draf');
  const sesi = useSesiBerjalan(userId);

  // The pills give way to these two menus, but stay for the assets and the list of drafts.
  const adaPil = (jumlahDraf > 0 || sesi.length > 0) && terbuka !== 'modul' && terbuka !== 'laporan-baru';
  // With a fabBase of 100 the map's buttons stand at 150 above the pills, and at 100 without them.
  const dasar = fabBase + (adaPil ? TINGGI_PIL : 0);

  // Two keys open a menu on this screen; the others are looked up in RUTE_NAV.
  const handleNavigate = useCallback(
    (key: KunciNav) => (key === 'modul' || key === 'gardu' ? setTerbuka(key) : buka(RUTE_NAV, key)),
    [],
  );
  const buatLaporan = useCallback(() => setTerbuka('laporan-baru'), []);
  // The props that the three menus share. A menu is visible only while terbuka holds its name.
  const menu = (nama: Terbuka) => ({ visible: terbuka === nama, onClose: tutup, role });
  // The menus stay mounted while closed, which leaves them time to slide out. The navigation hides
  // behind a menu, but not behind the list of drafts.
  return (
    <>
      <TombolPeta kiri={itemKapsulKiri} kanan={itemKapsulKanan} dasar={dasar} />
      {adaPil && <BarisPil sesi={sesi} jumlahDraf={jumlahDraf} bottom={fabBase} onDraf={() => setTerbuka('draf')} />}
      <NavDenganTugas
        active={terbuka === 'modul' || terbuka === 'gardu' ? terbuka : undefined}
        hidden={terbuka !== null && terbuka !== 'draf'}
        onCreatePress={buatLaporan}
        onNavigate={handleNavigate}
      />
      <CreateLaporanSheet {...menu('laporan-baru')} onSelect={(key) => buka(RUTE_BUAT_LAPORAN, key, 'push')} />
      <ModulSheet {...menu('modul')} onSelect={(key) => buka(RUTE_MODUL, key)} />
      <GarduSheet {...menu('gardu')} onSelect={(key) => buka(RUTE_ASET, key)} />
      <GlobalDraftListModal visible={terbuka === 'draf'} onClose={tutup} userId={userId} />
    </>
  );
});

interface TombolPetaProps {
  kiri: readonly ItemKapsul[];
  kanan: readonly ItemKapsul[];
  /** From the bottom of the screen. */
  dasar: number;
}

/**
 * Keeps the folding of both sides to itself, so that a fold redraws only these buttons. Opening a
 * menu redraws them only if the pills come or go and dasar changes.
 */
const TombolPeta = memo(function TombolPeta({ kiri, kanan, dasar }: TombolPetaProps) {
  const [kiriTerbuka, setKiriTerbuka] = useState(false);
  const [kananTerbuka, setKananTerbuka] = useState(false);
  const lokasi = kanan.filter(({ key }) => key === 'lokasi');
  const lainnya = kanan.filter(({ key }) => key !== 'lokasi');
  // The right-hand fold starts one button and a gap above "lokasi", or takes its place at dasar
  // when there is none.
  return (
    <>
      <KapsulLipat
        items={kiri}
        sisi="kiri"
        bottom={dasar}
        terbuka={kiriTerbuka}
        onAlih={() => setKiriTerbuka(!kiriTerbuka)}
      />
      <KapsulPeta items={lokasi} sisi="kanan" bottom={dasar} />
      <KapsulLipat
        items={lainnya}
        sisi="kanan"
        bottom={dasar + (lokasi.length > 0 ? SISI_KAPSUL + spacing.md : 0)}
        terbuka={kananTerbuka}
        onAlih={() => setKananTerbuka(!kananTerbuka)}
      />
    </>
  );
});

/** The navigation with the number of the user's tasks. It reads them by itself, so that each answer redraws nothing else. */
function NavDenganTugas(props: Omit<BottomNavProps, 'badges' | 'sorot'>) {
  const { sorotIsi: color } = useWarna();
  const count = useLencanaTugas();
  // Memoized, so the navigation gets new objects only when the colour or the count changes. At
  // zero the entry isn't highlighted.
  const tanda = useMemo(
    () => ({ badges: { 'work-order': [{ color, count }] }, sorot: { 'work-order': count > 0 } }),
    [color, count],
  );
  return <BottomNav {...props} {...tanda} />;
}

/** How many of the user's tasks wait to be started. While another screen covers this one, the last count stays. */
function useLencanaTugas(): number {
  // One flag both stops the reading and holds the count, so the badge keeps its number while the
  // reading is off.
  const diDepan = useLayarFokusAman();
  return useTerakhirTerlihat(useKotakTugasSaya({ enabled: diDepan }).lencana, diDepan);
}
