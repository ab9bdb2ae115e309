import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

import { ActionBtn, type ActionBtnProps } from './ActionBtn';

export type ButirBilah = Pick<ActionBtnProps, 'label' | 'Icon' | 'variant' | 'onPress'>;

/** The buttons at the foot of a detail screen. The refusing one is half as wide as the others, and shows no spinner. */
export function ActionBar({ butir, sibuk }: { butir: readonly ButirBilah[]; sibuk: boolean }) {
  const { permukaan, garis } = useWarna();
  const paddingBottom = Math.max(useSafeAreaInsets().bottom, spacing.md);
  return (
    <View style={[gaya.bilah, { paddingBottom, backgroundColor: permukaan, borderTopColor: garis }]}>
      {butir.map((satu) => {
        const utama = satu.variant !== 'danger';
        return <ActionBtn key={satu.label} {...satu} flex={utama ? 2 : 1} disabled={sibuk} loading={sibuk && utama} />;
      })}
    </View>
  );
}

const gaya = StyleSheet.create({
  bilah: {
    flexDirection: 'row',
    gap: spacing.md,
    paddingTop: spacing.md,
    paddingHorizontal: spacing.lg,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
