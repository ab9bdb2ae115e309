import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

const SISI_UBIN = 38;

/** From a card's edge to the texts of its rows: the dot and the tile lie before them. */
export const AWAL_TEKS = 20 + SISI_UBIN + spacing.lg;

export interface Rupa {
  Icon: Ikon;
  latar: string;
  ikon: string;
}

export function Ubin({ rupa: { Icon, latar, ikon }, redup = false }: { rupa: Rupa; redup?: boolean }) {
  const palet = useWarna();
  return (
    <View style={[gayaKerangka(palet).ubin, { backgroundColor: redup ? palet.permukaanMuda : latar }]}>
      <Icon size={19} color={redup ? palet.redup : ikon} />
    </View>
  );
}

/** It keeps its place when it is empty, so that read and unread rows align. */
export function TitikBelum({ belum }: { belum: boolean }) {
  const palet = useWarna();
  return <View collapsable={false} style={[gayaKerangka(palet).titik, belum && { backgroundColor: palet.aksenIsi }]} />;
}

export function JudulSeksi({ judul }: { judul: string }) {
  return (
    <Text variant="label" warna="petunjuk" role="heading" aria-level={2} style={gayaKerangka(useWarna()).seksi}>
      {judul}
    </Text>
  );
}

/** What the rows of notices and of pending actions share. */
export const gayaKerangka = buatGaya((palet) =>
  StyleSheet.create({
    seksi: { paddingTop: spacing.xl, paddingBottom: spacing.md, paddingHorizontal: spacing.xl },
    kartu: { marginHorizontal: spacing.lg, overflow: 'hidden', backgroundColor: palet.permukaan },
    atas: { borderTopLeftRadius: radius.xl, borderTopRightRadius: radius.xl },
    bawah: { borderBottomLeftRadius: radius.xl, borderBottomRightRadius: radius.xl },
    garis: { height: StyleSheet.hairlineWidth, marginLeft: AWAL_TEKS, backgroundColor: palet.garis },
    baris: { flexDirection: 'row', alignItems: 'center', minHeight: 62, paddingVertical: 10, paddingRight: 14 },
    titik: { width: 6, height: 6, marginHorizontal: 7, borderRadius: radius.full },
    ubin: {
      width: SISI_UBIN,
      height: SISI_UBIN,
      marginRight: spacing.lg,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.lg,
    },
    teks: { flex: 1, gap: 2 },
    tebal: { fontWeight: '700' },
  }),
);
