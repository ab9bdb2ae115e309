import * as v from 'valibot';

import { kunciUnit } from '../../accounts/lingkup';
import { checkRole } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { mutation } from '../../core/mutation';
import { Refusal } from '../../core/reply';
import { type State } from '../../core/state';
import { iso } from '../../demo/waktu';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { alamatTersimpan, daftarFoto, hashSchema, medanFoto } from '../foto/alamat';
import { gantiAnak, gantiJurusan } from './anak';
import { tetapkanEksekutor } from './eksekutor';
import {
  bukaLaporan,
  type Pemanggil,
  periksaBisaDiubah,
  periksaBukanManajer,
  periksaGardu,
  periksaSebutan,
  type Terbuka,
  tolak,
} from './hak';
import { type Anak, anakSchema, idSchema } from './isian';
import { KELUARGA_LAPORAN, type KeluargaLaporan, modulDari, NAMA_KELUARGA, type NamaKeluarga } from './keluarga';
import { type BarisLaporan, type Laporan } from './laporan';
import { catat } from './riwayat';

/** A report's own fields as a phone sent them, after their shape was checked. */
interface Kiriman {
  up3?: string;
  ulp?: string;
  garduSnapshot?: { id?: string | null } | null;
  mode?: string;
  jurusan?: BarisLaporan[];
  materials?: Anak['material'];
  fotoEvidenGarduHapus?: string[];
  fotoEvidenPekerjaanHapus?: string[];
  [isi: string]: unknown;
}

/** They only announce photos. The files follow through the photo paths, which name their places again. */
const fotoRefsSchema = v.array(
  v.strictObject({
    group: v.string(),
    hash: hashSchema,
    index: v.optional(v.number()),
    ...v.entriesFromList(['parentChildTempId', 'phasa', 'when', 'jurusanId'], v.optional(v.string())),
  }),
);

/**
 * Refuses a unit or a substation that the user may not name. A report also moves the finding and the work order that it
 * answers, so these are judged too.
 */
function periksaIsi(call: Pick<Pemanggil, 'state' | 'user'>, isi: Kiriman, lama?: Laporan) {
  const { state, user } = call;
  const { up3, ulp, garduSnapshot, asetGarduId, temuanId, workOrderId } = isi;
  periksaSebutan(user, { up3, ulp }, lama);
  for (const id of [garduSnapshot?.id, asetGarduId]) {
    periksaGardu(call, id, { lama: lama?.asetGarduId as string | undefined, rekaman: lama });
  }
  const asal = [
    typeof temuanId === 'string' && temuanId !== lama?.temuanId && state.temuan.get(temuanId),
    typeof workOrderId === 'string' && state.workOrder.get(workOrderId),
  ];
  for (const satu of asal) if (satu && satu.createdBy !== user.id) periksaSebutan(user, satu, lama);
}

function buat(nama: NamaKeluarga) {
  const keluarga = KELUARGA_LAPORAN[nama];
  const { bungkus, isian } = keluarga;
  const schema = v.object({
    [bungkus]: v.strictObject({ id: idSchema, ...isian.selalu, ...isian.hanyaBaru }),
    ...anakSchema.entries,
    fotoRefs: v.optional(fotoRefsSchema),
  });

  return mutation(`${modulDari(nama)}.create`, { payload: schema }, ({ payload, resourceId, ...call }) => {
    const { state, user } = call;
    const isi = (payload as Record<string, unknown>)[bungkus] as Kiriman;
    periksaBukanManajer(user);
    checkRole(user, keluarga.pembuat);
    periksaIsi(call, isi);
    if (isi.id !== resourceId) throw new Refusal(400, 'id laporan tidak sama dengan resourceId');
    if (state.laporan[nama].has(resourceId)) {
      throw tolak('Laporan dengan id ini sudah ada');
    }
    periksaJurusan(isi);
    const eksekutor = keluarga.eksekutor && tetapkanEksekutor(user.role, isi);

    const laporan: Laporan = {
      id: resourceId,
      idLaporan: nomorLaporan(keluarga, isi.ulp ?? null, ++state.nomorLaporan[nama]),
      legacyId: null,
      status: 'DRAFT',
      tanggal: '',
      up3: null,
      ulp: null,
      subUlp: null,
      ...tanpaIsi(keluarga),
      createdBy: user.id,
      createdByName: user.name,
      createdByEmail: user.email,
      createdAt: iso(call.clientActionAt),
      updatedAt: '',
      workflowHistory: [],
    };
    const terbuka = { nama, keluarga, laporan };
    const childIds = terapkan(state, terbuka, { isi: { ...isi, ...eksekutor }, anak: payload });
    state.laporan[nama].set(laporan.id, laporan);
    catat(call, terbuka, { action: 'create', via: 'mobile-offline' });
    return { childIds };
  });
}

function ubah(nama: NamaKeluarga) {
  const { isian } = KELUARGA_LAPORAN[nama];
  const schema = v.object({
    laporanId: idSchema,
    changes: v.partial(v.strictObject({ ...isian.selalu, ...isian.hanyaUbah })),
    updatedAt: v.optional(v.string()),
    children: v.optional(anakSchema, {}),
  });

  return mutation(`${modulDari(nama)}.edit`, { payload: schema }, ({ payload, ...call }) => {
    const isi: Kiriman = payload.changes;
    const terbuka = bukaLaporan(call, { keluarga: nama, id: payload.laporanId });
    periksaBisaDiubah(call.user, terbuka);
    periksaIsi(call, isi, terbuka.laporan);
    if (payload.updatedAt && Date.parse(payload.updatedAt) !== Date.parse(terbuka.laporan.updatedAt)) {
      throw new Refusal(409, 'Laporan sudah berubah di server sejak terakhir dibuka');
    }
    periksaJurusan(isi);

    const childIds = terapkan(call.state, terbuka, { isi, anak: payload.children });
    catat(call, terbuka, { action: 'edit', via: 'mobile-offline' });
    return { childIds };
  });
}

export const tulisLaporan: Feature = [...NAMA_KELUARGA.map(buat), ...NAMA_KELUARGA.map(ubah)];

/** Such as "ROW-LWK-0042": the family, the unit, and a count over the whole family. */
export function nomorLaporan({ kode }: Pick<KeluargaLaporan, 'kode'>, ulp: string | null, urutan: number): string {
  const unit = DAFTAR_ULP.find((satu) => kunciUnit(satu.ulp) === kunciUnit(ulp ?? ''));
  return `${kode}-${unit?.kode ?? 'JMK'}-${String(urutan).padStart(4, '0')}`;
}

/** The photos and rows of a report that has none yet. */
function tanpaIsi({ grupFoto, rincian = [] }: KeluargaLaporan): Record<string, unknown> {
  const foto = grupFoto.map(medanFoto).map((medan) => [medan, medan.endsWith('Urls') ? [] : null] as const);
  return Object.fromEntries<unknown>([...foto, ...rincian.map((daftar) => [daftar, []] as const)]);
}

function periksaJurusan({ mode, jurusan }: Kiriman) {
  if (mode === 'JURUSAN' && !jurusan) throw new Refusal(400, 'Mode per jurusan butuh minimal 2 jurusan');
}

/** Writes what a create or an edit brought. It refuses nothing, so every check must come before it. */
function terapkan(state: State, { keluarga, laporan }: Terbuka, { isi, anak }: { isi: Kiriman; anak: Anak }) {
  const { jurusan, materials, fotoEvidenGarduHapus, fotoEvidenPekerjaanHapus, ...medan } = isi;
  Object.assign(laporan, medan);
  laporan.up3Key = kunciUnit(laporan.up3 ?? '');
  laporan.ulpKey = kunciUnit(laporan.ulp ?? '');
  if (keluarga.gardu) tautkanGardu(state, laporan);
  if (jurusan) gantiJurusan(laporan, jurusan);
  if (fotoEvidenGarduHapus) hapusFoto(laporan, 'eviden_gardu', fotoEvidenGarduHapus);
  if (fotoEvidenPekerjaanHapus) hapusFoto(laporan, 'eviden_pekerjaan', fotoEvidenPekerjaanHapus);
  keluarga.lengkapi?.(laporan);

  const punya = (daftar: 'items' | 'materials' | 'eviden') => keluarga.rincian?.includes(daftar);
  return gantiAnak(laporan, {
    items: punya('items') ? anak.items : undefined,
    material: punya('materials') ? (materials ?? anak.material) : undefined,
    eviden: punya('eviden') ? anak.eviden : undefined,
  });
}

/** A report on a substation takes its place in the network from the register, and its code, by which loads are looked up. */
function tautkanGardu({ gardu: register }: State, laporan: Laporan) {
  const id = (laporan.garduSnapshot as { id?: string } | null)?.id ?? laporan.asetGarduId ?? null;
  const gardu = register.get(id as string);
  const { subUlp = null, penyulang = null, zona = null, segmen = null } = gardu ?? {};
  Object.assign(laporan, { asetGarduId: id, subUlp, penyulang, zona, segmen }, gardu && { kodeGardu: gardu.kodeGardu });
}

function hapusFoto(laporan: Laporan, grup: string, alamat: readonly string[]) {
  const dihapus = alamat.map(alamatTersimpan);
  laporan[medanFoto(grup)] = daftarFoto(laporan, grup).filter((satu) => !dihapus.includes(satu));
}
