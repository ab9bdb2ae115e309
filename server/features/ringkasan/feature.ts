import * as v from 'valibot';

import { kunciUnit, ulpMilik } from '../../accounts/lingkup';
import { PENGAWAS } from '../../accounts/roles';
import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { periodeQuery } from '../laporan/baca';
import { temuanTerlihat } from '../temuan/feature';
import { ringkasTemuan } from './temuan';

const temuanQuery = v.object({
  ulp: v.optional(v.string(), ''),
  objek: v.optional(v.picklist(['JARINGAN', 'GARDU'])),
  ...periodeQuery,
});

/** What only the leaders' summary asks for. Its other figures come with the lists that they are about. */
export const ringkasan: Feature = [
  route('GET /api/ringkasan/temuan', { roles: PENGAWAS, query: temuanQuery }, ({ query, ...call }) => {
    const { ulp, objek, from, to } = query;
    const cocok = temuanTerlihat(call).filter(
      (satu) =>
        (!ulp || kunciUnit(satu.ulp ?? '') === kunciUnit(ulp)) &&
        (objek ?? satu.objek) === satu.objek &&
        from <= satu.tanggalTemuan &&
        satu.tanggalTemuan <= to,
    );
    return ringkasTemuan(cocok, call.now());
  }),

  route('GET /api/temuan/summary', { query: v.object(periodeQuery) }, ({ user }) => ({
    wilayah: { ulp: ulpMilik(user).map(({ ulp }) => ({ key: kunciUnit(ulp), label: ulp })) },
  })),
];
