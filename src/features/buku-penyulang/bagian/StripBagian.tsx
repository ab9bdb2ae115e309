/*
 * Draws a row of tabs that scrolls sideways, one per section it is given, and reports the key of a
 * tapped one. It keeps no state: the caller owns the active key, so a tap changes nothing here
 * until the caller passes a new one back in.
 */
import { StyleSheet, View } from 'react-native';

import { TEPI } from '@/components/daftar/ukuran';
import { buatGaya } from '@/shared/ui/gaya';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import type { BagianBuku, KunciBagian } from '../bagian-buku';

/**
 * Includes the line of 1 under the strip, so a tab gets 38 of the 39 and its own underline ends
 * right above that line.
 */
export const TINGGI_STRIP = 39;

interface StripBagianProps {
  bagian: readonly BagianBuku[];
  aktif: KunciBagian;
  onPilih: (key: KunciBagian) => void;
}

/** The sections of the book. A tap scrolls to one. */
export function StripBagian({ bagian, aktif, onPilih }: StripBagianProps) {
  const gaya = gayaStrip(useWarna());
  return (
    <View style={gaya.strip}>
      <GulirSamping role="tablist" contentContainerStyle={gaya.isi}>
        {bagian.map(({ key, label }) => (
          <Sentuh
            key={key}
            role="tab"
            aria-selected={key === aktif}
            onPress={() => onPilih(key)}
            style={[gaya.tab, key === aktif && gaya.aktif]}
          >
            <Text variant="label" warna={key === aktif ? 'aksen' : 'redup'} style={gaya.label}>
              {label}
            </Text>
          </Sentuh>
        ))}
      </GulirSamping>
    </View>
  );
}

/**
 * Each tab has a bottom border of 2 that is transparent until the tab is active. Selecting one
 * only recolours it; a border added on selection would shift the label.
 */
const gayaStrip = buatGaya((palet) =>
  StyleSheet.create({
    strip: {
      height: TINGGI_STRIP,
      borderBottomWidth: 1,
      borderBottomColor: palet.garis,
      backgroundColor: palet.kanvas,
    },
    isi: { paddingHorizontal: TEPI },
    tab: {
      justifyContent: 'center',
      height: TINGGI_STRIP - 1,
      paddingHorizontal: spacing.md,
      borderBottomWidth: 2,
      borderBottomColor: 'transparent',
    },
    aktif: { borderBottomColor: palet.aksen },
    label: { fontWeight: '700' },
  }),
);
