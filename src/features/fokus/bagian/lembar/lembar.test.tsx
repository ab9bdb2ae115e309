import { act, fireEvent, screen } from '@testing-library/react-native';
import type * as React from 'react';
import { Freeze } from 'react-freeze';
import type { PanGesture } from 'react-native-gesture-handler';
import { getByGestureTestId } from 'react-native-gesture-handler/jest-utils';

import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { GulirSamping } from './GulirSamping';
import { LembarAntrean } from './LembarAntrean';

/** On a phone the library attaches its gestures in layout effects, which also run when a covered screen shows again. */
jest.mock('react-native-gesture-handler/lib/commonjs/useIsomorphicLayoutEffect', () => ({
  useIsomorphicLayoutEffect: jest.requireActual<typeof React>('react').useLayoutEffect,
}));

/** What the animation thread tells this one arrives a moment later. */
const saat = (lakukan: () => void) =>
  act(async () => {
    lakukan();
    await Promise.resolve();
  });

const keadaanTarikan = () => ({
  handlerTag: 1,
  activate: jest.fn(),
  fail: jest.fn(),
  begin: jest.fn(),
  end: jest.fn(),
});

const sentuh = (x: number, y: number) => {
  const jari = [{ id: 0, x, y, absoluteX: x, absoluteY: y }];
  return { allTouches: jari, changedTouches: jari } as never;
};

test('a thumb that drags the sheet may swing sideways, one that only begins to swipe sideways gives it up', async () => {
  renderPiece(<LembarAntrean atasMinimal={100} kepala={null} />);
  const keadaan = keadaanTarikan();
  const { handlers } = getByGestureTestId('tarik-antrean') as PanGesture;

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

test('a flick moves the sheet although the phone was too busy to draw or to tell its way', async () => {
  const onTinggiTerlihat = jest.fn<void, [number]>();
  renderPiece(<LembarAntrean atasMinimal={100} kepala={null} onTinggiTerlihat={onTinggiTerlihat} />);
  const keadaan = keadaanTarikan();
  const { handlers } = getByGestureTestId('tarik-antrean') as PanGesture;
  const tinggi = () => onTinggiTerlihat.mock.lastCall![0];
  const sedang = tinggi();

  await saat(() => {
    handlers.onTouchesDown?.(sentuh(100, 20), keadaan);
    handlers.onTouchesUp?.(sentuh(100, -500), keadaan);
    handlers.onFinalize?.({} as never, false);
  });
  const penuh = tinggi();
  expect(penuh).toBeGreaterThan(sedang);

  await saat(() => {
    handlers.onTouchesDown?.(sentuh(100, 20), keadaan);
    handlers.onTouchesMove?.(sentuh(100, 1500), keadaan);
    handlers.onStart?.({ translationY: 0 } as never);
    handlers.onEnd?.({ translationY: 0, velocityY: 0 } as never, true);
    handlers.onFinalize?.({} as never, true);
  });
  expect(tinggi()).toBeLessThan(sedang);
});

test.each([
  ['one that slows down quickly, which a browser takes for a way back', [200, 390, 400, 399], -900, 0, -1],
  ['one that is thrown back', [200, 400, 350], -900, 0, 0],
  ['one that is thrown on', [20, 40], 900, 0, -1],
  ['one that rests before it leaves', [20, 40], 900, 150, 0],
])('a finger pulls the sheet down: %s', async (_, jalan, velocityY, diamMs, arah) => {
  const onTinggiTerlihat = jest.fn<void, [number]>();
  renderPiece(<LembarAntrean atasMinimal={100} kepala={null} onTinggiTerlihat={onTinggiTerlihat} />);
  const { handlers } = getByGestureTestId('tarik-antrean') as PanGesture;
  const tinggi = () => onTinggiTerlihat.mock.lastCall![0];
  const sedang = tinggi();

  await saat(() => {
    handlers.onTouchesDown?.(sentuh(100, 20), keadaanTarikan());
    handlers.onStart?.({ translationY: 0 } as never);
    for (const translationY of jalan) handlers.onUpdate?.({ translationY } as never);
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + diamMs);
    handlers.onEnd?.({ velocityY } as never, true);
    handlers.onFinalize?.({} as never, true);
  });
  expect(Math.sign(tinggi() - sedang)).toBe(arah);
});

test('the sheet gives way to each popup and comes back, unless a hand has moved it meanwhile', async () => {
  stopClock();
  const onTinggiTerlihat = jest.fn<void, [number]>();
  const lembar = (popup: number | null) => (
    <LembarAntrean atasMinimal={100} kepala={null} onTinggiTerlihat={onTinggiTerlihat} mengalahUntuk={popup} />
  );
  const { rerender } = renderPiece(lembar(null));
  const sedang = onTinggiTerlihat.mock.lastCall![0];
  const setelah = async (lakukan: () => void) => {
    act(lakukan);
    await advance(2000);
    return Math.sign(onTinggiTerlihat.mock.lastCall![0] - sedang);
  };
  const buka = (popup: number | null) => setelah(() => rerender(lembar(popup)));
  const ketukPegangan = () => setelah(() => fireEvent.press(screen.getByRole('button', { name: 'Perbesar antrean' })));

  expect(await buka(1)).toBe(-1);
  expect(await buka(2)).toBe(-1);
  expect(await buka(null)).toBe(0);

  expect(await buka(3)).toBe(-1);
  // The next marker is tapped before the sheet is back.
  act(() => rerender(lembar(null)));
  expect(await buka(4)).toBe(-1);
  expect(await ketukPegangan()).toBe(0);
  expect(await buka(5)).toBe(-1);
  expect(await ketukPegangan()).toBe(0);
  expect(await ketukPegangan()).toBe(1);
  expect(await buka(null)).toBe(1);
  jest.useRealTimers();
});

test('the lists of the sheet still scroll after other screens have covered it', async () => {
  const layar = (tertutup: boolean) => (
    <Freeze freeze={tertutup}>
      <LembarAntrean atasMinimal={100} kepala={null}>
        <GulirSamping />
      </LembarAntrean>
    </Freeze>
  );
  renderPiece(layar(false));
  for (const tertutup of [false, true, false]) await saat(() => screen.rerender(layar(tertutup)));
  const [pan, ...daftar] = ['tarik-antrean', 'gulir-antrean', 'gulir-samping'].map(getByGestureTestId);
  for (const { config } of daftar) expect(config.simultaneousWith).toContain(pan!.handlerTag);
});
