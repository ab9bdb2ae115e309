import type { Ref } from 'react';

export type Facing = 'back' | 'front';

export interface CameraPermission {
  granted: boolean;
  /** False: only the settings of the phone or the browser can still allow it. */
  canAskAgain: boolean;
}

export interface CameraAccess {
  /** Makes the first opening faster. It neither asks for the permission nor switches a camera on. */
  prepare(): void;
  /** Never asks. */
  permission(): Promise<CameraPermission>;
  askPermission(): Promise<CameraPermission>;
  /** Opens the app's page in the phone's settings. Null in a browser, whose settings no page can open. */
  openSettings: (() => Promise<void>) | null;
}

export interface Shot {
  /** A JPEG in the app's cache, which the caller removes. */
  uri: string;
  exif: Record<string, unknown> | null;
}

export interface CameraHandle {
  /** Such as "4000x3000". A browser names none, and delivers any size that it is given. */
  pictureSizes(): Promise<string[]>;
  /**
   * Without a sound. A quick one is for reading only: of lower quality, and without EXIF. Waits until the camera runs, and
   * rejects when it's closed before that. Null when none came.
   */
  takePicture(kind: 'photo' | 'quick'): Promise<Shot | null>;
}

/** The live picture of the platform's own camera. It fills its parent, and holds the camera while it is shown. */
export interface CameraViewProps {
  ref?: Ref<CameraHandle>;
  facing: Facing;
  flash: 'on' | 'off';
  torch: boolean;
  /** From 0 to 1 of what the camera can do. */
  zoom: number;
  /** The same as a factor, for a browser, which zooms by cutting out the middle. */
  zoomFactor: number;
  /** A size of 4:3, such as "1600x1200". */
  pictureSize: string;
  onReady: () => void;
  /** There is no camera, or another app holds it. */
  onFailure: (failure: Error) => void;
}
