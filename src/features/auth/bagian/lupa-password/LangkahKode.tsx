import ArrowRight from 'lucide-react-native/icons/arrow-right';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { StyleSheet, View } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';

import type { AlurReset } from '../../use-lupa-password';
import { KolomKode } from '../KolomKode';
import { PrimaryBtn } from '../PrimaryBtn';
import { TautanMasuk } from '../TautanMasuk';
import { KerangkaLangkah } from './KerangkaLangkah';

export function LangkahKode({ alur }: { alur: AlurReset }) {
  const { nomor, kode, jeda, sibuk, pesan, lengkap, ubah, lanjut, kirimUlang } = alur;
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
      <KolomKode
        kode={kode}
        jeda={jeda}
        sibuk={sibuk}
        onUbah={(baru) => ubah({ kode: baru })}
        onSelesai={lanjut}
        onKirimUlang={kirimUlang}
      />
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
  ganti: { alignItems: 'center', marginTop: -8 },
});
