import { useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { OSMMap } from '@/components/map/OSMMap';
import type { OSMMapHandle } from '@/components/map/props';
import type { Letak, Koordinat } from '@/shared/geo/koordinat';
import type { MapType } from '@/shared/map/jenis-peta';

import { asetTempel, type AsetPeta, type LapisanAset } from './aturan';
import { KendaliPeta } from './KendaliPeta';
import { PanelTitik } from './PanelTitik';
import { PinPusat } from './PinPusat';
import { useGarisDekat } from './use-garis-dekat';
import { useMenujuSaya } from './use-menuju-saya';
import { useTanpaPeta } from './use-tanpa-peta';

const TANPA_MARKER = [] as const;
const TANPA_ASET = [] as const;

/** The map shows all of Sulawesi until a position is known. */
const PUSAT_BAWAAN = { lat: -1, lng: 122.8, zoom: 6 };
const ZOOM_TITIK = 18;

/** Whether the map is still at its default centre, which is no choice. The renderer rounds it slightly. */
const samaDenganBawaan = ({ lat, lng }: Letak) =>
  Math.abs(lat - PUSAT_BAWAAN.lat) < 1e-6 && Math.abs(lng - PUSAT_BAWAAN.lng) < 1e-6;

interface PemilihKoordinatProps {
  awal: Koordinat | null;
  garisJtm: boolean;
  aset?: LapisanAset;
  onPakai: (latitude: number, longitude: number) => void;
}

/** Brings the map renderer, which is large: to be loaded when a map is opened, never with a form. */
export function PemilihKoordinat({ awal, garisJtm, aset, onPakai }: PemilihKoordinatProps) {
  const peta = useRef<OSMMapHandle>(null);
  const [mapType, setMapType] = useState<MapType>('standard');
  const [pusat, setPusat] = useState(() =>
    awal ? { lat: awal.latitude, lng: awal.longitude, zoom: ZOOM_TITIK } : PUSAT_BAWAAN,
  );
  const [terangkat, setTerangkat] = useState(false);
  const pin = terangkat ? 'terangkat' : samaDenganBawaan(pusat) ? 'belum' : 'diam';

  const saya = useMenujuSaya({
    terbang: ({ latitude, longitude }) => peta.current?.flyTo(latitude, longitude, Math.max(pusat.zoom, ZOOM_TITIK)),
    sejakAwal: awal === null,
    terpilih: pin !== 'belum',
  });
  const tanpaPeta = useTanpaPeta(pusat, mapType);
  const garis = useGarisDekat(garisJtm, pusat);
  const titik = useTitikAset(aset?.daftar, aset?.warna);
  const tempelan = aset && pin === 'diam' ? asetTempel(aset.daftar, pusat, pusat.zoom) : null;

  function pilihTempat(lat: number, lng: number): void {
    saya.batalMenuju();
    peta.current?.flyTo(lat, lng);
  }
  const pilihAset = ({ id, lat, lng }: AsetPeta) => {
    aset?.onPilih(id);
    onPakai(lat, lng);
  };

  return (
    <>
      <View style={gaya.peta}>
        <OSMMap
          ref={peta}
          markers={TANPA_MARKER}
          lines={garis}
          titik={titik}
          ukuranTitik={7}
          centerLat={pusat.lat}
          centerLng={pusat.lng}
          zoom={pusat.zoom}
          mapType={mapType}
          userLat={saya.location?.latitude}
          userLng={saya.location?.longitude}
          onMapPress={pilihTempat}
          onTitikPress={(id) => {
            const ditekan = aset?.daftar.find((satu) => satu.id === id);
            if (ditekan) pilihTempat(ditekan.lat, ditekan.lng);
          }}
          onBeralih={saya.batalMenuju}
          onPusatMulaiGeser={() => setTerangkat(true)}
          onPusatChange={(lat, lng, zoom) => {
            setPusat({ lat, lng, zoom });
            setTerangkat(false);
          }}
        />
        <PinPusat terangkat={terangkat} warna={tempelan ? aset?.warna : undefined} />
        <KendaliPeta
          mapType={mapType}
          onMapType={setMapType}
          onPerbesar={() => peta.current?.zoomIn()}
          onPerkecil={() => peta.current?.zoomOut()}
          onSaya={() => saya.menuju()}
          mencariSaya={saya.isRequested}
        />
      </View>
      <PanelTitik
        titik={pusat}
        pin={pin}
        tempelan={tempelan}
        jenisAset={aset?.jenis}
        galatLokasi={saya.error}
        tanpaPeta={tanpaPeta}
        onPakai={() => onPakai(pusat.lat, pusat.lng)}
        onPilihAset={pilihAset}
      />
    </>
  );
}

/** The layer as small points, which stay the same while the map moves. */
function useTitikAset(daftar: LapisanAset['daftar'] = TANPA_ASET, warna?: string) {
  return useMemo(() => daftar.map(({ id, lat, lng }) => ({ id, lat, lng, color: warna })), [daftar, warna]);
}

const gaya = StyleSheet.create({ peta: { flex: 1 } });
