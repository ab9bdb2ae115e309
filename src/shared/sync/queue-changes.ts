import { getDb } from '@/shared/db/sqlite';

export const QUEUE_TABLES = ['mutation_queue', 'foto_upload_queue'];
const JEDA_BERUBAH_MS = 100;

/** Calls soon after a queue has changed, once for changes that come together. Returns the function that ends it. */
export function followQueues(onChange: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = getDb().onChange((table) => {
    if (timer !== undefined || !QUEUE_TABLES.includes(table)) return;
    timer = setTimeout(() => {
      timer = undefined;
      onChange();
    }, JEDA_BERUBAH_MS);
  });
  return () => {
    stop();
    clearTimeout(timer);
  };
}
