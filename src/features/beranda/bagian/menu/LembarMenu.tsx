import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { alamatTetap, siapkanLayar } from '@/shared/ui/alamat';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { pisahkanYangBelumAda, type BagianMenu, type ItemKisi, type TabelRute } from '../../menu/kisi';
import { BagianKisi } from './BagianKisi';

/** What every menu gets from the screen that opens it. */
export interface MenuProps {
  visible: boolean;
  onClose: () => void;
  /** Gets the key of the picked entry at once, unless the menu opens that entry itself. */
  onSelect: (key: string) => void;
  role?: string | null;
}

interface LembarMenuProps extends Omit<MenuProps, 'role'> {
  judul: string;
  keterangan: string;
  menu: readonly BagianMenu[];
  /** Where the entries lead. One without a screen is shown disabled. */
  rute: TabelRute;
  /** The entries that the menu opens itself, once it has closed. */
  langsung?: Partial<Record<string, { rute: string }>>;
  maxHeightPct?: `${number}%`;
  children?: ReactNode;
}

export function LembarMenu(props: LembarMenuProps) {
  const { visible, onClose, onSelect, judul, keterangan, menu, rute, langsung, maxHeightPct, children } = props;
  const { latarLembar } = useWarna();
  const tujuan = (key: string) => alamatTetap(langsung?.[key]?.rute ?? rute[key]);

  const pilih = ({ key }: ItemKisi) => {
    const alamat = tujuan(key);
    if (typeof alamat === 'string') siapkanLayar(alamat);
    onClose();
    if (alamat && langsung?.[key]) setelahSheetTertutup(() => router.navigate(alamat));
    else onSelect(key);
  };

  return (
    <BottomSheet {...{ visible, onClose, maxHeightPct }} backgroundColor={latarLembar} dragToClose="anywhere">
      <View style={gaya.kepala}>
        <Text variant="judul" role="heading">
          {judul}
        </Text>
        <Text variant="isi" warna="redup">
          {keterangan}
        </Text>
      </View>
      <SheetScrollView showsVerticalScrollIndicator={false} contentContainerStyle={gaya.isi}>
        {pisahkanYangBelumAda(menu, ({ key }) => !!tujuan(key)).map((bagian) => (
          <BagianKisi key={bagian.judul} {...bagian} onPress={pilih} />
        ))}
        {children}
      </SheetScrollView>
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  kepala: { gap: 2, paddingHorizontal: spacing.xl, paddingBottom: spacing.lg },
  isi: { gap: spacing['2xl'], paddingHorizontal: spacing.xl, paddingVertical: spacing.xs },
});
