import { countShownUndelivered } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { hasUnsettled } from '@/shared/mutation-queue/queue/hitung';
import { gabungTeks } from '@/shared/util/teks';

/**
 * Says what of these records the server doesn't know yet, and so leaves out of the message that it composes. Empty when it knows
 * all. Ask before the message is fetched: what arrives in between may be missing there too.
 */
export async function teksTertinggal(ids: readonly string[]): Promise<string> {
  try {
    const [perubahan, foto] = await Promise.all([hasUnsettled(requireUserId(), ids), countShownUndelivered(ids)]);
    const tertinggal = gabungTeks(' dan ', [perubahan && 'perubahan', foto > 0 && `${foto} foto`]);
    return tertinggal && `Belum terkirim dari HP ini, jadi tidak ikut dibagikan: ${tertinggal}.`;
  } catch (failure) {
    log.warn('[bagikan-wa] baca antrean gagal', { error: failureText(failure) });
    return '';
  }
}
