import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { useRef, type RefObject } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';

import { KEEP_FOCUS } from '@/platform/keyboard';
import { KolomIsian, type KolomIsianProps } from '@/shared/ui/BingkaiKolom';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

interface KotakCariProps extends Omit<KolomIsianProps, 'ref'> {
  ref?: RefObject<TextInput | null>;
  value: string;
  onChangeText: (teks: string) => void;
  /** Colours the frame while there is a text, which shows that the list below is filtered. */
  accent?: string;
  labelHapus?: string;
}

/** The search box of a list, a picker or a quick search. Emptying it leaves the focus in it. */
export function KotakCari({ ref, accent, labelHapus = 'Hapus pencarian', gayaKotak, ...masukan }: KotakCariProps) {
  const { gelap } = useWarna();
  const sendiri = useRef<TextInput>(null);
  const kotak = ref ?? sendiri;
  const hapus = () => {
    masukan.onChangeText('');
    kotak.current?.focus();
  };
  return (
    <KolomIsian
      ref={kotak}
      Icon={Search}
      aria-label={masukan.placeholder}
      autoCorrect={false}
      autoCapitalize="none"
      enterKeyHint="search"
      keyboardAppearance={gelap ? 'dark' : 'default'}
      gayaTeks={gaya.teks}
      gayaKotak={[!!accent && masukan.value.trim() !== '' && { borderColor: accent }, gayaKotak]}
      ujung={
        masukan.value !== '' && (
          <View style={gaya.hapus} {...KEEP_FOCUS}>
            <TombolIkon label={labelHapus} Icon={X} sisi={46} ukuranIkon={16} onPress={hapus} />
          </View>
        )
      }
      {...masukan}
    />
  );
}

const gaya = StyleSheet.create({ teks: { fontSize: 14 }, hapus: { marginRight: -spacing.lg } });
