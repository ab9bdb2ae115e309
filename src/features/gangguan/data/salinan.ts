import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { mutasiDariBaris } from '@/shared/laporan/antrean-rekaman';
import { TidakTersediaError } from '@/shared/laporan/baca-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED } from '@/shared/mutation-queue/row';
import { restoreCopies } from '@/shared/offline/copies';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { getOfflineData } from '@/shared/offline/service';
import { listKind } from '@/shared/offline/write-cache';

import { BACAAN_GANGGUAN } from '../api';
import { terapkanAntrean } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import { bacaDetail } from '../rekaman';
import { bacaKategoriLokal } from './kategori';

/**
 * Keeps an outage as it is after the changes that the server has accepted. They are queued without a snapshot, so no copy
 * has them yet, and without a signal the outage would be gone once the outbox forgets them.
 */
export async function catatGangguan(id: string): Promise<void> {
  const diterima = await getMutations({ resourceType: RESOURCE_GANGGUAN, resourceId: id, status: ACCEPTED });
  if (diterima.length === 0) return;
  const kategori = await bacaKategoriLokal();
  function kini(lama: unknown, pada = 0) {
    const baris = bacaDetail(lama);
    // A copy from the future was read before the clock was set back, and so before the changes were accepted.
    const pembaca = { ...useAuth.getState().user, dibaca: pada > Date.now() ? 0 : pada };
    return terapkanAntrean(baris ? [baris] : [], diterima.map(mutasiDariBaris), kategori, pembaca)[0];
  }

  const jenis = [RESOURCE_GANGGUAN, listKind(RESOURCE_GANGGUAN)];
  const salinan = (await Promise.all(jenis.map((kind) => getOfflineData(kind, id)))).filter((satu) => satu !== null);
  const baru = salinan.length === 0 && kini(null);
  if (baru) await cacheDetail(RESOURCE_GANGGUAN, id, baru, { dibaca: diterima[0]!.updated_at });
  // They keep the time of their read: a photo that has arrived since isn't missing because somebody has taken it out.
  for (const { id: idSalinan, kind, data, pinnedAt } of salinan) {
    await restoreCopies(
      getDb(),
      [{ id: idSalinan, kind, data: JSON.stringify(kini(data, pinnedAt) ?? data) }],
      pinnedAt,
    );
  }
}

/** Reads an outage from the server, which alone knows its number. Its read keeps it. Fails when there is no answer. */
export async function salinGangguan(id: string): Promise<void> {
  const { source, error, httpError } = await bacaTerbaru(BACAAN_GANGGUAN, id);
  if (source === 'http') return;
  const galat = httpError ?? error;
  throw galat instanceof Error ? galat : new TidakTersediaError();
}
