import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { teksAngka } from '../aturan';
import type { BarisPapan } from '../rekaman';

interface BarisPeringkatProps {
  baris: BarisPapan;
  keterangan: string;
  saya: boolean;
  /** The points that fill the bar. */
  skala: number;
  onPilih: (baris: BarisPapan) => void;
}

export const BarisPeringkat = memo(function BarisPeringkat(props: BarisPeringkatProps) {
  const { baris, keterangan, saya, skala, onPilih } = props;
  const { aksen, abu, aksenTint } = useWarna();
  const panjang = Math.min(100, Math.max(2, (baris.poin / skala) * 100));
  return (
    <Sentuh
      aria-label={`Peringkat ${baris.urutan}, ${baris.nama}, ${baris.poin} poin`}
      onPress={() => onPilih(baris)}
      style={[gaya.baris, saya && { backgroundColor: aksenTint }]}
    >
      <Text variant="subjudul" warna={saya ? 'aksen' : 'sekunder'} numberOfLines={1} style={gaya.urutan}>
        {baris.urutan}
      </Text>
      <View style={gaya.isi}>
        <View style={gaya.nama}>
          <Text variant="subjudul" numberOfLines={1} style={gaya.menyusut}>
            {baris.nama}
          </Text>
          {saya && <Lencana nada="info" label="ANDA" />}
          {baris.tanpaPoin > 0 && <Lencana label={`${teksAngka(baris.tanpaPoin)} TANPA POIN`} />}
        </View>
        <View style={[gaya.alur, { backgroundColor: abu[100] }]}>
          <View style={[gaya.batang, { width: `${panjang}%`, backgroundColor: saya ? aksen : abu[700] }]} />
        </View>
        <Text variant="keterangan">{keterangan}</Text>
      </View>
      <Text variant="subjudul" numberOfLines={1} style={gaya.poin}>
        {teksAngka(baris.poin)}
      </Text>
      <ChevronRight size={16} color={abu[400]} />
    </Sentuh>
  );
});

interface PosisiSayaProps {
  baris: BarisPapan;
  satuan: string;
  petugas: number;
  onPilih: (baris: BarisPapan) => void;
}

/** The user's place, above a list in which it may stand far below. */
export function PosisiSaya({ baris, satuan, petugas, onPilih }: PosisiSayaProps) {
  const { aksen, aksenTint, aksenGaris } = useWarna();
  return (
    <Sentuh
      onPress={() => onPilih(baris)}
      style={[gaya.baris, gaya.posisi, { backgroundColor: aksenTint, borderColor: aksenGaris }]}
    >
      <View style={[gaya.bulat, { borderColor: aksen }]}>
        <Text variant="subjudul" warna="aksen">
          {baris.urutan}
        </Text>
      </View>
      <View style={gaya.isi}>
        <Text variant="subjudul">Posisi Anda</Text>
        <Text variant="keterangan">
          {`${teksAngka(baris.laporan)} laporan · ${teksAngka(baris.pohon)} ${satuan} · dari ${teksAngka(petugas)} petugas`}
        </Text>
      </View>
      <Text variant="subjudul">{teksAngka(baris.poin)}</Text>
      <ChevronRight size={16} color={aksen} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.lg,
  },
  posisi: { borderWidth: 1, borderRadius: radius.xl },
  urutan: { minWidth: 24, textAlign: 'center' },
  isi: { flex: 1, gap: spacing.xs },
  // A badge goes under a name that would have to be cut short for it.
  nama: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm },
  menyusut: { flexShrink: 1 },
  // Holds four digits, so that the bars of all rows are equally long.
  poin: { minWidth: 44, textAlign: 'right', fontVariant: ['tabular-nums'] },
  alur: { height: 4, borderRadius: radius.pill },
  batang: { height: 4, borderRadius: radius.pill },
  bulat: {
    minWidth: 34,
    height: 34,
    paddingHorizontal: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.pill,
  },
});
