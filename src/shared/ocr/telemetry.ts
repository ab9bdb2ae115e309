import { log } from '@/shared/monitoring/log';

import type { OcrConfidence } from './types';

/** How a saved report came by its coordinate. */
export interface OcrTelemetryRecord {
  event:
    | 'ocr_success_accepted'
    | 'ocr_success_override'
    | 'ocr_failed_tap_success'
    | 'ocr_failed_manual'
    | 'exif_used'
    | 'manual_gps'
    | 'manual_pin'
    | 'manual_typed';
  finalSource: 'OCR' | 'EXIF' | 'GPS' | 'MANUAL' | 'MAP' | 'PIN';
  /** The form, such as "eksekusi-row/create". */
  module: string;
  ocrScore?: number;
  ocrConfidence?: OcrConfidence;
  /** Whole metres between what was read and what was saved. */
  distanceOcrToFinalMeters?: number;
}

/** In the log, a point that was picked on the map is called "PIN". */
export function logOcrTelemetry(record: OcrTelemetryRecord): void {
  log.info('[OCR:telemetry]', { ...record, finalSource: record.finalSource === 'MAP' ? 'PIN' : record.finalSource });
}
