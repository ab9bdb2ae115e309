import type { LucideIcon } from 'lucide-react-native';
import type { ComponentProps, ReactNode } from 'react';
import { View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';
import { TextInput } from '@/shared/ui/TextInput';

type TextInputProps = ComponentProps<typeof TextInput>;

interface FormInputProps extends Omit<TextInputProps, 'ref' | 'style'> {
  label: string;
  Icon: LucideIcon;
  focused: boolean;
  rightIcon?: ReactNode;
  inputRef?: TextInputProps['ref'];
}

export function FormInput({ label, Icon, focused, rightIcon, inputRef, ...input }: FormInputProps) {
  return (
    <View>
      <Text style={gaya.label}>{label}</Text>
      <Animated.View style={[gaya.kotak, focused && gaya.kotakFokus]}>
        <View style={gaya.ikon}>
          <Icon size={18} strokeWidth={2} color={focused ? warna.aksen : warna.pudar} />
        </View>
        <TextInput
          ref={inputRef}
          accessibilityLabel={label}
          placeholderTextColor={warna.pudar}
          style={gaya.isian}
          {...input}
        />
        {rightIcon}
      </Animated.View>
    </View>
  );
}

const gaya = css.create({
  label: { marginBottom: 6, fontSize: 12, fontWeight: '600', letterSpacing: 0.2, color: warna.sekunder },
  kotak: {
    flexDirection: 'row',
    height: 50,
    borderWidth: 1.5,
    borderRadius: 12,
    borderColor: warna.garis,
    backgroundColor: warna.permukaan,
    transitionProperty: ['borderColor', 'backgroundColor'],
    transitionDuration: 160,
    transitionTimingFunction: 'ease-out',
  },
  kotakFokus: { borderColor: warna.aksen, backgroundColor: warna.slate[50] },
  // Lies over the input, so that a tap on it lands in the field.
  ikon: { position: 'absolute', left: 14, top: 0, bottom: 0, justifyContent: 'center', pointerEvents: 'none' },
  isian: {
    flex: 1,
    paddingVertical: 0,
    paddingLeft: 42,
    paddingRight: 14,
    fontSize: 15,
    color: warna.teks,
    // The box around it shows the focus; a browser would draw its own frame too.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
