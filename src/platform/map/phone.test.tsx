import type * as Library from '@maplibre/maplibre-react-native';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { createRef, type PropsWithChildren, type RefObject } from 'react';
import { Text } from 'react-native';

import type * as Phone from './index';
import type { MapHandle, MapViewProps } from './types';

type LibraryMapProps = Parameters<typeof Library.Map>[0];

/** What the library's map was last drawn with. */
let mockMap: LibraryMapProps;
/** Where it really looks. A degree is a pixel. */
const mockView = { center: [115, -8], zoom: 9 };
const mockExpansionZoom = jest.fn(() => Promise.resolve(14));
jest.mock('@maplibre/maplibre-react-native', () => ({
  Map({ ref, ...props }: PropsWithChildren<LibraryMapProps & { ref: RefObject<object> }>) {
    mockMap = props;
    ref.current = {
      getCenter: () => Promise.resolve(mockView.center),
      getZoom: () => Promise.resolve(mockView.zoom),
      project: ([lng, lat]: number[]) => Promise.resolve([lng! - mockView.center[0]!, mockView.center[1]! - lat!]),
    };
    return props.children;
  },
  Camera: () => null,
  GeoJSONSource({ ref }: { ref: RefObject<object> }) {
    ref.current = { getClusterExpansionZoom: mockExpansionZoom };
    return null;
  },
}));
const { MapAnnotation, MapView } = jest.requireActual<typeof Phone>('./index.tsx');

const MAP: MapViewProps = {
  mapStyle: { version: 8, sources: {}, layers: [] },
  initialView: { center: [115, -8], zoom: 9 },
  interactive: true,
  attribution: '',
};

test('while a source takes new data, the renderer is never asked about a cluster, which it may no longer have', async () => {
  jest.useFakeTimers();
  const map = createRef<MapHandle>();
  const view = (data: string) => <MapView ref={map} {...MAP} sources={[{ id: 'marker', data, layers: [] }]} />;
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

type CameraEvent = Parameters<NonNullable<LibraryMapProps['onRegionIsChanging']>>[0];

const camera = (isUser: boolean, zoom: number) =>
  ({ nativeEvent: { center: [115, -8], zoom, userInteraction: isUser, animated: !isUser } }) as unknown as CameraEvent;

function move(isUser: boolean, zoom: number): void {
  mockMap.onRegionWillChange?.(camera(isUser, zoom));
  mockMap.onRegionIsChanging!(camera(isUser, zoom - 0.5));
  mockMap.onRegionIsChanging!(camera(isUser, zoom));
  mockMap.onRegionDidChange!(camera(isUser, zoom));
}

test('moves and gestures are what moves the map, not its way to the first view, nor a finger that slips', async () => {
  jest.useFakeTimers();
  const heard: string[] = [];
  render(
    <MapView
      {...MAP}
      onMoveStart={() => heard.push('move')}
      onGesture={() => heard.push('gesture')}
      onMoveEnd={({ zoom }) => heard.push(`at ${zoom}`)}
    />,
  );
  act(() => {
    mockMap.onRegionIsChanging!(camera(false, 9));
    // The library may tell of the way there only after its end.
    mockMap.onRegionDidChange!(camera(false, 9.01));
    mockMap.onRegionWillChange?.(camera(false, 9.01));
    mockMap.onRegionIsChanging!(camera(false, 9.01));
    mockMap.onRegionDidChange!(camera(false, 9.01));
    mockMap.onRegionWillChange?.(camera(true, 9.01));
  });
  expect(heard.splice(0)).toEqual(['at 9.01', 'at 9.01']);
  act(() => {
    move(false, 10);
    move(true, 11);
  });
  expect(heard.splice(0)).toEqual(['move', 'at 10', 'move', 'gesture', 'at 11']);

  // A finger touched it in flight.
  mockView.zoom = 12;
  await act(() => jest.advanceTimersByTimeAsync(5000));
  expect(heard).toEqual(['at 12']);
});

test('a view with buttons stands over the map, where they can be tapped, and follows its place', async () => {
  const onPress = jest.fn();
  render(
    <MapView {...MAP}>
      <MapAnnotation at={[145, -28]} anchor="bottom" offsetY={-10}>
        <Text testID="kartu" onPress={onPress} />
      </MapAnnotation>
    </MapView>,
  );
  expect(screen.queryByTestId('kartu')).toBeNull();
  act(() => mockMap.onRegionDidChange!(camera(false, 9)));
  fireEvent.press(await screen.findByTestId('kartu'));
  expect(onPress).toHaveBeenCalledTimes(1);

  const place = () => /"translateX":(\d+)\},\{"translateY":(\d+)\}/.exec(JSON.stringify(screen.toJSON()))?.slice(1);
  expect(place()).toEqual(['30', '10']);
  mockView.center = [125, -8];
  mockMap.onWillStartRenderingFrame!({} as never);
  await waitFor(() => expect(place()).toEqual(['20', '10']));
});
