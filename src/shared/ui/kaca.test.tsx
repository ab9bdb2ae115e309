import { render, screen } from '@testing-library/react-native';
import { act } from 'react';

import { KacaBilah } from './kaca';
import { setModeRingan } from './mode-ringan';
import { PALET_GELAP } from './palet';

test('light mode spares the phone the sheen', async () => {
  render(<KacaBilah radius={18} />);
  const terlihat = () => JSON.stringify(screen.toJSON());
  expect(terlihat()).toContain('LinearGradient');
  await act(() => setModeRingan(true));
  expect(terlihat()).not.toContain('LinearGradient');
  expect(terlihat()).toContain(PALET_GELAP.kaca);
});
