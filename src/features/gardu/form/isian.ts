import * as v from 'valibot';

import type { DariRekaman } from '@/components/form/layar/use-muat-edit';
import {
  SUMBER_KOORDINAT,
  TANPA_TITIK,
  TITIK_KOSONG,
  titikDari,
  titikDitetapkan,
  titikIkutFoto,
  type AturanTitik,
  type Titik,
  type TitikKurang,
} from '@/components/form/titik/aturan';
import { titikDiBumi } from '@/components/lokasi/isian-koordinat';
import {
  periksaGarduTautan,
  tautanAwalDariParam,
  tautanDariDraft,
  type DenganTautanWo,
} from '@/features/work-order/tautan';
import type { DraftTable } from '@/shared/form/draft-data';
import { paramText, type Opening, type RouteParams } from '@/shared/form/opening';
import { titikTerpakai } from '@/shared/geo/koordinat';
import { objekBebas } from '@/shared/schemas/dasar';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { stripPrefix } from '@/shared/util/kunci-wilayah';
import { teksTerisi } from '@/shared/util/teks';
import { buatUlpScope } from '@/shared/wilayah/scope';

import type { LingkupGardu } from '../data/pilihan';
import { buildGarduSnapshot, type AsetGardu } from '../rekaman';

type Teks = string | null | undefined;
type Petugas = { role?: Teks; up3?: Teks; ulp?: Teks } | null | undefined;

/** What the three substation reports hold of their substation. Units and point come with it, and are never typed. */
export interface IsianGardu extends Titik, DenganTautanWo {
  up3: string;
  ulp: string;
  asetGarduId: string | null;
  kodeGardu: string;
  namaGardu: string;
  garduSnapshot: PlainObject | null;
}

/** What a link starts a new report from. Each is empty when it isn't given. */
export interface MulaiGardu {
  asetGarduId: string;
  workOrderId: string;
}

export function bacaMulaiGardu(params: RouteParams): MulaiGardu {
  return { asetGarduId: paramText(params.asetGarduId), workOrderId: paramText(params.workOrderId) };
}

const tingkatUp3 = (user: Petugas) => buatUlpScope(user ?? {}).isUp3Level;

export function isianGarduBaru(user: Petugas, opening: Opening, mulai: MulaiGardu): IsianGardu {
  return {
    ...TITIK_KOSONG,
    up3: stripPrefix(user?.up3, 'UP3'),
    ulp: tingkatUp3(user) ? '' : stripPrefix(user?.ulp, 'ULP'),
    asetGarduId: null,
    kodeGardu: '',
    namaGardu: '',
    garduSnapshot: null,
    workOrder: opening.kind === 'new' ? tautanAwalDariParam(mulai.workOrderId, mulai.asetGarduId) : null,
  };
}

/** The unit to which a search is limited. An account without one of its own works for all: there the form's doesn't limit it either. */
function batasUnit(milikForm: string, milikAkun: Teks, jenis: 'UP3' | 'ULP'): string | null {
  const akun = stripPrefix(milikAkun, jenis);
  return akun === '' || akun === 'ALL' ? null : stripPrefix(milikForm || akun, jenis);
}

/** Where a form looks for substations: in its own units, else in the user's. Reports and the master data may write "ULP Kota". */
export function lingkupForm(user: Petugas, { up3, ulp }: Pick<IsianGardu, 'up3' | 'ulp'>): LingkupGardu {
  return {
    userUp3: batasUnit(up3, user?.up3, 'UP3'),
    userUlp: batasUnit(ulp, user?.ulp, 'ULP'),
    scopeAll: tingkatUp3(user),
  };
}

/**
 * The same for records that belong to their unit: only an administrator may choose from the whole register. Whoever works for a whole
 * UP3 finds all of its substations, until the record names a ULP.
 */
export const lingkupUnit = (user: Petugas, { up3, ulp }: { up3?: Teks; ulp?: Teks } = {}): LingkupGardu => ({
  userUp3: stripPrefix(up3 || user?.up3, 'UP3') || null,
  userUlp: stripPrefix(ulp || (tingkatUp3(user) ? null : user?.ulp), 'ULP') || null,
  scopeAll: user?.role === 'ADMIN',
});

function titikMilikGardu({ garduSnapshot, latitude, longitude }: IsianGardu): boolean {
  return (
    latitude !== '' && garduSnapshot?.latitude === Number(latitude) && garduSnapshot.longitude === Number(longitude)
  );
}

/** Takes a substation over. One without a point doesn't inherit the point of the one that was chosen before. */
export function pilihAset(gardu: AsetGardu, lama: IsianGardu): Partial<IsianGardu> {
  const titik = titikTerpakai(gardu.latitude, gardu.longitude);
  return {
    asetGarduId: gardu.id,
    kodeGardu: gardu.kodeGardu,
    namaGardu: gardu.alamat ?? gardu.penyulang ?? '',
    garduSnapshot: buildGarduSnapshot(gardu),
    up3: gardu.up3 || lama.up3,
    ulp: gardu.ulp || lama.ulp,
    ...(titik ? titikDari(titik, 'MANUAL') : titikMilikGardu(lama) && TANPA_TITIK),
  };
}

interface LaporanGardu extends Partial<Record<'up3' | 'ulp' | 'asetGarduId' | 'kodeGardu', Teks>> {
  namaGardu?: unknown;
  garduSnapshot?: unknown;
  latitude?: number | null;
  longitude?: number | null;
}

/** What a report may lack of these values. The link to a work order is for new reports alone. */
export type GarduKurang = TitikKurang | 'workOrder';

/** The substation of a report that is edited. A report that waits in the outbox may name its substation only in the snapshot. */
export function garduDariLaporan(laporan: LaporanGardu): DariRekaman<IsianGardu, GarduKurang> {
  const garduSnapshot = isPlainObject(laporan.garduSnapshot) ? laporan.garduSnapshot : null;
  const titik = titikDiBumi(laporan.latitude, laporan.longitude);
  return {
    up3: laporan.up3 ?? '',
    ulp: laporan.ulp ?? '',
    asetGarduId: laporan.asetGarduId ?? teksTerisi(garduSnapshot?.id),
    kodeGardu: laporan.kodeGardu ?? '',
    namaGardu: teksTerisi(laporan.namaGardu) ?? teksTerisi(garduSnapshot?.namaGardu) ?? '',
    garduSnapshot,
    ...(titik && titikDari(titik, 'GPS')),
  };
}

/** What the drafts of the three reports have in common. */
export const DRAF_GARDU: DraftTable<IsianGardu> = {
  ...v.entriesFromList(['up3', 'ulp', 'kodeGardu', 'namaGardu', 'latitude', 'longitude'], v.string()),
  asetGarduId: v.nullable(v.string()),
  garduSnapshot: v.nullable(objekBebas),
  koordinatSource: v.picklist(SUMBER_KOORDINAT),
  ocrStatus: 'left out',
  ocrTerakhir: 'left out',
  workOrder: { write: (workOrder) => ({ workOrder }), read: ({ workOrder }) => tautanDariDraft(workOrder) },
};

/** The message for the form's check, or null. */
export function periksaGardu({ asetGarduId, workOrder }: IsianGardu): string | null {
  return asetGarduId ? periksaGarduTautan(workOrder, asetGarduId) : 'Aset Gardu wajib dipilih';
}

/**
 * A photo gives the point unless the chosen substation has one. The point is never shown, so it stays when the photo is
 * removed or can't be read: nobody could set it again.
 */
export const titikGardu: AturanTitik<IsianGardu> = (acara, isian, posisi) => {
  const dariGardu = isian.latitude !== '' && titikDitetapkan(isian);
  if (dariGardu || acara.jenis === 'dihapus' || acara.jenis === 'tak-terbaca') return null;
  return titikIkutFoto(acara, isian, posisi);
};
