import WifiOff from 'lucide-react-native/icons/wifi-off';
import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

/** Why the full record of a segment isn't there. */
export interface KeadaanRincian {
  memuat: boolean;
  offline: boolean;
  /** The message of a failed read. */
  pesan?: string;
  onUlang: () => void;
}

export function Memuat() {
  return <KeadaanMemuat pesan="Memuat detail..." />;
}

function TombolUlang({ onPress }: { onPress: () => void }) {
  const { permukaan } = useWarna();
  return (
    <Tombol
      label="Coba lagi"
      rupa="garis"
      ukuran="kecil"
      onPress={() => onPress()}
      style={[gaya.ulang, { backgroundColor: permukaan }]}
    />
  );
}

/** Says that only the stored summary is shown. */
export function CatatanRincian({ offline, pesan, onUlang }: Omit<KeadaanRincian, 'memuat'>) {
  const teks = offline
    ? 'Rincian tiang, konduktor per bentang, dan percabangan butuh koneksi internet. Yang tampil adalah ringkasan tersimpan.'
    : `Rincian segmen gagal dimuat${pesan ? ` — ${pesan.replace(/\.$/, '')}` : ''}. Yang tampil adalah ringkasan dari daftar.`;
  return (
    <KotakPesan nada="pending" Icon={WifiOff} pesan={teks}>
      <TombolUlang onPress={onUlang} />
    </KotakPesan>
  );
}

/** Stands in for the poles while there is only the summary. */
export function ButuhRincian({ memuat, offline, onUlang }: KeadaanRincian) {
  if (memuat) return <Memuat />;
  return (
    <GulirDetail>
      <CatatanRincian offline={offline} onUlang={onUlang} />
    </GulirDetail>
  );
}

export function KotakGagal({ judul, pesan, onUlang }: { judul: string; pesan?: string; onUlang: () => void }) {
  return (
    <KotakPesan nada="bahaya" judul={judul} pesan={pesan}>
      <TombolUlang onPress={onUlang} />
    </KotakPesan>
  );
}

export function TidakDitemukan({ offline, pesan, onUlang }: KeadaanRincian) {
  const alasan = pesan ?? 'Segmen ini tidak ada di wilayah Anda — mungkin sudah diimpor ulang dengan nama lain.';
  return (
    <KeadaanGagal
      judul={offline ? 'Detail belum tersedia' : 'Segmen tidak ditemukan'}
      pesan={offline ? 'Hubungkan internet untuk memuat segmen ini.' : alasan}
      onCobaLagi={onUlang}
    />
  );
}

/** The column of cards under the tabs. */
export function GulirDetail({ children }: PropsWithChildren) {
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView contentContainerStyle={[gaya.kolom, { paddingBottom: bottom + spacing.xl }]}>{children}</ScrollView>
  );
}

const gaya = StyleSheet.create({
  ulang: { alignSelf: 'flex-start' },
  kolom: { gap: spacing.md, paddingTop: spacing.lg, paddingHorizontal: spacing.lg },
});
