import Download from 'lucide-react-native/icons/download';
import Share2 from 'lucide-react-native/icons/share-2';
import X from 'lucide-react-native/icons/x';
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';

import { KEEP_CLICKS } from '@/platform/sheet';
import { StatusBar } from '@/platform/status-bar';
import { headerDariToken } from '@/shared/auth/header-sesi';
import { KolomAplikasi, useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { tahanSisaKetukan } from '@/shared/ui/SisaKetukan';
import { HITAM } from '@/shared/ui/warna';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { clampLightboxIndex } from './aturan';
import { BarisAksi, Bilah, JudulFoto, KeteranganFoto, PesanLightbox, TombolBilah } from './Bilah';
import type { LightboxAksi, LightboxImage } from './jenis';
import { LightboxPage } from './LightboxPage';
import { ThumbStrip } from './ThumbStrip';
import { useAksiFoto } from './use-aksi-foto';
import { useHalaman } from './use-halaman';

const STRIP_MAKS = 20;
/** What an action opens, such as the camera, waits until the lightbox's window is gone. */
const JEDA_AKSI_MS = 450;
/** By then the camera that an action opens has covered the form, on a slow phone too. */
const SISA_AKSI_MS = 750;

export interface PhotoLightboxProps {
  visible: boolean;
  images: readonly LightboxImage[];
  initialIndex: number;
  /** Without it, the session's token goes to the app's own servers. */
  authToken?: string | null;
  /** The user wants it closed: the owner answers by making `visible` false. */
  onClose: () => void;
  aksi?: readonly LightboxAksi[];
}

/** The app's full-screen photo viewer: swipe to page, pinch or double tap to zoom, drag up or down to close. */
export function PhotoLightbox({ visible, initialIndex, ...props }: PhotoLightboxProps) {
  if (!visible || props.images.length === 0) return null;
  const awal = clampLightboxIndex(initialIndex, props.images.length);
  return (
    <Modal transparent animationType="fade" onRequestClose={props.onClose}>
      <StatusBar icons="light" background={HITAM} />
      {/* A modal is a window of its own, which the app's gesture root doesn't reach. */}
      <GestureHandlerRootView style={gaya.penuh} {...KEEP_CLICKS}>
        <IsiLightbox key={awal} initialIndex={awal} {...props} />
      </GestureHandlerRootView>
    </Modal>
  );
}

function IsiLightbox({ images, initialIndex, authToken, onClose, aksi = [] }: Omit<PhotoLightboxProps, 'visible'>) {
  const lebar = useLebarAplikasi();
  const tinggi = useWindowDimensions().height;
  const headers = useMemo(() => headerDariToken(authToken), [authToken]);
  const { pager, currentIndex, terlihat, onJump, gulir } = useHalaman(initialIndex, images.length, lebar);
  const { pesan, bagikan, simpan } = useAksiFoto(headers);
  const [zoomed, onZoom] = useState(false);
  const onDismiss = useFungsiStabil(onClose);
  const dismissProgress = useSharedValue(0);
  const latar = useAnimatedStyle(() => ({ opacity: 1 - Math.min(0.85, 0.85 * dismissProgress.get()) }));
  // The list is not empty, and both positions are clamped to it.
  const foto = images[currentIndex]!;

  function jalankan({ onPress }: LightboxAksi): void {
    // The form shows meanwhile, and one more tap would land on its foot: "Batal" leaves an edit without a question.
    tahanSisaKetukan(SISA_AKSI_MS);
    onClose();
    setTimeout(onPress, JEDA_AKSI_MS);
  }

  return (
    <>
      <Animated.View pointerEvents="none" style={[gaya.latar, latar]} />
      <KolomAplikasi>
        <FlatList
          ref={pager}
          testID="halaman-foto"
          data={images}
          keyExtractor={({ url }, index) => `${index}:${url}`}
          renderItem={({ item, index }) => (
            <LightboxPage
              aktif={index === currentIndex}
              item={item}
              headers={headers}
              lebar={lebar}
              tinggi={tinggi}
              dismissProgress={dismissProgress}
              onDismiss={onDismiss}
              onZoom={onZoom}
            />
          )}
          getItemLayout={(_, index) => ({ index, length: lebar, offset: lebar * index })}
          initialScrollIndex={initialIndex}
          initialNumToRender={1}
          windowSize={3}
          horizontal
          pagingEnabled
          // Otherwise a drag on a zoomed photo would turn the page.
          scrollEnabled={!zoomed}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={32}
          {...gulir}
        />
        <Bilah letak="atas" dismissProgress={dismissProgress}>
          <TombolBilah Icon={X} label="Tutup" onPress={() => onClose()} />
          <JudulFoto label={foto.label} posisi={currentIndex} jumlah={images.length} />
          <TombolBilah
            Icon={Download}
            label="Unduh foto ke galeri"
            sibuk={simpan.sibuk}
            onPress={() => simpan.mulai(images[terlihat()]!.url)}
          />
          <TombolBilah
            Icon={Share2}
            label="Bagikan foto"
            sibuk={bagikan.sibuk}
            onPress={() => bagikan.mulai(foto.url)}
          />
        </Bilah>
        {pesan && <PesanLightbox {...pesan} />}
        <Bilah letak="bawah" dismissProgress={dismissProgress}>
          {foto.meta ? <KeteranganFoto meta={foto.meta} /> : null}
          {aksi.length > 0 && <BarisAksi aksi={aksi} onPilih={jalankan} />}
          {images.length > 1 && images.length <= STRIP_MAKS && (
            <ThumbStrip images={images} currentIndex={currentIndex} headers={headers} onJump={onJump} />
          )}
        </Bilah>
      </KolomAplikasi>
    </>
  );
}

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  latar: { ...StyleSheet.absoluteFill, backgroundColor: HITAM },
});
