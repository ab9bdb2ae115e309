import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { SumberLokasi } from '@/components/form/SumberLokasi';
import { receiver } from '@/platform/location/index.node';
import { testMap } from '@/platform/map/index.node';
import { usePenampungLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';

import { advance, stopClock } from './clock';
import { renderPiece } from './render';
// The map fetches it when it opens. On a busy machine that would take longer than a test may.
import '@/components/lokasi/pemilih/PemilihKoordinat';

export const ROUGH_PLACE = { latitude: -3.4, longitude: 114.5 };

/** Draws a part of a form that follows the phone's place, which isn't known yet. */
export function renderWithPlace(draw: (lokasi: PenampungLokasi) => ReactElement): void {
  stopClock();
  receiver.position = null;
  function Layar() {
    const lokasi = usePenampungLokasi();
    return (
      <>
        <SumberLokasi penampung={lokasi} />
        {draw(lokasi)}
      </>
    );
  }
  renderPiece(<Layar />);
}

/**
 * Opens the map of that part while the phone knows its place only roughly, and then lets it find the exact one, at -3.41. Returns the
 * latitude to which the map has gone, in a list that is empty if it has stayed.
 */
export async function openMapAtRoughPlace(): Promise<(number | undefined)[]> {
  await advance(1000);
  act(() => receiver.moveTo({ ...ROUGH_PLACE, accuracy: 900, timestamp: Date.now() }));
  fireEvent.press(screen.getByRole('button', { name: /pilih di peta/i }));
  await advance(1000);
  act(() => testMap.drawn().onStyleLoaded?.());
  act(() => receiver.moveTo({ ...ROUGH_PLACE, latitude: -3.41, accuracy: 8, timestamp: Date.now() }));
  await advance(1000);
  return testMap.moves.slice(-1).map(({ center }) => center?.[1]);
}
