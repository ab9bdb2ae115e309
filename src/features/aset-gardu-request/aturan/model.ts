import { adalahJenisFoto, JENIS_FOTO, type JenisFoto } from '@/features/gardu/foto';
import type { AsetGardu, GarduEviden, LocalGardu } from '@/features/gardu/rekaman';
import { bacaAngkaUtuh } from '@/shared/util/angka';

/** A proposal for a new substation, or for a change to a registered one. */
export type ModePengajuan = 'create' | 'update';

/** In the order of a request's life. */
export const REQUEST_STATUSES = ['DRAFT', 'PENDING', 'REVISION', 'REJECT', 'CLOSED'] as const;
export type RequestStatus = (typeof REQUEST_STATUSES)[number];

export const STATUS_LABEL_ID: Readonly<Record<RequestStatus, string>> = {
  DRAFT: 'Draf',
  PENDING: 'Menunggu verifikasi',
  REVISION: 'Revisi dikirim',
  REJECT: 'Ditolak',
  CLOSED: 'Disetujui',
};

/** A status that the app doesn't know counts as a draft. */
export function normalizeRequestStatus(status: unknown): RequestStatus {
  const besar = typeof status === 'string' ? status.toUpperCase() : '';
  return REQUEST_STATUSES.find((satu) => satu === besar) ?? 'DRAFT';
}

export const EMPTY_ASET_FORM = {
  kodeGardu: '',
  ssotNumber: '',
  up3: '',
  ulp: '',
  subUlp: '',
  penyulang: '',
  zona: '',
  segmen: '',
  alamat: '',
  latitude: '',
  longitude: '',
  jenis: '',
  merk: '',
  kapasitas: '',
  fasa: '',
  tap: '',
  tahun: '',
  noSeriTrafo: '',
  arahSequence: '',
  owner: '',
  statusOperasi: '',
  statusGardu: '',
};
/** A substation's data as it is typed. */
export type AsetForm = typeof EMPTY_ASET_FORM;
export type KolomAset = keyof AsetForm;

export const KOLOM = Object.keys(EMPTY_ASET_FORM) as KolomAset[];
const KOLOM_ANGKA = ['ssotNumber', 'latitude', 'longitude', 'kapasitas', 'fasa'] as const;
type KolomAngka = (typeof KOLOM_ANGKA)[number];

/** The order of the check, and of its messages: what the substation is and where it hangs, its equipment, its place. */
const URUTAN_PERIKSA: readonly KolomAset[] = [
  ...(['kodeGardu', 'ssotNumber', 'up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'] as const),
  ...(['jenis', 'merk', 'kapasitas', 'fasa', 'tap', 'tahun', 'noSeriTrafo', 'arahSequence'] as const),
  ...(['owner', 'statusOperasi', 'statusGardu', 'alamat', 'latitude', 'longitude'] as const),
];

/** A request carries the whole record, also when only one field of it changes. */
export type AsetGarduRequestPayload = { [kolom in KolomAset]: (kolom extends KolomAngka ? number : string) | null };

/** For each kind of photo, the addresses of those that the server has. */
export type FotoState = Readonly<Record<JenisFoto, { existing: readonly string[] }>>;

/** What the outbox sends of a new request. */
export interface AsetGarduRequestMutationPayload {
  id: string;
  payload: AsetGarduRequestPayload;
  up3: string | null;
  ulp: string | null;
  targetAsetGarduId?: string;
  /** The photos of the register that the user has kept. */
  keptExistingFoto?: Record<JenisFoto, readonly string[]>;
}

/** Which list of the master data offers the choices of a field. */
export const MASTER_DROPDOWN_NAMA = {
  jenis: 'gardu_jenis',
  merk: 'gardu_merk',
  kapasitas: 'gardu_kapasitas',
  fasa: 'gardu_fasa',
  tap: 'gardu_tap',
  arahSequence: 'gardu_arah_sequence',
  owner: 'gardu_owner',
  statusOperasi: 'gardu_status_operasi',
  statusGardu: 'gardu_status_gardu',
} as const;
export type KolomPilihan = keyof typeof MASTER_DROPDOWN_NAMA;

const TAHUN_MIN = 1945;

/** The newest first. */
export function tahunOptions(sampai = new Date().getFullYear()): string[] {
  return Array.from({ length: Math.max(0, sampai - TAHUN_MIN + 1) }, (_, lalu) => String(sampai - lalu));
}

const dariKolom = <Nilai>(baca: (kolom: KolomAset) => Nilai) =>
  Object.fromEntries(KOLOM.map((kolom) => [kolom, baca(kolom)])) as Record<KolomAset, Nilai>;

/** A substation's record, or the stored data of a request, as the form has it. */
export function asetToForm(aset: Partial<Record<string, unknown>> | Partial<AsetGardu> | null | undefined): AsetForm {
  const isi: Partial<Record<string, unknown>> = aset ?? {};
  return dariKolom((kolom) => {
    const nilai = isi[kolom] ?? '';
    return typeof nilai === 'string' || typeof nilai === 'number' ? String(nilai) : '';
  });
}

const adalahAngka = (kolom: KolomAset): kolom is KolomAngka => (KOLOM_ANGKA as readonly KolomAset[]).includes(kolom);

export function formToPayload(isi: AsetForm): AsetGarduRequestPayload {
  return dariKolom((kolom) =>
    adalahAngka(kolom) ? bacaAngkaUtuh(isi[kolom]) : isi[kolom].trim() || null,
  ) as AsetGarduRequestPayload;
}

export type GalatAset = Readonly<Partial<Record<KolomAset, string>>>;

/** A coordinate's own message, unless only the other one of the pair is there. */
function galatDerajat(teks: string, sebutan: string, batas: number): string | null {
  if (!teks.trim()) return `${sebutan} belum diisi`;
  const nilai = bacaAngkaUtuh(teks);
  if (nilai === null) return 'Bukan angka';
  return Math.abs(nilai) > batas ? `Harus antara -${batas} dan ${batas}` : null;
}

/** What is wrong in the fields, in the order of the check. A draft needs only its code. */
export function validasiAsetForm(isi: AsetForm, { kirim = false, tanpaSubUlp = false } = {}): GalatAset {
  const opsional: readonly KolomAset[] = tanpaSubUlp ? ['ssotNumber', 'subUlp'] : ['ssotNumber'];
  const galat: Partial<Record<KolomAset, string | null>> = {};
  for (const kolom of URUTAN_PERIKSA) {
    const wajib = kirim ? !opsional.includes(kolom) : kolom === 'kodeGardu';
    if (wajib && !isi[kolom].trim()) galat[kolom] = 'Wajib diisi';
  }
  if (/[^0-9]/.test(isi.ssotNumber.trim())) galat.ssotNumber = 'Hanya boleh angka';
  for (const kolom of ['kapasitas', 'fasa'] as const) {
    const nilai = bacaAngkaUtuh(isi[kolom]);
    if (isi[kolom].trim() && nilai === null) galat[kolom] = 'Hanya boleh angka';
    if (nilai !== null && nilai <= 0) galat[kolom] = 'Harus lebih dari 0';
  }
  if (isi.latitude.trim() || isi.longitude.trim()) {
    galat.latitude = galatDerajat(isi.latitude, 'Latitude', 90);
    galat.longitude = galatDerajat(isi.longitude, 'Longitude', 180);
  }
  return Object.fromEntries(URUTAN_PERIKSA.flatMap((kolom) => (galat[kolom] ? [[kolom, galat[kolom]]] : [])));
}

/** Makes one value for each kind of photo. */
export const perJenis = <Nilai>(buat: (jenis: JenisFoto) => Nilai) =>
  Object.fromEntries(JENIS_FOTO.map((jenis) => [jenis, buat(jenis)])) as Record<JenisFoto, Nilai>;

const emptyFotoState = () => perJenis((): { existing: readonly string[] } => ({ existing: [] }));

/** The stored photos by kind, each address as `alamat` makes it. Kinds that the app doesn't know are left out. */
export function fotoStateFromEviden(
  eviden: readonly GarduEviden[] | null | undefined,
  alamat: AlamatFoto = (url) => url,
): FotoState {
  const state = emptyFotoState();
  for (const { jenis, fotoUrls } of eviden ?? []) {
    if (adalahJenisFoto(jenis)) state[jenis] = { existing: fotoUrls.map((url, ke) => alamat(url, jenis, ke)) };
  }
  return state;
}

/** Turns a stored photo into the address that it is shown from. */
export type AlamatFoto = (tersimpan: string, jenis: JenisFoto, index: number) => string;

export const fotoStateFromLocalGardu = (gardu: Pick<LocalGardu, 'eviden'> | null) => fotoStateFromEviden(gardu?.eviden);
