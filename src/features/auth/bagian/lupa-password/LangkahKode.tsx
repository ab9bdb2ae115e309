import ArrowRight from 'lucide-react-native/icons/arrow-right';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { StyleSheet, View } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { ambilKode } from '../../lupa-password';
import type { AlurReset } from '../../use-lupa-password';
import { FormInput } from '../FormInput';
import { PrimaryBtn } from '../PrimaryBtn';
import { TautanMasuk } from '../TautanMasuk';
import { KerangkaLangkah } from './KerangkaLangkah';

export function LangkahKode({ alur }: { alur: AlurReset }) {
  const { nomor, kode, jeda, sibuk, pesan, lengkap, ubah, lanjut, kirimUlang } = alur;
  const { ok } = useWarna();
  return (
    <KerangkaLangkah
      Icon={ShieldCheck}
      nada="info"
      judul="Masukkan Kode OTP"
      penjelasan={
        <>
          Kode 6-digit telah dikirim ke{'\n'}
          <Text warna="teks" style={gaya.nomor}>
            {nomor || 'nomor WhatsApp Anda'}
          </Text>
        </>
      }
    >
      <View>
        <FormInput
          label="KODE OTP"
          value={kode}
          onChangeText={(teks) => ubah({ kode: ambilKode(teks) })}
          placeholder="000000"
          editable={!sibuk}
          // Not when a wrong code brought the user back: the keyboard would hide the message.
          autoFocus={kode === ''}
          keyboardType="number-pad"
          autoComplete="one-time-code"
          submitBehavior="submit"
          onSubmitEditing={lanjut}
          gayaKotak={[gaya.kotakKode, lengkap && { borderColor: ok }]}
          gayaTeks={gaya.kode}
        />
        <View style={gaya.ulang}>
          <Text variant="keterangan">Tidak menerima kode?</Text>
          <TautanMasuk
            label={jeda > 0 ? `Kirim ulang (${jeda}s)` : 'Kirim ulang'}
            disabled={jeda > 0 || sibuk}
            onPress={kirimUlang}
          />
        </View>
      </View>
      {pesan !== null && <KotakPesan nada="bahaya" pesan={pesan} />}
      <PrimaryBtn label="Verifikasi & Lanjut" Icon={ArrowRight} disabled={!lengkap || sibuk} onPress={lanjut} />
      <View style={gaya.ganti}>
        <TautanMasuk label="Ganti nomor / email" disabled={sibuk} onPress={() => ubah({ langkah: 'identifier' })} />
      </View>
    </KerangkaLangkah>
  );
}

const gaya = StyleSheet.create({
  nomor: { fontWeight: '700' },
  kotakKode: { minHeight: 64 },
  // The last digit has its space behind it too; the padding keeps the code in the middle.
  kode: { paddingLeft: 10, textAlign: 'center', fontSize: 28, fontWeight: '700', letterSpacing: 10 },
  ulang: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: 6,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: -8,
  },
  ganti: { alignItems: 'center', marginTop: -8 },
});
