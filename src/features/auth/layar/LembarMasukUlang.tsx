import KeyRound from 'lucide-react-native/icons/key-round';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { adaJaringan, useNetStore } from '@/shared/network/net';
import { buatGaya } from '@/shared/ui/gaya';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { KolomPassword } from '../bagian/KolomPassword';
import { TombolLembar } from '../bagian/TombolLembar';
import { JEDA_NANTI_MS, PESAN_SAMBUNG } from '../masuk-ulang';

/** Asks for the password when nothing else turns the offline session into a server session. */
export function LembarMasukUlang() {
  const { user, sesiServer, butuhPassword } = useAuth();
  const tersambung = useNetStore(adaJaringan);
  const { ditunda, tunda } = usePenundaan();
  const [password, setPassword] = useState('');
  const [pesan, setPesan] = useState<string | null>(null);
  const [sibuk, setSibuk] = useState(false);
  const gaya = gayaLembar(useWarna());
  if (!user) return null;

  const nanti = () => {
    if (sibuk) return;
    tunda();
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
    <BottomSheet
      visible={!sesiServer && butuhPassword && tersambung && !ditunda}
      onClose={nanti}
      borderRadius={20}
      keyboardAvoidance
    >
      <View style={gaya.isi}>
        <ScrollView style={gaya.gulir} contentContainerStyle={gaya.penjelasan}>
          <Kepala nama={user.name} email={user.email} />
          <Text style={gaya.teks}>
            Anda masuk saat tidak ada sinyal. Masukkan password sekali lagi supaya laporan dan foto yang tersimpan di HP
            bisa terkirim. Data Anda tetap aman sampai saat itu.
          </Text>
        </ScrollView>
        {pesan !== null && (
          <Text role="alert" style={gaya.pesan}>
            {pesan}
          </Text>
        )}
        <KolomPassword value={password} onChangeText={setPassword} editable={!sibuk} onSubmitEditing={kirim} />
        <View style={gaya.tombol}>
          <TombolLembar label="Nanti" disabled={sibuk} onPress={nanti} />
          <TombolLembar utama label="Sambungkan" disabled={password === ''} sibuk={sibuk} onPress={kirim} />
        </View>
      </View>
    </BottomSheet>
  );
}

function usePenundaan() {
  const [ditunda, setDitunda] = useState(false);
  useEffect(() => {
    if (!ditunda) return;
    const jeda = setTimeout(() => setDitunda(false), JEDA_NANTI_MS);
    return () => clearTimeout(jeda);
  }, [ditunda]);
  return { ditunda, tunda: () => setDitunda(true) };
}

function Kepala({ nama, email }: { nama: string; email: string }) {
  const warna = useWarna();
  const gaya = gayaLembar(warna);
  return (
    <View style={gaya.kepala}>
      <View style={gaya.lambang}>
        <KeyRound size={18} color={warna.aksen} />
      </View>
      <View style={gaya.judulAkun}>
        <Text role="heading" style={gaya.judul}>
          Sambungkan ke server
        </Text>
        <Text style={gaya.akun} numberOfLines={1}>
          {nama} · {email}
        </Text>
      </View>
    </View>
  );
}

const gayaLembar = buatGaya((palet) =>
  StyleSheet.create({
    isi: { flexShrink: 1, gap: spacing.lg, paddingHorizontal: spacing['2xl'], paddingTop: spacing.md },
    // Where the keyboard leaves little room, this gives way, and the field and its buttons stay in sight.
    gulir: { flexGrow: 0 },
    penjelasan: { gap: spacing.lg },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
    lambang: {
      width: 36,
      height: 36,
      borderRadius: 18,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: palet.aksenTint,
    },
    judulAkun: { flex: 1 },
    judul: { fontSize: 17, lineHeight: 23, fontWeight: '700', color: palet.teks },
    akun: { fontSize: 13, lineHeight: 18, color: palet.redup },
    teks: { fontSize: 14, lineHeight: 21, color: palet.sekunder },
    pesan: {
      paddingVertical: 10,
      paddingHorizontal: spacing.lg,
      borderWidth: 1,
      borderRadius: 10,
      borderColor: palet.bahayaGaris,
      backgroundColor: palet.bahayaTintMuda,
      fontSize: 13,
      lineHeight: 19,
      fontWeight: '500',
      color: palet.bahayaTeks,
    },
    tombol: { flexDirection: 'row', gap: spacing.lg, marginTop: spacing.xs },
  }),
);
