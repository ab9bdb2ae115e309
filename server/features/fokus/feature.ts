import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { garduJatuhTempo, garduPerluUkur } from './gardu';
import { rekapHariIni } from './rekap';

const rekapQuery = v.object({ sertakan: v.optional(v.string(), '') });

/** What a field officer's own queue is made from. All of it follows from the live records. */
export const fokus: Feature = [
  route('GET /api/fokus/rekap-hari-ini', { query: rekapQuery }, ({ query, ...call }) =>
    rekapHariIni(call, query.sertakan.split(',')),
  ),
  route('GET /api/fokus/gardu-jatuh-tempo', {}, garduJatuhTempo),
  route('GET /api/fokus/gardu-perlu-ukur', {}, garduPerluUkur),
];
