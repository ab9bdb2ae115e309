import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { alamatTetap, siapkanLayar } from '@/shared/ui/alamat';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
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
      <KepalaLembar judul={judul} keterangan={keterangan} />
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
  isi: { gap: spacing['2xl'], paddingHorizontal: spacing.xl, paddingVertical: spacing.xs },
});
