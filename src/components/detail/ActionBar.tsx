import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

import { ActionBtn, type ActionBtnProps } from './ActionBtn';

export type ButirBilah = Pick<ActionBtnProps, 'label' | 'Icon' | 'variant' | 'flex' | 'disabled' | 'onPress'>;

/**
 * The buttons at the foot of a detail screen. While an action runs, none can be tapped. The refusing one then shows no
 * spinner, and is half as wide as the others unless it names its own `flex`.
 */
export function ActionBar({ butir, sibuk }: { butir: readonly ButirBilah[]; sibuk: boolean }) {
  const { permukaan, garis } = useWarna();
  const paddingBottom = Math.max(useSafeAreaInsets().bottom, spacing.md);
  return (
    <View style={[gaya.bilah, { paddingBottom, backgroundColor: permukaan, borderTopColor: garis }]}>
      {butir.map((satu) => {
        const { disabled = false, flex = satu.variant === 'danger' ? 1 : 2 } = satu;
        const loading = sibuk && !disabled && satu.variant !== 'danger';
        const keadaan = { disabled: disabled || sibuk, loading };
        return <ActionBtn key={satu.label} {...satu} flex={flex} sendiri={butir.length === 1} {...keadaan} />;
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
