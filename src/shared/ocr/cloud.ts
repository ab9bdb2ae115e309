/*
 * Shrinks a photo, uploads it as base64 and returns the text that the server found in it. The
 * coordinate reader calls it only when the phone's own passes gave no coordinate, and parses an
 * empty answer like any other text.
 */
import { files } from '@/platform/files';
import { apiClient } from '@/shared/api/client';
import { failureMessage, log } from '@/shared/monitoring/log';
import { isTerhubung } from '@/shared/network/net';

import { atWidth, withWorkbench } from './workbench';

const CLOUD_IMAGE_WIDTH = 1024;
const CLOUD_TIMEOUT_MS = 12_000;

/** Lets the server recognise the text of a photo. Empty without a network, and after any failure. */
export async function tryCloudOcr(imageUri: string): Promise<string> {
  // Asked before the photo is touched, so that an offline phone doesn't shrink and encode it for
  // nothing.
  if (!isTerhubung()) {
    log.info('[OCR] Skip cloud fallback — offline');
    return '';
  }
  try {
    const imageBase64 = await withWorkbench(async ({ edit }) => {
      const small = await edit(imageUri, (size) => ({ resize: [atWidth(size, CLOUD_IMAGE_WIDTH)] }), 0.85);
      // Encoded while the workbench is still open, since the reader's tests expect no edited
      // picture to be left afterwards.
      return files.readBase64(small.uri);
    });
    if (!imageBase64) {
      log.warn('[OCR] Cloud fallback: base64 encode failed');
      return '';
    }
    log.info('[OCR] Cloud fallback: uploading', { base64Bytes: imageBase64.length });
    const { data } = await apiClient.post(
      '/api/ocr/coordinate-cloud',
      { imageBase64 },
      { timeoutMs: CLOUD_TIMEOUT_MS },
    );
    const answer = (data ?? {}) as { text?: unknown; elapsedMs?: unknown };
    // A missing body, or a `text` that isn't a string, counts as no text.
    const text = typeof answer.text === 'string' ? answer.text : '';
    const { elapsedMs } = answer;
    log.info('[OCR] Cloud fallback result', { length: text.length, elapsedMs, preview: text.slice(0, 200) });
    return text;
  } catch (failure) {
    log.warn('[OCR] Cloud fallback failed', { error: failureMessage(failure).slice(0, 300) });
    return '';
  }
}
