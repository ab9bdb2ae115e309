import { MINUTE_MS } from '@/shared/util/durasi';

/** What the camera and the gallery hand to a form. */
export interface PickedPhoto {
  /** A file in the app's cache: whoever keeps the photo makes a copy. */
  uri: string;
  width: number;
  height: number;
  /** Only a photo from the camera is stamped. */
  source: 'camera' | 'gallery';
  /** When the camera took it, in epoch milliseconds. */
  stampedAt?: number;
  exif?: Record<string, unknown> | null;
  /** Where the phone was at the shot, or what a gallery photo's EXIF says. Absent when unknown. */
  latitude?: number;
  longitude?: number;
  /** Metres; only from the camera. */
  accuracy?: number;
  fileName?: string;
  /** The picture as it was picked, when the standard shape has cut something off: a stamp may stand there. */
  utuh?: Pick<PickedPhoto, 'uri' | 'width' | 'height'>;
}

/** The files that belong to a photo. */
export const berkasFoto = ({ uri, utuh }: Pick<PickedPhoto, 'uri' | 'utuh'>): string[] =>
  utuh ? [uri, utuh.uri] : [uri];

/**
 * Whether the phone has slept since the shot, and may be at another place by now. One that is locked right after a shot finishes the
 * photo when it wakes up. No phone needs so long awake.
 */
export const tertidurSejak = (stampedAt: number): boolean => Date.now() - stampedAt > MINUTE_MS;
