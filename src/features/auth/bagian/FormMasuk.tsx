import Lock from 'lucide-react-native/icons/lock';
import LogIn from 'lucide-react-native/icons/log-in';
import User from 'lucide-react-native/icons/user';
import { type RefObject, useState } from 'react';
import { Keyboard, StyleSheet, type TextInput } from 'react-native';
import Animated from 'react-native-reanimated';
import { safeParse } from 'valibot';

import { loginInputSchema } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { hapticError } from '@/shared/ui/haptics';
import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

import { pesanGagalMasuk } from '../aturan';
import { useGuncangan } from '../gerak';
import { ErrorBanner } from './ErrorBanner';
import { FormInput } from './FormInput';
import { PrimaryBtn } from './PrimaryBtn';
import { TombolTampak } from './TombolTampak';

interface FormMasukProps {
  pengenal: string;
  onPengenal: (pengenal: string) => void;
  passwordRef: RefObject<TextInput | null>;
}

export function FormMasuk({ pengenal, onPengenal, passwordRef }: FormMasukProps) {
  const [password, setPassword] = useState('');
  const [passwordTampak, setPasswordTampak] = useState(false);
  const [galat, setGalat] = useState<string | null>(null);
  const fokusPengenal = useFokus();
  const fokusPassword = useFokus();
  const sedangMasuk = useAuth((state) => state.isLoading);
  const gerakDikurangi = useGerakDikurangi();
  const guncangan = useGuncangan();

  const tolak = (pesan: string) => {
    setGalat(pesan);
    hapticError();
    if (!gerakDikurangi) guncangan.guncang();
  };

  const masuk = async () => {
    // Asked of the store itself: a second tap can come before the button is drawn as busy.
    const { login, isLoading } = useAuth.getState();
    if (isLoading) return;
    // A message would otherwise be hidden on a small phone.
    Keyboard.dismiss();

    const isian = safeParse(loginInputSchema, { email: pengenal, password });
    if (!isian.success) {
      const pesan = isian.issues[0].message;
      if (pesan !== galat) tolak(pesan);
      return;
    }
    setGalat(null);
    try {
      await login(isian.output.email, isian.output.password);
    } catch (failure) {
      tolak(pesanGagalMasuk(failure));
    }
  };

  return (
    // In the browser this is a real form, which password managers look for.
    <Animated.View role="form" testID="form-masuk" style={[gaya.form, guncangan.gaya]}>
      {galat === null ? (
        <Text style={gaya.petunjuk}>Tanpa sinyal juga bisa, asal pernah masuk di HP ini.</Text>
      ) : (
        <ErrorBanner message={galat} />
      )}
      <FormInput
        {...fokusPengenal}
        label="Email atau username"
        Icon={User}
        value={pengenal}
        onChangeText={onPengenal}
        keyboardType="email-address"
        autoComplete="username"
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordRef.current?.focus()}
      />
      <FormInput
        {...fokusPassword}
        label="Password"
        Icon={Lock}
        inputRef={passwordRef}
        value={password}
        onChangeText={setPassword}
        secureTextEntry={!passwordTampak}
        autoComplete="current-password"
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="go"
        onSubmitEditing={masuk}
        rightIcon={<TombolTampak tampak={passwordTampak} onPress={() => setPasswordTampak(!passwordTampak)} />}
      />
      <PrimaryBtn
        label={sedangMasuk ? 'Sedang masuk…' : 'Masuk'}
        icon={<LogIn size={18} color={warna.teksDiAksen} />}
        loading={sedangMasuk}
        onPress={masuk}
      />
    </Animated.View>
  );
}

function useFokus() {
  const [focused, setFocused] = useState(false);
  return { focused, onFocus: () => setFocused(true), onBlur: () => setFocused(false) };
}

const gaya = StyleSheet.create({
  form: { gap: 14 },
  petunjuk: { fontSize: 13, lineHeight: 18, color: warna.redup },
});
