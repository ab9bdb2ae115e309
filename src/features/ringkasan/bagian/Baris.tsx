import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';

import { warnaNadaRingkasan, type NadaRingkasan } from '../warna';

/** Leads from a card to the screen that has the rest. */
export function TautanModul({ judul, onPress }: { judul: string; onPress: () => void }) {
  const { aksen } = useWarna();
  return (
    <Sentuh onPress={onPress} style={gayaTetap.tautan}>
      <Text variant="label" warna="aksen" style={gayaTetap.lentur}>
        {judul}
      </Text>
      <ChevronRight size={16} color={aksen} />
    </Sentuh>
  );
}

export function BarisAngka({ label, nilai }: { label: string; nilai: string }) {
  return (
    <View style={gayaTetap.angka}>
      <Text variant="isi" warna="sekunderLembut" numberOfLines={1} style={gayaTetap.lentur}>
        {label}
      </Text>
      <Text variant="isi" style={gayaTetap.tebal}>
        {nilai}
      </Text>
    </View>
  );
}

interface BarisTautanProps {
  Icon?: Ikon;
  nada?: NadaRingkasan | null;
  /** Stands in the tone's colour before the title. */
  awalan?: string | null;
  judul: string;
  rincian: string;
  /** Draws a line under the row. */
  garis: boolean;
  /** Without it the row only tells. */
  onPress?: () => void;
}

export function BarisTautan({ Icon, nada, awalan, judul, rincian, garis, onPress }: BarisTautanProps) {
  const palet = useWarna();
  const color = warnaNadaRingkasan(palet, nada, palet.pudar);
  const Dasar = onPress ? Sentuh : View;
  return (
    <Dasar onPress={onPress} style={[gayaTetap.baris, garis && gayaBaris(palet).bergaris]}>
      {Icon && <Icon size={15} color={color} />}
      <View style={gayaTetap.isi}>
        <Text variant="label" numberOfLines={1}>
          {awalan ? <Text style={[gayaTetap.tebal, { color }]}>{`${awalan} `}</Text> : null}
          {judul}
        </Text>
        <Text variant="keterangan" numberOfLines={1}>
          {rincian}
        </Text>
      </View>
      {onPress && <ChevronRight size={16} color={palet.pudar} />}
    </Dasar>
  );
}

/** Stands in for an empty list. */
export function Kosong({ teks }: { teks: string }) {
  return (
    <Text variant="keterangan" style={gayaTetap.kosong}>
      {teks}
    </Text>
  );
}

/** A block whose data isn't there: it is on its way, or its load has failed. */
export function BlokTanpaData(props: { memuat: boolean; pesan?: string; onCobaLagi: () => void }) {
  const { memuat, pesan = 'Bagian ini belum bisa dimuat.', onCobaLagi } = props;
  return memuat ? <KeadaanMemuat /> : <KeadaanGagal pesan={pesan} onCobaLagi={onCobaLagi} />;
}

const gayaTetap = StyleSheet.create({
  lentur: { flex: 1 },
  tebal: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  tautan: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  angka: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 28 },
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    minHeight: TARGET_SENTUH,
    paddingVertical: spacing.sm,
  },
  isi: { flex: 1, gap: 1 },
  kosong: { textAlign: 'center', paddingVertical: spacing.lg },
});

export const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({ bergaris: { borderBottomWidth: 1, borderBottomColor: palet.garisHalus } }),
);
