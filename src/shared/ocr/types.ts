import type { Koordinat } from '@/shared/geo/koordinat';

export type OcrConfidence = 'HIGH' | 'MEDIUM' | 'LOW';

/** A coordinate that was read from the stamp on a photo. */
export interface OcrCoordinateResult extends Koordinat {
  source: 'OCR';
  score: number;
  matchedText: string;
  /** Up to three lines of what was recognised. */
  rawTextSnippet: string;
  /** Absent when the phone's position wasn't given. */
  distanceToDeviceMeters?: number;
  /** More than 100 km. The form decides what that means. */
  isFarFromDeviceGps: boolean;
  /** How many passes read the same point. */
  agreementCount: number;
  confidence: OcrConfidence;
}

/** A rectangle of a picture, as fractions of its width and height. */
export interface OcrRegion {
  /** Without these two it is as wide as the picture. */
  originXPct?: number;
  widthPct?: number;
  originYPct: number;
  heightPct: number;
}
