import { StyleSheet, type StyleProp, type TextStyle } from 'react-native';

import { KolomIsian, type KolomIsianProps } from '@/shared/ui/BingkaiKolom';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

const TINGGI_BARIS = 24;

export interface KolomTeksProps extends Omit<KolomIsianProps, 'style' | 'gayaTeks'> {
  /** The style of the text, not of its box. */
  style?: StyleProp<TextStyle>;
}

/** The text input of all forms. */
export function KolomTeks({ style, gayaKotak, ...masukan }: KolomTeksProps) {
  const { gelap, aksen } = useWarna();
  const { multiline, numberOfLines } = masukan;
  const banyakBaris = multiline || (numberOfLines ?? 1) > 1;
  const tinggi = numberOfLines === undefined ? null : { minHeight: numberOfLines * TINGGI_BARIS };
  return (
    <KolomIsian
      selectionColor={gelap ? aksen : undefined}
      keyboardAppearance={gelap ? 'dark' : 'default'}
      {...masukan}
      multiline={banyakBaris}
      gayaKotak={[gaya.kotak, gayaKotak]}
      gayaTeks={[gaya.teks, banyakBaris && [gaya.banyakBaris, tinggi], style]}
    />
  );
}

const gaya = StyleSheet.create({
  kotak: { borderRadius: 9, paddingHorizontal: spacing.xl },
  teks: { fontSize: 14, fontWeight: '300' },
  banyakBaris: { paddingVertical: 13, lineHeight: TINGGI_BARIS },
});
