import { screen } from '@testing-library/react-native';
import { StyleSheet, type Insets, type StyleProp, type ViewStyle } from 'react-native';

import { storedPhoto } from '@/shared/form/photos';
import { advance, stopClock } from '@/testing/clock';
import { renderScreen } from '@/testing/render';

import { UbinFoto, UKURAN_UBIN } from './UbinFoto';

/** A finger that aims at the middle seldom lands further from it both upwards and to the right. */
const MELESET = 10;

test.each(['biasa', 'persegi', 'kecil'] as const)(
  'a tap near the middle of a photo of the size "%s" shows it, and doesn’t delete it',
  async (ukuran) => {
    stopClock();
    renderScreen(
      <UbinFoto
        foto={storedPhoto('file:///a.jpg', 0)}
        nama="Eviden 1"
        ukuran={ukuran}
        onLihat={() => {}}
        onHapus={() => {}}
      />,
    );
    await advance();
    const { style, hitSlop } = screen.getByRole('button', { name: 'Hapus Eviden 1' }).props as {
      style: StyleProp<ViewStyle>;
      hitSlop: Required<Insets>;
    };
    const { top, right, width, height } = StyleSheet.flatten(style) as Record<
      'top' | 'right' | 'width' | 'height',
      number
    >;
    const ubin = UKURAN_UBIN[ukuran];
    const kanan = ubin.width / 2 - right - width - hitSlop.left;
    const atas = ubin.height / 2 - top - height - hitSlop.bottom;
    expect(Math.max(kanan, atas)).toBeGreaterThanOrEqual(MELESET);
  },
);
