/*
 * Draws a bar of cells side by side, each with a label, a value and a press handler that the
 * caller supplies. A value is fitted in two steps: the layout reports the width of its cell, then
 * nilaiMuat picks the text and scale for it. The bar knows nothing of the choices themselves; the
 * measured widths are its one piece of state.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { JARAK, RADIUS_KARTU, TEPI } from '@/components/daftar/ukuran';
import { buatGaya } from '@/shared/ui/gaya';
import { perkiraanLebar, useSkalaHuruf } from '@/shared/ui/huruf';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing, TARGET_SENTUH } from '@/shared/ui/token';

export interface PetakPemilih {
  key: string;
  label: string;
  nilai: string;
  /** Nothing is chosen yet. */
  kosong?: boolean;
  disabled?: boolean;
  /** Its share of the bar's width. */
  bobot?: number;
  onPress: () => void;
}

/**
 * Text shrinks no further than this. Words are dropped first.
 */
const SKALA_TERKECIL = 0.85;

/**
 * What a cell of this width shows of its value, and how much smaller than usual. The units of an area often begin with the same word,
 * so the beginning gives way: "…Timur".
 */
export function nilaiMuat(nilai: string, lebar: number): { teks: string; skala: number } {
  const kata = nilai.split(' ');
  // The candidates run from the full value down to its last word: "Lawaro Kota Timur" gives
  // itself, "…Kota Timur" and "…Timur".
  const pilihan = kata.map((_, dari) => (dari === 0 ? nilai : `…${kata.slice(dari).join(' ')}`));
  const skala = (teks: string) => Math.min(1, lebar / perkiraanLebar(teks, fontSize.base));
  // The first candidate that fits at 0.85 or more is the longest one. If none fits, the last word
  // is taken at 0.85, and the single line of the Text cuts what is too wide.
  const teks = pilihan.find((satu) => skala(satu) >= SKALA_TERKECIL) ?? pilihan.at(-1)!;
  return { teks, skala: Math.max(SKALA_TERKECIL, skala(teks)) };
}

function Nilai({ nilai, kosong }: { nilai: string; kosong: boolean }) {
  const skalaHuruf = useSkalaHuruf();
  // Infinity until the first layout, so the full value is drawn at scale 1 before its width is
  // known.
  const [lebar, setLebar] = useState(Infinity);
  // The estimate is made for the base size, so the width is divided by the font scale: 120 points
  // at a scale of 1.5 are treated like 80.
  const { teks, skala } = nilaiMuat(nilai, lebar / skalaHuruf);
  return (
    <View onLayout={({ nativeEvent }) => setLebar(nativeEvent.layout.width)}>
      <Text
        variant="label"
        warna={kosong ? 'sekunderLembut' : 'teks'}
        numberOfLines={1}
        style={[!kosong && gaya.tebal, { fontSize: fontSize.base * skala }]}
      >
        {teks}
      </Text>
    </View>
  );
}

/** What the screen is about, as a row of choices. Each opens a sheet. */
export function BilahPemilih({ petak }: { petak: readonly PetakPemilih[] }) {
  const palet = useWarna();
  const bertema = gayaBilah(palet);
  return (
    <View style={bertema.bilah}>
      {petak.map(({ key, label, nilai, kosong = false, disabled, bobot = 1, onPress }, ke) => (
        <Sentuh
          key={key}
          aria-label={`${label}: ${nilai}`}
          disabled={disabled}
          onPress={onPress}
          style={[bertema.petak, { flexGrow: bobot }, ke > 0 && bertema.sekat]}
        >
          <View style={gaya.isi}>
            <Text variant="keterangan" numberOfLines={1}>
              {label}
            </Text>
            <Nilai nilai={nilai} kosong={kosong} />
          </View>
          <ChevronDown size={14} color={palet.redup} />
        </Sentuh>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({ isi: { flex: 1 }, tebal: { fontWeight: '700' } });

/**
 * With a flexBasis of 0 the cells share the width by bobot: weights of 1, 1.3 and 1 give the
 * middle one about 39 percent.
 */
const gayaBilah = buatGaya((palet) =>
  StyleSheet.create({
    bilah: {
      flexDirection: 'row',
      marginHorizontal: TEPI,
      marginBottom: JARAK,
      borderWidth: 1,
      borderRadius: RADIUS_KARTU,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
      overflow: 'hidden',
    },
    petak: {
      flexBasis: 0,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.xs,
      minWidth: 0,
      minHeight: TARGET_SENTUH,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.xs,
    },
    sekat: { borderLeftWidth: 1, borderLeftColor: palet.garisHalus },
  }),
);
