import { resolveParentChildIds } from '@/shared/foto-queue/queue/anak';
import { dropFotosOfEdit, hasFotosOfEdit } from '@/shared/foto-queue/queue/edit';
import { photosOfAuthor } from '@/shared/foto-queue/queue/hitung';
import { mungkinHarusDihapus } from '@/shared/foto-queue/queue/kirim';
import { releaseFotosOf } from '@/shared/foto-queue/queue/ulang';
import { sedangMengirimFoto } from '@/shared/foto-queue/worker/berjalan';
import { kickWorker } from '@/shared/foto-queue/worker/worker';
import { setOutboxFollowers } from '@/shared/mutation-queue/followers';

/** Lets the photo queue hear what the server answers to the outbox. It must run before the outbox delivers anything. */
export function linkQueues(): void {
  setOutboxFollowers({
    resolveChildIds: resolveParentChildIds,
    release: releaseFotosOf,
    has: hasFotosOfEdit,
    drop: dropFotosOfEdit,
    isSending: sedangMengirimFoto,
    photosOfAuthor,
    toBeDeleted: mungkinHarusDihapus,
    wake: kickWorker,
  });
}
