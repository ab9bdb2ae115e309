import { useAuth } from '@/shared/auth/store';
import { mutasiDariBaris } from '@/shared/laporan/antrean-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { cacheDetail } from '@/shared/offline/offline-cache';

import { BACAAN_GANGGUAN } from '../api';
import { terapkanAntrean } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import { bacaDetail } from '../rekaman';
import { bacaKategoriLokal } from './kategori';

/**
 * Keeps an outage as it is after the changes that the server has accepted. They are queued without a snapshot, so no copy
 * has them yet, and without a signal the outage would be gone once the outbox forgets them.
 */
export async function salinGangguan(id: string): Promise<void> {
  const { data, source, dibaca } = await bacaTerbaru(BACAAN_GANGGUAN, id);
  if (source === 'http') return;
  // The signal went again before the server could be asked.
  const diterima = await getMutations({ resourceType: RESOURCE_GANGGUAN, resourceId: id, status: 'sync_scheduled' });
  const salinan = bacaDetail(data);
  const [baris] = terapkanAntrean(salinan ? [salinan] : [], diterima.map(mutasiDariBaris), await bacaKategoriLokal(), {
    ...useAuth.getState().user,
    dibaca,
  });
  if (baris) await cacheDetail(RESOURCE_GANGGUAN, id, baris);
}
