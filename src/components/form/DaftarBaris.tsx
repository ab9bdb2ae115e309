import Pencil from 'lucide-react-native/icons/pencil';
import Plus from 'lucide-react-native/icons/plus';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

interface KosongProps {
  judul: string;
  keterangan: string;
  labelTambah: string;
  onTambah: () => void;
}

/** Stands for a form's list that has no rows yet. */
export function DaftarKosong({ judul, keterangan, labelTambah, onTambah }: KosongProps) {
  const gaya = gayaDaftar(useWarna());
  return (
    <View style={[gaya.baris, gaya.kosong]}>
      <View style={gaya.teks}>
        <Text variant="label">{judul}</Text>
        <Text variant="keterangan">{keterangan}</Text>
      </View>
      <Tombol label={labelTambah} Icon={Plus} ukuran="kecil" gayaLabel={gaya.tebal} onPress={() => onTambah()} />
    </View>
  );
}

/** Stands under a list whose rows are all folded. */
export function TombolTambahDaftar({ onPress, ...tombol }: { label: string; disabled?: boolean; onPress: () => void }) {
  const gaya = gayaDaftar(useWarna());
  return <Tombol {...tombol} Icon={Plus} rupa="lembut" style={gaya.tambah} onPress={() => onPress()} />;
}

interface RingkasanProps {
  /** Such as "ITEM #3". It is read out whole, and only its number is shown. */
  badge: string;
  sentence: string;
  subtitle?: string;
  /** A short value, such as an amount with its unit. */
  chip?: string;
  onEdit: () => void;
  onRemove: () => void;
}

/** A folded row of a form's list. */
export function RowSummaryCard({ badge, sentence, subtitle, chip, onEdit, onRemove }: RingkasanProps) {
  const gaya = gayaDaftar(useWarna());
  const nomor = /(\d+)\s*$/.exec(badge)?.[1];
  const tombol = { rupa: 'lembut', sisi: 30, ukuranIkon: 15, hitSlop: 6, style: gaya.tombol } as const;
  return (
    <Kartu role="group" aria-label={badge} style={[gaya.baris, gaya.kartu]}>
      {nomor && (
        <View style={gaya.nomor}>
          <Text variant="keterangan" warna="sekunder" style={gaya.tebal}>
            {nomor}
          </Text>
        </View>
      )}
      <View style={gaya.teks}>
        <Text variant="label" numberOfLines={2} style={gaya.tebal}>
          {sentence}
        </Text>
        {subtitle ? (
          <Text variant="keterangan" numberOfLines={1}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {chip ? (
        <Text variant="label" warna="aksen" numberOfLines={1} style={[gaya.tebal, gaya.chip]}>
          {chip}
        </Text>
      ) : null}
      <TombolIkon {...tombol} Icon={Pencil} label={`Ubah ${sentence}`} onPress={() => onEdit()} />
      <TombolIkon {...tombol} Icon={Trash2} label={`Hapus ${sentence}`} nada="bahaya" onPress={() => onRemove()} />
    </Kartu>
  );
}

const gayaDaftar = buatGaya((palet) =>
  StyleSheet.create({
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, borderRadius: radius.lg },
    kosong: { padding: spacing.lg, backgroundColor: palet.abu[100] },
    kartu: { padding: 10, borderColor: palet.garis },
    teks: { flex: 1 },
    tebal: { fontWeight: '700' },
    tambah: { borderWidth: 1, borderColor: palet.aksenGaris },
    nomor: {
      alignItems: 'center',
      justifyContent: 'center',
      width: 22,
      height: 22,
      borderRadius: 6,
      backgroundColor: palet.abu[100],
    },
    chip: { maxWidth: 96, fontVariant: ['tabular-nums'] },
    tombol: { borderRadius: radius.md },
  }),
);
