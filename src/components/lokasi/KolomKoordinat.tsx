import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { KolomIsian } from '@/shared/ui/BingkaiKolom';
import { Text } from '@/shared/ui/Text';

import { koordinatRingkas } from './isian-koordinat';

interface KolomKoordinatProps {
  label: string;
  value: string;
  editable?: boolean;
  onChangeText: (teks: string) => void;
}

/** A coordinate field. It shows a rounded value while it has no focus; the form keeps the full one. */
export function KolomKoordinat({ label, value, editable = true, onChangeText }: KolomKoordinatProps) {
  const [fokus, setFokus] = useState(false);
  return (
    <KolomIsian
      aria-label={label === 'Lat' ? 'Latitude' : 'Longitude'}
      value={fokus ? value : koordinatRingkas(value)}
      onChangeText={onChangeText}
      onFocus={() => setFokus(true)}
      onBlur={() => setFokus(false)}
      editable={editable}
      // On Android that's the whole keyboard. Its number pad may have a decimal comma only, which no form reads.
      keyboardType="numbers-and-punctuation"
      placeholder="—"
      maxFontSizeMultiplier={PEMBESARAN}
      style={gaya.kolom}
      gayaKotak={gaya.kotak}
      gayaTeks={gaya.isian}
      awal={
        <Text variant="rubrik" style={gaya.label} maxFontSizeMultiplier={1}>
          {label}
        </Text>
      }
    />
  );
}

/** The largest font scale. Two fields stand side by side, and no digit may be cut off. */
const PEMBESARAN = 1.15;

const gaya = StyleSheet.create({
  kolom: { flex: 1 },
  kotak: { paddingHorizontal: 0 },
  // Lies over the input, so that a tap on it lands in the field.
  label: { position: 'absolute', left: 8, letterSpacing: 0, pointerEvents: 'none' },
  isian: { paddingLeft: 39, paddingRight: 2, fontSize: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
