import { act, render, screen } from '@testing-library/react-native';
import { NavigationContext } from 'expo-router/react-navigation';
import { AccessibilityInfo } from 'react-native';

import { DenyutTerpilih } from './denyut';

test('the ring rests while another screen covers the map', () => {
  const kabar = new Map<string, () => void>();
  let isTerlihat = true;
  const navigation = {
    isFocused: () => isTerlihat,
    addListener: (nama: string, dengar: () => void) => (kabar.set(nama, dengar), () => {}),
  };
  render(
    <NavigationContext value={navigation as never}>
      <DenyutTerpilih warna="#16A34A" />
    </NavigationContext>,
  );
  expect(screen.toJSON()).not.toBeNull();
  isTerlihat = false;
  act(() => kabar.get('blur')!());
  expect(screen.toJSON()).toBeNull();
});

test('the ring has the marker’s colour, and stays away while motion is to be reduced', () => {
  render(<DenyutTerpilih warna="#16A34A" />);
  expect(screen.root).toHaveStyle({ borderColor: '#16A34A' });
  const pendengar: unknown[][] = jest.mocked(AccessibilityInfo.addEventListener).mock.calls;
  const ubah = pendengar.find(([nama]) => nama === 'reduceMotionChanged')![1] as (dikurangi: boolean) => void;
  act(() => ubah(true));
  expect(screen.toJSON()).toBeNull();
});
