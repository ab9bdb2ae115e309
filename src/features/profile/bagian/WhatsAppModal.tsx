import BadgeCheck from 'lucide-react-native/icons/badge-check';
import Check from 'lucide-react-native/icons/check';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Phone from 'lucide-react-native/icons/phone';
import { StyleSheet, View } from 'react-native';

import { FormInput } from '@/features/auth/bagian/FormInput';
import { KerangkaKode } from '@/features/auth/bagian/lupa-password/KerangkaKode';
import { KerangkaLangkah } from '@/features/auth/bagian/lupa-password/KerangkaLangkah';
import { PrimaryBtn } from '@/features/auth/bagian/PrimaryBtn';
import { TautanMasuk } from '@/features/auth/bagian/TautanMasuk';
import { PANJANG_KODE } from '@/features/auth/lupa-password';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaIsian } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import type { WaStatus } from '../api';
import { useNomorWa, type AlurNomorWa, type WhatsAppModalProps } from '../use-nomor-wa';
import { nomorSah, samarkanNomor } from '../whatsapp';

/** Registers, replaces or removes the number to which the server sends codes. */
export function WhatsAppModal(props: WhatsAppModalProps) {
  const alur = useNomorWa(props);
  const tutup = () => alur.sibuk || props.onClose();
  // A tap beside the sheet would cost the code that was sent, and another one counts towards the hour's limit.
  const adaKode = alur.langkah === 'otp';
  return (
    <BottomSheet visible={props.visible} onClose={() => adaKode || tutup()} keyboardAvoidance>
      <KepalaIsian judul="Nomor WhatsApp" sibuk={alur.sibuk} onBatal={tutup} />
      {alur.langkah === 'input' ? (
        <LangkahNomor alur={alur} status={props.currentStatus} />
      ) : (
        <LangkahOtp alur={alur} />
      )}
    </BottomSheet>
  );
}

function LangkahNomor({ alur, status }: { alur: AlurNomorWa; status: WaStatus | null }) {
  const { nomor, sibuk, pesan, gatewaySiap, sudahAktif, ubah, sendOtp, removeNumber } = alur;
  return (
    <KerangkaLangkah
      Icon={MessageCircle}
      nada="ok"
      judul={status?.waVerified ? 'Ganti Nomor WhatsApp' : 'Daftarkan Nomor WhatsApp'}
      penjelasan={'Digunakan untuk notifikasi + reset\npassword otomatis via bot.'}
    >
      {status?.noWa && status.waVerified ? <NomorAktif nomor={status.noWa} /> : null}
      <View style={gaya.kolom}>
        <FormInput
          label="NOMOR WHATSAPP"
          Icon={Phone}
          value={nomor}
          onChangeText={(teks) => ubah({ nomor: teks })}
          placeholder="081234567890 atau +6281234567890"
          keyboardType="phone-pad"
          autoComplete="tel"
          editable={!sibuk}
          onSubmitEditing={sendOtp}
        />
        <Text variant="keterangan">Format: awalan 0 atau +62. Contoh: 081234567890.</Text>
        {sudahAktif && <Text variant="keterangan">Tulis nomor baru Anda dulu, juga kalau sudah punya kodenya.</Text>}
      </View>
      {!gatewaySiap && (
        <KotakPesan nada="pending" pesan="Gateway WhatsApp sedang tidak siap. Hubungi admin untuk mengaktifkan bot." />
      )}
      {pesan !== null && <KotakPesan nada="bahaya" pesan={pesan} />}
      <PrimaryBtn
        label={sibuk ? 'Mengirim OTP…' : 'Kirim Kode OTP'}
        Icon={MessageCircle}
        disabled={!nomorSah(nomor)}
        sibuk={sibuk}
        onPress={sendOtp}
      />
      <View style={gaya.tautan}>
        {/* A cheap phone may have ended the app while its user read the code in WhatsApp. The field then has his old number again. */}
        <TautanMasuk
          label="Sudah punya kode"
          disabled={!nomorSah(nomor) || sudahAktif || sibuk}
          onPress={() => ubah({ langkah: 'otp', kode: '', pesan: null })}
        />
        {status?.noWa ? (
          <TautanMasuk label="Hapus Nomor" nada="bahaya" disabled={sibuk} onPress={removeNumber} />
        ) : null}
      </View>
    </KerangkaLangkah>
  );
}

function NomorAktif({ nomor }: { nomor: string }) {
  const { hijau, ok } = useWarna();
  return (
    <View style={[gaya.aktif, { backgroundColor: hijau[50], borderColor: hijau[200] }]}>
      <BadgeCheck size={22} color={ok} />
      <View>
        <Text variant="rubrik" warna="okTeks">
          NOMOR AKTIF
        </Text>
        <Text variant="subjudul">{samarkanNomor(nomor)}</Text>
      </View>
    </View>
  );
}

function LangkahOtp({ alur }: { alur: AlurNomorWa }) {
  const { nomor, kode, sibuk, ubah, sendOtp, verifyOtp } = alur;
  return (
    <KerangkaKode
      alur={alur}
      nada="aksen"
      nomor={samarkanNomor(nomor)}
      onSelesai={verifyOtp}
      onKirimUlang={sendOtp}
      ganti={{ label: 'Ganti nomor', nada: 'netral', onPress: () => ubah({ langkah: 'input' }) }}
    >
      <PrimaryBtn
        label={sibuk ? 'Memverifikasi…' : 'Verifikasi'}
        Icon={Check}
        disabled={kode.length < PANJANG_KODE}
        sibuk={sibuk}
        onPress={verifyOtp}
      />
    </KerangkaKode>
  );
}

const gaya = StyleSheet.create({
  kolom: { gap: spacing.sm },
  aktif: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    padding: spacing.lg,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  tautan: { alignItems: 'center', marginTop: -spacing.md },
});
