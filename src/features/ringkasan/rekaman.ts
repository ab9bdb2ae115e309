import { objectAnswer, UNKNOWN_ANSWER } from '@/shared/api/http';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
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

/** Counts by name. A name that the server leaves out has none. */
function semuaJumlah(nilai: unknown): Readonly<Partial<Record<string, number>>> {
  return Object.fromEntries(Object.entries(objekAtauKosong(nilai)).map(([nama, satu]) => [nama, cacah(satu)]));
}

/** How far findings have come: not given out yet, given out, reported and waiting for approval, closed. */
const HITUNGAN = ['belum', 'ditugaskan', 'menunggu', 'selesai'] as const;
export type HitunganTemuan = Record<(typeof HITUNGAN)[number], number>;

/** A median in days, and how many findings it was taken from. */
export type Kecepatan = ReturnType<typeof kecepatan>;
function kecepatan(nilai: unknown) {
  const { median, n } = objekAtauKosong(nilai);
  return { median: angkaLonggar(median), n: cacah(n) };
}

/** The findings of one feeder. */
export type TemuanPerPenyulang = ReturnType<typeof bacaPerPenyulang>;
const bacaPerPenyulang = (isi: PlainObject) => ({
  ...anggotaSejenis(isi, HITUNGAN, cacah),
  /** The open findings as the server counts them. */
  terbuka: cacah(isi.terbuka),
  ulpKey: sebagaiTeks(isi.ulpKey),
  ulp: sebagaiTeks(isi.ulp),
  penyulang: sebagaiTeks(isi.penyulang),
  /** The median age of the findings in days. */
  umurTengah: angkaLonggar(isi.umurTengah),
  lat: angkaLonggar(isi.lat),
  lng: angkaLonggar(isi.lng),
});

/** The findings of a period. */
export type RingkasanTemuan = ReturnType<typeof bacaRingkasanTemuan>;

/** An answer without its counts by status is none, since it would show as a period without findings. */
export function bacaRingkasanTemuan(jawaban: unknown) {
  const isi = objectAnswer(jawaban);
  const lama = objekAtauKosong(isi.kecepatan);
  return {
    status: anggotaSejenis(objectAnswer(isi.status), ['total', 'batal', ...HITUNGAN], cacah),
    perUlp: daftarDari(isi.perUlp, (satu) => ({
      ...anggotaSejenis(satu, HITUNGAN, cacah),
      ulpKey: sebagaiTeks(satu.ulpKey),
      ulp: sebagaiTeks(satu.ulp),
      /** The mean age of the unit's findings in days. */
      umurRata: angkaLonggar(satu.umurRata),
    })),
    perPenyulang: daftarDari(isi.perPenyulang, bacaPerPenyulang),
    /** The open findings by their age in days. */
    umur: anggotaSejenis(objekAtauKosong(isi.umur), ['lt7', 'd7_30', 'd31_90', 'gt90'], cacah),
    /** By month, the oldest first. */
    tren: daftarDari(isi.tren, (satu) => ({
      ...anggotaSejenis(satu, ['masuk', 'selesai'], cacah),
      bulan: sebagaiTeks(satu.bulan),
    })),
    /** How long it takes until a finding is given out, worked on and approved. */
    kecepatan: { tugas: kecepatan(lama.tugas), kerja: kecepatan(lama.kerja), setuju: kecepatan(lama.setuju) },
    perPeran: daftarDari(isi.perPeran, (satu) => ({
      ...anggotaSejenis(satu, ['ditugaskan', 'menunggu', 'selesai'], cacah),
      peran: sebagaiTeks(satu.peran),
    })),
  };
}

/** The reports of one module in a period. */
export type RingkasanModul = ReturnType<typeof bacaRingkasanModul>;

/** Either count may be missing. An answer without both is none, since it would show as a year without reports. */
export function bacaRingkasanModul(jawaban: unknown) {
  const { total, byStatus, byUlp } = objectAnswer(jawaban);
  if (total === undefined && byStatus === undefined) throw new Error(UNKNOWN_ANSWER);
  return {
    total: cacah(total),
    byStatus: semuaJumlah(byStatus),
    byUlp: daftarDari(byUlp, ({ key, count }) => ({ key: sebagaiTeks(key), count: cacah(count) })),
  };
}

/** The task box in figures. */
export type RingkasanTugas = NonNullable<ReturnType<typeof bacaRingkasanTugas>>;

/** Null when the task box came without its figures. */
export function bacaRingkasanTugas(jawaban: unknown) {
  const { ringkasan } = objectAnswer(jawaban);
  if (!isPlainObject(ringkasan)) return null;
  const { total, terlambat, statusTampil } = ringkasan;
  return { total: cacah(total), terlambat: cacah(terlambat), statusTampil: semuaJumlah(statusTampil) };
}

/** A task whose report waits for approval. */
export type TugasMenunggu = ReturnType<typeof bacaTugas>;
const bacaTugas = ({ statusSejak, diperbarui, ulp, penyulang }: PlainObject) => ({
  /** Since when the report waits. */
  statusSejak: teksAtauNull(statusSejak),
  diperbarui: teksAtauNull(diperbarui),
  ulp: teksAtauNull(ulp),
  penyulang: teksAtauNull(penyulang),
});

export function bacaTugasMenunggu(jawaban: unknown) {
  const { rows } = objectAnswer(jawaban);
  return Array.isArray(rows) ? daftarDari(rows, bacaTugas) : null;
}

export type UnitUlp = NonNullable<ReturnType<typeof bacaUlp>>;
function bacaUlp({ key, label }: PlainObject) {
  const kunci = sebagaiTeks(key);
  return kunci === '' ? null : { key: kunci, label: sebagaiTeks(label) || kunci };
}

export function bacaDaftarUlp(jawaban: unknown) {
  const { ulp } = objekAtauKosong(objectAnswer(jawaban).wilayah);
  return Array.isArray(ulp) ? daftarDari(ulp, bacaUlp) : null;
}

/** A segment of the medium-voltage network, by its names only. */
export type SaluranRingkas = ReturnType<typeof bacaSaluran>[number];
export function bacaSaluran(jawaban: unknown) {
  return daftarDari(objectAnswer(jawaban).lines, ({ id, penyulang, zona, segmen, ulp, panjangMeter }) =>
    typeof id === 'string' && id !== ''
      ? {
          id,
          penyulang: teksAtauNull(penyulang),
          zona: teksAtauNull(zona),
          segmen: teksAtauNull(segmen),
          ulp: teksAtauNull(ulp),
          /** 0 when the length isn't known. */
          panjangMeter: angkaAtauNull(panjangMeter) ?? 0,
        }
      : null,
  );
}

/** The patrols of one segment. */
export type CakupanSaluran = ReturnType<typeof bacaCakupan>[number];
export function bacaCakupan(jawaban: unknown) {
  return daftarDari(objectAnswer(jawaban).segmen, ({ saluranId, terakhir, jumlahPeriode, adaTemuanPeriode }) => {
    const { tanggalInspeksi } = objekAtauKosong(terakhir);
    if (typeof saluranId !== 'string' || typeof tanggalInspeksi !== 'string') return null;
    return {
      saluranId,
      /** The last patrol, which may lie before the period. */
      terakhir: { tanggalInspeksi },
      jumlahPeriode: cacah(jumlahPeriode),
      adaTemuanPeriode: cacah(adaTemuanPeriode),
    };
  });
}

/** One of the user's own findings. */
export type TemuanRingkas = ReturnType<typeof bacaTemuanSaya>[number];
export function bacaTemuanSaya(jawaban: unknown) {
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
