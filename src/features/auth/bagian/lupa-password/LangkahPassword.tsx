import Check from 'lucide-react-native/icons/check';
import Lock from 'lucide-react-native/icons/lock';
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';

import type { AlurReset } from '../../use-lupa-password';
import { FormInput } from '../FormInput';
import { PrimaryBtn } from '../PrimaryBtn';
import { TombolTampak } from '../TombolTampak';
import { KerangkaLangkah } from './KerangkaLangkah';

export function LangkahPassword({ alur }: { alur: AlurReset }) {
  const { passwordBaru, konfirmasi, sibuk, pesan, lengkap, ubah, lanjut } = alur;
  const [tampak, setTampak] = useState(false);
  const kolomKonfirmasi = useRef<TextInput>(null);
  return (
    <KerangkaLangkah
      Icon={Lock}
      nada="pending"
      judul="Buat Password Baru"
      penjelasan={<>Minimal 8 karakter. Kombinasikan huruf,{'\n'}angka, dan simbol untuk keamanan lebih.</>}
    >
      <FormInput
        submitBehavior="submit"
        label="PASSWORD BARU"
        Icon={Lock}
        value={passwordBaru}
        onChangeText={(teks) => ubah({ passwordBaru: teks })}
        placeholder="Minimal 8 karakter"
        secureTextEntry={!tampak}
        editable={!sibuk}
        autoFocus={passwordBaru === ''}
        autoComplete="new-password"
        returnKeyType="next"
        onSubmitEditing={() => kolomKonfirmasi.current?.focus()}
        ujung={<TombolTampak tampak={tampak} onPress={() => setTampak(!tampak)} />}
      />
      <FormInput
        submitBehavior="submit"
        ref={kolomKonfirmasi}
        label="KONFIRMASI PASSWORD"
        Icon={Lock}
        value={konfirmasi}
        onChangeText={(teks) => ubah({ konfirmasi: teks })}
        placeholder="Ulangi password baru"
        secureTextEntry={!tampak}
        editable={!sibuk}
        autoComplete="new-password"
        returnKeyType="go"
        onSubmitEditing={lanjut}
      />
      {pesan !== null && <KotakPesan nada="bahaya" pesan={pesan} />}
      <PrimaryBtn
        label={sibuk ? 'Menyimpan…' : 'Simpan Password Baru'}
        Icon={Check}
        disabled={!lengkap}
        sibuk={sibuk}
        onPress={lanjut}
      />
    </KerangkaLangkah>
  );
}
