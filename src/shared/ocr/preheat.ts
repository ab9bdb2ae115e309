import { files } from '@/platform/files';
import { isRecogniserAtHand, recognize } from '@/platform/text-recognition';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';
import { log } from '@/shared/monitoring/log';

/** A white PNG of 64 by 64 pixels. */
const BLANK = 'iVBORw0KGgoAAAANSUhEUgAAAEAAAABAAQAAAACCEkxzAAAAEklEQVR42mP4DwUMo4xRBukMAOPT/hAC2mzjAAAAAElFTkSuQmCC';

let warmUp: Promise<void> | undefined;

/** Starts the recogniser ahead of its first real reading, once while the app runs. Never rejects. */
export function preheatMLKit(): Promise<void> {
  return (warmUp ??= readBlank());
}

async function readBlank(): Promise<void> {
  const began = Date.now();
  const uri = alamatSementara('ocr-warmup-', 'png');
  try {
    // A browser would first have to download the recogniser, which a user who only takes photos never needs.
    if (!(await isRecogniserAtHand())) return;
    await files.writeBase64(uri, BLANK);
    await recognize(uri, 'print');
    log.info('[OCR] Warm-up done', { ms: Date.now() - began });
  } catch (error) {
    log.warn('[OCR] Warm-up failed (not fatal)', { error });
  } finally {
    await buangSementara(uri);
  }
}
