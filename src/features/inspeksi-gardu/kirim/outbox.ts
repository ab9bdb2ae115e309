import { aturanBatal } from '@/shared/laporan/menurut-rekaman';
import type { ChangeRules } from '@/shared/mutation-queue/change-rules';
import { getJustAccepted } from '@/shared/mutation-queue/queue/baca';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import { koreksiDiSalinan } from './koreksi-di-salinan';
import { koreksiInspeksiKini, periksaBentrok } from './koreksi-di-server';

// What the outbox has to know of the changes of a substation's inspections.

export const aturanKoreksi: ChangeRules = {
  completion(koreksi) {
    const { payload, seen } = koreksi;
    return {
      async complete(rekaman) {
        const laporan = objekAtauKosong(unwrapSnapshot(rekaman));
        periksaBentrok(koreksi, laporan, await getJustAccepted(koreksi));
        return 'komponen' in payload ? koreksiInspeksiKini(payload, seen, laporan) : payload;
      },
    };
  },
  inCopies: koreksiDiSalinan,
};

export const aturanBatalInspeksi: ChangeRules = {
  ...aturanBatal('laporan'),
  inCopies({ payload }) {
    const { alasan, batalAt } = objekAtauKosong(parseJson(payload));
    return () => ({ status: 'DIBATALKAN', alasanBatal: alasan, dibatalkanAt: batalAt });
  },
};
