import type { LucideIcon } from 'lucide-react-native';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { TextInput } from '@/shared/ui/TextInput';

export interface IsiKolomProps extends Omit<ComponentProps<typeof TextInput>, 'style'> {
  Icon: LucideIcon;
  warnaIkon?: string;
  rightIcon?: ReactNode;
}

/** What stands in the box of a field: an icon, the input, and whatever follows it. */
export function IsiKolom({ Icon, warnaIkon = warna.pudar, rightIcon, ...input }: IsiKolomProps) {
  return (
    <>
      <View style={gaya.ikon}>
        <Icon size={18} strokeWidth={2} color={warnaIkon} />
      </View>
      <TextInput placeholderTextColor={warna.pudar} style={gaya.isian} {...input} />
      {rightIcon}
    </>
  );
}

const gaya = StyleSheet.create({
  // Lies over the input, so that a tap on it lands in the field.
  ikon: {
    position: 'absolute',
    left: 14,
    top: 0,
    bottom: 0,

    justifyContent: 'center',
    pointerEvents: 'none',
  },
  isian: {
    flex: 1,
    // A browser's input would otherwise push what follows it out of a narrow screen.
    minWidth: 0,
    paddingVertical: 0,
    paddingLeft: 42,
    paddingRight: 14,
    fontSize: 15,
    color: warna.teks,
    // The box is the field's frame; a browser would draw its own too.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
