import { act, render, screen } from '@testing-library/react-native';
import { AccessibilityInfo } from 'react-native';

import { DenyutTerpilih } from './denyut';

test('the ring has the marker’s colour, and stays away while motion is to be reduced', () => {
  render(<DenyutTerpilih warna="#16A34A" />);
  expect(screen.root).toHaveStyle({ borderColor: '#16A34A' });
  const pendengar: unknown[][] = jest.mocked(AccessibilityInfo.addEventListener).mock.calls;
  const ubah = pendengar.find(([nama]) => nama === 'reduceMotionChanged')![1] as (dikurangi: boolean) => void;
  act(() => ubah(true));
  expect(screen.toJSON()).toBeNull();
});
