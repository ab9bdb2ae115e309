import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Ikon } from '@/shared/ui/ikon';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface SectionCardProps {
  Icon?: Ikon;
  title: string;
  subtitle?: string;
  actionLabel?: string;
  actionIcon?: Ikon;
  actionTone?: 'primary' | 'danger';
  /** Without it there is no button. */
  onAction?: () => void;
  children?: ReactNode;
}

/** A card with a title, and perhaps one button beside it. */
export function SectionCard(props: SectionCardProps) {
  const { Icon, title, subtitle, actionLabel, actionIcon = RefreshCw, actionTone, onAction, children } = props;
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.kepala}>
        <SectionHeader Icon={Icon} title={title} subtitle={subtitle} />
        {actionLabel && onAction ? (
          <Tombol
            label={actionLabel}
            Icon={actionIcon}
            rupa="lembut"
            nada={actionTone === 'danger' ? 'bahaya' : 'aksen'}
            ukuran="kecil"
            onPress={() => onAction()}
          />
        ) : null}
      </View>
      {children}
    </Kartu>
  );
}

function SectionHeader({ Icon, title, subtitle }: Pick<SectionCardProps, 'Icon' | 'title' | 'subtitle'>) {
  const { redup } = useWarna();
  return (
    <>
      {Icon && <Icon size={18} color={redup} />}
      <View style={gaya.lebar}>
        <Text variant="subjudul" role="heading" aria-level={2}>
          {title}
        </Text>
        {subtitle ? <Text variant="keterangan">{subtitle}</Text> : null}
      </View>
    </>
  );
}

interface StatRowProps {
  Icon?: Ikon;
  label: string;
  value: string;
  valueColor?: string;
}

/** One figure of a card, with its name. */
export function StatRow({ Icon, label, value, valueColor }: StatRowProps) {
  const { pudar, teks } = useWarna();
  return (
    <View style={gaya.baris}>
      {Icon && <Icon size={15} color={pudar} />}
      <Text variant="isi" warna="sekunderLembut" style={gaya.lebar}>
        {label}
      </Text>
      <Text variant="isi" numberOfLines={1} style={[gaya.nilai, { color: valueColor ?? teks }]}>
        {value}
      </Text>
    </View>
  );
}

/** For ids and table names, which are compared letter by letter. */
export const gayaMono = StyleSheet.create({ teks: { fontFamily: 'monospace', fontSize: fontSize.tiny } }).teks;

const gaya = StyleSheet.create({
  kartu: { gap: spacing.lg, paddingHorizontal: 14, overflow: 'hidden' },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  lebar: { flex: 1 },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  nilai: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
