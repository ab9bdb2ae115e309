import { StyleSheet } from 'react-native';

import { KolomIsian, type KolomIsianProps } from '@/shared/ui/BingkaiKolom';

/** A field for a name or a password, which no keyboard may correct. */
export function FormInput({ gayaKotak, ...kolom }: KolomIsianProps) {
  return <KolomIsian autoCapitalize="none" autoCorrect={false} gayaKotak={[gaya.kotak, gayaKotak]} {...kolom} />;
}

const gaya = StyleSheet.create({ kotak: { minHeight: 50, borderWidth: 1.5 } });
