import { daftarJawaban } from '@/shared/api/daftar-jawaban';
import { objectAnswer } from '@/shared/api/http';
import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';
import { nowIsoUtc } from '@/shared/util/wita';

import { alatDari, bacaPengukuran, tierDari, type AlatTier2 } from './aturan/ukur';
import {
  kondisiDari,
  tierSesi,
  type HasilInspeksi,
  type ItemHasil,
  type SesiInspeksi,
  STATUS_SESI,
  type StatusSesi,
  type SumberSesi,
  type TemuanHasil,
  type Tier,
} from './rekaman';

type Teks = string | null;

/** What a session's header on the server and a row of its lists have in common. */
interface SesiServer {
  id: string;
  idLaporan: Teks;
  status: StatusSesi;
  sumber: SumberSesi;
  up3: Teks;
  ulp: Teks;
  tanggalInspeksi: string;
  mulaiAt: Teks;
  selesaiAt: Teks;
  penyulangTujuan: Teks;
  zonaTujuan: Teks;
  segmenTujuan: Teks;
  tier: Tier;
  alat: readonly AlatTier2[];
  /** The officer whose session it is. */
  createdBy: Teks;
  createdByName: Teks;
  alasanBatal: Teks;
}

/** The server's copy of one session. */
export interface DetailSesiServer {
  inspeksi: KepalaSesiServer;
  hasil: readonly HasilInspeksi[];
  segmen: readonly ReturnType<typeof bacaSegmen>[];
  temuan: readonly ReturnType<typeof bacaTemuan>[];
  /** The largest gap between two points that still counts as walked. */
  celahSusurMeter: number | null;
}

/** One row of a list of sessions, from the server or made of a session on this phone. */
export interface RingkasanSesi extends SesiServer {
  jumlahHasil: number;
  jumlahTemuan: number;
  jumlahSegmen: number;
  /** The row stands for a session that only this phone has. */
  lokal: boolean;
  /** Only in a list that was asked for one feeder. */
  hasilPenyulang?: number;
  temuanPenyulang?: number;
}

/** The last patrol of a line's segment. */
export interface KunjunganSegmen {
  saluranId: string;
  tanggalTerakhir: string;
}

/** An answer that names no status ends no session. A status of a later version stands for some end. */
function bacaStatus(nilai: unknown): StatusSesi {
  if (typeof nilai !== 'string') return 'AKTIF';
  return STATUS_SESI.find((status) => status === nilai) ?? 'DITUTUP_OTOMATIS';
}

const bacaSesi = (baris: PlainObject): SesiServer => ({
  id: sebagaiTeks(baris.id),
  idLaporan: teksAtauNull(baris.idLaporan),
  status: bacaStatus(baris.status),
  sumber: baris.sumber === 'WEB' ? 'WEB' : 'HP',
  up3: teksAtauNull(baris.up3),
  ulp: teksAtauNull(baris.ulp),
  tanggalInspeksi: sebagaiTeks(baris.tanggalInspeksi),
  mulaiAt: teksAtauNull(baris.mulaiAt),
  selesaiAt: teksAtauNull(baris.selesaiAt),
  penyulangTujuan: teksAtauNull(baris.penyulangTujuan),
  zonaTujuan: teksAtauNull(baris.zonaTujuan),
  segmenTujuan: teksAtauNull(baris.segmenTujuan),
  tier: tierDari(baris.tier),
  alat: alatDari(baris.alat),
  createdBy: teksAtauNull(baris.createdBy),
  createdByName: teksAtauNull(baris.createdByName),
  alasanBatal: teksAtauNull(baris.alasanBatal),
});

/** The number of a field that the server may also send as a text. */
function bacaAngkaServer(nilai: unknown): number | null {
  return angkaAtauNull(typeof nilai === 'string' ? Number(nilai) : nilai);
}

const bacaItem = (item: PlainObject): ItemHasil => ({
  masterTemuanId: teksAtauNull(item.masterTemuanId),
  kategori: sebagaiTeks(item.kategori),
  jenis: teksAtauNull(item.jenis),
  prioritas: teksAtauNull(item.prioritas),
  jumlah: angkaAtauNull(item.jumlah),
});

function bacaTemuanHasil({ id, idLaporan, status, fotoEvidenUrls }: PlainObject): TemuanHasil | null {
  if (!sebagaiTeks(id)) return null;
  const eviden = Array.isArray(fotoEvidenUrls) && {
    fotoEvidenUrls: fotoEvidenUrls.filter((url) => typeof url === 'string'),
  };
  return { id: sebagaiTeks(id), idLaporan: teksAtauNull(idLaporan), status: teksAtauNull(status), ...eviden };
}

function bacaHasil(baris: PlainObject): HasilInspeksi | null {
  const id = sebagaiTeks(baris.id);
  if (!id) return null;
  const gardu = baris.objek === 'GARDU';
  return {
    id,
    urutan: angkaAtauNull(baris.urutan) ?? 0,
    kondisi: kondisiDari(baris.kondisi),
    penyulang: teksAtauNull(baris.penyulang) ?? (teksAtauNull(baris.penyulangKey) || null),
    zona: teksAtauNull(baris.zona) || null,
    segmen: sebagaiTeks(baris.segmen),
    segmenTerdaftar: Boolean(baris.segmenTerdaftar),
    tiangId: teksAtauNull(baris.tiangId),
    kodeTiang: teksAtauNull(baris.kodeTiang),
    jarakTiangM: bacaAngkaServer(baris.jarakTiangM),
    objek: gardu ? 'GARDU' : 'JARINGAN',
    asetGarduId: gardu ? teksAtauNull(baris.asetGarduId) : null,
    kodeGardu: gardu ? teksAtauNull(baris.kodeGardu) : null,
    jarakGarduM: gardu ? bacaAngkaServer(baris.jarakGarduM) : null,
    latitude: bacaAngkaServer(baris.latitude),
    longitude: bacaAngkaServer(baris.longitude),
    catatan: teksAtauNull(baris.catatan),
    items: daftarDari(baris.items, bacaItem),
    diambilAt: teksAtauNull(baris.diambilAt) ?? nowIsoUtc(0),
    fotoUri: null,
    fotoUrl: teksAtauNull(baris.fotoUrl),
    temuan: daftarDari(baris.temuan, bacaTemuanHasil),
    temuanDihapus: Boolean(baris.temuanDihapus),
    pengukuran: bacaPengukuran(baris.pengukuran),
  };
}

/** The server's results as the phone holds them, in the server's order. */
export const hasilDariServer = (nilai: unknown): HasilInspeksi[] => daftarDari(nilai, bacaHasil);

/** The header of a session, as only a read of that one session tells it. */
export type KepalaSesiServer = ReturnType<typeof bacaKepala>;
const bacaKepala = (isi: PlainObject) => ({
  ...bacaSesi(isi),
  dilanjutkanAt: teksAtauNull(isi.dilanjutkanAt),
  updatedAt: teksAtauNull(isi.updatedAt),
  catatan: teksAtauNull(isi.catatan),
  /** "GARDU" for a patrol of substations. */
  objek: teksAtauNull(isi.objek),
  jumlahHasil: angkaAtauNull(isi.jumlahHasil),
  jumlahTemuan: angkaAtauNull(isi.jumlahTemuan),
});

/** A segment that a session touched. */
const bacaSegmen = (isi: PlainObject) => ({
  penyulang: teksAtauNull(isi.penyulang),
  zona: teksAtauNull(isi.zona),
  segmen: teksAtauNull(isi.segmen),
  /** The segment was shown to be walked. */
  terbukti: Boolean(isi.terbukti),
});

/** A finding of a session. */
const bacaTemuan = (isi: PlainObject) => ({
  id: sebagaiTeks(isi.id),
  idLaporan: teksAtauNull(isi.idLaporan),
  status: teksAtauNull(isi.status),
  klasifikasi: teksAtauNull(isi.klasifikasi),
  items: daftarDari(isi.items, bacaItem),
  deskripsi: teksAtauNull(isi.deskripsi),
  /** The result that the finding was made from. */
  inspeksiHasilId: teksAtauNull(isi.inspeksiHasilId),
});

/** Null when the answer isn't a session: a screen couldn't show anything without its id. */
export function cobaBacaDetail(jawaban: unknown): DetailSesiServer | null {
  const { inspeksi, hasil, segmen, temuan, celahSusurMeter } = objekAtauKosong(jawaban);
  const kepala = bacaKepala(objekAtauKosong(inspeksi));
  if (!kepala.id) return null;
  return {
    inspeksi: kepala,
    hasil: hasilDariServer(hasil),
    segmen: daftarDari(segmen, bacaSegmen),
    temuan: daftarDari(temuan, bacaTemuan),
    celahSusurMeter: angkaAtauNull(celahSusurMeter),
  };
}

/** Fails for an answer that is no session, so that a hotspot's login page is never shown or kept as one. */
export function bacaDetail(jawaban: unknown): DetailSesiServer {
  const detail = cobaBacaDetail(objectAnswer(jawaban));
  if (!detail) throw new Error('Jawaban server bukan sesi inspeksi. Coba lagi.');
  return detail;
}

/** The running session of each tier. An older server answers with one session alone. */
export function bacaAktifPerTier(jawaban: unknown): Record<Tier, DetailSesiServer | null> {
  const { aktifPerTier, aktif } = objectAnswer(jawaban);
  if (aktifPerTier !== undefined) {
    const slot = objekAtauKosong(aktifPerTier);
    return { 1: cobaBacaDetail(slot['1']), 2: cobaBacaDetail(slot['2']) };
  }
  const satu = cobaBacaDetail(aktif);
  return { 1: null, 2: null, ...(satu && { [satu.inspeksi.tier]: satu }) };
}

/** The rows of a list, from an answer or from the phone's copy of one. */
export const bacaRingkasan = (nilai: unknown): RingkasanSesi[] =>
  daftarJawaban(nilai, (baris) => {
    const sesi = bacaSesi(baris);
    if (!sesi.id) return null;
    const hasilPenyulang = angkaAtauNull(baris.hasilPenyulang);
    const temuanPenyulang = angkaAtauNull(baris.temuanPenyulang);
    return {
      ...sesi,
      jumlahHasil: angkaAtauNull(baris.jumlahHasil) ?? 0,
      jumlahTemuan: angkaAtauNull(baris.jumlahTemuan) ?? 0,
      jumlahSegmen: angkaAtauNull(baris.jumlahSegmen) ?? 0,
      lokal: false,
      ...(hasilPenyulang !== null && { hasilPenyulang }),
      ...(temuanPenyulang !== null && { temuanPenyulang }),
    };
  });

/** When each segment was last patrolled. Also reads the phone's copy of such a list. */
export const bacaKunjungan = (nilai: unknown): KunjunganSegmen[] =>
  daftarDari(nilai, ({ saluranId, terakhir, tanggalTerakhir }) => {
    const tanggal = teksAtauNull(tanggalTerakhir) ?? teksAtauNull(objekAtauKosong(terakhir).tanggalInspeksi) ?? '';
    const kunjungan = { saluranId: teksAtauNull(saluranId) ?? '', tanggalTerakhir: tanggal.slice(0, 10) };
    return kunjungan.saluranId && kunjungan.tanggalTerakhir ? kunjungan : null;
  });

/** The server's session as this phone holds it. Whose it is and whether it was recorded live, only the header tells. */
export function sesiDariServer({ inspeksi, hasil }: DetailSesiServer, userId: string): SesiInspeksi {
  const { id, idLaporan, status, tanggalInspeksi, selesaiAt, penyulangTujuan, zonaTujuan, segmenTujuan } = inspeksi;
  return {
    id,
    userId,
    idLaporan,
    status,
    up3: inspeksi.up3 ?? '',
    ulp: inspeksi.ulp ?? '',
    tanggalInspeksi,
    mulaiAt: inspeksi.mulaiAt ?? nowIsoUtc(),
    selesaiAt,
    penyulangTujuan,
    zonaTujuan,
    segmenTujuan,
    catatan: inspeksi.catatan,
    hasil,
    tier: inspeksi.tier,
    alat: inspeksi.alat,
    dilanjutkanAt: inspeksi.dilanjutkanAt,
  };
}

/** What the header of a session on this phone and its row in a list have in common. */
export const kepalaDariHp = (sesi: SesiInspeksi): SesiServer => ({
  id: sesi.id,
  idLaporan: sesi.idLaporan,
  status: sesi.status,
  sumber: sesi.sumber ?? 'HP',
  up3: sesi.up3,
  ulp: sesi.ulp,
  tanggalInspeksi: sesi.tanggalInspeksi,
  mulaiAt: sesi.mulaiAt,
  selesaiAt: sesi.selesaiAt,
  penyulangTujuan: sesi.penyulangTujuan,
  zonaTujuan: sesi.zonaTujuan,
  segmenTujuan: sesi.segmenTujuan,
  tier: tierSesi(sesi),
  alat: sesi.alat ?? [],
  createdBy: sesi.userId,
  createdByName: null,
  alasanBatal: null,
});

/** The phone's session in the server's form, for a patrol of which the server has told nothing. */
export const detailDariHp = (sesi: SesiInspeksi): DetailSesiServer => ({
  inspeksi: {
    ...kepalaDariHp(sesi),
    dilanjutkanAt: sesi.dilanjutkanAt ?? null,
    updatedAt: null,
    catatan: sesi.catatan,
    objek: null,
    jumlahHasil: null,
    jumlahTemuan: null,
  },
  hasil: sesi.hasil,
  segmen: [],
  temuan: sesi.hasil.flatMap(({ id: inspeksiHasilId, temuan }) =>
    temuan.map((satu) => bacaTemuan({ ...satu, inspeksiHasilId })),
  ),
  celahSusurMeter: null,
});
