import { View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

import { IsiKolom, type IsiKolomProps } from './IsiKolom';

interface FormInputProps extends Omit<IsiKolomProps, 'ref' | 'warnaIkon'> {
  label: string;
  focused: boolean;
  inputRef?: IsiKolomProps['ref'];
}

export function FormInput({ label, focused, inputRef, ...isi }: FormInputProps) {
  return (
    <View>
      <Text style={gaya.label}>{label}</Text>
      <Animated.View style={[gaya.kotak, focused && gaya.kotakFokus]}>
        <IsiKolom ref={inputRef} accessibilityLabel={label} warnaIkon={focused ? warna.aksen : warna.pudar} {...isi} />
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
});
