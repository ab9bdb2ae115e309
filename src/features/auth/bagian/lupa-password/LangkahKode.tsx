import ArrowRight from 'lucide-react-native/icons/arrow-right';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { StyleSheet, View } from 'react-native';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';
import { TextInput } from '@/shared/ui/TextInput';

import { ambilKode } from '../../lupa-password';
import type { AlurReset } from '../../use-lupa-password';
import { ErrorBanner } from '../ErrorBanner';
import { PrimaryBtn } from '../PrimaryBtn';
import { TautanMasuk } from '../TautanMasuk';
import { KerangkaLangkah } from './KerangkaLangkah';
import { LabelKolom } from './KolomReset';

export function LangkahKode({ alur }: { alur: AlurReset }) {
  const { nomor, kode, jeda, sibuk, pesan, lengkap, ubah, lanjut, kirimUlang } = alur;
  return (
    <KerangkaLangkah
      Icon={ShieldCheck}
      nada="biru"
      judul="Masukkan Kode OTP"
      penjelasan={
        <>
          Kode 6-digit telah dikirim ke{'\n'}
          <Text style={gaya.nomor}>{nomor || 'nomor WhatsApp Anda'}</Text>
        </>
      }
    >
      <View>
        <LabelKolom>KODE OTP</LabelKolom>
        <TextInput
          accessibilityLabel="KODE OTP"
          value={kode}
          onChangeText={(teks) => ubah({ kode: ambilKode(teks) })}
          placeholder="000000"
          placeholderTextColor={warna.pudar}
          editable={!sibuk}
          // Not when a wrong code brought the user back: the keyboard would hide the message.
          autoFocus={kode === ''}
          keyboardType="number-pad"
          autoComplete="one-time-code"
          submitBehavior="submit"
          onSubmitEditing={lanjut}
          style={[gaya.kode, lengkap && gaya.kodeLengkap]}
        />
        <View style={gaya.ulang}>
          <Text style={gaya.tanya}>Tidak menerima kode?</Text>
          <TautanMasuk
            label={jeda > 0 ? `Kirim ulang (${jeda}s)` : 'Kirim ulang'}
            disabled={jeda > 0 || sibuk}
            onPress={kirimUlang}
          />
        </View>
      </View>
      {pesan !== null && <ErrorBanner message={pesan} />}
      <PrimaryBtn
        label="Verifikasi & Lanjut"
        icon={<ArrowRight size={18} color={warna.teksDiAksen} />}
        disabled={!lengkap || sibuk}
        onPress={lanjut}
      />
      <View style={gaya.ganti}>
        <TautanMasuk label="Ganti nomor / email" disabled={sibuk} onPress={() => ubah({ langkah: 'identifier' })} />
      </View>
    </KerangkaLangkah>
  );
}

const gaya = StyleSheet.create({
  nomor: { fontWeight: '700', color: warna.teks },
  kode: {
    height: 64,
    paddingVertical: 0,
    // The last digit has its space behind it too; this keeps the code in the middle.
    paddingLeft: 10,
    borderWidth: 1.5,
    borderRadius: 12,
    borderColor: warna.garis,
    backgroundColor: warna.permukaanMuda,
    textAlign: 'center',
    fontSize: 28,
    fontWeight: '700',
    letterSpacing: 10,
    color: warna.teks,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  kodeLengkap: { borderColor: warna.ok },
  ulang: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: 6,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: -8,
  },
  tanya: { paddingVertical: 6, fontSize: 13, color: warna.redup },
  ganti: { alignItems: 'center', marginTop: -8 },
});
