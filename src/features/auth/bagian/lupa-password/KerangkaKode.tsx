import ShieldCheck from 'lucide-react-native/icons/shield-check';
import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import type { Nada } from '@/shared/ui/nada';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';
import type { TombolProps } from '@/shared/ui/Tombol';

import { ambilKode, PANJANG_KODE } from '../../lupa-password';
import { FormInput } from '../FormInput';
import { TautanMasuk } from '../TautanMasuk';
import { KerangkaLangkah } from './KerangkaLangkah';

interface AlurKode {
  kode: string;
  /** Seconds until another code may be asked for. */
  jeda: number;
  sibuk: boolean;
  pesan: string | null;
  ubah: (isi: { kode: string }) => void;
}

interface KerangkaKodeProps {
  alur: AlurKode;
  nada: Nada;
  /** Where the code went. */
  nomor: string;
  onSelesai: () => void;
  onKirimUlang: () => void;
  /** The link that leads back to the step before. */
  ganti: TombolProps;
}

/** The step for a code that came by WhatsApp. Its children are the button that goes on. */
export function KerangkaKode({
  alur,
  nada,
  nomor,
  onSelesai,
  onKirimUlang,
  ganti,
  children,
}: PropsWithChildren<KerangkaKodeProps>) {
  const penjelasan = (
    <>
      Kode 6-digit telah dikirim ke{'\n'}
      <Text warna="teks" style={gaya.nomor}>
        {nomor}
      </Text>
    </>
  );
  return (
    <KerangkaLangkah Icon={ShieldCheck} nada={nada} judul="Masukkan Kode OTP" penjelasan={penjelasan}>
      <KolomKode alur={alur} onSelesai={onSelesai} onKirimUlang={onKirimUlang} />
      {alur.pesan !== null && <KotakPesan nada="bahaya" pesan={alur.pesan} />}
      {children}
      <View style={gaya.ganti}>
        <TautanMasuk disabled={alur.sibuk} {...ganti} />
      </View>
    </KerangkaLangkah>
  );
}

type KolomKodeProps = Pick<KerangkaKodeProps, 'alur' | 'onSelesai' | 'onKirimUlang'>;

/** The field for the code, with the link that asks for another one. */
function KolomKode({ alur: { kode, jeda, sibuk, ubah }, onSelesai, onKirimUlang }: KolomKodeProps) {
  const { ok } = useWarna();
  return (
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
        onSubmitEditing={onSelesai}
        gayaKotak={[gaya.kotakKode, kode.length === PANJANG_KODE && { borderColor: ok }]}
        gayaTeks={gaya.kode}
      />
      <View style={gaya.ulang}>
        <Text variant="keterangan">Tidak menerima kode?</Text>
        <TautanMasuk
          label={jeda > 0 ? `Kirim ulang (${jeda}s)` : 'Kirim ulang'}
          disabled={jeda > 0 || sibuk}
          onPress={onKirimUlang}
        />
      </View>
    </View>
  );
}

const gaya = StyleSheet.create({
  nomor: { fontWeight: '700' },
  kotakKode: { minHeight: 64 },
  // The last digit has its space behind it too; the padding keeps the code in the middle.
  kode: { paddingLeft: 10, textAlign: 'center', fontSize: fontSize.code, fontWeight: '700', letterSpacing: 10 },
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
