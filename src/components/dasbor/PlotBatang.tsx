import { StyleSheet, View } from 'react-native';

import { puncak, skalaAtas, teksTengah, type BatangWaktu, type SatuanBatang } from '@/shared/dashboard/deret-waktu';
import { langkahLabel } from '@/shared/dashboard/grafik-waktu';
import { labelTanggal } from '@/shared/dashboard/waktu';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { brand } from '@/shared/ui/token';

import { LabelSumbu } from './LabelSumbu';
import { useLebar } from './use-lebar';

interface Props {
  batang: readonly BatangWaktu[];
  unit: SatuanBatang;
  terpilih: ReadonlySet<string>;
  onPilih: (kunci: string) => void;
  format: (nilai: number) => string;
}

const TINGGI = 104;
const LEBAR_SUMBU = 28;

/** A bar for each day or month. The whole height of its slot takes the tap, also where the bar is low. */
export function PlotBatang({ batang, unit, terpilih, onPilih, format }: Props) {
  const gaya = gayaPlot(useWarna());
  const { lebar, onLayout } = useLebar();
  const atas = skalaAtas(puncak(batang)?.nilai ?? 0);
  const lebarBatang = Math.min(16, Math.max(3, (0.68 * lebar) / batang.length));
  const langkah = langkahLabel(batang.length, lebar, unit);

  return (
    <View style={gaya.grafik}>
      <View aria-hidden style={gaya.sumbu}>
        {[format(atas), teksTengah(atas, format), format(0)].map((teks, index) => (
          <Text key={index} warna="redup" numberOfLines={1} style={gaya.angka}>
            {teks}
          </Text>
        ))}
      </View>
      <View style={gaya.plot} onLayout={onLayout}>
        <View style={gaya.garisTengah} />
        {batang.map(({ kunci, nilai }) => {
          const dipilih = terpilih.has(kunci);
          return (
            <Sentuh
              key={kunci}
              aria-label={`${labelTanggal(kunci)}: ${format(nilai)}`}
              aria-selected={dipilih}
              onPress={() => onPilih(kunci)}
              style={gaya.slot}
            >
              <View
                style={[
                  gaya.batang,
                  { width: lebarBatang, height: nilai > 0 ? Math.max(2, (nilai / atas) * TINGGI) : 0 },
                  dipilih ? gaya.dipilih : terpilih.size > 0 && gaya.pudar,
                ]}
              />
            </Sentuh>
          );
        })}
      </View>
      <LabelSumbu
        label={batang.map(({ kunci }, index) =>
          index % langkah === 0 ? (labelTanggal(kunci).split(' ')[0] ?? '') : '',
        )}
      />
    </View>
  );
}

const gayaPlot = buatGaya((palet) =>
  StyleSheet.create({
    grafik: { marginTop: 10, paddingLeft: LEBAR_SUMBU },
    // The figures may reach into the card's margin, so that "10.000" isn't cut off.
    sumbu: {
      position: 'absolute',
      top: -6,
      left: -11,
      width: LEBAR_SUMBU + 8,
      height: TINGGI + 12,
      justifyContent: 'space-between',
    },
    angka: { fontSize: 10, lineHeight: 12, letterSpacing: -0.2, textAlign: 'right' },
    plot: {
      flexDirection: 'row',
      borderTopWidth: 1,
      borderTopColor: palet.garisHalus,
      borderBottomWidth: 1,
      borderBottomColor: palet.garis,
    },
    garisTengah: {
      position: 'absolute',
      top: TINGGI / 2,
      left: 0,
      right: 0,
      height: 1,
      backgroundColor: palet.garisHalus,
    },
    slot: { flex: 1, height: TINGGI, alignItems: 'center', justifyContent: 'flex-end' },
    // The brand's blues are too dark for the dark theme's surface.
    batang: {
      borderTopLeftRadius: 3,
      borderTopRightRadius: 3,
      backgroundColor: palet.gelap ? brand.primaryLight : brand.primary,
    },
    dipilih: { backgroundColor: palet.gelap ? palet.aksen : brand.primaryDark },
    pudar: { opacity: 0.3 },
  }),
);
