import { act } from '@testing-library/react-native';
import type { PanGesture } from 'react-native-gesture-handler';
import { getByGestureTestId } from 'react-native-gesture-handler/jest-utils';

import { renderPiece } from '@/testing/render';

import { LembarAntrean } from './LembarAntrean';

/** What the animation thread tells this one arrives a moment later. */
const saat = (lakukan: () => void) =>
  act(async () => {
    lakukan();
    await Promise.resolve();
  });

test('a thumb that drags the sheet may swing sideways, one that only begins to swipe sideways gives it up', async () => {
  renderPiece(<LembarAntrean atasMinimal={100} kepala={null} />);
  const keadaan = { handlerTag: 1, activate: jest.fn(), fail: jest.fn(), begin: jest.fn(), end: jest.fn() };
  const { handlers } = getByGestureTestId('tarik-antrean') as PanGesture;
  const sentuh = (x: number, y: number) => ({ allTouches: [{ id: 0, x, y, absoluteX: x, absoluteY: y }] }) as never;

  await saat(() => handlers.onTouchesDown?.(sentuh(100, 20), keadaan));
  handlers.onTouchesMove?.(sentuh(110, 60), keadaan);
  expect(keadaan.activate).toHaveBeenCalledTimes(1);
  handlers.onStart?.({ translationY: 40 } as never);
  handlers.onTouchesMove?.(sentuh(160, 200), keadaan);
  expect(keadaan.fail).not.toHaveBeenCalled();

  await saat(() => handlers.onFinalize?.({} as never, true));
  await saat(() => handlers.onTouchesDown?.(sentuh(100, 20), keadaan));
  handlers.onTouchesMove?.(sentuh(130, 25), keadaan);
  expect(keadaan.fail).toHaveBeenCalledTimes(1);
});
