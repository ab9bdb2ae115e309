import { fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { Modal } from './Modal';
import { Sentuh } from './Sentuh';
import { Text } from './Text';

test('where the tap was that opened it, a modal takes no second one at first, also without an animation', async () => {
  stopClock();
  function Layar() {
    const [terbuka, setTerbuka] = useState(false);
    return (
      <>
        <Sentuh onPress={() => setTerbuka(true)}>
          <Text>Buka</Text>
        </Sentuh>
        <Modal visible={terbuka} animationType="none">
          <Text>isi</Text>
        </Modal>
      </>
    );
  }
  renderPiece(<Layar />);
  const penahan = () =>
    screen.UNSAFE_getAllByType(View).some(({ props }) => {
      const { left, top } = StyleSheet.flatten(props.style as ViewStyle) ?? {};
      return left === 100 - 48 && top === 200 - 48;
    });
  fireEvent.press(screen.getByText('Buka'), { nativeEvent: { pageX: 100, pageY: 200 } });
  await advance(349);
  expect([screen.queryByText('isi') !== null, penahan()]).toEqual([true, true]);
  await advance(1);
  expect(penahan()).toBe(false);
});
