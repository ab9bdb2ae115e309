import type { QueryClient } from '@tanstack/react-query';

import { MENAMPILKAN_TEMUAN } from '@/features/temuan/kunci';
import { hasilTakPasti, normalizeError } from '@/shared/api/client';
import { serversStatus } from '@/shared/api/http';
import { QK_BUKU_PENYULANG, QK_FOKUS, QK_NOTIFIKASI, QK_RINGKASAN } from '@/shared/api/kunci-kueri';
import { useAuth } from '@/shared/auth/store';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { todayWita } from '@/shared/util/wita';

import { workOrderApi } from './api';
import type { Kiriman } from './buat/draf';
import type { PayloadBuatWoGardu, PayloadWo } from './buat/isian';
import { QK_WORK_ORDER } from './data/kunci';
import type { ModulWo } from './jenis';
import { jalankanBerurutan, selamaDijawab, type HasilMassal } from './massal';
import type { WoDibuat, WorkOrder } from './rekaman';
import { STATUS_BISA_DIKERJAKAN } from './status';

// Nothing here is queued or tried again by itself: a work order is given out while the team lead looks on. Only photos that the end
// of the app has held up follow later (`buat/terputus.ts`).

/** The queries that show work orders, their findings, or figures of them. */
const MENAMPILKAN_WO = [
  QK_WORK_ORDER.semua,
  ...MENAMPILKAN_TEMUAN,
  QK_FOKUS,
  [QK_RINGKASAN],
  [QK_BUKU_PENYULANG],
  QK_NOTIFIKASI.semua,
];

/** Whoever may show old work orders or findings reads them again. */
export async function segarkanWorkOrder(queryClient: QueryClient): Promise<void> {
  await Promise.all(MENAMPILKAN_WO.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
}

/** The server may have made the work order although nobody was told so. A second try could make another one. */
export class HasilTidakDiketahuiError extends Error {
  override readonly name = 'HasilTidakDiketahuiError';

  constructor(cause?: unknown) {
    super('mungkin sudah dibuat — periksa daftar Work Order', { cause });
  }
}

/** Whether the server itself has refused the request, so that surely nothing came of it. */
export function ditolakServer(galat: unknown): boolean {
  const status = serversStatus(galat);
  return status !== undefined && status < 500;
}

/** Rejects with the server's own refusal, or with `HasilTidakDiketahuiError`. */
async function buatPasti(buat: () => Promise<WoDibuat[]>): Promise<[WoDibuat, ...WoDibuat[]]> {
  let rows: WoDibuat[];
  try {
    rows = await buat();
  } catch (galat) {
    if (ditolakServer(galat)) throw new Error(pesanTindakan(galat) || 'gagal', { cause: galat });
    throw new HasilTidakDiketahuiError(galat);
  }
  const [pertama, ...lainnya] = rows;
  if (!pertama?.id) throw new HasilTidakDiketahuiError();
  return [pertama, ...lainnya];
}

interface WoTemuan extends WoDibuat {
  /** Set when its answer was lost, and the list of work orders has told of it. */
  ditemukan?: {
    /** The user has changed the form since this work order was asked for. */
    isianLama: boolean;
  };
}

/** The last request of the same form, if it got no answer. */
type TakTerjawab = Pick<Kiriman<PayloadBanyakTemuan>, 'payload' | 'hari'> | null;

/**
 * Makes the work order of one finding. It fails as `buatPasti` does. When the answer was lost, the list of work orders may tell that it
 * was made. Without a look there, the next try asks for none: nobody has promised that the server refuses a second one. For that look,
 * `woSejakItu` gives the user's work orders since the earlier try.
 */
async function buatWoTemuan(
  payload: PayloadWo,
  temuanId: string,
  sebelumnya: TakTerjawab,
  woSejakItu: () => Promise<readonly WorkOrder[]>,
): Promise<WoTemuan> {
  const pernah = sebelumnya?.payload.temuanIds.includes(temuanId) ? sebelumnya : null;
  function cari(milikSendiri: readonly WorkOrder[]): WoTemuan | null {
    // Its crew may have reported the work since, for instance when the form is sent the next day.
    const wo = milikSendiri.find((satu) => satu.temuanId === temuanId && STATUS_BISA_DIKERJAKAN.includes(satu.status));
    const isianLama = !!wo && !(samaIsinya(wo, payload) && rincian(pernah?.payload ?? payload) === rincian(payload));
    if (!wo || (isianLama && !pernah)) return null;
    return { id: wo.id, kode: wo.kode, penerimaAktif: null, ditemukan: { isianLama } };
  }
  try {
    const lama = pernah && cari(await woSejakItu());
    if (lama) return lama;
  } catch (galat) {
    // Asks for the password if only that is missing.
    pesanTindakan(galat);
    throw new HasilTidakDiketahuiError(galat);
  }
  try {
    const [wo] = await buatPasti(() => workOrderApi.buatDariTemuan({ ...payload, temuanId }));
    return wo;
  } catch (galat) {
    const takPasti = galat instanceof HasilTidakDiketahuiError;
    if (!takPasti && !pernah) throw galat;
    // The earlier try may have reached the server only now.
    const milikSendiri = await woBuatanSendiri(pernah?.hari ?? todayWita()).catch(() => null);
    const wo = milikSendiri && cari(milikSendiri);
    if (wo) return wo;
    // A refusal tells nothing as long as nobody could look for the earlier one.
    throw milikSendiri || takPasti ? galat : new HasilTidakDiketahuiError(galat);
  }
}

/**
 * Makes the work orders of several substations with one request. It fails as `buatPasti` does. When the answer was lost, the list of
 * work orders may tell that they were made.
 */
export async function buatWoGardu(payload: PayloadBuatWoGardu): Promise<WoDibuat[]> {
  try {
    return await buatPasti(() => workOrderApi.buatUntukGardu(payload));
  } catch (galat) {
    if (!(galat instanceof HasilTidakDiketahuiError)) throw galat;
    const dibuat = await woGarduDibuat(payload, todayWita()).catch(() => null);
    if (!dibuat) throw galat;
    return dibuat;
  }
}

/** What tells two orders for the same place apart. One may ask for a measurement by day, and the next for one by night. */
const ISI_PERMINTAAN = [
  'modul',
  'peranPenerima',
  'catatan',
  'prioritas',
  'tenggat',
  'alasan',
  'waktuUkur',
  'modeUkur',
] as const;

const samaIsinya = (wo: WorkOrder, diminta: PayloadWo): boolean =>
  ISI_PERMINTAAN.every((nama) => wo[nama] === (diminta[nama] ?? null));

/** What else a work order asks for. The list of them needn't tell it just as it was sent. */
const rincian = ({ pekerjaan, subUlp }: PayloadWo): string => JSON.stringify({ pekerjaan, subUlp });

/** The work orders that the user has made on that day or since, of all kinds or of one. */
async function woBuatanSendiri(hari: string, modul?: ModulWo): Promise<WorkOrder[]> {
  const pembuat = useAuth.getState().user?.name;
  const terbaru = { ...(modul && { modul }), jaringan: 1, limit: 200 };
  // The phone's date may have stood ahead.
  const { rows } = await workOrderApi.daftar(hari <= todayWita() ? { ...terbaru, from: hari } : terbaru);
  return rows.filter((wo) => wo.createdByName === pembuat);
}

/** Those of them that ask for the same. */
const woDiminta = async (diminta: PayloadWo, hari: string): Promise<WorkOrder[]> =>
  (await woBuatanSendiri(hari, diminta.modul)).filter((wo) => samaIsinya(wo, diminta));

/**
 * Just these work orders, if the user has made them on that day or since; null when one is missing. One that was cancelled or refused
 * counts as missing: the same work is then given out anew.
 */
export async function woGarduDibuat(
  { asetGarduIds, ...diminta }: PayloadBuatWoGardu,
  hari: string,
): Promise<WoDibuat[] | null> {
  const berlaku = (await woDiminta(diminta, hari)).filter(
    ({ status }) => status !== 'CANCELLED' && status !== 'DITOLAK',
  );
  const dibuat = asetGarduIds.flatMap((id) => berlaku.find((wo) => wo.asetGarduId === id) ?? []);
  return dibuat.length === asetGarduIds.length
    ? dibuat.map(({ id, kode }) => ({ id, kode, penerimaAktif: null }))
    : null;
}

/** What is asked for each of several findings. */
export type PayloadBanyakTemuan = PayloadWo & { temuanIds: readonly string[] };

/** Those of these work orders that the user has made on that day or since. A cancelled one has left its finding open. */
export async function woTemuanDibuat(
  { temuanIds, ...diminta }: PayloadBanyakTemuan,
  hari: string,
): Promise<WorkOrder[]> {
  return (await woDiminta(diminta, hari)).filter(
    ({ temuanId, status }) => temuanId && temuanIds.includes(temuanId) && status !== 'CANCELLED',
  );
}

type Foto = { uri: string };

/** So many work orders get a photo with one upload. */
const WO_PER_UNGGAHAN = 50;

/**
 * Waits for the upload of a new work order's photo. `urutan` counts its photos from 1. Without a clear answer the photo may have
 * arrived all the same, and a team lead who is told to add it again would add it twice.
 */
async function pastikanSampai(unggahan: Promise<void>, id: string, urutan: number): Promise<void> {
  try {
    await unggahan;
  } catch (galat) {
    const wo = hasilTakPasti(galat) ? await workOrderApi.detail(id).catch(() => null) : null;
    if (!wo || wo.fotoRujukanUrls.length < urutan) throw galat;
  }
}

/** Uploads one photo to several work orders, one by one where the server can't take it for all. Returns the failures. */
async function unggahUntukSemua(ids: readonly string[], foto: Foto, urutan: number): Promise<number> {
  if (ids.length > 1) {
    try {
      await pastikanSampai(workOrderApi.unggahFotoRujukanMassal(ids, foto), ids[0]!, urutan);
      return 0;
    } catch (galat) {
      if (normalizeError(galat).status !== 404) return ids.length;
    }
  }
  const hasil = await jalankanBerurutan(ids, (id) =>
    pastikanSampai(workOrderApi.unggahFotoRujukan(id, foto), id, urutan),
  );
  return hasil.filter(({ ok }) => !ok).length;
}

/**
 * Adds the photos to each of these new work orders, which have the first `sudahAda` of them already. Returns how many of these
 * uploads have failed.
 */
export async function unggahFotoRujukan(ids: readonly string[], foto: readonly Foto[], sudahAda = 0): Promise<number> {
  let gagal = 0;
  for (const [ke, satu] of [...foto.entries()].slice(sudahAda)) {
    for (let awal = 0; awal < ids.length; awal += WO_PER_UNGGAHAN) {
      gagal += await unggahUntukSemua(ids.slice(awal, awal + WO_PER_UNGGAHAN), satu, ke + 1);
    }
  }
  return gagal;
}

/**
 * Adds the photos that a work order from an earlier try still lacks: when the app has ended since, its next start may have brought some.
 * Returns how many have failed.
 */
async function lengkapiFoto(id: string, foto: readonly Foto[]): Promise<number> {
  if (foto.length === 0) return 0;
  const wo = await workOrderApi.detail(id).catch(() => null);
  return unggahFotoRujukan([id], foto, wo?.fotoRujukanUrls.length);
}

export interface KabarBuat {
  /** So many of the findings have been dealt with. */
  padaKemajuan?: (selesai: number, total: number) => void;
  /** All work orders have been asked for, and the photos follow. */
  padaFoto?: () => void;
}

export interface HasilBuatWo<Temuan> {
  hasil: HasilMassal<Temuan>[];
  dibuat: WoTemuan[];
  /** Uploads of photos that failed. They never undo a work order. */
  fotoGagal: number;
  /** The server may have made some that aren't in `dibuat`. */
  adaYangTidakPasti: boolean;
}

interface PermintaanWo {
  payload: PayloadWo;
  foto: readonly Foto[];
  sebelumnya?: TakTerjawab;
}

/** Makes a work order for each finding, one after the other, and then gives them all the reference photos. */
export async function buatWoDariTemuan<Temuan extends { id: string; kode: string }>(
  temuan: readonly Temuan[],
  { payload, foto, sebelumnya = null }: PermintaanWo,
  { padaKemajuan, padaFoto }: KabarBuat = {},
): Promise<HasilBuatWo<Temuan>> {
  const dibuat: WoTemuan[] = [];
  let adaYangTidakPasti = false;
  let terbaca: readonly WorkOrder[] | undefined;
  // Read once for the whole run, which may be long.
  const woSejakItu = async () => (terbaca ??= await woBuatanSendiri(sebelumnya?.hari ?? todayWita()));
  const buatSatu = async ({ id }: Temuan) => {
    try {
      const wo = await buatWoTemuan(payload, id, sebelumnya, woSejakItu);
      dibuat.push(wo);
      return wo;
    } catch (galat) {
      adaYangTidakPasti ||= galat instanceof HasilTidakDiketahuiError;
      throw galat;
    }
  };
  const hasil = await jalankanBerurutan(temuan, selamaDijawab(buatSatu), padaKemajuan);
  if (foto.length > 0 && dibuat.length > 0) padaFoto?.();
  const baru = dibuat.filter(({ ditemukan }) => !ditemukan).map(({ id }) => id);
  let fotoGagal = await unggahFotoRujukan(baru, foto);
  for (const { id, ditemukan } of dibuat) if (ditemukan) fotoGagal += await lengkapiFoto(id, foto);
  return { hasil, dibuat, fotoGagal, adaYangTidakPasti };
}
