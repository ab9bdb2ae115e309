import Sigma from 'lucide-react-native/icons/sigma';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { kategoriBeban, kategoriUnbalance } from '@/features/gardu/aturan/kategori';
import { Lencana } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { fmtTetap } from '@/shared/util/angka';

import { warnaBeban, warnaUnbalance, type WarnaKategori } from '../warna';

interface KerangkaRingkasanProps {
  judul: string;
  /** The number of directions. */
  jumlah: number;
  /** The load, whose class is shown as a badge. */
  persenBeban: number | null;
  /** The figures are those of a form, and not saved yet. */
  pratinjau?: boolean;
  children: ReactNode;
}

/** The card that sums the directions up for the whole substation. */
export function KerangkaRingkasan({ judul, jumlah, persenBeban, pratinjau, children }: KerangkaRingkasanProps) {
  const palet = useWarna();
  return (
    <KartuDetail>
      <View style={gaya.kepala}>
        <Sigma size={16} color={palet.sekunder} />
        <View style={gaya.penuh}>
          <Text variant="subjudul" role="heading">
            {judul}
          </Text>
          <Text variant="keterangan" style={gaya.kecil}>
            {`${jumlah} jurusan · arus dijumlah · tegangan terendah`}
          </Text>
        </View>
        {persenBeban !== null && <Pil {...warnaBeban(palet)[kategoriBeban(persenBeban)]} />}
      </View>
      {children}
      {pratinjau && (
        <Text variant="keterangan" style={gaya.kecil}>
          Pratinjau — angka total final dihitung server saat laporan tersimpan.
        </Text>
      )}
    </KartuDetail>
  );
}

/** An unbalance in the colours of its class. */
export function PillUnbalance({ pct, awalan = '' }: { pct: number; awalan?: string }) {
  return <Pil {...warnaUnbalance(useWarna())[kategoriUnbalance(pct)]} label={`${awalan}${fmtTetap(pct)}%`} />;
}

function Pil({ label, bg, fg }: WarnaKategori) {
  return <Lencana label={label} warna={fg} style={{ backgroundColor: bg }} gayaLabel={gaya.pil} />;
}

/** The load beside a sum of kVA. Without one it says whether the capacity is what is missing. */
export function teksBeban(persen: number | null, kapasitasKva: number | null | undefined): string {
  if (persen !== null) return `${fmtTetap(persen, 0)}%`;
  return kapasitasKva ? '—' : 'kap. ?';
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  penuh: { flex: 1 },
  kecil: { fontSize: fontSize.tiny, lineHeight: 15 },
  pil: { fontSize: fontSize.tiny, fontWeight: '700' },
});
