import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn, FadeOut, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon, type TombolIkonProps } from '@/shared/ui/Tombol';
import { PUTIH } from '@/shared/ui/warna';

import type { LightboxAksi } from './jenis';
import type { Pesan } from './use-aksi-foto';
import { WARNA_LIGHTBOX as WARNA } from './warna';

interface BilahProps {
  letak: 'atas' | 'bawah';
  dismissProgress: SharedValue<number>;
  children: ReactNode;
}

/** What lies over the photo along one edge. It fades early when the photo is dragged away, and lets touches through. */
export function Bilah({ letak, dismissProgress, children }: BilahProps) {
  const { top, bottom } = useSafeAreaInsets();
  const pudar = useAnimatedStyle(() => ({ opacity: 1 - Math.min(1, 2.5 * dismissProgress.get()) }));
  const diAtas = letak === 'atas';
  const tepi = diAtas
    ? [gaya.atas, { paddingTop: top + spacing.md }]
    : [gaya.bawah, { paddingBottom: bottom + spacing.md }];
  return (
    <Animated.View pointerEvents="box-none" style={[gaya.bilah, tepi, pudar]}>
      <LinearGradient colors={diAtas ? [WARNA.tirai, WARNA.bening] : [WARNA.bening, WARNA.tirai]} style={gaya.tirai} />
      {children}
    </Animated.View>
  );
}

export function TombolBilah(props: TombolIkonProps) {
  return <TombolIkon sisi={40} warna={PUTIH} style={gaya.tombol} {...props} />;
}

export function JudulFoto({ label = '', posisi, jumlah }: { label?: string; posisi: number; jumlah: number }) {
  return (
    <View style={gaya.judul}>
      <Text variant="subjudul" role="heading" numberOfLines={1} style={gaya.putih}>
        {label}
      </Text>
      {jumlah > 1 && <Text variant="keterangan" style={gaya.hitungan}>{`${posisi + 1} / ${jumlah}`}</Text>}
    </View>
  );
}

export function KeteranganFoto({ meta }: { meta: string }) {
  return (
    <Text variant="isi" numberOfLines={2} style={gaya.meta}>
      {meta}
    </Text>
  );
}

export function BarisAksi({ aksi, onPilih }: { aksi: readonly LightboxAksi[]; onPilih: (aksi: LightboxAksi) => void }) {
  return (
    <View style={gaya.barisAksi}>
      {aksi.map((satu) => (
        <Tombol
          key={satu.label}
          label={satu.label}
          Icon={satu.Icon}
          warna={satu.bahaya ? WARNA.bahaya : PUTIH}
          style={[gaya.aksi, satu.bahaya && gaya.aksiBahaya]}
          onPress={() => onPilih(satu)}
        />
      ))}
    </View>
  );
}

const PESAN_MASUK = FadeIn.duration(150);
const PESAN_KELUAR = FadeOut.duration(150);

export function PesanLightbox({ teks, gagal }: Pesan) {
  const { top } = useSafeAreaInsets();
  return (
    <Animated.View
      entering={PESAN_MASUK}
      exiting={PESAN_KELUAR}
      pointerEvents="none"
      style={[gaya.pesan, gagal && gaya.pesanGagal, { top: top + 56 }]}
    >
      <Text variant="label" role="alert" aria-live="polite" style={gaya.putih}>
        {teks}
      </Text>
    </Animated.View>
  );
}

const gaya = StyleSheet.create({
  bilah: { position: 'absolute', left: 0, right: 0 },
  atas: {
    top: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing['3xl'],
  },
  bawah: { bottom: 0, gap: spacing.lg, paddingTop: spacing['3xl'] },
  tirai: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  tombol: { backgroundColor: WARNA.tombol },
  judul: { flex: 1, alignItems: 'center', pointerEvents: 'none' },
  putih: { color: PUTIH, textAlign: 'center' },
  hitungan: { color: WARNA.teksLembut, fontVariant: ['tabular-nums'] },
  meta: { paddingHorizontal: spacing.xl, color: PUTIH, textAlign: 'center', pointerEvents: 'none' },
  barisAksi: { flexDirection: 'row', gap: spacing.md, paddingHorizontal: spacing.lg },
  aksi: { flex: 1, backgroundColor: WARNA.aksi },
  aksiBahaya: { backgroundColor: WARNA.latarBahaya },
  pesan: {
    position: 'absolute',
    alignSelf: 'center',
    maxWidth: '90%',
    paddingHorizontal: spacing.xl,
    paddingVertical: spacing.md,
    borderRadius: radius.xl,
    backgroundColor: WARNA.pesan,
  },
  pesanGagal: { backgroundColor: WARNA.pesanGagal },
});
