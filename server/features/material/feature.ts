import * as v from 'valibot';

import { kunciUnit } from '../../accounts/lingkup';
import { ROLES } from '../../accounts/roles';
import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { type State } from '../../core/state';
import { createRandom } from '../../demo/random';
import { iso, tanggalWita } from '../../demo/waktu';
import { periksaLingkup } from '../laporan/hak';

const PEMBACA_STOK = ROLES.filter((role) => role !== 'INSPEKTOR' && role !== 'PEGAWAI');
const PEMAKAI_MATERIAL = ['pemeliharaan-gardu', 'pemeliharaan-jtmr', 'penyeimbangan-gardu'] as const;

const query = v.object({ ulp: v.pipe(v.string(), v.minLength(1, 'wajib diisi')) });

/** Every warehouse starts with the same stock. Cable is counted in metres, so there is more of it. */
function stokAwal({ master }: State) {
  const random = createRandom(31);
  return master.material.flatMap(({ id: materialId, satuan }) => {
    const skala = satuan === 'm' ? 10 : 1;
    return [
      { materialId, pemilik: 'JMK', saldo: skala * (20 + Math.floor(random.next() * 60)) },
      { materialId, pemilik: 'NON JMK', saldo: skala * Math.floor(random.next() * 10) },
    ];
  });
}

/** What this month's approved reports have taken out. Stock is counted anew each month. */
function pemakaian({ laporan }: State, ulpKey: string, bulan: string) {
  return PEMAKAI_MATERIAL.flatMap((nama) => [...laporan[nama].values()])
    .filter(
      (satu) => satu.status === 'CLOSED' && satu.tanggal.startsWith(bulan) && kunciUnit(satu.ulp ?? '') === ulpKey,
    )
    .flatMap(({ materials = [] }) => materials)
    .filter(({ materialId }) => materialId)
    .map(({ materialId, pemilik, jumlah }) => ({ materialId, pemilik, saldo: -Number(jumlah ?? 0) }));
}

export const material: Feature = [
  route('GET /api/material/sisa-stok', { roles: PEMBACA_STOK, query }, ({ query: { ulp }, state, user, now }) => {
    periksaLingkup(user, { ulp });
    const ulpKey = kunciUnit(ulp);
    const bulan = tanggalWita(now()).slice(0, 7);
    return { ulpKey, diperbarui: iso(now()), sisa: [...stokAwal(state), ...pemakaian(state, ulpKey, bulan)] };
  }),
];
