import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';

import { ambilKode, PANJANG_KODE } from '../lupa-password';
import { FormInput } from './FormInput';
import { TautanMasuk } from './TautanMasuk';

interface KolomKodeProps {
  kode: string;
  /** Seconds until another code may be asked for. */
  jeda: number;
  sibuk: boolean;
  onUbah: (kode: string) => void;
  onSelesai: () => void;
  onKirimUlang: () => void;
}

/** The field for a code that came by WhatsApp, with the link that asks for another one. */
export function KolomKode({ kode, jeda, sibuk, onUbah, onSelesai, onKirimUlang }: KolomKodeProps) {
  const { ok } = useWarna();
  return (
    <View>
      <FormInput
        label="KODE OTP"
        value={kode}
        onChangeText={(teks) => onUbah(ambilKode(teks))}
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
});
