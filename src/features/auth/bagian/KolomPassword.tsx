/*
 * Draws a password input and its show/hide button in one frame. The text belongs to the parent;
 * only visibility and focus are kept here.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { TextInput } from '@/shared/ui/TextInput';

import { TombolTampak } from './TombolTampak';

/**
 * Limits callers to these four props. The spread comes first in the input, so the fixed settings
 * after it win in any case.
 */
type KolomPasswordProps = Pick<
  ComponentProps<typeof TextInput>,
  'value' | 'onChangeText' | 'editable' | 'onSubmitEditing'
>;

/** For the password that the user has now, in the colours of the theme. */
export function KolomPassword(isian: KolomPasswordProps) {
  // Starts hidden on every mount, so a password that was made visible does not stay so when the
  // field is opened again.
  const [tampak, setTampak] = useState(false);
  // Kept in state because the frame belongs to the surrounding view, which does not learn of the
  // input's focus by itself.
  const [fokus, setFokus] = useState(false);
  const warna = useWarna();
  const gaya = gayaKolom(warna);
  return (
    <View style={[gaya.kotak, fokus && gaya.kotakFokus]}>
      <TextInput
        {...isian}
        aria-label="Password"
        placeholder="Password"
        placeholderTextColor={warna.pudar}
        secureTextEntry={!tampak}
        autoComplete="current-password"
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="go"
        submitBehavior="submit"
        onFocus={() => setFokus(true)}
        onBlur={() => setFokus(false)}
        style={gaya.isian}
      />
      <TombolTampak tampak={tampak} onPress={() => setTampak(!tampak)} warna={warna.redup} />
    </View>
  );
}

/**
 * The input has flex 1 and no minimum width, so it gives way and the button keeps its place inside
 * the frame on a narrow screen.
 */
const gayaKolom = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      flexDirection: 'row',
      height: 50,
      borderWidth: 1,
      borderRadius: 12,
      borderColor: palet.kontrol,
      backgroundColor: palet.permukaanMuda,
    },
    kotakFokus: { borderColor: palet.aksen },
    isian: {
      flex: 1,
      minWidth: 0,
      paddingVertical: 0,
      paddingLeft: 14,
      fontSize: 15,
      color: palet.teks,
      // The box around it shows the focus; a browser would draw its own frame too.
      outlineStyle: 'solid',
      outlineWidth: 0,
    },
  }),
);
