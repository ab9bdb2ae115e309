import WifiOff from 'lucide-react-native/icons/wifi-off';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { normalizeError } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { describeActionError } from '@/shared/laporan/pesan-aksi';
import { useTerhubung } from '@/shared/network/net';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan, type KotakPesanProps } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

export function Memuat({ pesan = 'Memuat detail...' }: { pesan?: string }) {
  return <KeadaanMemuat pesan={pesan} />;
}

interface KotakGagalProps extends Pick<KotakPesanProps, 'nada' | 'Icon' | 'judul' | 'pesan'> {
  onUlang: () => void;
}

/** Says in the place of some cards why they can't be shown, with the way to try again. */
export function KotakGagal({ nada = 'bahaya', onUlang, ...pesan }: KotakGagalProps) {
  const { permukaan } = useWarna();
  return (
    <KotakPesan nada={nada} {...pesan}>
      <Tombol
        label="Coba lagi"
        rupa="garis"
        ukuran="kecil"
        onPress={() => cobaLagi(onUlang)}
        style={[gaya.ulang, { backgroundColor: permukaan }]}
      />
    </KotakPesan>
  );
}

interface RekamanGagalProps {
  /** What the register holds, in lower case. */
  objek: string;
  error: Error | null;
  onUlang: () => void;
}

/** Stands in the middle of a detail whose record only the server has, and says why it can't be shown. */
export function RekamanGagal({ objek, error, onUlang }: RekamanGagalProps) {
  const nama = objek.charAt(0).toUpperCase() + objek.slice(1);
  const tidakAda = `${nama} tidak ditemukan`;
  const galat = error && normalizeError(error).message;
  let gagal: Omit<KotakGagalProps, 'onUlang'> = {
    judul: tidakAda,
    // The server's own words may say no more than the title.
    pesan: galat && galat !== tidakAda ? galat : `${nama} ini tidak ada di wilayah Anda — mungkin sudah dihapus.`,
  };
  if (!useTerhubung()) {
    gagal = {
      nada: 'pending',
      Icon: WifiOff,
      judul: `Detail ${objek} butuh koneksi internet`,
      pesan: 'Hubungkan internet lalu coba lagi.',
    };
  } else if (error && !isServersVerdict(error, 403, 404)) {
    // Such as at the end of the session: nobody has looked for the record.
    gagal = { judul: `${nama} gagal dimuat`, pesan: describeActionError(error) };
  }
  return (
    <View style={gaya.tengah}>
      <KotakGagal {...gagal} onUlang={onUlang} />
    </View>
  );
}

/** The column of cards under the tabs of a detail. */
export function GulirDetail({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView contentContainerStyle={[gaya.kolom, { paddingBottom: bottom + spacing.xl }]}>{children}</ScrollView>
  );
}

const gaya = StyleSheet.create({
  tengah: { flex: 1, justifyContent: 'center', padding: spacing.xl },
  ulang: { alignSelf: 'flex-start' },
  kolom: { gap: spacing.md, paddingTop: spacing.lg, paddingHorizontal: spacing.lg },
});
