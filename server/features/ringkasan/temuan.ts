import { kunciUnit } from '../../accounts/lingkup';
import { bagiPer } from '../../core/kelompok';
import { HARI, tanggalWita } from '../../demo/waktu';
import { adalahTerbuka, type StatusTemuan, type Temuan } from '../temuan/temuan';

type Tahap = 'batal' | 'belum' | 'ditugaskan' | 'menunggu' | 'selesai';

/** How far a finding has come. A report that was sent back is work again. */
const TAHAP: Record<StatusTemuan, Tahap> = {
  OPEN: 'belum',
  DELEGASI: 'ditugaskan',
  ON_PROGRESS: 'ditugaskan',
  REJECT: 'ditugaskan',
  PENDING: 'menunggu',
  REVISION: 'menunggu',
  CLOSED: 'selesai',
  CANCELLED: 'batal',
};

const tahap = ({ status }: Temuan) => TAHAP[status];
const umur = ({ tanggalTemuan }: Temuan, sekarang: number) =>
  (Date.parse(tanggalWita(sekarang)) - Date.parse(tanggalTemuan)) / HARI;

const sepersepuluh = (nilai: number) => Math.round(nilai * 10) / 10;
const rataRata = (nilai: readonly number[]) =>
  nilai.length > 0 ? nilai.reduce((jumlah, satu) => jumlah + satu, 0) / nilai.length : null;

function median(nilai: readonly number[]): number | null {
  const urut = [...nilai].sort((a, b) => a - b);
  const [bawah, atas] = [urut[Math.floor((urut.length - 1) / 2)], urut[Math.floor(urut.length / 2)]];
  return bawah === undefined || atas === undefined ? null : (bawah + atas) / 2;
}

function hitung(semua: readonly Temuan[]) {
  const jumlah = (dicari: Tahap) => semua.filter((satu) => tahap(satu) === dicari).length;
  return {
    belum: jumlah('belum'),
    ditugaskan: jumlah('ditugaskan'),
    menunggu: jumlah('menunggu'),
    selesai: jumlah('selesai'),
  };
}

const kelompokkan = (semua: readonly Temuan[], kunci: (temuan: Temuan) => string): Temuan[][] => [
  ...bagiPer(semua, kunci).values(),
];

/** When a finding first came to one of these stages. */
function mencapai({ workflowHistory }: Temuan, ...dicari: Tahap[]): number | null {
  const langkah = workflowHistory.find(({ to }) => dicari.includes(TAHAP[to]));
  return langkah ? Date.parse(langkah.at) : null;
}

type Saat = (temuan: Temuan) => number | null;

function kecepatan(semua: readonly Temuan[], dari: Saat, sampai: Saat) {
  const hari = semua.flatMap((satu) => {
    const [awal, akhir] = [dari(satu), sampai(satu)];
    return awal !== null && akhir !== null && akhir >= awal ? [(akhir - awal) / HARI] : [];
  });
  const tengah = median(hari);
  return { median: tengah === null ? null : sepersepuluh(tengah), n: hari.length };
}

function tren(semua: readonly Temuan[]) {
  const per = new Map<string, { masuk: number; selesai: number }>();
  const tambah = (hari: string, kolom: 'masuk' | 'selesai') => {
    const bulan = hari.slice(0, 7);
    const baris = per.get(bulan) ?? { masuk: 0, selesai: 0 };
    baris[kolom] += 1;
    per.set(bulan, baris);
  };
  for (const satu of semua) {
    tambah(satu.tanggalTemuan, 'masuk');
    const selesai = satu.status === 'CLOSED' ? mencapai(satu, 'selesai') : null;
    if (selesai !== null) tambah(tanggalWita(selesai), 'selesai');
  }
  return [...per].sort(([a], [b]) => (a < b ? -1 : 1)).map(([bulan, jumlah]) => ({ bulan, ...jumlah }));
}

/** The figures of these findings, as the leaders' summary shows them. */
export function ringkasTemuan(semua: readonly Temuan[], sekarang: number) {
  const umurTerbuka = (daftar: readonly Temuan[]) => daftar.filter(adalahTerbuka).map((satu) => umur(satu, sekarang));
  const berumur = (dari: number, sampai: number) =>
    umurTerbuka(semua).filter((hari) => dari <= hari && hari <= sampai).length;
  const unit = ({ ulp }: Temuan) => ({ ulpKey: kunciUnit(ulp ?? ''), ulp });
  const ditugaskan: Saat = (satu) => mencapai(satu, 'ditugaskan');
  const dilaporkan: Saat = (satu) => mencapai(satu, 'menunggu');
  return {
    status: { total: semua.length, batal: semua.filter((satu) => tahap(satu) === 'batal').length, ...hitung(semua) },
    perUlp: kelompokkan(semua, ({ ulp }) => kunciUnit(ulp ?? '')).map((milik) => ({
      ...unit(milik[0]!),
      ...hitung(milik),
      umurRata: rataRata(umurTerbuka(milik)),
    })),
    perPenyulang: kelompokkan(semua, ({ ulp, penyulang }) => `${ulp}|${String(penyulang)}`.toUpperCase()).map(
      (milik) => {
        const terbuka = milik.filter(adalahTerbuka);
        const tengah = (sumbu: 'latitude' | 'longitude') =>
          rataRata(terbuka.flatMap(({ [sumbu]: derajat }) => (typeof derajat === 'number' ? [derajat] : [])));
        return {
          ...unit(milik[0]!),
          penyulang: milik[0]!.penyulang,
          terbuka: terbuka.length,
          ...hitung(milik),
          umurTengah: median(umurTerbuka(milik)),
          lat: tengah('latitude'),
          lng: tengah('longitude'),
        };
      },
    ),
    umur: { lt7: berumur(0, 6), d7_30: berumur(7, 30), d31_90: berumur(31, 90), gt90: berumur(91, Infinity) },
    tren: tren(semua),
    kecepatan: {
      tugas: kecepatan(semua, ({ createdAt }) => Date.parse(createdAt), ditugaskan),
      kerja: kecepatan(semua, ditugaskan, dilaporkan),
      setuju: kecepatan(semua, dilaporkan, (satu) => mencapai(satu, 'selesai')),
    },
    perPeran: kelompokkan(
      semua.filter((satu) => !['batal', 'belum'].includes(tahap(satu))),
      ({ delegatedToRole }) => (delegatedToRole as string | null) ?? 'LAINNYA',
    ).map((milik) => ({ peran: milik[0]!.delegatedToRole ?? 'LAINNYA', ...hitung(milik) })),
  };
}
