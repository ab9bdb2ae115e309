import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Periode } from '@/components/daftar/use-periode';
import { useSaklar } from '@/shared/secure/use-setelan';
import { buatGaya } from '@/shared/ui/gaya';
import { RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { warnaTransparan } from '@/shared/ui/kontras';
import { muatNanti } from '@/shared/ui/muat-nanti';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { BAYANGAN_BILAH } from '../warna';
import type { BarisRingkasan } from './ringkasan';

const LembarPeriode = muatNanti(() => import('./LembarPeriode').then((bagian) => bagian.LembarPeriode));

const KUNCI_SEMBUNYI = 'dorirur.home.summaryHidden';

interface PanelRingkasanProps {
  rows: readonly BarisRingkasan[];
  periode: Periode;
}

/** Names the period that the home shows, which a tap changes, and below it a few figures that can be hidden. */
export const PanelRingkasan = memo(function PanelRingkasan({ rows, periode }: PanelRingkasanProps) {
  const palet = useWarna();
  const gaya = gayaPanel(palet);
  const [tersembunyi = false, sembunyikan] = useSaklar(KUNCI_SEMBUNYI);
  const [memilih, setMemilih] = useState(false);
  const tampil = rows.length > 0 && !tersembunyi;
  const Mata = tersembunyi ? EyeOff : Eye;
  return (
    <View style={[gaya.panel, tampil && gaya.lebar]}>
      <View style={gaya.kepala}>
        <Sentuh
          aria-label={`Periode: ${periode.label}. Ketuk untuk mengganti`}
          onPress={() => setMemilih(true)}
          style={gaya.periode}
        >
          <Text warna="aksen" numberOfLines={1} style={gaya.namaPeriode}>
            {periode.label}
          </Text>
          <ChevronDown size={13} color={palet.aksen} />
        </Sentuh>
        {rows.length > 0 && (
          <Sentuh
            aria-label={tersembunyi ? 'Tampilkan ringkasan' : 'Sembunyikan ringkasan'}
            onPress={() => sembunyikan(!tersembunyi)}
            style={gaya.mata}
          >
            <Mata size={14} color={palet.slate[600]} />
          </Sentuh>
        )}
      </View>
      {tampil &&
        rows.map((row, urutan) => (
          <View key={row.key} style={[gaya.baris, urutan > 0 && gaya.bergaris]}>
            <Text numberOfLines={1} style={gaya.label}>
              {row.label}
            </Text>
            <Text style={gaya.nilai}>
              {fmtAngka(row.value)}
              <Text style={gaya.satuan}> {row.unit}</Text>
            </Text>
          </View>
        ))}
      {memilih && <LembarPeriode periode={periode} onClose={() => setMemilih(false)} />}
    </View>
  );
});

const gayaPanel = buatGaya((palet) =>
  StyleSheet.create({
    panel: {
      flexShrink: 1,
      maxWidth: 220,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.sm,
      borderWidth: 1,
      borderRadius: RADIUS_MENGAMBANG,
      borderColor: palet.kacaTepi,
      backgroundColor: palet.kaca,
      boxShadow: BAYANGAN_BILAH,
      pointerEvents: 'box-none',
    },
    lebar: { minWidth: 172 },
    kepala: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.md,
      pointerEvents: 'box-none',
    },
    periode: {
      flexShrink: 1,
      height: 26,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 3,
      paddingHorizontal: spacing.md,
      borderRadius: 8,
      backgroundColor: warnaTransparan(palet.aksen, palet.gelap ? 0.16 : 0.08),
    },
    namaPeriode: { flexShrink: 1, fontSize: fontSize.xs, fontWeight: '700' },
    mata: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
    // With large letters a long figure goes below its label: cut short, two labels would read alike.
    baris: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'baseline',
      columnGap: spacing.md,
      paddingVertical: 3,
      pointerEvents: 'none',
    },
    bergaris: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palet.garis },
    label: { flexShrink: 1, fontSize: fontSize.xs, fontWeight: '500', color: palet.slate[600] },
    nilai: {
      marginLeft: 'auto',
      fontSize: fontSize.base,
      fontWeight: '700',
      fontVariant: ['tabular-nums'],
      color: palet.slate[900],
    },
    satuan: { fontSize: fontSize.rubric, fontWeight: '600', color: palet.petunjuk },
  }),
);
