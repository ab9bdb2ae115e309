import { renderHook } from '@testing-library/react-native';
import { Dimensions } from 'react-native';

import { useLayarSempit } from './ukuran';

test.each([
  { width: 360, fontScale: 1, sempit: true },
  { width: 412, fontScale: 1, sempit: false },
  { width: 412, fontScale: 1.15, sempit: true },
])('$width points with letters enlarged by $fontScale count as narrow: $sempit', ({ sempit, ...layar }) => {
  Dimensions.set({ window: { ...layar, height: 800, scale: 2 } });
  expect(renderHook(useLayarSempit).result.current).toBe(sempit);
});
