import type { FormDraft } from '@/shared/form/draft';
import { ACCEPTED, type MutationQueueRow, type MutationStatus } from '@/shared/mutation-queue/row';
import { NAMA_LAPORAN, RUTE_KERJA, type RuteKerja } from '@/shared/schemas/modul';
import { hariIniLokal } from '@/shared/util/hari';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { angkaLonggar, objekAtauKosong } from '@/shared/util/nilai';
import { teksBersih } from '@/shared/util/teks';

import { menjawab, type Pekerjaan } from './dijawab';
import type { ItemTugas } from './item';

/** The reports with which executors answer their tasks. The drafts and queued reports of these join the queue. */
export type ModulDraf = Exclude<RuteKerja, 'kms-row'>;
export const MODUL_DRAF_EKSEKUTOR = RUTE_KERJA.filter((rute) => rute !== 'kms-row');
export const LABEL_MODUL_DRAF: Readonly<Record<ModulDraf, string>> = {
  ...NAMA_LAPORAN,
  'pemeliharaan-jtmr': 'Pemeliharaan JTM/R',
};

export const STATUS_MENUNGGU: readonly MutationStatus[] = ['pending', 'in_flight', ACCEPTED, 'suspect'];
export const STATUS_GAGAL_KIRIM: readonly MutationStatus[] = ['failed_permanent', 'conflict'];

/** Their reports hold readings, which can't be taken again on another day. */
const MODUL_BACAAN: readonly ModulDraf[] = ['pengukuran-gardu', 'penyeimbangan-gardu'];

/** What a task, a draft and a queued report are matched by. */
export interface KunciTugas {
  modul: ModulDraf;
  wo: string | null;
  /** "temuan:<id>" and "gardu:<modul>:<id>". */
  lain: string[];
  /** For which day and which time of it the readings of a report count, where it has any. */
  tanggal?: unknown;
  waktu?: unknown;
}

export interface DrafEksekutor {
  modul: ModulDraf;
  id: string;
  judul: string;
  /** Epoch milliseconds. */
  savedAt: number;
  /** The draft's place. Both numbers are null when it has none. */
  lat: number | null;
  lng: number | null;
  kunci: KunciTugas;
}

/** A new report that waits for the server, that it has refused, or that its lists may not show yet. */
export interface AntreEksekutor {
  modul: ModulDraf;
  /** The report's id. */
  id: string;
  gagal: boolean;
  /** The server has it, and only its lists may not show it yet. */
  diterima: boolean;
  kunci: KunciTugas;
}

export const adalahModulDraf = (nilai: unknown): nilai is ModulDraf =>
  MODUL_DRAF_EKSEKUTOR.some((modul) => modul === nilai);

/** The module whose form an address opens. */
export function modulDariRute(rute: string): ModulDraf | null {
  const segmen = rute.split('?', 1)[0]?.split('/').find(Boolean);
  return adalahModulDraf(segmen) ? segmen : null;
}

function dekode(teks: string): string {
  try {
    return decodeURIComponent(teks);
  } catch {
    return teks;
  }
}

/** What an address says after its question mark. */
export function parameterRute(rute: string): Map<string, string> {
  const pasangan = (rute.split('?')[1] ?? '').split('&').filter(Boolean);
  return new Map(
    pasangan.map((satu) => {
      const [nama = '', ...nilai] = satu.split('=');
      return [dekode(nama), dekode(nilai.join('='))];
    }),
  );
}

const TEMUAN = 'temuan:';

interface BahanKunci {
  wo?: unknown;
  temuan?: readonly unknown[];
  gardu?: readonly unknown[];
}

function susunKunci(modul: ModulDraf, { wo, temuan = [], gardu = [] }: BahanKunci): KunciTugas {
  const lain = [
    ...temuan.flatMap((id) => teksBersih(id) ?? []).map((id) => `${TEMUAN}${id}`),
    ...gardu.flatMap((id) => teksBersih(id) ?? []).map((id) => `gardu:${modul}:${id}`),
  ];
  return { modul, wo: teksBersih(wo), lain: [...new Set(lain)] };
}

export const pekerjaanDariKunci = ({ wo, lain }: KunciTugas): Required<Pekerjaan> => ({
  workOrderId: wo,
  temuanId: lain.find((satu) => satu.startsWith(TEMUAN))?.slice(TEMUAN.length) ?? null,
});

/** The key of a task that can be started. Null without a start route. */
export function kunciTugas(tugas: ItemTugas, ruteMulai: string | null | undefined): KunciTugas | null {
  const modul = ruteMulai ? modulDariRute(ruteMulai) : null;
  if (!ruteMulai || !modul) return null;
  const parameter = parameterRute(ruteMulai);
  const kunci = susunKunci(modul, {
    wo: teksBersih(parameter.get('workOrderId')) ?? (tugas.sumber === 'WO' ? tugas.id : null),
    temuan: [parameter.get('fromTemuan'), tugas.temuanId, tugas.sumber === 'TEMUAN' ? tugas.id : null],
    gardu: [parameter.get('asetGarduId'), tugas.asetGarduId],
  });
  return {
    ...kunci,
    tanggal: MODUL_BACAAN.includes(modul) ? hariIniLokal() : undefined,
    waktu: parameter.get('waktu'),
  };
}

export function kunciDraf(modul: ModulDraf, data: unknown): KunciTugas {
  const isian = objekAtauKosong(data);
  const wo = isPlainObject(isian.workOrder) ? isian.workOrder : null;
  const kunci = susunKunci(modul, {
    wo: wo ? wo.id : isian.workOrderId,
    temuan: [isian.temuanId, isian.fromTemuanId],
    gardu: [isian.asetGarduId, wo?.asetGarduId],
  });
  return { ...kunci, tanggal: isian.tanggal, waktu: isian.waktu };
}

export function drafDariSimpanan(modul: ModulDraf, { id, title, savedAt, data }: FormDraft): DrafEksekutor {
  const lat = angkaLonggar(data.latitude);
  const lng = angkaLonggar(data.longitude);
  const titik = lat !== null && lng !== null ? { lat, lng } : { lat: null, lng: null };
  return { modul, id, judul: title.trim() || 'Tanpa judul', savedAt, ...titik, kunci: kunciDraf(modul, data) };
}

type BarisMutasi = Pick<
  MutationQueueRow,
  'type' | 'resource_type' | 'resource_id' | 'status' | 'payload' | 'optimistic_snapshot'
>;

/** Null for a row that creates no executor's report, and for one that was dropped. */
export function antreDariMutasi(row: BarisMutasi): AntreEksekutor | null {
  const jenis = /^(.*)\.create$/.exec(row.type)?.[1];
  const modul = jenis === undefined ? null : (jenis || row.resource_type).replaceAll('_', '-');
  const gagal = STATUS_GAGAL_KIRIM.includes(row.status);
  if (!adalahModulDraf(modul) || (!gagal && !STATUS_MENUNGGU.includes(row.status))) return null;

  const payload = objekAtauKosong(parseJson(row.payload));
  const snapshot = objekAtauKosong(parseJson(row.optimistic_snapshot ?? ''));
  const sumber = [payload, payload.header, payload.parent, payload.laporan, snapshot, snapshot.laporan];
  const cari = (kolom: string) =>
    sumber.reduce<string | null>((ada, satu) => ada ?? (isPlainObject(satu) ? teksBersih(satu[kolom]) : null), null);
  const kunci = susunKunci(modul, {
    wo: cari('workOrderId'),
    temuan: [cari('temuanId'), cari('fromTemuanId')],
    gardu: [cari('asetGarduId')],
  });
  return { modul, id: row.resource_id, gagal, diterima: row.status === ACCEPTED, kunci };
}

/**
 * Whether two keys name the same work. Work orders decide when both have one, and a finding is enough. On the same substation,
 * readings of another time are other work: continued for a later order, their draft would file the new ones under that time.
 */
export function cocokKunci(a: KunciTugas, b: KunciTugas): boolean {
  if (a.modul !== b.modul) return false;
  if (a.wo && b.wo) return a.wo === b.wo;
  const sama = a.lain.filter((satu) => b.lain.includes(satu));
  const lainWaktu = (['tanggal', 'waktu'] as const).some((satu) => a[satu] && b[satu] && a[satu] !== b[satu]);
  return sama.some((satu) => !lainWaktu || satu.startsWith(TEMUAN));
}

/** The reports on this phone that answer a task, by its key. On the same substation there may also be one of other work. */
export function laporanTugas(kunci: KunciTugas | null, antre: readonly AntreEksekutor[]): AntreEksekutor[] {
  if (!kunci) return [];
  const pekerjaan = pekerjaanDariKunci(kunci);
  return antre.filter(
    (satu) => satu.kunci.modul === kunci.modul && menjawab(pekerjaanDariKunci(satu.kunci), pekerjaan),
  );
}
