import type { PickedPhoto } from '@/shared/foto/picked-photo';
import type { MeterKind } from '@/shared/ocr/meter';

export interface KameraProps {
  /** The camera asks to be hidden. */
  onClose: () => void;
  /** Once for each photo, a frame after `onClose`. Several from the gallery come in the same frame. */
  onCapture: (photo: PickedPhoto) => void;
  allowMultipleGallery?: boolean;
  multipleGalleryLimit?: number;
  /** Reads a meter's display while it is framed. */
  ocrKind?: MeterKind;
  /** Gets the value that was read, just before the photo's `onClose`. */
  onOcrValue?: (value: number) => void;
}
