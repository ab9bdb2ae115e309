import { antreDariMutasi } from '@/features/work-order/tugas/kunci';

/** A new report in the outbox, as the crew's queue reads it. `isi` is its payload. */
export const antreLaporan = (isi: object, status = 'pending', type = 'pemeliharaan_gardu.create') =>
  antreDariMutasi({
    type,
    status: status as 'pending',
    resource_type: type.replace('.create', ''),
    resource_id: 'r1',
    payload: JSON.stringify({ parent: isi }),
    optimistic_snapshot: 'rusak',
  });
