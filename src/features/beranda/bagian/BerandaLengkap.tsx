import { router } from 'expo-router';
import Briefcase from 'lucide-react-native/icons/briefcase';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { MapMarker } from '@/components/map/jenis';
import { headerDariToken } from '@/shared/auth/header-sesi';
import { labelPeranTampil } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useTokenTerbaca } from '@/shared/foto/use-auth-token';
import { useLayarFokusAman } from '@/shared/network/polling';
import { alamatAda, siapkanLayar } from '@/shared/ui/alamat';
import { muatNanti } from '@/shared/ui/muat-nanti';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { unitKerja } from '../aturan';
import { PencarianBeranda, type PencarianHandle } from '../cari/PencarianBeranda';
import { markerIdToRoute, pecahIdMarker } from '../id-marker';
import { AKSI_MULAI_TEMUAN } from '../lapisan/pekerjaan/marker-temuan';
import { bolehLayerPekerjaan } from '../lapisan/pekerjaan/opsi';
import { useLapisanPekerjaan } from '../lapisan/pekerjaan/use-lapisan-pekerjaan';
import { AKSI_MULAI_WO } from '../lapisan/pekerjaan/work-order';
import { layerAktif } from '../peta/BagianLayer';
import { tombolLapisan, tombolLokasi } from '../peta/KapsulKontrolPeta';
import type { ItemKapsul } from '../peta/KapsulPeta';
import { LembarLapisanBeranda, type LembarLapisan, type LembarLapisanHandle } from '../peta/LembarLapisanBeranda';
import { PelengkapPeta } from '../peta/PelengkapPeta';
import { PetunjukPerbesarTiang } from '../peta/PetunjukPerbesarTiang';
import { pintasanPeta } from '../peta/PintasanPeta';
import { useLapisanPeta } from '../peta/use-lapisan-peta';
import { useBertanya } from '../use-bertanya';
import { jarakAtasTopBar, TINGGI_TOP_BAR } from './bilah-atas/TopBar';
import { TopBarBeranda } from './bilah-atas/TopBarBeranda';
import { KolomKanan } from './KolomKanan';
import { adaFilter } from './filter';
import { BilahBawahBeranda } from './navigasi/BilahBawahBeranda';
import { jarakBawahNav, TINGGI_NAV } from './navigasi/BottomNav';
import { PanelRingkasan } from './PanelRingkasan';
import { PetaUtama, type PetaUtamaHandle } from './PetaUtama';
import { ringkasan, tanpaLaporan } from './ringkasan';
import { useKeluarDuaKali } from './use-tombol-kembali';
import { useSegarkan } from './use-segarkan';
import { useSetelanBeranda } from './use-setelan-beranda';

const LembarFilter = muatNanti(() => import('./LembarFilter').then((bagian) => bagian.LembarFilter));

const ZOOM_HASIL_CARI = 17;
/** The map names its source between the navigation and what floats above it. */
const TINGGI_SUMBER_PETA = 26;
const TANPA_LAYER: ReadonlySet<string> = new Set();
const BUTUH_GARDU = ['pemeliharaan-gardu', 'pengukuran-gardu', 'penyeimbangan-gardu'];

/** The home of whoever isn't in focus mode: all work and assets of their units on a map. */
export function BerandaLengkap() {
  const user = useAuth((auth) => auth.user);
  const role = user?.role ?? null;
  const diDepan = useLayarFokusAman();
  const bertanya = useBertanya();
  const { abu } = useWarna();
  const tepi = useSafeAreaInsets();
  const token = useTokenTerbaca();
  const photoAuthHeaders = useMemo(() => headerDariToken(token), [token]);
  const peta = useRef<PetaUtamaHandle>(null);
  const lembar = useRef<LembarLapisanHandle>(null);
  const pencarian = useRef<PencarianHandle>(null);
  const [filterTerbuka, setFilterTerbuka] = useState(false);
  const [tinggiAtas, setTinggiAtas] = useState(0);

  const setelan = useSetelanBeranda(role, diDepan);
  const { periode, preset, opsiPekerjaan, layerPekerjaan } = setelan;
  const layerDipakai = useMemo(
    () => new Set([...layerPekerjaan].filter((key) => bolehLayerPekerjaan(role, key))),
    [layerPekerjaan, role],
  );
  const lapisan = useLapisanPeta({
    peta,
    posisi: () => {
      const terakhir = peta.current?.lokasiTerakhir();
      return terakhir ? { lat: terakhir.latitude, lng: terakhir.longitude } : null;
    },
    segarkanPosisi: () => peta.current?.segarkanLokasi(),
    butuhGarduLain: setelan.siap && BUTUH_GARDU.some((key) => layerDipakai.has(key)),
  });
  const { kontrol, aset } = lapisan;
  const aktif = setelan.siap && lapisan.siap ? layerDipakai : TANPA_LAYER;
  const { filters, dims } = kontrol;
  const pekerjaan = useLapisanPekerjaan({
    ...{ aktif, bertanya, preset, filters, dims, aset },
    rentang: periode.rentang,
  });
  const { layer } = pekerjaan;
  const markers = useMemo(
    () => [lapisan.markers, ...Object.values(layer).map((satu) => satu.markers)].flat(),
    [lapisan.markers, layer],
  );
  const rows = useMemo(() => ringkasan(layer, aktif), [layer, aktif]);

  const { menyegarkan, segarkan } = useSegarkan(pekerjaan.kueri, () => peta.current?.segarkanLokasi());
  useKeluarDuaKali(diDepan);

  const saatAksi = useFungsiStabil((id: string, kind: string) => {
    const { jenis, idRekaman = '' } = pecahIdMarker(id) ?? {};
    if (kind === AKSI_MULAI_WO && jenis === 'wo') {
      const rute = alamatAda(pekerjaan.ruteMulaiWo(idRekaman) ?? '');
      if (rute) router.push(rute);
    } else if (kind === AKSI_MULAI_TEMUAN && jenis === 'temuan' && idRekaman) {
      router.push({ pathname: '/temuan/[id]', params: { id: idRekaman, action: 'start' } });
    } else lapisan.aksiMarker(id, kind);
  });
  const bukaFoto = useFungsiStabil((id: string) => lapisan.bukaFoto(markers.find((marker) => marker.id === id)));

  const top = jarakAtasTopBar(tepi.top);
  const bawahTopBar = top + TINGGI_TOP_BAR + spacing.md;
  const fabBase = jarakBawahNav(tepi.bottom) + TINGGI_NAV + spacing.md;
  const tertutup = useMemo(
    () => ({ atas: bawahTopBar + tinggiAtas, bawah: fabBase - TINGGI_SUMBER_PETA }),
    [bawahTopBar, tinggiAtas, fabBase],
  );
  const bukaLembar = useFungsiStabil((nama: LembarLapisan) => lembar.current?.buka(nama));
  const jumlahPekerjaan = layerAktif(opsiPekerjaan, layerPekerjaan).length;
  const kapsulKiri: ItemKapsul[] = [
    { key: 'segarkan', Icon: RefreshCw, label: 'Segarkan data', onPress: segarkan, memuat: menyegarkan },
    ...pintasanPeta(role),
  ];
  const kapsulKanan: ItemKapsul[] = [
    ...(opsiPekerjaan.length > 0
      ? [
          {
            ...{ key: 'pekerjaan', Icon: Briefcase, label: 'Layer pekerjaan', badge: jumlahPekerjaan },
            onPress: () => bukaLembar('pekerjaan'),
          },
        ]
      : []),
    ...tombolLapisan(kontrol, bukaLembar),
    tombolLokasi(kontrol),
  ];
  const filterDataPekerjaan = useMemo(
    () => Object.fromEntries(Object.entries(layer).map(([key, { semua }]) => [key, semua])),
    [layer],
  );
  const terbangKe = useFungsiStabil(({ id, latitude, longitude }: MapMarker) => {
    peta.current?.flyTo(latitude, longitude, ZOOM_HASIL_CARI);
    peta.current?.pilihMarker(id);
  });
  if (!user) return null;
  const subUlp = user.subUlp && user.subUlp.toUpperCase() !== 'ALL' ? user.subUlp : null;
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
        onMarkerPress={lapisan.tekanMarker}
        onMarkerAction={saatAksi}
        onMarkerPhotoTap={bukaFoto}
        onLinePress={lapisan.tekanGaris}
        onTitikPress={lapisan.tekanTitik}
        onTitikTersembunyiChange={lapisan.titikTersembunyi}
        onSelectedChange={siapkanRincian}
      />
      <TopBarBeranda userName={user.name} userMeta={unitKerja(user) ?? labelPeranTampil(user.role)} />
      <View
        pointerEvents="box-none"
        style={[gaya.atas, { top: bawahTopBar }]}
        onLayout={({ nativeEvent }) => setTinggiAtas(nativeEvent.layout.height)}
      >
        <View pointerEvents="box-none" style={gaya.barisAtas}>
          <PanelRingkasan rows={rows} periode={periode} />
          <KolomKanan
            onCari={() => pencarian.current?.buka()}
            onFilter={() => setFilterTerbuka(true)}
            filterAktif={adaFilter(setelan)}
            subUlp={subUlp}
            jtmMemuat={aset.jtmMemuat}
            tanpaLaporan={tanpaLaporan(layer, aktif)}
          />
        </View>
        <PetunjukPerbesarTiang
          ref={kontrol.petunjukTiangRef}
          aktif={kontrol.tiangAktif}
          onPerbesar={kontrol.perbesarKeTiang}
        />
      </View>
      <BilahBawahBeranda
        fabBase={fabBase}
        itemKapsulKiri={kapsulKiri}
        itemKapsulKanan={kapsulKanan}
        userId={user.id}
        role={role}
      />
      <LembarLapisanBeranda
        ref={lembar}
        accessiblePekerjaan={opsiPekerjaan}
        layerPekerjaan={layerPekerjaan}
        onLayerPekerjaanChange={setelan.ubahLayerPekerjaan}
        filterDataPekerjaan={filterDataPekerjaan}
        accessibleAset={kontrol.opsiAset}
        layerAset={kontrol.layerBoleh}
        onLayerAsetChange={kontrol.ubahLayerAset}
        filterDataAset={kontrol.filterData}
        filterDimensions={dims}
        filters={filters}
        onFilterChange={kontrol.ubahFilter}
        mapType={kontrol.mapType}
        onMapTypeChange={kontrol.ubahMapType}
      />
      <PelengkapPeta kontrol={kontrol} authToken={token ?? null} />
      <PencarianBeranda ref={pencarian} markers={markers} top={top} onPilih={terbangKe} />
      {filterTerbuka && <LembarFilter {...setelan} onClose={() => setFilterTerbuka(false)} />}
    </View>
  );
}

/** A popup has opened, and its record may be the next screen. */
function siapkanRincian(id: string | null): void {
  const rute = id ? markerIdToRoute(id)?.path : null;
  if (typeof rute === 'string') siapkanLayar(rute.replace(/[^/]*$/, '[id]'));
}

const gaya = StyleSheet.create({
  layar: { flex: 1, overflow: 'hidden' },
  atas: { position: 'absolute', left: 12, right: 12, alignItems: 'flex-end', gap: spacing.sm },
  barisAtas: { width: '100%', flexDirection: 'row', alignItems: 'flex-start', gap: spacing.md },
});
