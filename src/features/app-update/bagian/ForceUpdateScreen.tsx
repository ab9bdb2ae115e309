import CircleArrowUp from 'lucide-react-native/icons/circle-arrow-up';
import Download from 'lucide-react-native/icons/download';
import { ScrollView, StyleSheet, View } from 'react-native';

import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { PUTIH } from '@/shared/ui/warna';

import { usePasangUpdate } from '../use-pasang-update';
import { getInstalledVersion, type VersionCheckInfo } from '../versi';
import { WARNA_WAJIB } from '../warna';

/**
 * Covers the app while the server no longer supports its version. Nothing closes it, the back key neither. However long the
 * server's texts are, the button stays on the screen.
 */
export function ForceUpdateScreen({ info }: { info: VersionCheckInfo }) {
  const { aksenIsi, teksDiAksen } = useWarna();
  const { mulai, persen } = usePasangUpdate();
  const terpasang = getInstalledVersion();
  return (
    <Modal animationType="fade" onRequestClose={() => {}}>
      <View style={[gaya.layar, { backgroundColor: aksenIsi }]}>
        <KolomAplikasi style={gaya.isi}>
          <View style={gaya.cakram}>
            <CircleArrowUp size={52} color={teksDiAksen} />
          </View>
          <Text variant="besar" warna="teksDiAksen" role="heading">
            Update Wajib
          </Text>
          <Text variant="isi" numberOfLines={6} style={gaya.pesan}>
            {`Aplikasi versi ${terpasang} tidak lagi didukung.\nInstal versi terbaru (${info.latestVersion}) untuk lanjut.`}
          </Text>
          {info.changelog ? (
            <ScrollView style={gaya.kotak} contentContainerStyle={gaya.isiKotak}>
              <Text variant="isi" style={gaya.perubahan}>
                {info.changelog}
              </Text>
            </ScrollView>
          ) : null}
          <Tombol
            ukuran="besar"
            Icon={Download}
            label={persen === null ? 'Update Sekarang' : `Mengunduh ${persen}%`}
            warna={aksenIsi}
            sibuk={persen !== null}
            onPress={() => mulai(info)}
            style={gaya.tombol}
          />
          <Text variant="keterangan" numberOfLines={2} style={gaya.kaki}>
            {`Terinstall: v${terpasang} · Min. wajib: v${info.minVersion}`}
          </Text>
        </KolomAplikasi>
      </View>
    </Modal>
  );
}

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  isi: { alignItems: 'center', justifyContent: 'center', gap: spacing.xl, padding: 32 },
  cakram: { padding: spacing['3xl'], borderRadius: radius.full, backgroundColor: WARNA_WAJIB.cakram },
  pesan: { fontSize: fontSize.lead, lineHeight: 22, textAlign: 'center', color: WARNA_WAJIB.teks },
  kotak: {
    flexGrow: 0,
    alignSelf: 'stretch',
    maxHeight: 160,
    borderRadius: radius.lg,
    backgroundColor: WARNA_WAJIB.kotak,
  },
  isiKotak: { padding: spacing.xl },
  perubahan: { color: WARNA_WAJIB.teks },
  tombol: { alignSelf: 'stretch', marginTop: spacing.md, borderRadius: radius.pill, backgroundColor: PUTIH },
  kaki: { textAlign: 'center', color: WARNA_WAJIB.kaki },
});
