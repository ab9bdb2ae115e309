import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { TextInput } from '@/shared/ui/TextInput';

import { koordinatRingkas } from './isian-koordinat';

interface KolomKoordinatProps {
  label: string;
  value: string;
  editable?: boolean;
  onChangeText: (teks: string) => void;
}

/** Shortens what it shows, never what the form holds. */
export function KolomKoordinat({ label, value, editable = true, onChangeText }: KolomKoordinatProps) {
  const palet = useWarna();
  const gaya = gayaKolom(palet);
  const [fokus, setFokus] = useState(false);
  return (
    <View style={[gaya.kotak, fokus && gaya.fokus, !editable && gaya.terkunci]}>
      <View style={gaya.label}>
        <Text style={gaya.teksLabel} maxFontSizeMultiplier={1}>
          {label}
        </Text>
      </View>
      <TextInput
        aria-label={label === 'Lat' ? 'Latitude' : 'Longitude'}
        value={fokus ? value : koordinatRingkas(value)}
        onChangeText={onChangeText}
        onFocus={() => setFokus(true)}
        onBlur={() => setFokus(false)}
        editable={editable}
        // On Android that's the whole keyboard. Its number pad may have a decimal comma only, which no form reads.
        keyboardType="numbers-and-punctuation"
        placeholder="—"
        placeholderTextColor={palet.pudar}
        maxFontSizeMultiplier={PEMBESARAN}
        style={gaya.isian}
      />
    </View>
  );
}

/** Two fields stand side by side, and every digit counts. */
const PEMBESARAN = 1.15;

const gayaKolom = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      flex: 1,
      minHeight: 48,
      borderWidth: 1.5,
      borderRadius: 10,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
    fokus: { borderColor: palet.aksen },
    terkunci: { backgroundColor: palet.permukaanMuda },
    // Lies over the input, so that a tap on it lands in the field.
    label: {
      position: 'absolute',
      left: 8,
      top: 0,
      bottom: 0,
      zIndex: 1,
      justifyContent: 'center',
      pointerEvents: 'none',
    },
    teksLabel: { fontSize: 11, fontWeight: '600', color: palet.redup },
    isian: {
      flex: 1,
      minWidth: 0,
      paddingVertical: 0,
      paddingLeft: 39,
      paddingRight: 2,
      fontSize: 14,
      fontWeight: '600',
      fontVariant: ['tabular-nums'],
      color: palet.teks,
    },
  }),
);
