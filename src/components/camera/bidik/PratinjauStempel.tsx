/*
 * Shows a live preview of the photo's stamp over the viewfinder: a small map, the time, the
 * address, the coordinate with its accuracy, and the brand line. The position comes in from the
 * caller, the address is looked up from it, and `barisStempel` turns both into the lines of text.
 * The panel is memoised and the ticking clock is a component of its own, so a second passing
 * redraws one line and not the map. The panel lets touches through to the picture, except on the
 * refresh button.
 */
import { LinearGradient } from 'expo-linear-gradient';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useMozaik } from '@/components/lokasi/pratinjau/use-mozaik';
import { Image } from '@/platform/image';
import type { DeviceLocation } from '@/platform/location/types';
import { barisStempel, formatDateWita, teksAkurasi, teksKoordinat } from '@/shared/foto/stempel/isi';
import { WARNA_STEMPEL } from '@/shared/foto/stempel/warna';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useReverseGeocode } from '@/shared/lokasi/reverse-geocode';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { jamWita } from '@/shared/util/wita';

import { WARNA_KAMERA } from '../warna';

/**
 * Both the size of the map's box and the size asked of useMozaik; the two have to match for the
 * tiles to fill the box.
 */
const SISI_PETA = 78;
const ZOOM_PETA = 15;

interface PratinjauStempelProps {
  /**
   * Null until a position is known; the map is then an empty square.
   */
  posisi: DeviceLocation | null;
  onPerbarui: () => void;
}

/** What the stamp will say, shown before the shot. It is no part of the picture. */
export const PratinjauStempel = memo(function PratinjauStempel({ posisi, onPerbarui }: PratinjauStempelProps) {
  // Hooks have to run on each render, so without a position this one is called with nulls rather
  // than skipped.
  const { address } = useReverseGeocode(posisi?.latitude ?? null, posisi?.longitude ?? null);
  // Spreading a null position adds nothing, so the lines are then built from the address alone.
  const { alamat, merek } = barisStempel({ ...posisi, address });
  // The refresh button sits beside this text and goes with it: no accuracy, no button.
  const akurasi = teksAkurasi(posisi?.accuracy);
  return (
    <View style={gaya.panel}>
      <LinearGradient colors={WARNA_STEMPEL.panel} start={[0, 0]} end={[1, 0]} style={gaya.gradasi} />
      {posisi ? <PetaKecil {...posisi} /> : <View style={[gaya.peta, gaya.petaKosong]} />}
      <View style={gaya.kolom}>
        <JamLangsung />
        {alamat ? (
          <Text numberOfLines={2} style={[gaya.teks, gaya.alamat]}>
            {alamat}
          </Text>
        ) : null}
        {/* On a narrow picture the accuracy moves to the next line, and the coordinate stays in one piece. */}
        <View style={[gaya.baris, gaya.membungkus]}>
          <Text style={[gaya.teks, gaya.koordinat]}>{teksKoordinat(posisi ?? {})}</Text>
          {akurasi ? (
            <View style={gaya.baris}>
              <Text style={[gaya.teks, gaya.koordinat]}>{akurasi}</Text>
              <TombolIkon
                label="Perbarui lokasi"
                Icon={RefreshCw}
                sisi={22}
                ukuranIkon={12}
                warna={WARNA_KAMERA.teksLembut}
                style={gaya.perbarui}
                onPress={() => onPerbarui()}
              />
            </View>
          ) : null}
        </View>
        <Text style={[gaya.teks, gaya.merek]}>{merek}</Text>
      </View>
    </View>
  );
});

/**
 * Keeps the tick in its own state, so that its parent isn't rendered each second.
 */
function JamLangsung() {
  // `Date.now` is passed uncalled, so React calls it just for the first render.
  const [kini, setKini] = useState(Date.now);
  useEffect(() => {
    const detak = setInterval(() => setKini(Date.now()), 1000);
    // Without this the timer would go on ticking after the panel is gone.
    return () => clearInterval(detak);
  }, []);
  // Date and time are formatted from the same instant, so they can't disagree around midnight.
  return <Text style={[gaya.teks, gaya.jam]}>{`${formatDateWita(kini)}  ${jamWita(kini)}`}</Text>;
}

/**
 * Split off so that useMozaik runs only when there is a position, as a hook can't be called
 * conditionally.
 */
function PetaKecil({ latitude, longitude }: Koordinat) {
  const { tile } = useMozaik(latitude, longitude, ZOOM_PETA, SISI_PETA, SISI_PETA);
  // The tiles are placed absolutely, so the dot is the only child in the layout, and the box
  // centres it. Without tiles the box looks as it does with no position, and has no dot.
  return (
    <View style={[gaya.peta, !tile && gaya.petaKosong]}>
      {tile?.map(({ z, x, y, kiri, atas, ukuran, uri }) => (
        <Image
          key={`${z}/${x}/${y}`}
          uri={uri}
          cachePolicy="memory-disk"
          style={{ position: 'absolute', left: kiri, top: atas, width: ukuran, height: ukuran }}
        />
      ))}
      {tile && <View style={gaya.titik} />}
    </View>
  );
}

/**
 * The containers use 'box-none' and the texts, gradient and map use 'none'. One left out would
 * block taps, drags and pinches on the part of the picture it covers.
 */
const gaya = StyleSheet.create({
  panel: {
    position: 'absolute',
    left: 10,
    right: 10,
    bottom: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.sm,
    pointerEvents: 'box-none',
  },
  gradasi: { position: 'absolute', inset: 0, borderRadius: 10, pointerEvents: 'none' },
  peta: {
    width: SISI_PETA,
    height: SISI_PETA,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: WARNA_STEMPEL.tepiPeta,
    backgroundColor: WARNA_STEMPEL.peta,
    pointerEvents: 'none',
  },
  petaKosong: { borderColor: WARNA_STEMPEL.tepiPetaKosong, backgroundColor: WARNA_STEMPEL.petaKosong },
  titik: {
    width: 14,
    height: 14,
    borderRadius: radius.full,
    borderWidth: 2.5,
    borderColor: WARNA_STEMPEL.tepiTitik,
    backgroundColor: WARNA_STEMPEL.titik,
  },
  kolom: { flex: 1, gap: 2, pointerEvents: 'box-none' },
  baris: { flexDirection: 'row', alignItems: 'center', columnGap: spacing.sm, pointerEvents: 'box-none' },
  membungkus: { flexWrap: 'wrap', rowGap: spacing.xs },
  perbarui: { marginVertical: -4, backgroundColor: WARNA_KAMERA.tombolDiFoto },
  // The shadow keeps the lines legible against a bright sky or road.
  teks: {
    fontSize: 11,
    lineHeight: 14,
    color: WARNA_STEMPEL.koordinat,
    textShadowColor: WARNA_STEMPEL.bayangan,
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 3,
    pointerEvents: 'none',
  },
  jam: { fontSize: 14, lineHeight: 18, fontWeight: '700', color: WARNA_STEMPEL.teks },
  alamat: { color: WARNA_STEMPEL.teks },
  koordinat: { flexShrink: 1, fontWeight: '500', fontVariant: ['tabular-nums'] },
  merek: { fontSize: 10, fontWeight: '600', color: WARNA_STEMPEL.merek },
});
