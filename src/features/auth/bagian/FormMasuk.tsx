/*
 * Takes a name and a password, checks them against the schema and hands them to the auth store's
 * login. The name belongs to the parent, while the password and the error live here. A refusal by
 * the schema and a failed login both end in the same place, which shows the message in place of
 * the offline hint. The busy state is read from the store, so the button follows the login itself.
 */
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
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';

import { pesanGagalMasuk } from '../aturan';
import { useGuncangan } from '../gerak';
import { FormInput } from './FormInput';
import { PrimaryBtn } from './PrimaryBtn';
import { TombolTampak } from './TombolTampak';

interface FormMasukProps {
  pengenal: string;
  onPengenal: (pengenal: string) => void;
  /**
   * Created by the parent, so that it too can move the focus to the password; here the name field
   * does so on submit.
   */
  passwordRef: RefObject<TextInput | null>;
}

export function FormMasuk({ pengenal, onPengenal, passwordRef }: FormMasukProps) {
  const [password, setPassword] = useState('');
  const [passwordTampak, setPasswordTampak] = useState(false);
  const [galat, setGalat] = useState<string | null>(null);
  const sedangMasuk = useAuth((state) => state.isLoading);
  const gerakDikurangi = useGerakDikurangi();
  const guncangan = useGuncangan();

  // The message is set regardless of the motion setting; only the shake is left out when reduced
  // motion is on.
  const tolak = (pesan: string) => {
    setGalat(pesan);
    hapticError();
    if (!gerakDikurangi) guncangan.guncang();
  };

  const masuk = async () => {
    // Asked of the store itself: a second tap can come before the button is drawn as busy.
    const { login, isLoading } = useAuth.getState();
    // The value from the last render could still say idle here, and a second login would start.
    if (isLoading) return;
    // On a small phone the keyboard would hide the error message.
    Keyboard.dismiss();

    const isian = safeParse(loginInputSchema, { email: pengenal, password });
    if (!isian.success) {
      const pesan = isian.issues[0].message;
      // Tapping again with the same mistake leaves the message standing without another buzz and
      // shake. A different mistake is announced anew.
      if (pesan !== galat) tolak(pesan);
      return;
    }
    // Takes the old error away while the login runs. A failure that repeats the same text
    // therefore appears anew.
    setGalat(null);
    try {
      // The schema's output is sent, not the raw state, so anything the schema changes in the
      // entries takes effect. Nothing follows a success here; the store carries the result.
      await login(isian.output.email, isian.output.password);
    } catch (failure) {
      tolak(pesanGagalMasuk(failure));
    }
  };

  return (
    // In the browser this is a real form, which password managers look for.
    <Animated.View role="form" testID="form-masuk" style={[gaya.form, guncangan.gaya]}>
      {galat === null ? (
        <Text variant="isi" warna="redup">
          Tanpa sinyal juga bisa, asal pernah masuk di HP ini.
        </Text>
      ) : (
        <KotakPesan nada="bahaya" pesan={galat} />
      )}
      <FormInput
        label="Email atau username"
        Icon={User}
        value={pengenal}
        onChangeText={onPengenal}
        keyboardType="email-address"
        autoComplete="username"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordRef.current?.focus()}
      />
      <FormInput
        label="Password"
        Icon={Lock}
        ref={passwordRef}
        value={password}
        onChangeText={setPassword}
        secureTextEntry={!passwordTampak}
        autoComplete="current-password"
        returnKeyType="go"
        onSubmitEditing={masuk}
        ujung={<TombolTampak tampak={passwordTampak} onPress={() => setPasswordTampak(!passwordTampak)} />}
      />
      <PrimaryBtn label={sedangMasuk ? 'Sedang masuk…' : 'Masuk'} Icon={LogIn} sibuk={sedangMasuk} onPress={masuk} />
    </Animated.View>
  );
}

const gaya = StyleSheet.create({
  form: { gap: 14 },
});
