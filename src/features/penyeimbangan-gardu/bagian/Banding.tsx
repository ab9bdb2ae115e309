import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { fmtUkur } from '@/features/pengukuran-gardu/aturan/fase';
import { PillUnbalance } from '@/features/pengukuran-gardu/bagian/KerangkaRingkasan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import type { PerSisi } from '../aturan/sisi';
import { perubahanBacaan } from '../aturan/total';
import { WARNA_PERUBAHAN } from '../warna';

// The lines that put a figure before the work beside the one after it.

function Angka({ teks, rata }: { teks: string; rata: 'left' | 'right' }) {
  return (
    <Text variant="isi" warna={teks === '—' ? 'redup' : 'teks'} style={[gaya.angka, gaya.penuh, { textAlign: rata }]}>
      {teks}
    </Text>
  );
}

function Panah() {
  return (
    <Text variant="isi" warna="pudar">
      →
    </Text>
  );
}

interface BarisBandingProps extends PerSisi<string> {
  label: string;
  /** They stand at the right end of the line. */
  children?: ReactNode;
}

/** A label with its two figures. In a form it is drawn again only when one of them changes. */
export const BarisBanding = memo(function BarisBanding({ label, sebelum, sesudah, children }: BarisBandingProps) {
  return (
    <View style={gaya.baris}>
      <Text variant="label" warna="redup" style={gaya.tepi}>
        {label}
      </Text>
      <Angka teks={sebelum} rata="right" />
      <Panah />
      <Angka teks={sesudah} rata="left" />
      <View style={gaya.tepi}>{children}</View>
    </View>
  );
});

/** One reading with its change, which is coloured by its sign alone. */
export function CompareRow({ label, nilai }: { label: string; nilai: PerSisi<number | null> }) {
  const { teks, tanda } = perubahanBacaan(nilai);
  const warna = tanda ? { color: tanda < 0 ? WARNA_PERUBAHAN.turun : WARNA_PERUBAHAN.naik } : null;
  return (
    <BarisBanding label={label} sebelum={fmtUkur(nilai.sebelum)} sesudah={fmtUkur(nilai.sesudah)}>
      <Text variant="label" warna="redup" style={[gaya.angka, gaya.kanan, warna]}>
        {teks}
      </Text>
    </BarisBanding>
  );
}

function PillPct({ pct, awalan }: { pct: number | null; awalan?: string }) {
  return (
    <View style={gaya.pil}>
      {pct === null ? <Text variant="keterangan">—</Text> : <PillUnbalance pct={pct} awalan={awalan} />}
    </View>
  );
}

/** The unbalance before and after, each in the colours of its class. */
export function BandingUnbalance({ pct, awalan }: { pct: PerSisi<number | null>; awalan?: string }) {
  return (
    <View style={gaya.pasangan}>
      <PillPct pct={pct.sebelum} awalan={awalan} />
      <Panah />
      <PillPct pct={pct.sesudah} awalan={awalan} />
    </View>
  );
}

/** Lines under their small heading. */
export function KelompokBanding({ judul, children }: { judul: string; children: ReactNode }) {
  return (
    <View style={gaya.kelompok}>
      <Text variant="rubrik">{judul}</Text>
      {children}
    </View>
  );
}

const gaya = StyleSheet.create({
  kelompok: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tepi: { minWidth: 56 },
  penuh: { flex: 1 },
  kanan: { textAlign: 'right' },
  angka: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  pasangan: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, marginLeft: 'auto' },
  pil: { minWidth: 54, alignItems: 'center' },
});
