import { useDeferredValue } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

import { KEEP_CLICKS, useCoveredApp } from '@/platform/sheet';

import { KolomAplikasi } from '../KolomAplikasi';
import { Modal } from '../Modal';
import { SentuhDiLuar } from '../SentuhDiLuar';
import { AnimatedBackdrop } from './AnimatedBackdrop';
import { useSheetTerpasang } from './antrean-sheet';
import { Lembar, type GayaLembar } from './Lembar';
import { useGerakSheet } from './use-gerak-sheet';
import { useJagaKetukan } from './use-jaga-ketukan';

export interface BottomSheetProps extends GayaLembar {
  visible: boolean;
  /** The user wants the sheet closed: the owner answers by making `visible` false. */
  onClose: () => void;
  backdropTint?: number;
  /** For a sheet with text fields. */
  keyboardAvoidance?: boolean;
}

export function BottomSheet(props: BottomSheetProps) {
  return useSheetTerpasang(props.visible) ? <SheetTerpasang {...props} /> : null;
}

function SheetTerpasang({ visible, onClose, backdropTint, keyboardAvoidance = false, ...lembar }: BottomSheetProps) {
  // Long content is drawn in small steps behind the backdrop, and then slides in without a stutter.
  const siap = useDeferredValue(true, false);
  const gerak = useGerakSheet(visible && siap, onClose);
  const { tutupDariLuar, saatTataLetak } = useJagaKetukan(visible, onClose);
  useCoveredApp();

  return (
    <Modal transparent onRequestClose={onClose}>
      <KeyboardAvoidingView behavior="padding" enabled={keyboardAvoidance} style={gaya.penuh}>
        <GestureHandlerRootView style={gaya.penuh} {...KEEP_CLICKS}>
          <AnimatedBackdrop visible={visible} diam={gerak.diam} tintOpacity={backdropTint} />
          <SentuhDiLuar onSentuh={tutupDariLuar} />
          <KolomAplikasi style={gaya.bawah}>
            {siap && <Lembar {...lembar} gerak={gerak} menutup={!visible} onLayout={saatTataLetak} />}
          </KolomAplikasi>
        </GestureHandlerRootView>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  bawah: { justifyContent: 'flex-end' },
});
