import { useRef, useState } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, type TextInput, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { StatusBar } from '@/platform/status-bar';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { LatarMasuk } from '@/shared/ui/LatarMasuk';
import { useModeRingan } from '@/shared/ui/mode-ringan';
import { SkemaTetap, useWarna } from '@/shared/ui/tema';
import { useTepiBawah } from '@/shared/ui/tepi-bawah';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';
import { versiAplikasi } from '@/shared/ui/versi';

import { FormMasuk } from '../bagian/FormMasuk';
import { KartuAntreanAkunLain } from '../bagian/KartuAntreanAkunLain';
import { LogoMasuk } from '../bagian/LogoMasuk';
import { LupaPassword } from '../bagian/LupaPassword';
import { gerak } from '../gerak';

/** Light in every theme: it stands on a picture of its own. */
export function LoginScreen() {
  return (
    <SkemaTetap value="terang">
      <IsiLogin />
    </SkemaTetap>
  );
}

/**
 * The form stands at the lower edge and all that comes and goes above it, so that the fields and the button stay under the
 * finger.
 */
function IsiLogin() {
  const { permukaan } = useWarna();
  const { top } = useSafeAreaInsets();
  const bottom = useTepiBawah();
  const gerakDikurangi = useGerakDikurangi();
  const ringan = useModeRingan();
  const bergerak = !gerakDikurangi && !ringan;
  const lebar = useWindowDimensions().width >= 600;
  const [pengenal, setPengenal] = useState('');
  const [passwordKe, setPasswordKe] = useState(0);
  const password = useRef<TextInput>(null);
  const gulir = useRef<ScrollView>(null);
  const keBawah = () => gulir.current?.scrollToEnd({ animated: false });

  const pilihAkun = (email: string) => {
    setPengenal(email);
    password.current?.focus();
  };

  return (
    <KeyboardAvoidingView behavior="padding" style={gaya.layar}>
      <StatusBar icons="light" buttons="dark" />
      <LatarMasuk gayaGambar={bergerak && gerak.zumPelan} />
      <ScrollView
        ref={gulir}
        onLayout={keBawah}
        onContentSizeChange={keBawah}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[gaya.kolom, lebar && gaya.kolomLebar, { paddingTop: top }]}
      >
        <LogoMasuk bergerak={bergerak} />
        <View style={gaya.antrean}>
          <KartuAntreanAkunLain onPilih={pilihAkun} />
        </View>
        <Animated.View
          style={[
            gaya.lembar,
            lebar && gaya.lembarLebar,
            { paddingBottom: bottom + 4, backgroundColor: permukaan },
            bergerak && gerak.naik,
          ]}
        >
          <Text variant="judul" role="heading" style={gaya.judul}>
            Masuk ke akun Anda
          </Text>
          {/* With a new password it starts afresh: behind the dots of the refused one, the new one would be refused too. */}
          <FormMasuk key={passwordKe} pengenal={pengenal} onPengenal={setPengenal} passwordRef={password} />
          <View style={gaya.kaki}>
            <LupaPassword pengenal={pengenal} onDiperbarui={() => setPasswordKe(passwordKe + 1)} />
            <Text variant="keterangan">Versi {versiAplikasi()}</Text>
          </View>
        </Animated.View>
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  kolom: { flexGrow: 1, width: '100%', maxWidth: 440, alignSelf: 'center' },
  kolomLebar: { paddingBottom: 56 },
  antrean: { paddingHorizontal: 20, paddingBottom: 16 },
  lembar: {
    paddingTop: 20,
    paddingHorizontal: 20,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
  },
  lembarLebar: { borderRadius: 24 },
  judul: { marginBottom: 8, fontSize: fontSize.xl, lineHeight: 28 },
  kaki: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginTop: 4 },
});
