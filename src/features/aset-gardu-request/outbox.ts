import { hasilTakPasti } from '@/shared/api/client';
import type { ChangeRules } from '@/shared/mutation-queue/change-rules';
import { fieldsOf, withFields } from '@/shared/mutation-queue/isian';
import { sebagaiTeks } from '@/shared/util/nilai';
import { only } from '@/shared/versi/medan';

import { pengajuanUbahKini } from './di-server';

// What the outbox has to know of the requests for substations.

export const aturanPengajuanUbah: ChangeRules = {
  completion: ({ payload, seen }) => ({
    record: { kind: 'aset_gardu', id: sebagaiTeks(payload.targetAsetGarduId) },
    complete: (gardu) => pengajuanUbahKini(payload, seen, gardu),
    // An approver still looks at a request, so an answer that can't be used doesn't hold it up.
    goesWithout: (failure) => !hasilTakPasti(failure),
  }),
};

const DATA = ['payload', 'up3', 'ulp'];

/**
 * The server takes no edit of a request without its data. Where the edit's author has changed none of it, and his form may have shown
 * an older state, it is what the server has.
 */
export const aturanEditPengajuan: ChangeRules = {
  completion({ type, payload }) {
    const isian = fieldsOf(type, payload);
    if ('payload' in isian) return null;
    return { complete: (pengajuan) => withFields(type, payload, { ...only(pengajuan, DATA), ...isian }) };
  },
};
