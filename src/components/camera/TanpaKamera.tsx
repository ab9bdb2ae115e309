import Camera from 'lucide-react-native/icons/camera';
import CameraOff from 'lucide-react-native/icons/camera-off';
import Images from 'lucide-react-native/icons/images';
import { StyleSheet, View } from 'react-native';

import { cameraAccess } from '@/platform/camera';
import { log } from '@/shared/monitoring/log';
import { KeadaanKosong, type KeadaanProps } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import type { Galeri } from './bidik/BarisRana';
import { WARNA_KAMERA } from './warna';

interface JalanLain {
  galeri: Galeri;
  onClose: () => void;
}

interface IzinDibutuhkanProps extends JalanLain {
  bisaDiminta: boolean;
  onMinta: () => void;
}

export function IzinDibutuhkan({ bisaDiminta, onMinta, ...jalanLain }: IzinDibutuhkanProps) {
  return (
    <TanpaKamera
      Icon={Camera}
      judul="Akses Kamera Dibutuhkan"
      pesan="Aplikasi butuh akses kamera untuk mengambil foto laporan lapangan."
      {...jalanLain}
    >
      {bisaDiminta ? <Tombol label="Izinkan" onPress={onMinta} /> : <SudahDitolak onMinta={onMinta} />}
    </TanpaKamera>
  );
}

function SudahDitolak({ onMinta }: { onMinta: () => void }) {
  const { openSettings } = cameraAccess;
  const buka = () =>
    openSettings?.().catch((error: unknown) => log.warn('[kamera] pengaturan tidak terbuka', { error }));
  return (
    <>
      <Text variant="isi" style={gaya.ditolak}>
        {openSettings
          ? 'Akses kamera sudah ditolak. Izinkan di Pengaturan → Dorirur → Kamera.'
          : 'Akses kamera sudah ditolak. Izinkan lewat ikon di sebelah alamat situs ini, lalu coba lagi.'}
      </Text>
      {openSettings ? (
        <Tombol label="Buka Pengaturan" onPress={buka} />
      ) : (
        <Tombol label="Coba lagi" onPress={onMinta} />
      )}
    </>
  );
}

export function KameraTakTersedia({ onCobaLagi, ...jalanLain }: JalanLain & { onCobaLagi: () => void }) {
  return (
    <TanpaKamera
      Icon={CameraOff}
      judul="Kamera Tidak Tersedia"
      pesan="Kamera tidak ditemukan, atau sedang dipakai aplikasi lain. Foto tetap bisa dipilih dari galeri."
      {...jalanLain}
    >
      <Tombol label="Coba lagi" onPress={onCobaLagi} />
    </TanpaKamera>
  );
}

function TanpaKamera({ galeri, onClose, children, ...keadaan }: JalanLain & KeadaanProps) {
  return (
    <KeadaanKosong nada="aksen" {...keadaan}>
      <View style={gaya.aksi}>
        {children}
        <Tombol
          label={galeri.memuat ? 'Memuat foto…' : 'Pilih dari Galeri'}
          aria-label="Pilih dari galeri"
          Icon={Images}
          rupa="lembut"
          sibuk={galeri.memuat}
          onPress={galeri.pilih}
        />
        <Tombol label="Batal" rupa="polos" nada="netral" onPress={onClose} />
      </View>
    </KeadaanKosong>
  );
}

const gaya = StyleSheet.create({
  aksi: { width: 280, gap: spacing.lg },
  ditolak: { textAlign: 'center', color: WARNA_KAMERA.aktif },
});
