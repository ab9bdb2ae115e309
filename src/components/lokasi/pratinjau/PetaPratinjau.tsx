import Expand from 'lucide-react-native/icons/expand';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Image } from '@/platform/image';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

import { lebarPin, Pin, tinggiPin, UKURAN_PIN } from '../Pin';
import { BAYANGAN_PIN, latarAtribusi, latarMengambang } from '../warna';
import { PetaPenuh } from './PetaPenuh';
import { useMozaik } from './use-mozaik';

interface PetaPratinjauProps {
  latitude: number;
  longitude: number;
  tinggi: number;
  zoom?: number;
  /** The title of the full map. */
  judul?: string;
  /** Is called instead of opening the full map. */
  onBuka?: () => void;
  tanpaBingkai?: boolean;
  labelBuka?: string;
}

/** Where a point lies, without the map renderer. A tap opens the real map. */
export function PetaPratinjau({ latitude, longitude, tinggi, zoom = 16, ...props }: PetaPratinjauProps) {
  const { judul = 'Lokasi', onBuka, tanpaBingkai = false, labelBuka } = props;
  const gaya = gayaPratinjau(useWarna());
  const [lebar, setLebar] = useState(0);
  const [terbuka, setTerbuka] = useState(false);
  const { tile, selesai } = useMozaik(latitude, longitude, zoom, lebar, tinggi);
  return (
    <>
      <Sentuh
        aria-label={labelBuka ?? 'Buka peta interaktif'}
        onPress={onBuka ?? (() => setTerbuka(true))}
        onLayout={({ nativeEvent }) => setLebar(Math.round(nativeEvent.layout.width))}
        style={[gaya.kotak, { height: tinggi }, !tanpaBingkai && gaya.bingkai]}
        gayaDitekan={gaya.ditekan}
      >
        <View style={gaya.mozaik}>
          {tile?.map(({ z, x, y, kiri, atas, ukuran, uri }) => (
            <Image
              key={`${z}/${x}/${y}@${kiri},${atas}`}
              uri={uri}
              transition={120}
              cachePolicy="memory-disk"
              style={{ position: 'absolute', left: kiri, top: atas, width: ukuran, height: ukuran }}
            />
          ))}
        </View>
        {selesai && !tile && (
          <Text numberOfLines={1} style={gaya.tanpaLatar}>
            Latar peta tidak tersedia
          </Text>
        )}
        {lebar > 0 && <PinDiTengah x={lebar / 2} y={tinggi / 2} />}
        <View style={[gaya.buka, labelBuka !== undefined && gaya.bukaBerlabel]}>
          <Expand size={labelBuka === undefined ? 14 : 12} strokeWidth={2.4} color={gaya.labelBuka.color} />
          {labelBuka !== undefined && <Text style={gaya.labelBuka}>{labelBuka}</Text>}
        </View>
        {tile && tile.length > 0 && <Text style={gaya.atribusi}>© OpenStreetMap</Text>}
      </Sentuh>
      {!onBuka && (
        <PetaPenuh
          latitude={latitude}
          longitude={longitude}
          zoom={zoom}
          judul={judul}
          visible={terbuka}
          onClose={() => setTerbuka(false)}
        />
      )}
    </>
  );
}

/** Draws the pin with its tip at this point. */
function PinDiTengah({ x, y }: { x: number; y: number }) {
  return (
    <>
      <View style={[gayaPin.bayangan, { left: x - 6, top: y - 3 }]} />
      <View style={[gayaPin.pin, { left: x - lebarPin(UKURAN_PIN) / 2, top: y - tinggiPin(UKURAN_PIN) }]}>
        <Pin />
      </View>
    </>
  );
}

const gayaPin = StyleSheet.create({
  bayangan: {
    position: 'absolute',
    width: 12,
    height: 6,
    borderRadius: '50%',
    backgroundColor: BAYANGAN_PIN,
    pointerEvents: 'none',
  },
  pin: { position: 'absolute', pointerEvents: 'none' },
});

const gayaPratinjau = buatGaya((palet) =>
  StyleSheet.create({
    kotak: { overflow: 'hidden', borderColor: palet.garis, backgroundColor: palet.abu[200] },
    // Makes a night map of the day map, as the large map does.
    mozaik: {
      ...StyleSheet.absoluteFill,
      ...(palet.gelap && { filter: 'invert(0.92) hue-rotate(180deg) saturate(0.3)' }),
    },
    bingkai: { borderWidth: 1, borderRadius: radius.lg },
    ditekan: { opacity: 0.92 },
    tanpaLatar: {
      position: 'absolute',
      left: 8,
      right: 8,
      bottom: 10,
      textAlign: 'center',
      fontSize: 11,
      color: palet.sekunderLembut,
    },
    buka: {
      position: 'absolute',
      top: 8,
      right: 8,
      minWidth: 28,
      minHeight: 28,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 5,
      borderRadius: 8,
      backgroundColor: latarMengambang(palet),
    },
    bukaBerlabel: { paddingHorizontal: 8 },
    labelBuka: { fontSize: 11.5, fontWeight: '700', color: palet.teks },
    atribusi: {
      position: 'absolute',
      left: 0,
      bottom: 0,
      paddingHorizontal: 5,
      paddingVertical: 1,
      borderTopRightRadius: 5,
      fontSize: 9,
      color: palet.teks,
      backgroundColor: latarAtribusi(palet),
    },
  }),
);
