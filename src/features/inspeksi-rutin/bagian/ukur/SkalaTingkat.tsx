import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

import {
  batasAlat,
  koma,
  LABEL_TINGKAT,
  teksAmbang,
  TINGKAT_UKUR,
  type AlatTier2,
  type AmbangTier2,
  type TingkatUkur,
} from '../../aturan/ukur';
import { ISI_TINGKAT } from './warna';

interface SkalaTingkatProps {
  alat: AlatTier2;
  ambang: AmbangTier2;
  /** The level that applies, or null while there is none. */
  tingkat: TingkatUkur | null;
  dikoreksi: boolean;
}

/** The three levels with their ranges. The one that applies is lit. */
export function SkalaTingkat({ alat, ambang, tingkat, dikoreksi }: SkalaTingkatProps) {
  const palet = useWarna();
  const gaya = gayaSkala(palet);
  const [waspada, kritis] = batasAlat(alat, ambang).map(koma);
  const rentang: Record<TingkatUkur, string> = {
    NORMAL: `< ${waspada}`,
    WASPADA: `≥ ${waspada}`,
    KRITIS: `≥ ${kritis}`,
  };
  const awalan = tingkat ? `Tingkat ${LABEL_TINGKAT[tingkat]}${dikoreksi ? ' (dikoreksi)' : ''} · ` : '';
  return (
    <View accessible aria-live="polite" aria-label={awalan + teksAmbang(alat, ambang)} style={gaya.skala}>
      {TINGKAT_UKUR.map((satu) => {
        const menyala = satu === tingkat;
        const warnaTeks = menyala ? PUTIH : palet.slate[tingkat ? 500 : 700];
        return (
          <View key={satu} style={[gaya.ruas, menyala && { backgroundColor: ISI_TINGKAT[palet.skema][satu] }]}>
            <Text variant="label" numberOfLines={1} style={{ color: warnaTeks }}>
              {LABEL_TINGKAT[satu]}
            </Text>
            <Text variant="keterangan" numberOfLines={1} style={menyala && gaya.diAtasIsi}>
              {rentang[satu]}
            </Text>
          </View>
        );
      })}
    </View>
  );
}

const gayaSkala = buatGaya((palet) =>
  StyleSheet.create({
    skala: { flexDirection: 'row', gap: 3 },
    ruas: {
      flex: 1,
      alignItems: 'center',
      paddingVertical: spacing.xs,
      borderRadius: radius.md,
      backgroundColor: palet.slate[100],
    },
    diAtasIsi: { color: PUTIH },
  }),
);
