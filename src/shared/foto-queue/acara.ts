import type { LaporanType } from './jenis';

/** A photo has reached the server. */
export interface FotoUploadedEvent {
  laporanType: LaporanType;
  laporanId: string;
  group: string;
  serverUrl: string;
}

type Pendengar = (event: FotoUploadedEvent) => void;
const pendengar = new Set<Pendengar>();

/** Returns the function that ends it. */
export function onFotoUploaded(listener: Pendengar): () => void {
  pendengar.add(listener);
  return () => void pendengar.delete(listener);
}

/** Never fails: whoever listens must not disturb a delivery. */
export function emitFotoUploaded(event: FotoUploadedEvent): void {
  for (const listener of pendengar) {
    try {
      listener(event);
    } catch {
      // Its own affair.
    }
  }
}
