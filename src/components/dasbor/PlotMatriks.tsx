import { StyleSheet, View, type GestureResponderEvent } from 'react-native';

import type { BarisMatriks, MatriksWaktu } from '@/shared/dashboard/deret-waktu';
import { kunciSel, renggangkan } from '@/shared/dashboard/grafik-waktu';
import { labelKolom } from '@/shared/dashboard/waktu';
import { buatGaya } from '@/shared/ui/gaya';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fmtBulat } from '@/shared/util/angka';

import { LabelSumbu } from './LabelSumbu';
import { useLebar } from './use-lebar';
import { skalaPanas } from './warna';

interface Props {
  matriks: MatriksWaktu;
  /** By `kunciSel`. */
  terpilih: ReadonlySet<string>;
  onPilih: (baris: string, kunci: string) => void;
}

const LEBAR_LABEL = 70;
/** The name of a month with some room behind it. */
const LEBAR_BULAN = 22;

/** A heat map. Each strip finds the tapped cell by itself, which spares a button for each of hundreds of cells. */
export function PlotMatriks({ matriks: { satuan, kolom, baris }, terpilih, onPilih }: Props) {
  const palet = useWarna();
  const gaya = gayaMatriks(palet);
  const skala = skalaPanas(palet);
  const { lebar, onLayout } = useLebar();
  const lebarBulan = LEBAR_BULAN * useSkalaHuruf();
  const lebarSel = Math.max(1, (lebar - LEBAR_LABEL) / kolom.length);
  const label = kolom.map((kunci, index) => labelKolom(kunci, satuan, { index, jumlah: kolom.length }));
  const kolomPerBulan = lebar > 0 && satuan !== 'hari' ? Math.ceil(lebarBulan / lebarSel) : 1;

  function ketuk({ label, sel }: BarisMatriks, acara: GestureResponderEvent) {
    // A browser would follow the touch with a click, on whatever the new filter chip has pushed under the finger.
    acara.preventDefault();
    const kena = sel[Math.floor(acara.nativeEvent.locationX / lebarSel)];
    if (kena) onPilih(label, kena.kunci);
  }

  return (
    <View testID="matriks" style={gaya.matriks} onLayout={onLayout}>
      {baris.map((satu) => (
        <View key={satu.label} style={gaya.baris}>
          <Text aria-hidden warna="sekunderLembut" numberOfLines={1} style={gaya.label}>
            {satu.label}
          </Text>
          <View
            accessible
            aria-label={`${satu.label}: ${fmtBulat(satu.total)}`}
            onStartShouldSetResponder={() => true}
            onResponderRelease={(acara) => ketuk(satu, acara)}
            style={gaya.pita}
          >
            {satu.sel.map(({ kunci, tingkat, nanti }) => (
              <View
                key={kunci}
                style={[
                  gaya.sel,
                  nanti ? gaya.nanti : { backgroundColor: skala[tingkat] },
                  terpilih.has(kunciSel(satu.label, kunci)) && gaya.dipilih,
                ]}
              />
            ))}
          </View>
        </View>
      ))}
      <View style={gaya.sumbu}>
        <LabelSumbu label={renggangkan(label, kolomPerBulan)} />
      </View>
      <View aria-hidden style={gaya.legenda}>
        <Text warna="redup" style={gaya.teksLegenda}>
          Sedikit
        </Text>
        {skala.map((warna) => (
          <View key={warna} style={[gaya.contoh, { backgroundColor: warna }]} />
        ))}
        <Text warna="redup" style={gaya.teksLegenda}>
          Banyak
        </Text>
      </View>
    </View>
  );
}

const gayaMatriks = buatGaya((palet) =>
  StyleSheet.create({
    matriks: { gap: 2 },
    baris: { flexDirection: 'row', alignItems: 'center' },
    label: { width: LEBAR_LABEL, paddingRight: 4, fontSize: 10, fontWeight: '500' },
    pita: { flex: 1, flexDirection: 'row', gap: 1, height: 20, pointerEvents: 'box-only' },
    // Every cell has a border, so that one that shows it is no wider than the others.
    sel: { flex: 1, borderRadius: 2, borderWidth: 1, borderColor: 'transparent' },
    nanti: { borderColor: palet.garisHalus },
    dipilih: { borderColor: palet.teks },
    sumbu: { marginLeft: LEBAR_LABEL },
    legenda: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 3, marginTop: 4 },
    teksLegenda: { marginHorizontal: 2, fontSize: 10 },
    contoh: { width: 10, height: 10, borderRadius: 2 },
  }),
);
