import { memo, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { MapView } from '@/platform/map';
import type { CameraState } from '@/platform/map/types';
import { keZoomAplikasi, keZoomMl, TILE_SOURCES } from '@/shared/map/gaya';
import { useGayaPeta } from '@/shared/map/use-gaya-peta';
import { modeRinganAktif } from '@/shared/ui/mode-ringan';
import { useWarna } from '@/shared/ui/tema';
import { useBertahap } from '@/shared/util/use-bertahap';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { Anotasi } from './Anotasi';
import { susunGaris } from './data-garis';
import { susunMarker } from './data-marker';
import type { MapLine, MapMarker, MapTitik } from './jenis';
import { buatKamera, ZOOM_MAKS } from './kamera';
import { hitungPandanganAwal } from './pandangan-awal';
import type { OSMMapProps } from './props';
import { bungkusBujur } from './tekan';
import { useTitikTersembunyi } from './titik-tersembunyi';
import { useKetukan } from './use-ketukan';
import { usePengguna } from './use-pengguna';
import { usePilihan } from './use-pilihan';
import { usePopupTerlihat } from './use-popup-terlihat';
import { useGambarPeta, useSumberPeta } from './use-sumber-peta';

const TANPA_GARIS: readonly MapLine[] = [];
const TANPA_TITIK: readonly MapTitik[] = [];

/** The one map on which records are shown and tapped. */
export const OSMMap = memo(function OSMMap({
  ref,
  markers,
  lines = TANPA_GARIS,
  titik = TANPA_TITIK,
  mapType = 'standard',
  interactive = true,
  selectedId = null,
  ...props
}: OSMMapProps) {
  const { abu } = useWarna();
  const mapStyle = useGayaPeta(mapType);
  const [{ kamera, pandangan, cluster, pantauPusat }] = useState(() => bacaSekali(markers, props));

  const marker = useBertahap(markers, susunMarker);
  const garis = useBertahap(lines, susunGaris);
  const pilihan = usePilihan({
    selectedId,
    marker: marker.perId,
    garis: garis.perId,
    onSelectedChange: props.onSelectedChange,
  });
  const { posisi, setPosisi } = usePengguna(props.userLat, props.userLng);
  const ketukan = useKetukan({ ...props, kamera, pilihan, titik, garis: garis.perId });
  const images = useGambarPeta(marker.ikon);
  const sources = useSumberPeta({
    marker,
    garis,
    titik,
    ukuranTitik: props.ukuranTitik,
    pilihan,
    posisi,
    cluster,
    ketukan,
    titikDitekan: !!props.onTitikPress,
  });
  const periksaTitik = useTitikTersembunyi(kamera, titik.length, props.onTitikTersembunyiChange);

  const setUser = useFungsiStabil((lat: number, lng: number) => {
    if (Number.isFinite(lat) && Number.isFinite(lng)) setPosisi({ lat, lng });
  });
  const clearUser = useFungsiStabil(() => setPosisi(null));
  const popup = usePopupTerlihat({ ...props, kamera, pilihan, interactive });
  const { saatTerbang } = popup;
  useImperativeHandle(
    ref,
    () => ({
      ...kamera.perintah,
      flyTo(lat, lng, ...opsi) {
        kamera.perintah.flyTo(lat, lng, ...opsi);
        saatTerbang(lat, lng);
      },
      setUser,
      clearUser,
    }),
    [kamera, saatTerbang, setUser, clearUser],
  );

  const saatBergeser = ({ center: [longitude, latitude], zoom }: CameraState) => {
    kamera.catatZoom(zoom);
    if (!kamera.siap()) return;
    periksaTitik();
    if (pantauPusat) props.onPusatChange?.(latitude, bungkusBujur(longitude), keZoomAplikasi(zoom));
  };

  return (
    <View
      style={[gaya.wadah, { backgroundColor: abu[200] }, !interactive && gaya.tembusSentuh, props.style]}
      onLayout={({ nativeEvent: { layout } }) => popup.catatUkuran(layout.width, layout.height)}
    >
      <MapView
        ref={kamera.pasang}
        mapStyle={mapStyle}
        attribution={TILE_SOURCES[mapType].attribution}
        attributionBottom={props.tertutup?.bawah}
        initialView={pandangan}
        maxZoom={ZOOM_MAKS}
        interactive={interactive}
        sources={sources}
        images={images}
        onStyleLoaded={() => {
          kamera.gayaSiap();
          periksaTitik();
        }}
        onPress={interactive ? ketukan.peta : undefined}
        onMoveStart={() => {
          if (kamera.siap()) props.onPusatMulaiGeser?.();
        }}
        onGesture={props.onBeralih}
        onMoveEnd={saatBergeser}
      >
        <Anotasi
          {...props}
          pilihan={pilihan}
          garis={garis.perId}
          onPopupTerukur={popup.saatTerukur}
          ruangPopup={popup.ruang}
          petaDiam={kamera.tiba}
        />
      </MapView>
    </View>
  );
});

type PropsAwal = Pick<OSMMapProps, 'centerLat' | 'centerLng' | 'zoom' | 'mulaiDiPusat' | 'cluster' | 'onPusatChange'>;

/** Reads the settings that are fixed when the map is mounted. */
function bacaSekali(markers: readonly MapMarker[], props: PropsAwal) {
  const { centerLat = -8.4095, centerLng = 115.1889, zoom = 10, mulaiDiPusat, cluster = true, onPusatChange } = props;
  const pusat = { lat: centerLat, lng: centerLng, zoom };
  // From app zoom 12 on, or 15 where drawing must stay cheap, every marker shows by itself.
  const kluster = { radius: 20, maxZoom: keZoomMl(modeRinganAktif() ? 15 : 12) - 1 };
  return {
    kamera: buatKamera(pusat),
    pandangan: hitungPandanganAwal(mulaiDiPusat ? [] : markers, pusat),
    cluster: cluster ? kluster : undefined,
    pantauPusat: onPusatChange !== undefined,
  };
}

const gaya = StyleSheet.create({
  wadah: { flex: 1, overflow: 'hidden' },
  tembusSentuh: { pointerEvents: 'none' },
});
