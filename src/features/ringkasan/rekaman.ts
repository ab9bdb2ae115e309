import { objectAnswer } from '@/shared/api/http';
import { isPlainObject } from '@/shared/util/json';
import {
  anggotaSejenis,
  angkaAtauNull,
  angkaLonggar,
  cacah,
  daftarDari,
  objekAtauKosong,
  sebagaiTeks,
  teksAtauNull,
} from '@/shared/util/nilai';

type Teks = string | null;

/** How far findings have come: not given out yet, given out, reported and waiting for approval, closed. */
export interface HitunganTemuan {
  belum: number;
  ditugaskan: number;
  menunggu: number;
  selesai: number;
}

export interface TemuanPerUlp extends HitunganTemuan {
  ulpKey: string;
  ulp: string;
  /** The mean age of its findings in days. */
  umurRata: number | null;
}

export interface TemuanPerPenyulang extends HitunganTemuan {
  ulpKey: string;
  ulp: string;
  penyulang: string;
  /** As the server counts them. */
  terbuka: number;
  /** The median age in days. */
  umurTengah: number | null;
  lat: number | null;
  lng: number | null;
}

/** A median in days, and how many findings it was taken from. */
export interface Kecepatan {
  median: number | null;
  n: number;
}

/** The findings of a period. */
export interface RingkasanTemuan {
  status: HitunganTemuan & { total: number; batal: number };
  perUlp: TemuanPerUlp[];
  perPenyulang: TemuanPerPenyulang[];
  /** The open ones by their age in days. */
  umur: { lt7: number; d7_30: number; d31_90: number; gt90: number };
  /** By month, the oldest first. */
  tren: { bulan: string; masuk: number; selesai: number }[];
  /** How long it takes until a finding is given out, worked on and approved. */
  kecepatan: { tugas: Kecepatan; kerja: Kecepatan; setuju: Kecepatan };
  perPeran: { peran: string; ditugaskan: number; menunggu: number; selesai: number }[];
}

/** The reports of one module in a period. */
export interface RingkasanModul {
  total: number;
  byStatus: Readonly<Partial<Record<string, number>>>;
  byUlp: { key: string; count: number }[];
}

/** The task box in figures. A display status that the server doesn't name has no tasks. */
export interface RingkasanTugas {
  total: number;
  terlambat: number;
  statusTampil: Readonly<Partial<Record<string, number>>>;
}

/** A task whose report waits for approval. */
export interface TugasMenunggu {
  /** Since when. */
  statusSejak: Teks;
  diperbarui: Teks;
  ulp: Teks;
  penyulang: Teks;
}

export interface UnitUlp {
  key: string;
  label: string;
}

/** A segment of the medium-voltage network, by its names only. */
export interface SaluranRingkas {
  id: string;
  penyulang: Teks;
  zona: Teks;
  segmen: Teks;
  ulp: Teks;
  /** 0 when it isn't known. */
  panjangMeter: number;
}

/** The patrols of one segment. */
export interface CakupanSaluran {
  saluranId: string;
  /** The last one may lie before the period. */
  terakhir: { tanggalInspeksi: string };
  jumlahPeriode: number;
  adaTemuanPeriode: number;
}

/** One of the user's own findings. */
export interface TemuanRingkas {
  id: string;
  idLaporan: string;
  status: string;
  createdBy: Teks;
  createdAt: Teks;
  tanggalTemuan: Teks;
  klasifikasi: Teks;
  penyulang: Teks;
  ulp: Teks;
}

function semuaJumlah(nilai: unknown): Record<string, number> {
  return Object.fromEntries(Object.entries(objekAtauKosong(nilai)).map(([nama, satu]) => [nama, cacah(satu)]));
}

const HITUNGAN = ['belum', 'ditugaskan', 'menunggu', 'selesai'] as const;

function kecepatan(nilai: unknown): Kecepatan {
  const { median, n } = objekAtauKosong(nilai);
  return { median: angkaLonggar(median), n: cacah(n) };
}

/** An answer without its counts by status is none, since it would show as a period without findings. */
export function bacaRingkasanTemuan(jawaban: unknown): RingkasanTemuan {
  const isi = objectAnswer(jawaban);
  const lama = objekAtauKosong(isi.kecepatan);
  return {
    status: anggotaSejenis(objectAnswer(isi.status), ['total', 'batal', ...HITUNGAN], cacah),
    perUlp: daftarDari(isi.perUlp, (satu) => ({
      ...anggotaSejenis(satu, HITUNGAN, cacah),
      ulpKey: sebagaiTeks(satu.ulpKey),
      ulp: sebagaiTeks(satu.ulp),
      umurRata: angkaLonggar(satu.umurRata),
    })),
    perPenyulang: daftarDari(isi.perPenyulang, (satu) => ({
      ...anggotaSejenis(satu, ['terbuka', ...HITUNGAN], cacah),
      ulpKey: sebagaiTeks(satu.ulpKey),
      ulp: sebagaiTeks(satu.ulp),
      penyulang: sebagaiTeks(satu.penyulang),
      umurTengah: angkaLonggar(satu.umurTengah),
      lat: angkaLonggar(satu.lat),
      lng: angkaLonggar(satu.lng),
    })),
    umur: anggotaSejenis(objekAtauKosong(isi.umur), ['lt7', 'd7_30', 'd31_90', 'gt90'], cacah),
    tren: daftarDari(isi.tren, (satu) => ({
      ...anggotaSejenis(satu, ['masuk', 'selesai'], cacah),
      bulan: sebagaiTeks(satu.bulan),
    })),
    kecepatan: { tugas: kecepatan(lama.tugas), kerja: kecepatan(lama.kerja), setuju: kecepatan(lama.setuju) },
    perPeran: daftarDari(isi.perPeran, (satu) => ({
      ...anggotaSejenis(satu, ['ditugaskan', 'menunggu', 'selesai'], cacah),
      peran: sebagaiTeks(satu.peran),
    })),
  };
}

export function bacaRingkasanModul(jawaban: unknown): RingkasanModul {
  const { total, byStatus, byUlp } = objectAnswer(jawaban);
  return {
    total: cacah(total),
    byStatus: semuaJumlah(byStatus),
    byUlp: daftarDari(byUlp, ({ key, count }) => ({ key: sebagaiTeks(key), count: cacah(count) })),
  };
}

/** Null when the task box came without its figures. */
export function bacaRingkasanTugas(jawaban: unknown): RingkasanTugas | null {
  const { ringkasan } = objectAnswer(jawaban);
  if (!isPlainObject(ringkasan)) return null;
  const { total, terlambat, statusTampil } = ringkasan;
  return { total: cacah(total), terlambat: cacah(terlambat), statusTampil: semuaJumlah(statusTampil) };
}

export function bacaTugasMenunggu(jawaban: unknown): TugasMenunggu[] | null {
  const { rows } = objectAnswer(jawaban);
  if (!Array.isArray(rows)) return null;
  return daftarDari(rows, ({ statusSejak, diperbarui, ulp, penyulang }) => ({
    statusSejak: teksAtauNull(statusSejak),
    diperbarui: teksAtauNull(diperbarui),
    ulp: teksAtauNull(ulp),
    penyulang: teksAtauNull(penyulang),
  }));
}

export function bacaDaftarUlp(jawaban: unknown): UnitUlp[] | null {
  const { ulp } = objekAtauKosong(objectAnswer(jawaban).wilayah);
  if (!Array.isArray(ulp)) return null;
  return daftarDari(ulp, ({ key, label }) => {
    const kunci = sebagaiTeks(key);
    return kunci === '' ? null : { key: kunci, label: sebagaiTeks(label) || kunci };
  });
}

export function bacaSaluran(jawaban: unknown): SaluranRingkas[] {
  return daftarDari(objectAnswer(jawaban).lines, ({ id, penyulang, zona, segmen, ulp, panjangMeter }) =>
    typeof id === 'string' && id !== ''
      ? {
          id,
          penyulang: teksAtauNull(penyulang),
          zona: teksAtauNull(zona),
          segmen: teksAtauNull(segmen),
          ulp: teksAtauNull(ulp),
          panjangMeter: angkaAtauNull(panjangMeter) ?? 0,
        }
      : null,
  );
}

export function bacaCakupan(jawaban: unknown): CakupanSaluran[] {
  return daftarDari(objectAnswer(jawaban).segmen, ({ saluranId, terakhir, jumlahPeriode, adaTemuanPeriode }) => {
    const { tanggalInspeksi } = objekAtauKosong(terakhir);
    if (typeof saluranId !== 'string' || typeof tanggalInspeksi !== 'string') return null;
    return {
      saluranId,
      terakhir: { tanggalInspeksi },
      jumlahPeriode: cacah(jumlahPeriode),
      adaTemuanPeriode: cacah(adaTemuanPeriode),
    };
  });
}

export function bacaTemuanSaya(jawaban: unknown): TemuanRingkas[] {
  return daftarDari(objectAnswer(jawaban).temuan, (isi) => {
    const id = sebagaiTeks(isi.id);
    if (id === '') return null;
    return {
      id,
      idLaporan: sebagaiTeks(isi.idLaporan),
      status: sebagaiTeks(isi.status),
      createdBy: teksAtauNull(isi.createdBy),
      createdAt: teksAtauNull(isi.createdAt),
      tanggalTemuan: teksAtauNull(isi.tanggalTemuan),
      klasifikasi: teksAtauNull(isi.klasifikasi),
      penyulang: teksAtauNull(isi.penyulang),
      ulp: teksAtauNull(isi.ulp),
    };
  });
}
