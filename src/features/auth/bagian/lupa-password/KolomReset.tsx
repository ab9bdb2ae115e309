import { StyleSheet, View } from 'react-native';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

import { IsiKolom, type IsiKolomProps } from '../IsiKolom';

/** Quieter than the fields of the login screen: there is little else on this sheet. */
export function KolomReset({ label, ...isi }: IsiKolomProps & { label: string }) {
  return (
    <View>
      <LabelKolom>{label}</LabelKolom>
      <View style={gaya.kotak}>
        <IsiKolom
          accessibilityLabel={label}
          autoCapitalize="none"
          autoCorrect={false}
          submitBehavior="submit"
          {...isi}
        />
      </View>
    </View>
  );
}

export function LabelKolom({ children }: { children: string }) {
  return <Text style={gaya.label}>{children}</Text>;
}

const gaya = StyleSheet.create({
  label: { marginBottom: 6, fontSize: 11, fontWeight: '700', letterSpacing: 0.3, color: warna.sekunder },
  kotak: {
    flexDirection: 'row',
    height: 50,
    borderWidth: 1.5,
    borderRadius: 12,
    borderColor: warna.garis,
    backgroundColor: warna.permukaanMuda,
  },
});
