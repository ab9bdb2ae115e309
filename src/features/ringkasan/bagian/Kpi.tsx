import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';

import { warnaNadaRingkasan, type NadaRingkasan } from '../warna';

interface KpiProps {
  label: string;
  nilai: string;
  nada?: NadaRingkasan | false;
  /** A small line under the label. */
  ket?: string | false | null;
  /** Makes the tile a button. */
  onPress?: () => void;
}

/** A headline figure, three of which stand in a row of `KisiKpi`. */
export function Kpi({ label, nilai, nada, ket, onPress }: KpiProps) {
  const palet = useWarna();
  const gaya = gayaKpi(palet);
  const pembesaran = usePembesaranMuat();
  const isi = (
    <>
      <Text numberOfLines={1} style={[gaya.nilai, { color: warnaNadaRingkasan(palet, nada || null, palet.teks) }]}>
        {nilai}
      </Text>
      <Text
        variant="keterangan"
        warna="sekunderLembut"
        numberOfLines={2}
        // Or a long word would be split between its letters.
        maxFontSizeMultiplier={pembesaran}
      >
        {label}
      </Text>
      {ket ? (
        <Text numberOfLines={1} maxFontSizeMultiplier={pembesaran} style={gaya.ket}>
          {ket}
        </Text>
      ) : null}
    </>
  );
  if (!onPress) return <View style={gaya.ubin}>{isi}</View>;
  return (
    <Sentuh aria-label={`${label}: ${nilai}`} onPress={onPress} style={gaya.ubin}>
      {isi}
    </Sentuh>
  );
}

export function KisiKpi({ children }: { children: ReactNode }) {
  return <View style={gayaTetap.kisi}>{children}</View>;
}

const gayaTetap = StyleSheet.create({ kisi: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md } });

const gayaKpi = buatGaya((palet) =>
  StyleSheet.create({
    ubin: {
      flexBasis: '31%',
      flexGrow: 1,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.md,
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garisHalus,
      backgroundColor: palet.permukaan,
    },
    nilai: { fontSize: fontSize.lg, lineHeight: 24, fontWeight: '800', fontVariant: ['tabular-nums'] },
    ket: { fontSize: fontSize.tiny, lineHeight: 15, color: palet.petunjuk },
  }),
);
