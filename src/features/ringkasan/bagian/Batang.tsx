import { StyleSheet, View } from 'react-native';

import { useLebarTeks } from '@/components/daftar/ukuran';
import { BatangTumpuk } from '@/components/dasbor/BatangTumpuk';
import { BilahKemajuan } from '@/shared/ui/BilahKemajuan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { pct, type Kelompok } from '../aturan/angka';
import { WARNA_BATANG } from '../warna';

interface BagianBerlegenda {
  label: string;
  nilai: number;
  warna: string;
}

/** On a narrower screen, or with larger letters, each part has a line of its own. */
const LEBAR_DUA_KOLOM = 320;

/** A whole in its parts. The legend also names those that are 0. */
export function BatangBerlegenda({ bagian }: { bagian: readonly BagianBerlegenda[] }) {
  const jumlah = bagian.reduce((semua, { nilai }) => semua + nilai, 0);
  const sempit = useLebarTeks() < LEBAR_DUA_KOLOM;
  return (
    <View style={gaya.berlegenda}>
      <BatangTumpuk
        tinggi={10}
        bagian={bagian
          .filter(({ nilai }) => nilai > 0)
          .map(({ label, nilai, warna }) => ({ key: label, nilai, warna }))}
      />
      <View style={gaya.legenda}>
        {bagian.map(({ label, nilai, warna }) => (
          <View key={label} style={[gaya.entri, sempit && gaya.entriPenuh]}>
            <View style={[gaya.kotak, { backgroundColor: warna }]} />
            <Text variant="keterangan" numberOfLines={2} style={gaya.lentur}>
              {label}
            </Text>
            <Text variant="keterangan" warna="teks" style={gaya.nilai}>
              {`${fmtAngka(nilai)} · ${pct(nilai, jumlah)}`}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

interface BarisBatangProps {
  label: string;
  nilai: number;
  /** The value that fills the bar. */
  maks: number;
  warna?: string;
  /** Is written instead of the value. */
  teks?: string;
}

export function BarisBatang({ label, nilai, maks, warna = WARNA_BATANG.utama, teks }: BarisBatangProps) {
  return (
    <View style={gaya.baris}>
      <Text variant="keterangan" warna="sekunder" numberOfLines={1} style={gaya.label}>
        {label}
      </Text>
      <View aria-hidden style={gaya.lentur}>
        <BilahKemajuan bagian={maks > 0 ? Math.min(1, nilai / maks) : 0} warna={warna} />
      </View>
      <Text variant="keterangan" warna="teks" style={gaya.nilaiBaris}>
        {teks ?? fmtAngka(nilai)}
      </Text>
    </View>
  );
}

/** One bar for each group, the largest of which fills its own. With `total` it also names the shares. */
export function DeretBatang(props: { kelompok: readonly Kelompok[]; total?: number; warna?: string }) {
  const { kelompok, total, warna } = props;
  const maks = kelompok[0]?.n ?? 0;
  return kelompok.map(({ label, n }) => (
    <BarisBatang
      key={label}
      label={label}
      nilai={n}
      maks={maks}
      warna={warna}
      teks={total === undefined ? undefined : `${fmtAngka(n)} · ${pct(n, total)}`}
    />
  ));
}

const gaya = StyleSheet.create({
  lentur: { flex: 1 },
  berlegenda: { gap: 10 },
  legenda: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: spacing.xs },
  entri: { width: '47%', flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  entriPenuh: { width: '100%' },
  kotak: { width: 8, height: 8, borderRadius: 2 },
  nilai: { flexShrink: 0, fontWeight: '700', fontVariant: ['tabular-nums'] },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  label: { width: '38%' },
  // Wide enough for a count with its share, so that all bars are equally long.
  nilaiBaris: { minWidth: '21%', textAlign: 'right', fontWeight: '700', fontVariant: ['tabular-nums'] },
});
