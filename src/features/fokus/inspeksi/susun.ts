import { ruteSesiAktif } from '@/features/inspeksi-rutin/alamat';
import { TARGET_HARI } from '@/features/inspeksi-rutin/aturan/cakupan';
import { tanpaSegmen } from '@/features/work-order/tugas/teks';
import type { Letak } from '@/shared/geo/koordinat';
import type { Alamat } from '@/shared/ui/alamat';
import { nomorHari, tambahBulan } from '@/shared/util/hari-teks';
import { ingat } from '@/shared/util/ingat';
import { gabungTeks } from '@/shared/util/teks';
import { naik, urutkan } from '@/shared/util/urutan';

import { jarakKe } from '../antrean/susun';
import { TERKIRIM_NANTI, type Ditunggu } from '../antrean/teks';
import { titikDari } from '../aturan';
import { AMBANG_UKUR_BULAN, type GarduJatuhTempo, type GarduPerluUkur } from '../data/rekaman';
import type { LokasiTemuan, TemuanPerluTindakan } from '../data/temuan';

type Teks = string | null;

export type JenisInspeksi = 'sesi' | 'temuan' | 'segmen' | 'gardu' | 'ukur';
/** "lewat" is overdue, "ukur" a measurement that is due. */
export type KelasInspeksi = 'sesi' | 'ukur' | 'temuan' | 'lewat' | 'belumPernah';
export type WaktuUkur = 'Siang' | 'Malam';

/** One thing that an inspector could do next. */
export interface ItemAntreanInspeksi {
  kunci: string;
  jenis: JenisInspeksi;
  id: string;
  kelas: KelasInspeksi;
  judul: string;
  keterangan: string;
  baris3?: string;
  lat: number | null;
  lng: number | null;
  /** Days since it was due. Negative for a substation whose other measurement is the one that is missing. */
  lewatHari: number | null;
  jarakM: number | null;
  rute: Alamat;
  /** `rute` opens a form, which then returns to the queue. */
  form: boolean;
  aksi: string;
  ruteDetail?: Alamat;
  bebanPersen?: number | null;
  aksiLain?: { aksi: string; rute: Alamat };
  draf?: boolean;
  /** When a finding was saved. */
  waktu?: string;
  /** Where a finding or a segment is in the network. A substation is looked up by its id. */
  tempat?: Partial<LokasiTemuan>;
}

export interface TujuanPatroli {
  ulp?: Teks;
  penyulang?: Teks;
  zona?: Teks;
  segmen?: Teks;
}

export interface SegmenInspeksi {
  id: string;
  /** Days since the last patrol. Null when there was none. */
  umur: number | null;
  tujuan?: TujuanPatroli;
  judul: string;
  lat: number | null;
  lng: number | null;
}

export interface SesiInspeksiFokus {
  id: string;
  judul: string;
  hasil: number;
  temuan: number;
  segmen: number;
}

export interface BahanInspeksi {
  /** The day in WITA. */
  hariIni: string;
  targetHari?: number;
  sesi?: SesiInspeksiFokus | null;
  temuan: readonly TemuanPerluTindakan[];
  segmen: readonly SegmenInspeksi[];
  gardu: readonly GarduJatuhTempo[];
  /** An inspection is due after so many months. */
  ambangBulan: number;
  ukur?: readonly GarduPerluUkur[];
  ambangUkurBulan?: number;
  /** Which measurement comes first when both are due. */
  waktuSekarang?: WaktuUkur;
  ditunggu?: Ditunggu;
}

/** From this load on, a substation has to be looked at soon. */
export const BEBAN_TINGGI_PERSEN = 80;

const TANPA_TITIK = { lat: null, lng: null };
const titik = (lat: number | null, lng: number | null) => titikDari(lat, lng) ?? TANPA_TITIK;

const umurTeks = (hari: number) => (hari < 60 ? `${hari} hari lalu` : `${Math.round(hari / 30)} bln lalu`);
const kodeDanNama = ({ kodeGardu, nama }: { kodeGardu: string; nama: Teks }) => gabungTeks(' · ', [kodeGardu, nama]);

export function ruteMulaiPatroli(tujuan: TujuanPatroli | null | undefined): Alamat {
  const { ulp, penyulang, zona, segmen } = tujuan ?? {};
  if (!penyulang) return '/inspeksi-rutin?mulai=1';
  const isi = { ulp, penyulang, zona, segmen: zona && segmen };
  const parameter = Object.entries(isi).map(([nama, nilai]) => nilai && `${nama}=${encodeURIComponent(nilai)}`);
  return `/inspeksi-rutin?${gabungTeks('&', ['mulai=1', ...parameter])}`;
}

function itemSesi({ id, judul, hasil, temuan, segmen }: SesiInspeksiFokus): ItemAntreanInspeksi {
  return {
    kunci: `sesi:${id}`,
    jenis: 'sesi',
    id,
    kelas: 'sesi',
    judul,
    keterangan: `${hasil} hasil · ${temuan} temuan · ${segmen} segmen disusuri`,
    lat: null,
    lng: null,
    lewatHari: null,
    jarakM: null,
    rute: ruteSesiAktif(1),
    form: false,
    aksi: 'Lanjutkan patroli',
  };
}

const TEMUAN = {
  draf: { judul: 'Draf temuan', keterangan: 'Belum dikirim', aksi: 'Lanjutkan draf' },
  gagal: {
    judul: 'Temuan gagal terkirim',
    keterangan: 'Ditolak server — periksa lalu kirim ulang',
    aksi: 'Perbaiki',
  },
  antre: { judul: 'Temuan menunggu kirim', keterangan: null, aksi: 'Buka' },
} as const;

function itemTemuan(temuan: TemuanPerluTindakan, ditunggu: Ditunggu): ItemAntreanInspeksi {
  const { id, keadaan, judul, waktu } = temuan;
  const { lat, lng } = titik(temuan.lat, temuan.lng);
  const teks = TEMUAN[keadaan];
  const draf = keadaan === 'draf';
  const kode = encodeURIComponent(id);
  return {
    kunci: `temuan:${keadaan}:${id}`,
    jenis: 'temuan',
    id,
    kelas: 'temuan',
    judul: `${teks.judul} · ${judul}`,
    keterangan: teks.keterangan ?? TERKIRIM_NANTI[ditunggu],
    lat,
    lng,
    lewatHari: null,
    jarakM: null,
    rute: `/temuan/create?${draf ? `draftId=${kode}` : `editId=${kode}&pending=1`}`,
    form: true,
    aksi: teks.aksi,
    draf,
    waktu,
    tempat: temuan,
  };
}

function itemSegmen(segmen: SegmenInspeksi, targetHari: number): ItemAntreanInspeksi | null {
  const { id, umur, tujuan } = segmen;
  const { lat, lng } = titik(segmen.lat, segmen.lng);
  if (umur !== null && umur <= targetHari) return null;
  const lewatHari = umur === null ? null : umur - targetHari;
  const pendek = tanpaSegmen(tujuan?.segmen?.trim() ?? '').trim();
  const tempat = gabungTeks(' · ', [tujuan?.penyulang, tujuan?.zona]);
  return {
    kunci: `segmen:${id}`,
    jenis: 'segmen',
    id,
    kelas: lewatHari === null ? 'belumPernah' : 'lewat',
    judul: pendek || segmen.judul,
    keterangan: lewatHari === null ? 'Belum pernah disusuri' : `Lewat jatuh tempo ${lewatHari} hari`,
    baris3: (pendek && tempat) || undefined,
    lat,
    lng,
    lewatHari,
    jarakM: null,
    rute: ruteMulaiPatroli(tujuan),
    form: false,
    aksi: 'Mulai patroli',
    tempat: tujuan,
  };
}

interface AturanGardu {
  hari: number;
  /** The number of the day on which what was last done on a day is due again. */
  jatuhTempo: (tanggal: string) => number;
}

/** Thousands of substations were last visited on a few hundred days. */
const aturanGardu = (hari: number, ambangBulan: number): AturanGardu => ({
  hari,
  jatuhTempo: ingat((tanggal) => nomorHari(tambahBulan(tanggal, ambangBulan))),
});

function itemGardu(gardu: GarduJatuhTempo, { hari, jatuhTempo }: AturanGardu): ItemAntreanInspeksi | null {
  const { id, inspeksiTerakhir: terakhir } = gardu;
  const lewatHari = terakhir ? hari - jatuhTempo(terakhir) : null;
  if (lewatHari !== null && lewatHari <= 0) return null;
  const { lat, lng } = titik(gardu.latitude, gardu.longitude);
  const kode = encodeURIComponent(id);
  return {
    kunci: `gardu:${id}`,
    jenis: 'gardu',
    id,
    kelas: terakhir ? 'lewat' : 'belumPernah',
    judul: kodeDanNama(gardu),
    keterangan: terakhir ? `Terakhir diinspeksi ${umurTeks(hari - nomorHari(terakhir))}` : 'Belum pernah diinspeksi',
    lat,
    lng,
    lewatHari,
    jarakM: null,
    rute: `/inspeksi-gardu-laporan/catat?tier=1&asetGarduId=${kode}`,
    form: true,
    aksi: 'Inspeksi gardu',
    ruteDetail: `/gardu/${kode}`,
  };
}

interface AturanUkur extends AturanGardu {
  /** What was measured before this day is due again. */
  batas: string;
  waktuSekarang: WaktuUkur;
}

function itemUkur(gardu: GarduPerluUkur, aturan: AturanUkur): ItemAntreanInspeksi | null {
  const { hari, jatuhTempo, batas, waktuSekarang } = aturan;
  const { id, siangTerakhir: siang, malamTerakhir: malam, bebanPersen } = gardu;
  const perluSiang = !siang || siang < batas;
  const perluMalam = !malam || malam < batas;
  if (!perluSiang && !perluMalam) return null;
  const keduanya = perluSiang && perluMalam;
  const waktu = keduanya ? waktuSekarang : perluSiang ? 'Siang' : 'Malam';
  const terlama = siang && malam ? (siang < malam ? siang : malam) : (siang ?? malam);

  const kode = encodeURIComponent(id);
  const rute = (kapan: WaktuUkur): Alamat => `/pengukuran-gardu/create?asetGarduId=${kode}&waktu=${kapan}`;
  const lain = waktu === 'Siang' ? 'Malam' : 'Siang';
  const { lat, lng } = titik(gardu.latitude, gardu.longitude);
  const beban = bebanPersen === null ? '' : ` · beban ${bebanPersen}%`;
  return {
    kunci: `ukur:${id}`,
    jenis: 'ukur',
    id,
    kelas: terlama ? 'ukur' : 'belumPernah',
    judul: kodeDanNama(gardu),
    keterangan: terlama ? `Ukur ${keduanya ? 'Siang & Malam' : waktu}${beban}` : 'Belum pernah diukur',
    baris3: terlama ? `Terakhir diukur ${umurTeks(hari - nomorHari(terlama))}` : undefined,
    lat,
    lng,
    lewatHari: terlama ? hari - jatuhTempo(terlama) : null,
    jarakM: null,
    rute: rute(waktu),
    form: true,
    aksi: `Ukur ${waktu}`,
    ruteDetail: `/gardu/${kode}`,
    bebanPersen,
    aksiLain: keduanya ? { aksi: `Ukur ${lain}`, rute: rute(lain) } : undefined,
  };
}

/** All that an inspector could do, by title. A new position changes nothing of it. */
export function susunItemInspeksi(bahan: BahanInspeksi): ItemAntreanInspeksi[] {
  const {
    hariIni,
    targetHari = TARGET_HARI,
    sesi,
    ambangBulan,
    ukur = [],
    ambangUkurBulan = AMBANG_UKUR_BULAN,
    waktuSekarang = 'Siang',
    ditunggu = 'sinyal',
  } = bahan;
  const hari = nomorHari(hariIni);
  const aturanInspeksi = aturanGardu(hari, ambangBulan);
  const batas = tambahBulan(hariIni, -ambangUkurBulan);
  const aturanUkur = { ...aturanGardu(hari, ambangUkurBulan), batas, waktuSekarang };
  const items = [
    ...(sesi ? [itemSesi(sesi)] : []),
    ...bahan.temuan.map((satu) => itemTemuan(satu, ditunggu)),
    ...bahan.segmen.flatMap((satu) => itemSegmen(satu, targetHari) ?? []),
    ...bahan.gardu.flatMap((satu) => itemGardu(satu, aturanInspeksi) ?? []),
    ...ukur.flatMap((satu) => itemUkur(satu, aturanUkur) ?? []),
  ];
  return urutkan(items, ['judul']);
}

export function denganJarak(items: readonly ItemAntreanInspeksi[], posisi: Letak | null): ItemAntreanInspeksi[] {
  return items.map((item) => {
    const jarakM = jarakKe(posisi, item.lat, item.lng);
    return jarakM === item.jarakM ? item : { ...item, jarakM };
  });
}

const PRIORITAS: readonly KelasInspeksi[] = ['sesi', 'ukur', 'temuan', 'lewat', 'belumPernah'];

const menurutJarak = (a: ItemAntreanInspeksi, b: ItemAntreanInspeksi) =>
  a.jarakM === null || b.jarakM === null ? Number(a.jarakM === null) - Number(b.jarakM === null) : a.jarakM - b.jarakM;
const palingLewat = (a: ItemAntreanInspeksi, b: ItemAntreanInspeksi) => (b.lewatHari ?? 0) - (a.lewatHari ?? 0);

function bandingkan(a: ItemAntreanInspeksi, b: ItemAntreanInspeksi): number {
  switch (a.kelas) {
    case 'sesi':
      return 0;
    case 'temuan':
      return naik(a.waktu ?? '', b.waktu ?? '');
    case 'lewat':
      return palingLewat(a, b);
    case 'ukur':
      return menurutJarak(a, b) || palingLewat(a, b);
    case 'belumPernah':
      return Number(a.lat === null || a.lng === null) - Number(b.lat === null || b.lng === null) || menurutJarak(a, b);
    default:
      return a.kelas satisfies never;
  }
}

/** The order in which the items are best done. Equal ones stay as they were, by title. */
export function urutkanPrioritas(items: readonly ItemAntreanInspeksi[]): ItemAntreanInspeksi[] {
  return PRIORITAS.flatMap((kelas) => items.filter((item) => item.kelas === kelas).sort(bandingkan));
}

/** The inspection queue. */
export const susunAntreanInspeksi = ({
  posisi = null,
  ...bahan
}: BahanInspeksi & { posisi?: Letak | null }): ItemAntreanInspeksi[] =>
  urutkanPrioritas(denganJarak(susunItemInspeksi(bahan), posisi));
