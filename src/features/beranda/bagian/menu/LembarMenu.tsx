import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { siapkanLayar, type Alamat } from '@/shared/ui/alamat';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { tunggu } from '@/shared/util/tunggu';

import type { BagianMenu, ItemKisi, TabelRute } from '../../menu/kisi';
import { BagianKisi } from './BagianKisi';

/** What every menu gets from the screen that opens it. */
export interface MenuProps {
  visible: boolean;
  onClose: () => void;
  /** Gets the key of the picked entry once its screen can show, unless the menu opens that entry itself. */
  onSelect: (key: string) => void;
  role?: string | null;
}

interface LembarMenuProps extends Omit<MenuProps, 'role'> {
  judul: string;
  keterangan: string;
  menu: readonly BagianMenu[];
  /** Where the entries lead. */
  rute: TabelRute;
  /** The entries that the menu opens itself, once it has closed. */
  langsung?: Partial<Record<string, { rute: Alamat }>>;
  maxHeightPct?: `${number}%`;
  children?: ReactNode;
}

/** The most that a picked screen waits for its script. The menu takes as long to slide out. */
const TUNGGU_SKRIP_MS = 250;

export function LembarMenu(props: LembarMenuProps) {
  const { visible, onClose, onSelect, judul, keterangan, menu, rute, langsung, maxHeightPct, children } = props;
  const { latarLembar } = useWarna();

  const pilih = ({ key }: ItemKisi) => {
    const sendiri = langsung?.[key]?.rute;
    const siap = siapkanLayar(sendiri ?? rute[key] ?? '');
    onClose();
    if (sendiri) setelahSheetTertutup(() => router.navigate(sendiri));
    else void Promise.race([siap, tunggu(TUNGGU_SKRIP_MS)]).then(() => onSelect(key));
  };

  return (
    <BottomSheet
      visible={visible}
      onClose={onClose}
      maxHeightPct={maxHeightPct}
      backgroundColor={latarLembar}
      dragToClose="anywhere"
    >
      <KepalaLembar judul={judul} keterangan={keterangan} />
      <SheetScrollView showsVerticalScrollIndicator={false} contentContainerStyle={gaya.isi}>
        {menu.map((bagian) => (
          <BagianKisi key={bagian.judul} {...bagian} onPress={pilih} />
        ))}
        {menu.length === 0 && !children && <KeadaanKosong pesan="Belum ada pilihan untuk peran Anda." />}
        {children}
      </SheetScrollView>
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: spacing['2xl'], paddingHorizontal: spacing.xl, paddingVertical: spacing.xs },
});
