import { aturanBatal } from '@/shared/laporan/menurut-rekaman';
import type { ChangeRules } from '@/shared/mutation-queue/change-rules';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { objekAtauKosong } from '@/shared/util/nilai';

import { koreksiInspeksiKini } from './koreksi-di-server';

// What the outbox has to know of the changes of a substation's inspections.

export const aturanKoreksi: ChangeRules = {
  completion({ payload, seen }) {
    if (!('komponen' in payload)) return null;
    return { complete: (rekaman) => koreksiInspeksiKini(payload, seen, objekAtauKosong(unwrapSnapshot(rekaman))) };
  },
};

export const aturanBatalInspeksi = aturanBatal('laporan');
