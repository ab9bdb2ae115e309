/*
 * Offers the zoom presets as a row of radio buttons. The selection isn't stored: it is worked out
 * from the current zoom, so a pinch lights or clears a preset as well.
 */
import { StyleSheet, View } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { WARNA_KAMERA } from '../warna';
import { PRESET_ZOOM } from '../zoom';

/**
 * How far the zoom may lie from a preset and still count as it, on the scale of `posisi`.
 */
const DEKAT = 0.03;

export function PresetZoom({ zoom, onPilih }: { zoom: number; onPilih: (zoom: number) => void }) {
  return (
    <View role="radiogroup" aria-label="Zoom" style={gaya.baris}>
      {PRESET_ZOOM.map(({ label, posisi }) => {
        // For a preset at 0.5, a zoom of 0.52 lights it and 0.54 doesn't. Between presets none is
        // lit.
        const aktif = Math.abs(zoom - posisi) <= DEKAT;
        return (
          <Sentuh
            key={label}
            role="radio"
            aria-checked={aktif}
            onPress={() => onPilih(posisi)}
            style={[gaya.tombol, aktif && gaya.aktif]}
          >
            <Text style={aktif ? gaya.labelAktif : gaya.label}>{label}</Text>
          </Sentuh>
        );
      })}
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', justifyContent: 'center', gap: spacing.md },
  tombol: {
    minWidth: 48,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: WARNA_KAMERA.tombol,
  },
  aktif: { backgroundColor: WARNA_KAMERA.aktif },
  label: { fontSize: 13, fontWeight: '600', color: WARNA_KAMERA.teksLembut },
  labelAktif: { fontSize: 13, fontWeight: '800', color: WARNA_KAMERA.teksDiAktif },
});
