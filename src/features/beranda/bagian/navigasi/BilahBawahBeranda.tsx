import { router, useFocusEffect } from 'expo-router';
import { memo, useCallback, useState } from 'react';

import { GlobalDraftListModal } from '@/components/form/draf/GlobalDraftListModal';
import { alamatTetap } from '@/shared/ui/alamat';

import { RUTE_ASET } from '../../menu/aset';
import type { TabelRute } from '../../menu/kisi';
import { RUTE_LAPORAN_BARU } from '../../menu/laporan-baru';
import { RUTE_MODUL } from '../../menu/modul';
import { CreateLaporanSheet } from '../menu/CreateLaporanSheet';
import { GarduSheet } from '../menu/GarduSheet';
import { ModulSheet } from '../menu/ModulSheet';
import { BottomNav, type KunciNav } from './BottomNav';
import { PilDraf } from './PilDraf';
import { useJumlahDraf } from './use-jumlah-draf';

type Terbuka = 'laporan-baru' | 'modul' | 'gardu' | 'draf' | null;

const RUTE_NAV = { 'work-order': '/work-order', profile: '/settings' };

function buka(rute: TabelRute, key: string, cara: 'navigate' | 'push' = 'navigate'): void {
  const alamat = alamatTetap(rute[key]);
  if (alamat) router[cara](alamat);
}

interface BilahBawahBerandaProps {
  /** The distance between the bottom of the screen and the draft pill. */
  fabBase: number;
  userId: string | null;
  role: string | null;
}

/** The bottom navigation of the first screen, with the menus that open from it. */
export const BilahBawahBeranda = memo(function BilahBawahBeranda({ fabBase, userId, role }: BilahBawahBerandaProps) {
  const [terbuka, setTerbuka] = useState<Terbuka>(null);
  const tutup = useCallback(() => setTerbuka(null), []);
  useFocusEffect(tutup);
  const jumlahDraf = useJumlahDraf(userId, terbuka === 'draf');

  const handleNavigate = (key: KunciNav) =>
    key === 'modul' || key === 'gardu' ? setTerbuka(key) : buka(RUTE_NAV, key);
  const menu = (nama: Terbuka) => ({ visible: terbuka === nama, onClose: tutup, role });
  return (
    <>
      {jumlahDraf > 0 && terbuka !== 'modul' && terbuka !== 'laporan-baru' && (
        <PilDraf jumlah={jumlahDraf} bottom={fabBase} onPress={() => setTerbuka('draf')} />
      )}
      <BottomNav
        active={terbuka === 'modul' || terbuka === 'gardu' ? terbuka : undefined}
        hidden={terbuka !== null && terbuka !== 'draf'}
        disabled={{ 'work-order': !alamatTetap(RUTE_NAV['work-order']) }}
        onCreatePress={() => setTerbuka('laporan-baru')}
        onNavigate={handleNavigate}
      />
      <CreateLaporanSheet {...menu('laporan-baru')} onSelect={(key) => buka(RUTE_LAPORAN_BARU, key, 'push')} />
      <ModulSheet {...menu('modul')} onSelect={(key) => buka(RUTE_MODUL, key)} />
      <GarduSheet {...menu('gardu')} onSelect={(key) => buka(RUTE_ASET, key)} />
      <GlobalDraftListModal visible={terbuka === 'draf'} onClose={tutup} userId={userId} />
    </>
  );
});
