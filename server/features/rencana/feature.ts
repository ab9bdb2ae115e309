import { randomUUID } from 'node:crypto';

import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { dalamLingkup, kunciUnit, ulpMilik } from '../../accounts/lingkup';
import { type Role, TEBAKAN_DAFTAR } from '../../accounts/roles';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { byId, records } from '../../core/state';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { periksaLingkup } from '../laporan/hak';
import { tanggalSchema } from '../laporan/isian';
import { buatRencana, type IsiRencana, JENIS_PEKERJAAN, type Rencana, TIM } from './rencana';

declare module '../../core/state' {
  interface State {
    rencana: Map<string, Rencana>;
  }
}

const PENULIS: readonly Role[] = ['ADMIN', 'MANAGER_UP3', 'TL_UP3', 'MANAGER_ULP', 'TL_ULP'];
const PEMBACA: readonly Role[] = [...PENULIS, 'KOORDINATOR', 'HAR_ROW', 'HAR_KONSTRUKSI', 'INSPEKSI', 'YANTEK'];

const saringan = v.optional(v.string(), '');
const jendelaQuery = v.object({
  from: tanggalSchema,
  to: tanggalSchema,
  pekerjaan: saringan,
  up3: saringan,
  ulp: saringan,
});

const wajib = v.pipe(v.string(), v.minLength(1, 'wajib diisi'));
const bebas = v.string();
const isiSchema = v.strictObject({
  pekerjaan: wajib,
  tim: wajib,
  tanggalMulai: tanggalSchema,
  tanggalSelesai: tanggalSchema,
  up3: wajib,
  ulp: wajib,
  penyulang: bebas,
  zona: bebas,
  segmen: bebas,
  task: bebas,
  statusPadam: v.picklist(['TANPA_PADAM', 'PADAM']),
  keterangan: bebas,
});

function periksa(user: Account, isi: IsiRencana) {
  if (isi.tanggalSelesai < isi.tanggalMulai) throw new Refusal(400, 'Tanggal selesai sebelum tanggal mulai');
  if (!DAFTAR_ULP.some(({ ulp, up3 }) => ulp === isi.ulp && up3 === isi.up3))
    throw new Refusal(400, 'Unit tidak dikenal');
  periksaLingkup(user, isi);
}

const unit = (nama: string) => ({ key: kunciUnit(nama), label: nama });
const samaUnit = (dipilih: string, nama: string) => !dipilih || kunciUnit(dipilih) === kunciUnit(nama);

export const rencana: Feature = [
  records('rencana', (seed) => byId(seed.demo ? buatRencana(seed) : [])),

  route('GET /api/rencana-kerja', { query: jendelaQuery, guess: TEBAKAN_DAFTAR }, ({ query, state, user }) => {
    const { from, to, pekerjaan, up3, ulp } = query;
    const milik = ulpMilik(user);
    return {
      rencana: [...state.rencana.values()]
        .filter(
          (satu) =>
            satu.tanggalMulai <= to &&
            satu.tanggalSelesai >= from &&
            PEMBACA.includes(user.role) &&
            dalamLingkup(user, satu) &&
            samaUnit(up3, satu.up3) &&
            samaUnit(ulp, satu.ulp) &&
            (!pekerjaan || satu.pekerjaan === pekerjaan),
        )
        .map((satu) => ({ ...satu, up3Key: kunciUnit(satu.up3), ulpKey: kunciUnit(satu.ulp) })),
      wilayah: {
        up3: [...new Set(milik.map((satu) => satu.up3))].map(unit),
        ulp: milik.map((satu) => ({ ...unit(satu.ulp), up3Key: kunciUnit(satu.up3) })),
      },
      pilihan: { pekerjaan: JENIS_PEKERJAAN, tim: TIM },
    };
  }),

  route('POST /api/rencana-kerja', { body: isiSchema, roles: PENULIS }, ({ body, state, user }) => {
    periksa(user, body);
    const id = randomUUID();
    const { kode } = DAFTAR_ULP.find(({ ulp }) => ulp === body.ulp)!;
    const nomor = String(state.rencana.size + 1).padStart(4, '0');
    state.rencana.set(id, { ...body, id, kode: `RK-${kode}-${nomor}`, createdByName: user.name });
    return { id };
  }),

  route('PATCH /api/rencana-kerja/:id', { body: isiSchema, roles: PENULIS }, ({ body, params, state, user }) => {
    const lama = found(state.rencana.get(params.id), 'Rencana');
    periksaLingkup(user, lama);
    periksa(user, body);
    state.rencana.set(lama.id, { ...lama, ...body });
    return { id: lama.id };
  }),

  route('DELETE /api/rencana-kerja/:id', { roles: PENULIS }, ({ params, state, user }) => {
    periksaLingkup(user, found(state.rencana.get(params.id), 'Rencana'));
    state.rencana.delete(params.id);
    return { ok: true };
  }),
];
