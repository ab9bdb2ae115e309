import { aturanBatal } from '@/shared/laporan/menurut-rekaman';
import type { ChangeRules } from '@/shared/mutation-queue/change-rules';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { objekAtauKosong } from '@/shared/util/nilai';

import { koreksiInspeksiKini, periksaBentrok } from './koreksi-di-server';

// What the outbox has to know of the changes of a substation's inspections.

export const aturanKoreksi: ChangeRules = {
  completion({ type, resourceId, payload, seen }) {
    return {
      async complete(rekaman) {
        const laporan = objekAtauKosong(unwrapSnapshot(rekaman));
        // The author's next form doesn't show a correction that waits, so its arrival must not pass for a colleague's work.
        const diterima = await getMutations({ resourceId, status: 'sync_scheduled' });
        if (!diterima.some((row) => row.type === type)) periksaBentrok(payload, seen, laporan);
        return 'komponen' in payload ? koreksiInspeksiKini(payload, seen, laporan) : payload;
      },
    };
  },
};

export const aturanBatalInspeksi = aturanBatal('laporan');
