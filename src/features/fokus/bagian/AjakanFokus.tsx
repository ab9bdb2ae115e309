import { useIsFocused } from 'expo-router';
import Check from 'lucide-react-native/icons/check';
import Target from 'lucide-react-native/icons/target';
import { StyleSheet, View } from 'react-native';

import { requestNotificationPermission } from '@/features/notifikasi/notif-sinkron';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { segarkanIzinPengingatFokus } from '../pengingat/terapkan';
import { usePreferensiFokus } from '../preferensi';
import { warnaPermukaanFokus } from '../warna';

async function cobaFokus(): Promise<void> {
  await usePreferensiFokus.getState().setNyala(true);
  await requestNotificationPermission();
  await segarkanIzinPengingatFokus();
}

const nanti = () => usePreferensiFokus.getState().tandaiDiajak();

/** Only its buttons answer: a tap beside it would decide for good. */
const tanpaTutup = () => {};

/** Invites a user to the focus mode, once. It goes away when either button was pressed. */
export function AjakanFokus() {
  const palet = useWarna();
  const diDepan = useIsFocused();
  return (
    <BottomSheet visible={diDepan} onClose={tanpaTutup} dragToClose="off" showGrabber={false}>
      <View style={gaya.isi}>
        <View style={[gaya.ubin, { backgroundColor: warnaPermukaanFokus(palet).ajakan }]}>
          <Target size={26} color={palet.aksen} />
        </View>
        <Text variant="rubrik" warna="aksen">
          BARU UNTUK PETUGAS LAPANGAN
        </Text>
        <Text variant="besar" role="heading">
          Coba mode fokus
        </Text>
        <Text variant="isi" warna="sekunder">
          Hanya tugas Anda di peta, berurutan dari yang paling mendesak. Dipandu langkah demi langkah, diingatkan
          sebelum tenggat, dan tetap jalan tanpa sinyal.
        </Text>
        <Poin teks="Bisa dimatikan kapan saja di Pengaturan" />
        <Poin teks="Menu lengkap tetap ada satu ketukan" />
        <View style={gaya.tombol}>
          <Tombol ukuran="besar" label="Coba mode fokus" onPress={() => void cobaFokus()} />
          <Tombol rupa="polos" nada="netral" label="Nanti" onPress={() => void nanti()} />
        </View>
      </View>
    </BottomSheet>
  );
}

function Poin({ teks }: { teks: string }) {
  return (
    <View style={gaya.poin}>
      <Check size={18} strokeWidth={2.5} color={useWarna().hijau[700]} />
      <Text variant="isi" style={gaya.teksPoin}>
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: spacing.md, paddingHorizontal: spacing['2xl'], paddingTop: spacing['3xl'] },
  ubin: { width: 52, height: 52, alignItems: 'center', justifyContent: 'center', borderRadius: radius.xl },
  poin: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  teksPoin: { flex: 1 },
  tombol: { gap: spacing.xs, marginTop: spacing.md },
});
