import KeyRound from 'lucide-react-native/icons/key-round';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useKurangPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { log } from '@/shared/monitoring/log';
import { UbinIkon } from '@/shared/ui/BarisItem';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

import { FormInput } from '../bagian/FormInput';
import { TombolTampak } from '../bagian/TombolTampak';
import { JEDA_NANTI_MS, LUPA_SAAT_MENYAMBUNG, PENJELASAN_SAMBUNG, PESAN_SAMBUNG } from '../masuk-ulang';

/** Asks for the password when nothing else turns the offline session into a server session. */
export function LembarMasukUlang() {
  const user = useAuth((auth) => auth.user);
  const kurangPassword = useKurangPassword();
  const ditunda = usePenundaan();
  const [password, setPassword] = useState('');
  const [pesan, setPesan] = useState<string | null>(null);
  const [sibuk, setSibuk] = useState(false);
  const [tampak, setTampak] = useState(false);
  const tombol = { pembesaran: usePembesaranMuat(), style: gaya.lentur };
  const diminta = kurangPassword && !ditunda;
  // The question comes back by itself, and somebody else may be looking at the phone then.
  if (!diminta && tampak) setTampak(false);
  if (!user) return null;

  const nanti = () => {
    if (sibuk) return;
    tundaPassword(true);
    setPassword('');
    setPesan(null);
  };

  const kirim = async () => {
    if (password === '' || sibuk) return;
    setSibuk(true);
    setPesan(null);
    try {
      const hasil = PESAN_SAMBUNG[await useAuth.getState().sambungUlang(password)];
      setPesan(hasil);
      if (hasil === null) setPassword('');
    } catch (failure) {
      log.error('[masuk-ulang] sesi tidak dapat disimpan', failure);
    } finally {
      setSibuk(false);
    }
  };

  return (
    <BottomSheet visible={diminta} onClose={nanti} borderRadius={20} keyboardAvoidance>
      <View style={gaya.isi}>
        <ScrollView style={gaya.gulir} contentContainerStyle={gaya.penjelasan}>
          <KepalaLembar
            awal={<UbinIkon Icon={KeyRound} bulat />}
            judul="Sambungkan ke server"
            keterangan={`${user.name} · ${user.email}`}
            style={gaya.kepala}
          />
          <Text variant="isi" warna="sekunder">
            {pesan === PESAN_SAMBUNG['sandi-salah'] ? LUPA_SAAT_MENYAMBUNG : PENJELASAN_SAMBUNG}
          </Text>
        </ScrollView>
        {pesan !== null && <KotakPesan nada="bahaya" pesan={pesan} />}
        <FormInput
          aria-label="Password"
          placeholder="Password"
          value={password}
          onChangeText={setPassword}
          editable={!sibuk}
          secureTextEntry={!tampak}
          autoComplete="current-password"
          returnKeyType="go"
          submitBehavior="submit"
          onSubmitEditing={kirim}
          ujung={<TombolTampak tampak={tampak} onPress={() => setTampak(!tampak)} />}
        />
        <View style={gaya.kaki}>
          <Tombol rupa="garis" nada="netral" label="Nanti" disabled={sibuk} onPress={nanti} {...tombol} />
          <Tombol label="Sambungkan" disabled={password === ''} sibuk={sibuk} onPress={kirim} {...tombol} />
        </View>
      </View>
    </BottomSheet>
  );
}

/** "Nanti" holds for a while, and never beyond a sign-out or for the next user. */
function usePenundaan(): boolean {
  const { ditunda } = useTundaPassword();
  useSetelahSelama(ditunda, JEDA_NANTI_MS, () => tundaPassword(false));
  useEffect(() => () => tundaPassword(false), []);
  return ditunda;
}

const gaya = StyleSheet.create({
  isi: { flexShrink: 1, gap: spacing.lg, paddingHorizontal: spacing['2xl'], paddingTop: spacing.md },
  // Where the keyboard leaves little room, this gives way, and the field and its buttons stay in sight.
  gulir: { flexGrow: 0 },
  penjelasan: { gap: spacing.lg },
  kepala: { paddingHorizontal: 0, paddingBottom: 0 },
  kaki: { flexDirection: 'row', gap: spacing.lg, marginTop: spacing.xs },
  lentur: { flex: 1 },
});
