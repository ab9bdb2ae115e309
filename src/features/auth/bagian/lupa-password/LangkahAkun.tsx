import MessageCircle from 'lucide-react-native/icons/message-circle';
import User from 'lucide-react-native/icons/user';

import { PALET_TERANG as warna } from '@/shared/ui/palet';

import type { AlurReset } from '../../use-lupa-password';
import { ErrorBanner } from '../ErrorBanner';
import { PrimaryBtn } from '../PrimaryBtn';
import { KerangkaLangkah } from './KerangkaLangkah';
import { KolomReset } from './KolomReset';

export function LangkahAkun({ alur }: { alur: AlurReset }) {
  const { identifier, sibuk, pesan, lengkap, ubah, lanjut } = alur;
  return (
    <KerangkaLangkah
      Icon={MessageCircle}
      nada="hijau"
      judul="Reset via WhatsApp"
      penjelasan={<>Kode OTP akan dikirim ke nomor WhatsApp yang{'\n'}terdaftar di akun Anda.</>}
    >
      <KolomReset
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
      {pesan !== null && <ErrorBanner message={pesan} />}
      <PrimaryBtn
        label={sibuk ? 'Mengirim OTP…' : 'Kirim Kode OTP'}
        icon={<MessageCircle size={18} color={warna.teksDiAksen} />}
        disabled={!lengkap}
        loading={sibuk}
        onPress={lanjut}
      />
    </KerangkaLangkah>
  );
}
