import type { CircleLayerSpecification, LayerSpecification, StyleSpecification } from '@maplibre/maplibre-react-native';
import type { Feature } from 'geojson';
import type { ReactElement, ReactNode, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type MapStyle = StyleSpecification;
/** A value that the renderer computes from a feature's properties or the zoom. */
export type MapExpression = Extract<NonNullable<CircleLayerSpecification['paint']>['circle-radius'], unknown[]>;

/** The order of the renderer and of GeoJSON. */
export type LngLat = [longitude: number, latitude: number];
export type LngLatBounds = [west: number, south: number, east: number, north: number];

/** From the top left corner of the map. */
export type ScreenPoint = [x: number, y: number];

type WithoutSource<Layer> = Layer extends unknown ? Omit<Layer, 'source'> : never;

export type MapLayer = WithoutSource<Extract<LayerSpecification, { type: 'circle' | 'line' | 'symbol' }>>;

/** What stands near a tap. Of the records behind them, layers and taps see only the properties. */
export type MapFeature = Feature;

export interface MapSource {
  id: string;
  /** A FeatureCollection as JSON text. */
  data: string;
  /** Fixed once the source is on the map. */
  cluster?: { radius: number; maxZoom: number };
  /** From the bottom up. They may change, but not in which properties they have. */
  layers: readonly MapLayer[];
  /** Sources without it let taps through. */
  onPress?: PressHandler;
  /** How far from the finger something may lie, to every side. */
  reach?: number;
  /** It is asked about a tap before the source just above it, as points are that lie under a line. */
  pressedFirst?: boolean;
}

/** Tells whether it used the tap; if not, the map gets it. */
export type PressHandler = (features: readonly MapFeature[], at: LngLat) => boolean;

/** What layers show by its name: an address of any kind, and how many of its pixels make one on the screen. */
export interface MapImage {
  uri: string;
  scale: number;
}

export interface CameraState {
  center: LngLat;
  zoom: number;
}

/** A camera move. What is left out stays as it is. */
export interface CameraMove extends Partial<CameraState> {
  /** Milliseconds; 0 jumps. */
  duration: number;
  easing: 'ease' | 'fly';
}

/** Its functions throw while the map isn't ready. */
export interface MapHandle {
  move(move: CameraMove): Promise<void>;
  project(at: LngLat): Promise<ScreenPoint>;
  unproject(point: ScreenPoint): Promise<LngLat>;
  /** From which zoom on a cluster falls apart. */
  clusterZoom(sourceId: string, clusterId: number): Promise<number>;
}

export interface MapViewProps {
  ref?: Ref<MapHandle>;
  mapStyle: MapStyle;
  /** Read once. */
  initialView: CameraState | { bounds: LngLatBounds; padding: number };
  maxZoom?: number;
  /** Panning and zooming. Maps never turn or tilt. */
  interactive: boolean;
  /** Drawn over the style, from the bottom up. The map looks only at what changed its identity. */
  sources?: readonly MapSource[];
  images?: Readonly<Record<string, MapImage>>;
  /** Whose map it is. Browsers show it in a corner; the phone's renderer has a button of its own there. */
  attribution: string;
  /** How much of the map's lower edge is covered: the attribution stands above it. */
  attributionBottom?: number;
  style?: StyleProp<ViewStyle>;
  /** On a phone it is called again after each change of the style. */
  onStyleLoaded?: () => void;
  onPress?: (at: LngLat) => void;
  /** Whatever moves it. */
  onMoveStart?: () => void;
  /** The user begins to move it by a gesture, also while it is moving by itself. */
  onGesture?: () => void;
  onMoveEnd?: (camera: CameraState) => void;
  /** Annotations. */
  children?: ReactNode;
}

/** A view that stands at a place on the map. */
export interface MapAnnotationProps {
  at: LngLat;
  anchor: 'center' | 'bottom';
  /** Downwards from the place. */
  offsetY?: number;
  /** Taps go to the map below. */
  passThrough?: boolean;
  children: ReactElement;
}

/** A header for requests of the renderer. */
export interface RequestHeader {
  id: string;
  /** Which addresses get it. */
  match: RegExp;
  name: string;
  value: string;
}
