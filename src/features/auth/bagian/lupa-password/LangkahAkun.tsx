import MessageCircle from 'lucide-react-native/icons/message-circle';
import User from 'lucide-react-native/icons/user';

import { KotakPesan } from '@/shared/ui/KotakPesan';

import type { AlurReset } from '../../use-lupa-password';
import { FormInput } from '../FormInput';
import { PrimaryBtn } from '../PrimaryBtn';
import { TautanMasuk } from '../TautanMasuk';
import { KerangkaLangkah } from './KerangkaLangkah';

export function LangkahAkun({ alur }: { alur: AlurReset }) {
  const { identifier, sibuk, pesan, lengkap, ubah, lanjut } = alur;
  return (
    <KerangkaLangkah
      Icon={MessageCircle}
      nada="ok"
      judul="Reset via WhatsApp"
      penjelasan={<>Kode OTP akan dikirim ke nomor WhatsApp yang{'\n'}terdaftar di akun Anda.</>}
    >
      <FormInput
        submitBehavior="submit"
        label="EMAIL / USERNAME"
        Icon={User}
        value={identifier}
        onChangeText={(teks) => ubah({ identifier: teks })}
        placeholder="nama@perusahaan.co.id"
        editable={!sibuk}
        keyboardType="email-address"
        autoComplete="username"
        returnKeyType="send"
        onSubmitEditing={lanjut}
      />
      {pesan !== null && <KotakPesan nada="bahaya" pesan={pesan} />}
      <PrimaryBtn
        label={sibuk ? 'Mengirim OTP…' : 'Kirim Kode OTP'}
        Icon={MessageCircle}
        disabled={!lengkap}
        sibuk={sibuk}
        onPress={lanjut}
      />
      {/* A cheap phone ends the app while its user reads the code in WhatsApp, and on a weak line the answer to the request is lost. */}
      <TautanMasuk
        label="Sudah punya kode"
        disabled={!lengkap || sibuk}
        onPress={() => ubah({ langkah: 'otp', nomor: '', pesan: null })}
      />
    </KerangkaLangkah>
  );
}
