import { StyleSheet, View } from 'react-native';

import { useLebar } from '@/components/dasbor/use-lebar';
import { buatGaya } from '@/shared/ui/gaya';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';

import { lebarKolomAngka } from '../aturan/angka';

interface Sel {
  teks: string;
  /** A coloured cell is also bold. */
  warna?: string | false;
}

export interface BarisTabelRingkas {
  kunci: string;
  nama: string;
  sel: readonly Sel[];
  onPress?: () => void;
}

interface TabelProps {
  kolomPertama: string;
  /** Without a width, a column is as wide as its longest text needs. */
  kolom: readonly { judul: string; lebar?: number }[];
  baris: readonly BarisTabelRingkas[];
}

const JARAK_KOLOM = 6;
/** A title of wide letters, such as "ROW", takes this much of the gap before its column. */
const LUBER_JUDUL = 3;
/** With less room for the names, the table scrolls sideways. */
const MIN_LEBAR_NAMA = 64;
/** Of a name in bold letters. */
const LEBAR_HURUF = 7;

/** A compact table of figures. */
export function Tabel({ kolomPertama, kolom, baris }: TabelProps) {
  const gaya = gayaTabel(useWarna());
  const skala = useSkalaHuruf();
  const lebar = kolom.map(({ judul, lebar: tetap }, index) => {
    return (
      tetap ??
      lebarKolomAngka(
        judul,
        baris.map(({ sel }) => sel[index]?.teks ?? ''),
        skala,
      )
    );
  });
  const ruang = useLebar();
  const kataTerpanjang = Math.max(0, ...baris.flatMap(({ nama }) => nama.split(' ').map((kata) => kata.length)));
  const lebarNama = Math.max(MIN_LEBAR_NAMA, kataTerpanjang * LEBAR_HURUF) * skala;
  // A scroll view lets its content be as wide as the longest name on one line, so the width is fixed.
  const perlu = lebarNama + lebar.reduce((jumlah, satu) => jumlah + satu + JARAK_KOLOM, 0);
  return (
    <GulirSamping onLayout={ruang.onLayout}>
      <View style={{ width: Math.max(perlu, ruang.lebar) }}>
        <View style={[gaya.baris, gaya.kepala]}>
          <Text numberOfLines={1} style={[gaya.teksJudul, gaya.nama]}>
            {kolomPertama}
          </Text>
          {kolom.map(({ judul }, index) => (
            <Text
              key={judul}
              numberOfLines={1}
              style={[gaya.teksJudul, gaya.kolomJudul, { width: lebar[index]! + LUBER_JUDUL }]}
            >
              {judul}
            </Text>
          ))}
        </View>
        {baris.map((satu, ke) => (
          <BarisTabel key={satu.kunci} baris={satu} lebar={lebar} terakhir={ke === baris.length - 1} />
        ))}
      </View>
    </GulirSamping>
  );
}

interface BarisProps {
  baris: BarisTabelRingkas;
  lebar: readonly number[];
  terakhir: boolean;
}

function BarisTabel({ baris: { nama, sel, onPress }, lebar, terakhir }: BarisProps) {
  const gaya = gayaTabel(useWarna());
  const Dasar = onPress ? Sentuh : View;
  return (
    <Dasar onPress={onPress} style={[gaya.baris, gaya.isi, !terakhir && gaya.bergaris]}>
      <Text variant="keterangan" warna="teks" numberOfLines={2} style={[gaya.nama, gaya.tebal]}>
        {nama}
      </Text>
      {lebar.map((width, index) => {
        const { teks = '', warna } = sel[index] ?? {};
        return (
          <Text
            key={index}
            numberOfLines={1}
            style={[gaya.angka, gaya.kolom, { width }, !!warna && [gaya.tebal, { color: warna }]]}
          >
            {teks}
          </Text>
        );
      })}
    </Dasar>
  );
}

const gayaTabel = buatGaya((palet) =>
  StyleSheet.create({
    baris: { flexDirection: 'row', alignItems: 'center' },
    kepala: { paddingBottom: spacing.sm, borderBottomWidth: 1, borderBottomColor: palet.garis },
    isi: { minHeight: 44, paddingVertical: spacing.xs },
    bergaris: { borderBottomWidth: 1, borderBottomColor: palet.garisHalus },
    nama: { flex: 1 },
    tebal: { fontWeight: '700' },
    kolom: { marginLeft: JARAK_KOLOM, textAlign: 'right' },
    kolomJudul: { marginLeft: JARAK_KOLOM - LUBER_JUDUL, textAlign: 'right' },
    // Narrow enough for a column that is as wide as its title needs by `lebarKolomAngka`.
    teksJudul: { fontSize: fontSize.badge, letterSpacing: -0.3, fontWeight: '600', color: palet.petunjuk },
    angka: { fontSize: fontSize.xs, fontVariant: ['tabular-nums'], color: palet.sekunderLembut },
  }),
);
