import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { StatusBar } from '@/platform/status-bar';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { SkemaTetap } from '@/shared/ui/tema';

import { WARNA_KAMERA } from './warna';

interface LapisanHitamProps {
  visible: boolean;
  onClose: () => void;
  /** Drawn only while it is visible, so each opening starts afresh. */
  children: ReactNode;
}

/** Covers the whole screen in black, whatever the theme. */
export function LapisanHitam({ visible, onClose, children }: LapisanHitamProps) {
  return (
    <Modal visible={visible} animationType="fade" onRequestClose={onClose}>
      <View style={gaya.latar}>
        {visible && (
          <SkemaTetap value="gelap">
            <StatusBar icons="light" />
            <KolomAplikasi>{children}</KolomAplikasi>
          </SkemaTetap>
        )}
      </View>
    </Modal>
  );
}

const gaya = StyleSheet.create({
  latar: { flex: 1, backgroundColor: WARNA_KAMERA.latar },
});
