import type { Titik } from '@/components/form/titik/aturan';
import { titikDariIsian } from '@/components/lokasi/isian-koordinat';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import type { OcrTelemetryRecord } from '@/shared/ocr/telemetry';

export const MODUL_TELEMETRI = 'eksekusi-row/create';

const ACARA = {
  EXIF: 'exif_used',
  GPS: 'manual_gps',
  MAP: 'manual_pin',
  OCR: 'manual_typed',
  MANUAL: 'manual_typed',
} as const;

/** Makes the log record of where a new report's point came from. It is used to judge the stamp reader. */
export function asalKoordinat({
  latitude,
  longitude,
  koordinatSource,
  ocrStatus,
  ocrTerakhir,
}: Titik): OcrTelemetryRecord {
  const finalSource = koordinatSource ?? 'MANUAL';
  const dasar = { finalSource, module: MODUL_TELEMETRI };
  const titik = titikDariIsian(latitude, longitude);
  if (finalSource === 'OCR' && ocrTerakhir && titik) {
    const meter = haversineDistanceMeters(titik, ocrTerakhir);
    const event = meter > 1 ? 'ocr_success_override' : 'ocr_success_accepted';
    return { event, ...dasar, ocrScore: ocrTerakhir.score, distanceOcrToFinalMeters: Math.round(meter) };
  }
  const gagalDibaca = finalSource === 'MANUAL' && ocrStatus?.state === 'failed';
  return { event: gagalDibaca ? 'ocr_failed_manual' : ACARA[finalSource], ...dasar };
}
