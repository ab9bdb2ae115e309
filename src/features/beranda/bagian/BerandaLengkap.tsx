import { useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { CLIPPED } from '@/platform/keyboard';
import { headerDariToken } from '@/shared/auth/header-sesi';
import { labelPeranTampil } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useTokenTerbaca } from '@/shared/foto/use-auth-token';
import { useLayarFokusAman } from '@/shared/network/polling';
import { jarakAtasTopBar } from '@/shared/ui/jarak-atas';
import { muatNanti } from '@/shared/ui/muat-nanti';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { unitKerja } from '../aturan';
import { PencarianBeranda, type PencarianHandle } from '../cari/PencarianBeranda';
import { LembarLapisanBeranda, type LembarLapisan, type LembarLapisanHandle } from '../peta/LembarLapisanBeranda';
import { PelengkapPeta } from '../peta/PelengkapPeta';
import { PetunjukPerbesarTiang } from '../peta/PetunjukPerbesarTiang';
import { TINGGI_TOP_BAR } from './bilah-atas/TopBar';
import { TopBarBeranda } from './bilah-atas/TopBarBeranda';
import { adaFilter } from './filter';
import { KolomKanan } from './KolomKanan';
import { BilahBawahBeranda } from './navigasi/BilahBawahBeranda';
import { jarakBawahNav, TINGGI_NAV } from './navigasi/BottomNav';
import { PanelRingkasan } from './PanelRingkasan';
import { PetaUtama, type PetaUtamaHandle } from './PetaUtama';
import { useKetukanPeta } from './use-ketukan-peta';
import { useLapisanBeranda } from './use-lapisan-beranda';
import { useSegarkan } from './use-segarkan';
import { useKeluarDuaKali } from './use-tombol-kembali';
import { useTombolPeta } from './use-tombol-peta';

const LembarFilter = muatNanti(() => import('./LembarFilter').then((bagian) => bagian.LembarFilter));

/** The map names its source between the navigation and what floats above it. */
const TINGGI_SUMBER_PETA = 26;

/** The home of whoever isn't in focus mode: all work and assets of their units on a map. */
export function BerandaLengkap() {
  const user = useAuth((auth) => auth.user);
  const token = useTokenTerbaca();
  const photoAuthHeaders = useMemo(() => headerDariToken(token), [token]);
  const peta = useRef<PetaUtamaHandle>(null);
  const lembar = useRef<LembarLapisanHandle>(null);
  const pencarian = useRef<PencarianHandle>(null);
  const [filterTerbuka, setFilterTerbuka] = useState(false);

  const beranda = useLapisanBeranda(peta);
  const { setelan, lapisan, markers } = beranda;
  const { kontrol } = lapisan;
  const { ketukan, terbangKe } = useKetukanPeta(peta, beranda);
  const segar = useSegarkan(beranda.kueri, () => peta.current?.segarkanLokasi());
  const bukaCari = useCallback(() => pencarian.current?.buka(), []);
  const bukaFilter = useCallback(() => setFilterTerbuka(true), []);
  const bukaLembar = useFungsiStabil((nama: LembarLapisan) => lembar.current?.buka(nama));
  const tombol = useTombolPeta({ kontrol, bukaLembar, ...segar, ...setelan });
  const { top, atas, fabBase, tertutup, ukurAtas } = useTataLetak();
  useKeluarDuaKali(useLayarFokusAman());
  const { abu } = useWarna();
  if (!user) return null;

  return (
    <View style={[gaya.layar, { backgroundColor: abu[200] }]}>
      <PetaUtama
        ref={peta}
        markers={markers}
        lines={lapisan.lines}
        titik={lapisan.titik}
        mapType={lapisan.mapType}
        photoAuthHeaders={photoAuthHeaders}
        tertutup={tertutup}
        {...ketukan}
      />
      <TopBarBeranda userName={user.name} userMeta={unitKerja(user) ?? labelPeranTampil(user.role)} />
      <View
        pointerEvents="box-none"
        style={[gaya.atas, { top: atas }]}
        onLayout={({ nativeEvent }) => ukurAtas(nativeEvent.layout.height)}
      >
        <View pointerEvents="box-none" style={gaya.barisAtas}>
          <PanelRingkasan rows={beranda.rows} periode={setelan.periode} />
          <KolomKanan
            onCari={bukaCari}
            onFilter={bukaFilter}
            filterAktif={adaFilter(setelan)}
            subUlp={user.subUlp?.toUpperCase() === 'ALL' ? null : user.subUlp}
            tanpaLaporan={beranda.tanpaLaporan}
          />
        </View>
        <PetunjukPerbesarTiang
          ref={kontrol.petunjukTiangRef}
          aktif={kontrol.tiangAktif}
          onPerbesar={kontrol.perbesarKeTiang}
        />
      </View>
      <BilahBawahBeranda fabBase={fabBase} {...tombol} userId={user.id} role={user.role} />
      <LembarLapisanBeranda
        ref={lembar}
        kontrol={kontrol}
        accessiblePekerjaan={setelan.accessiblePekerjaan}
        layerPekerjaan={setelan.layerPekerjaan}
        onLayerPekerjaanChange={setelan.ubahLayerPekerjaan}
        filterDataPekerjaan={beranda.filterDataPekerjaan}
      />
      <PelengkapPeta kontrol={kontrol} authToken={token ?? null} />
      <PencarianBeranda ref={pencarian} markers={markers} top={top} onPilih={terbangKe} />
      {filterTerbuka && <LembarFilter {...setelan} onClose={() => setFilterTerbuka(false)} />}
    </View>
  );
}

/** Where the bars stand, and how much of the map lies behind them. */
function useTataLetak() {
  const tepi = useSafeAreaInsets();
  const [tinggiAtas, ukurAtas] = useState(0);
  const top = jarakAtasTopBar(tepi.top);
  const atas = top + TINGGI_TOP_BAR + spacing.md;
  const fabBase = jarakBawahNav(tepi.bottom) + TINGGI_NAV + spacing.md;
  const tertutup = useMemo(
    () => ({ atas: atas + tinggiAtas, bawah: fabBase - TINGGI_SUMBER_PETA }),
    [atas, tinggiAtas, fabBase],
  );
  return { top, atas, fabBase, tertutup, ukurAtas };
}

const gaya = StyleSheet.create({
  layar: { flex: 1, ...CLIPPED },
  atas: { position: 'absolute', left: 12, right: 12, alignItems: 'flex-end', gap: spacing.sm },
  barisAtas: { width: '100%', flexDirection: 'row', alignItems: 'flex-start', gap: spacing.md },
});
