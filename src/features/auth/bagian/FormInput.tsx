import { StyleSheet } from 'react-native';

import { KolomIsian, type KolomIsianProps } from '@/shared/ui/BingkaiKolom';
import { useWarna } from '@/shared/ui/tema';

/** A field for a name or a password, which no keyboard may correct. */
export function FormInput({ gayaKotak, ...kolom }: KolomIsianProps) {
  return (
    <KolomIsian
      autoCapitalize="none"
      autoCorrect={false}
      placeholderTextColor={useWarna().pudar}
      gayaKotak={[gaya.kotak, gayaKotak]}
      {...kolom}
    />
  );
}

const gaya = StyleSheet.create({ kotak: { minHeight: 50, borderWidth: 1.5 } });
