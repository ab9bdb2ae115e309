import type { Encoding, ImageSize } from '../image-editor/types';

export interface Rect extends ImageSize {
  x: number;
  y: number;
}

/** A decoded picture, upright as people see it. It lives until the end of the `draw` that opened it. */
export type Picture = Readonly<ImageSize>;

/** Colours are written as in a style sheet. */
export interface BoxStyle {
  radius?: number;
  /** Two colours make a gradient from left to right. */
  fill?: string | readonly [string, string];
  /** Lies inside the box. */
  border?: { width: number; color: string };
}

/** The app's typeface. */
export interface Font {
  size: number;
  weight: 400 | 500 | 600 | 700 | 800;
  letterSpacing?: number;
  /** Digits of equal width. */
  tabular?: boolean;
}

export interface TextStyle extends Font {
  color: string;
  shadow?: { color: string; blur: number };
}

/** What is drawn later lies on top. */
export interface Canvas {
  /** Draws with the origin moved and all measures multiplied. */
  transformed(by: { x?: number; y?: number; scale: number }, paint: () => void): void;
  /** Draws only inside a box with round corners. */
  clipped(to: Rect, radius: number, paint: () => void): void;
  /** Stretches the picture, or a part of it, over a box. */
  picture(picture: Picture, to: Rect, part?: Rect): void;
  box(rect: Rect, style: BoxStyle): void;
  /** The outline of a path in the notation of SVG, with round ends. */
  outline(path: string, style: { width: number; color: string }): void;
  /** The width of one line. */
  measure(text: string, font: Font): number;
  /** One line, by its left end and its baseline. */
  text(text: string, at: { x: number; y: number }, style: TextStyle): void;
}

/** What is done to every pixel. */
export type Filter =
  /** Its luma, stretched by this factor around the middle grey. */
  | { kind: 'grey'; contrast: number }
  /** Multiplied by the gain; then its luma is raised to the gamma, by no more than a factor. The hue stays. */
  | { kind: 'brighten'; gain: number; gamma: number; maxLift: number };

export interface Studio {
  /** Reads one of the app's own files. Rejects unless its pixels can be decoded, so a picture is never drawn blank. */
  open(uri: string): Promise<Picture>;
  /** Paints a new picture and returns it as JPEG. Quality is from 0 to 1. */
  render(size: ImageSize, paint: (canvas: Canvas) => void, quality: number): Promise<Uint8Array>;
  /** The picture at a small size, with four bytes for each pixel: red, green, blue and alpha. */
  pixels(picture: Picture, size: ImageSize): Uint8Array;
  /** The file of a filtered copy, of the same size. */
  filter(picture: Picture, filter: Filter, encoding: Encoding): Promise<Uint8Array>;
}

/**
 * Runs work on pictures and frees their memory afterwards. Decoded photos fill a small phone's memory, so one piece of
 * work runs at a time: it should wait for nothing but the studio, least of all for the network or another `draw`.
 */
export type Draw = <Result>(work: (studio: Studio) => Promise<Result>) => Promise<Result>;
