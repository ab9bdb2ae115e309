import { isPlainObject } from '@/shared/util/json';
import { gabungTeks, teksTerisi } from '@/shared/util/teks';

import { isModulWo, jenisWo, type ModulWo } from './jenis';
import { MODE_UKUR, type PekerjaanWo, type WorkOrder } from './rekaman';

/** What the form of a new substation report knows of the work order that it answers. An edit has no link. */
export interface TautanWo {
  id: string;
  /** Null until the work order has been read. */
  kode: string | null;
  modul: ModulWo | null;
  /** The substation that the report must be about. */
  asetGarduId: string | null;
  kodeGardu: string | null;
  namaGardu: string | null;
  catatan: string | null;
}

export interface DenganTautanWo {
  workOrder: TautanWo | null;
}

/** Null unless the value has an id. */
export function tautanDariDraft(tersimpan: unknown): TautanWo | null {
  if (!isPlainObject(tersimpan)) return null;
  const id = teksTerisi(tersimpan.id);
  if (id === null) return null;
  return {
    id,
    kode: teksTerisi(tersimpan.kode),
    modul: isModulWo(tersimpan.modul) ? tersimpan.modul : null,
    asetGarduId: teksTerisi(tersimpan.asetGarduId),
    kodeGardu: teksTerisi(tersimpan.kodeGardu),
    namaGardu: teksTerisi(tersimpan.namaGardu),
    catatan: teksTerisi(tersimpan.catatan),
  };
}

export const tautanDariWo = (wo: WorkOrder): TautanWo | null => tautanDariDraft(wo);

/** The link that a form has at once, also when the work order can't be read. */
export function tautanAwalDariParam(workOrderId: string, asetGarduId: string): TautanWo | null {
  return tautanDariDraft({ id: workOrderId.trim(), asetGarduId: asetGarduId.trim() });
}

export const garduSama = (a: string | null, b: string | null): boolean => !!a && a.toLowerCase() === b?.toLowerCase();

/** Only the work order's own substation is locked. Locked on another one, the form could never be sent. */
export function garduTerkunciTautan(tautan: TautanWo | null, asetGarduId: string | null): boolean {
  return tautan !== null && garduSama(tautan.asetGarduId, asetGarduId);
}

/** The message for a form whose substation isn't the work order's, or null. */
export function periksaGarduTautan(tautan: TautanWo | null, asetGarduId: string | null): string | null {
  if (!tautan?.asetGarduId || !asetGarduId || garduSama(tautan.asetGarduId, asetGarduId)) return null;
  return gabungTeks(' ', ['Gardu harus sama dengan gardu Work Order', tautan.kode, `(${tautan.kodeGardu ?? '-'})`]);
}

/** What the link adds to the header of a new report. */
export function isianTautanCreate(tautan: TautanWo | null): { workOrderId?: string } {
  return tautan ? { workOrderId: tautan.id } : {};
}

export function modeUkurDariParam(nilai: unknown): (typeof MODE_UKUR)[number] | null {
  return MODE_UKUR.find((mode) => typeof nilai === 'string' && nilai.trim().toUpperCase() === mode) ?? null;
}

/** The requested jobs that name some work. */
export function pekerjaanDiminta(pekerjaan: readonly (PekerjaanWo | null)[]): PekerjaanWo[] {
  return pekerjaan.flatMap((satu) =>
    satu && (satu.kategoriPkr || satu.jenisPkr || satu.item || satu.tindakan) ? [satu] : [],
  );
}

/** Whether the server refused a new substation report because of its work order. Sent again, it is stored without the link. */
export function isGalatTautanWorkOrder(
  message: string | null | undefined,
  mutationType: string | null | undefined,
): boolean {
  const modul = /^(.+)\.create$/.exec(mutationType ?? '')?.[1];
  return jenisWo(modul)?.objek === 'gardu' && /work order|workOrderId/i.test(message ?? '');
}
