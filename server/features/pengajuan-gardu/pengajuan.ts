import * as v from 'valibot';

import { type Role } from '../../accounts/roles';
import { DAFTAR_ULP } from '../../demo/wilayah';
import { alamatTersimpan } from '../foto/alamat';
import { type Gardu } from '../gardu/gardu';
import { type Langkah, type StatusLaporan } from '../laporan/laporan';

/** "create" proposes a new substation, "update" a change to a registered one. */
export const RAGAM = ['create', 'update'] as const;
export type Ragam = (typeof RAGAM)[number];

export const PENGAJU: readonly Role[] = ['ADMIN', 'TL_UP3', 'TL_ULP'];
export const PEMUTUS: readonly Role[] = ['ADMIN', 'TL_UP3'];

/** The kinds of photos, with the names that files in the register's addresses have. */
export const JENIS_FOTO = ['Gardu', 'Trafo', 'Nameplate', 'PHBTR', 'PHBTR Dalam'] as const;

const teks = v.nullable(v.string());
const angka = v.nullable(v.number());
const derajat = (batas: number) => v.nullable(v.pipe(v.number(), v.minValue(-batas), v.maxValue(batas)));

export const isiSchema = v.strictObject({
  kodeGardu: v.pipe(v.string(), v.minLength(1, 'wajib diisi')),
  ssotNumber: angka,
  up3: teks,
  ulp: teks,
  subUlp: teks,
  penyulang: teks,
  zona: teks,
  segmen: teks,
  alamat: teks,
  latitude: derajat(90),
  longitude: derajat(180),
  jenis: teks,
  merk: teks,
  kapasitas: angka,
  fasa: angka,
  tap: teks,
  tahun: teks,
  noSeriTrafo: teks,
  arahSequence: teks,
  owner: teks,
  statusOperasi: teks,
  statusGardu: teks,
});
export type IsiGardu = v.InferOutput<typeof isiSchema>;

/** A request to add a substation to the register, or to change one of it. */
export interface PengajuanGardu {
  id: string;
  /** The number that users see. */
  idRequest: string;
  status: StatusLaporan;
  up3: string | null;
  ulp: string | null;
  kodeGardu: string | null;
  payload: IsiGardu;
  /** Only of a change: which substation, and its data when the request was made. */
  targetAsetGarduId?: string;
  baseSnapshot?: IsiGardu;
  eviden: Gardu['eviden'];
  submittedBy: string;
  submittedByName: string;
  submittedByEmail: string;
  verifiedBy: string | null;
  verifiedByName: string | null;
  verifiedAt: string | null;
  rejectReason: string | null;
  appliedHistoryId: string | null;
  createdAt: string;
  updatedAt: string;
  workflowHistory: Langkah[];
}

const KOLOM = Object.keys(isiSchema.entries) as (keyof IsiGardu)[];

export function isiDari(gardu: Gardu): IsiGardu {
  return Object.fromEntries(KOLOM.map((kolom) => [kolom, gardu[kolom]])) as unknown as IsiGardu;
}

export const kolomBerubah = (lama: IsiGardu, baru: IsiGardu) => KOLOM.filter((kolom) => lama[kolom] !== baru[kolom]);

/** What a request still lacks before an approver may see it. Not every unit has sub-units. */
export function yangKurang({ payload, eviden }: PengajuanGardu): string[] {
  const adaSubUlp = DAFTAR_ULP.some(({ ulp, subUlp }) => ulp === payload.ulp && subUlp.length > 0);
  const opsional = adaSubUlp ? ['ssotNumber'] : ['ssotNumber', 'subUlp'];
  const isi = KOLOM.filter((kolom) => !opsional.includes(kolom) && payload[kolom] === null);
  const foto = JENIS_FOTO.filter((jenis) => !eviden.some((satu) => satu.jenis === jenis && satu.fotoUrls.length > 0));
  return [...isi, ...foto];
}

/** The photos of the register that a change keeps. An address that isn't one of them is left out. */
export function fotoDipertahankan(gardu: Gardu, dipilih: Partial<Record<string, string[]>>): Gardu['eviden'] {
  return gardu.eviden
    .map(({ jenis, fotoUrls }) => {
      const tetap = (dipilih[jenis] ?? []).map(alamatTersimpan);
      return { jenis, fotoUrls: fotoUrls.filter((url) => tetap.includes(url)) };
    })
    .filter(({ fotoUrls }) => fotoUrls.length > 0);
}
