import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import type { KelompokNilai } from '@/shared/dashboard/kelompok';
import { buatGaya } from '@/shared/ui/gaya';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

export interface BarisSebaran extends KelompokNilai {
  /** Drawn smaller behind the label. It is part of the row's value. */
  labelKecil?: string;
}

export const LEBAR_PANAH = 32;

const UKURAN_LABEL = 12.5;
/** A name rather shrinks to this than it is cut short. */
const LABEL_TERKECIL = 11.5;

interface BarisProps {
  b: BarisSebaran;
  sel: readonly string[];
  lebarKolom: readonly number[];
  /** How far the phone's font-size setting enlarges the cells. */
  pembesaran: number;
  /** From the row's edge to its label. */
  jorok: number;
  /** In percent of the row. */
  lebarBatang?: number;
  terpilih: boolean;
  onPress?: () => void;
  panah?: { buka: boolean; onPress: () => void };
  anak?: boolean;
}

/** One row of a distribution table, with its value as a bar behind it. */
export function BarisTabel(props: BarisProps) {
  const { b, sel, lebarKolom, pembesaran, jorok, lebarBatang = 0, terpilih, onPress, panah, anak = false } = props;
  const gaya = gayaBaris(useWarna());
  const skalaTerkecil = LABEL_TERKECIL / (UKURAN_LABEL * useSkalaHuruf());
  const gayaIsi = [gaya.isiBaris, { paddingLeft: jorok }];
  const isi = (
    <>
      <Text
        warna={terpilih ? 'aksen' : anak ? 'sekunderLembut' : 'teks'}
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={skalaTerkecil}
        style={[gaya.penuh, gaya.label, terpilih && gaya.tebal]}
      >
        {b.label}
        {b.labelKecil ? <Text style={gaya.labelKecil}>{b.labelKecil}</Text> : null}
      </Text>
      {sel.map((teks, index) => {
        const utama = index === 0 && !anak;
        return (
          <Text
            key={index}
            warna={utama ? 'teks' : 'sekunderLembut'}
            numberOfLines={1}
            adjustsFontSizeToFit
            maxFontSizeMultiplier={pembesaran}
            style={[gaya.angka, utama && gaya.tebal, { width: lebarKolom[index] }]}
          >
            {teks}
          </Text>
        );
      })}
    </>
  );
  return (
    <View style={[gaya.baris, anak && gaya.latarAnak, terpilih && gaya.terpilih]}>
      {lebarBatang > 0 && <View style={[gaya.batang, { width: `${Math.min(100, lebarBatang)}%` }]} />}
      {onPress ? (
        <Sentuh aria-selected={terpilih} aria-expanded={panah?.buka} hitSlop={0} onPress={onPress} style={gayaIsi}>
          {isi}
        </Sentuh>
      ) : (
        <View accessible style={gayaIsi}>
          {isi}
        </View>
      )}
      {panah && (
        <TombolIkon
          Icon={panah.buka ? ChevronDown : ChevronRight}
          label={`${panah.buka ? 'Tutup' : 'Buka'} rincian ${b.label}`}
          ukuranIkon={16}
          // Its left end is the card's edge, beyond which nothing takes a touch.
          hitSlop={{ right: TARGET_SENTUH - LEBAR_PANAH }}
          style={gaya.panah}
          onPress={panah.onPress}
        />
      )}
    </View>
  );
}

const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({
    penuh: { flex: 1 },
    label: { fontSize: UKURAN_LABEL, fontWeight: '500' },
    tebal: { fontWeight: '700' },
    baris: { borderBottomWidth: 1, borderBottomColor: palet.garisHalus },
    latarAnak: { backgroundColor: palet.permukaanMuda },
    terpilih: { backgroundColor: palet.aksenTint },
    batang: {
      position: 'absolute',
      top: 5,
      bottom: 5,
      left: 0,
      borderTopRightRadius: 6,
      borderBottomRightRadius: 6,
      backgroundColor: palet.aksenTint,
    },
    isiBaris: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: TARGET_SENTUH,
      paddingRight: spacing.lg,
    },
    // The arrow lies over the row, since a button can't stand inside another.
    panah: { position: 'absolute', width: LEBAR_PANAH, height: TARGET_SENTUH },
    labelKecil: { fontSize: 10.5 },
    angka: { textAlign: 'right', fontSize: 12, letterSpacing: -0.3, fontVariant: ['tabular-nums'] },
  }),
);
