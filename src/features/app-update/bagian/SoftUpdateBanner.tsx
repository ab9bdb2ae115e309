import CircleArrowUp from 'lucide-react-native/icons/circle-arrow-up';
import X from 'lucide-react-native/icons/x';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { buatGaya } from '@/shared/ui/gaya';
import { jarakAtasTopBar } from '@/shared/ui/jarak-atas';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { useRuangKabar } from '@/shared/ui/ruang-kabar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { BAYANGAN_MENGAMBANG, PUTIH } from '@/shared/ui/warna';

import { usePasangUpdate } from '../use-pasang-update';
import { getInstalledVersion, type VersionCheckInfo } from '../versi';
import { WARNA_BANNER } from '../warna';

const catatRuang = (pembaruan: number) => useRuangKabar.setState({ pembaruan });

/** Floats over the top of the app while a newer version is offered. The screens begin below it. */
export function SoftUpdateBanner({ info, onDismiss }: { info: VersionCheckInfo; onDismiss: () => void }) {
  const gaya = gayaBanner(useWarna());
  const { top } = useSafeAreaInsets();
  const { mulai, persen } = usePasangUpdate();
  const jarak = jarakAtasTopBar(top);
  useEffect(() => () => catatRuang(0), []);
  return (
    <View
      onLayout={({ nativeEvent }) => catatRuang(jarak - top + nativeEvent.layout.height)}
      style={[gaya.lapisan, { top: jarak }]}
    >
      <KolomAplikasi style={gaya.kolom}>
        <View role="status" aria-live={persen === null ? 'polite' : 'off'} style={gaya.bilah}>
          <CircleArrowUp size={22} color={WARNA_BANNER.ikon} />
          <View style={gaya.teks}>
            <Text
              variant="label"
              numberOfLines={2}
              style={gaya.judul}
            >{`Update tersedia · v${info.latestVersion}`}</Text>
            <Text variant="keterangan" style={gaya.keterangan}>
              {`Terinstall v${getInstalledVersion()}. Tap untuk download.`}
            </Text>
          </View>
          <Tombol
            ukuran="kecil"
            label={persen === null ? 'Update' : `${persen}%`}
            disabled={persen !== null}
            onPress={() => mulai(info)}
            style={gaya.pil}
            gayaMati={gaya.mati}
          />
          <TombolIkon
            Icon={X}
            label="Tutup"
            sisi={32}
            ukuranIkon={16}
            warna={WARNA_BANNER.keterangan}
            onPress={onDismiss}
          />
        </View>
      </KolomAplikasi>
    </View>
  );
}

const gayaBanner = buatGaya((palet) =>
  StyleSheet.create({
    lapisan: {
      position: 'absolute',
      left: 0,
      right: 0,
      flexDirection: 'row',
      justifyContent: 'center',
      pointerEvents: 'box-none',
    },
    kolom: { paddingHorizontal: spacing.lg },
    bilah: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingVertical: spacing.lg,
      paddingLeft: spacing.lg,
      paddingRight: spacing.xs,
      borderRadius: radius.xl,
      borderWidth: palet.gelap ? 1 : 0,
      borderColor: palet.garis,
      backgroundColor: palet.gelap ? palet.abu[100] : WARNA_BANNER.latarTerang,
      boxShadow: BAYANGAN_MENGAMBANG,
    },
    teks: { flex: 1 },
    judul: { fontWeight: '700', color: PUTIH },
    keterangan: { fontSize: fontSize.tiny, color: WARNA_BANNER.keterangan },
    pil: { minWidth: 64, borderRadius: radius.pill },
    mati: { opacity: 0.8 },
  }),
);
