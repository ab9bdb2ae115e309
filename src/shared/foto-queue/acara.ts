import { buatAcara } from '@/shared/util/acara';

import type { LaporanType } from './jenis';

/** A photo has reached the server. */
export interface FotoUploadedEvent {
  laporanType: LaporanType;
  laporanId: string;
  group: string;
  serverUrl: string;
}

export const { dengarkan: onFotoUploaded, umumkan: emitFotoUploaded } = buatAcara<FotoUploadedEvent>();
