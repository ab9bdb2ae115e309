import { render } from '@testing-library/react-native';
import { createRef, type PropsWithChildren, type RefObject } from 'react';

import type * as Phone from './index';
import type { MapHandle } from './types';

interface MoveStart {
  nativeEvent: { userInteraction: boolean; animated: boolean };
}
let mockMoveStart: (event: MoveStart) => void;
const mockExpansionZoom = jest.fn(() => Promise.resolve(14));
jest.mock('@maplibre/maplibre-react-native', () => ({
  Map({ children, onRegionWillChange }: PropsWithChildren<{ onRegionWillChange: typeof mockMoveStart }>) {
    mockMoveStart = onRegionWillChange;
    return children;
  },
  Camera: () => null,
  GeoJSONSource({ ref }: { ref: RefObject<object> }) {
    ref.current = { getClusterExpansionZoom: mockExpansionZoom };
    return null;
  },
}));
const { MapView } = jest.requireActual<typeof Phone>('./index.tsx');

test('while a source takes new data, the renderer is never asked about a cluster, which it may no longer have', async () => {
  jest.useFakeTimers();
  const map = createRef<MapHandle>();
  const view = (data: string) => (
    <MapView
      ref={map}
      mapStyle={{ version: 8, sources: {}, layers: [] }}
      initialView={{ center: [115, -8], zoom: 9 }}
      interactive
      attribution=""
      sources={[{ id: 'marker', data, layers: [] }]}
    />
  );
  /** The fifth cluster that falls apart at zoom 10, or later. */
  const zoom = () => map.current!.clusterZoom('marker', 5 * 32 + 10);
  const { rerender } = render(view('lama'));
  jest.advanceTimersByTime(5000);
  expect(await zoom()).toBe(14);

  rerender(view('baru'));
  expect(await zoom()).toBe(10);
  expect(mockExpansionZoom).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(5000);
  expect(await zoom()).toBe(14);
});

test('a move that the app asked for is no gesture, though the library calls both the user’s', () => {
  const heard: string[] = [];
  render(
    <MapView
      mapStyle={{ version: 8, sources: {}, layers: [] }}
      initialView={{ center: [115, -8], zoom: 9 }}
      interactive
      attribution=""
      onMoveStart={() => heard.push('move')}
      onGesture={() => heard.push('gesture')}
    />,
  );
  for (const animated of [true, false]) mockMoveStart({ nativeEvent: { userInteraction: true, animated } });
  expect(heard).toEqual(['move', 'move', 'gesture']);
});
