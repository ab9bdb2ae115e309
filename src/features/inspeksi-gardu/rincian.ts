import type { FotoRincian } from '@/components/detail/DeretUbin';
import { LABEL_ALAT, LABEL_TINGKAT, labelTier } from '@/features/inspeksi-rutin/aturan/ukur';
import { ubinDariHp } from '@/shared/laporan/antrean-rekaman';
import { gabungTeks } from '@/shared/util/teks';
import { formatTanggalLengkap, formatWita } from '@/shared/util/wita';

import type { AksiAntrean, FotoAntrePilah, KirimAntrean } from './aturan/antrean';
import {
  hakKelolaLaporan,
  sudahDitindaklanjuti,
  teksBuktiHadir,
  type HakKelola,
  type Pengguna,
} from './aturan/laporan';
import type { BacaanDetail } from './data/detail';
import { LABEL_KOMPONEN, type KomponenHasil } from './komponen';
import { judulModul, type DetailLaporanGardu, type ItemInspeksi, type LaporanLengkap } from './rekaman';

/** What the detail screen shows and offers beside the record itself. */
export interface KeadaanDetail {
  /** The server doesn't have the inspection yet. */
  pending: boolean;
  dibatalkan: boolean;
  /** A change waits for the server. Until it has arrived nothing else can be done. */
  menunggu: AksiAntrean | null;
  /** The last change that was refused. */
  ditolak: KirimAntrean | null;
  bisaKoreksi: boolean;
  bisaBatal: boolean;
}

const TANPA_HAK: Pick<HakKelola, 'koreksi' | 'batal'> = { koreksi: false, batal: false };

export function keadaanDetail(
  { laporan, temuan }: DetailLaporanGardu,
  baris: BacaanDetail['baris'],
  pengguna: Pengguna,
  hariIni: string,
): KeadaanDetail {
  const pending = baris?.lokal ?? false;
  const status = baris?.status ?? laporan.status;
  const hak = pending ? TANPA_HAK : hakKelolaLaporan({ ...laporan, status }, temuan, pengguna, hariIni);
  const menunggu = baris?.menunggu ?? null;
  return {
    pending,
    dibatalkan: status === 'DIBATALKAN',
    menunggu,
    ditolak: baris?.kirim?.keadaan === 'gagal' ? baris.kirim : null,
    bisaKoreksi: hak.koreksi && !menunggu,
    bisaBatal: hak.batal && !menunggu,
  };
}

/** The cells of the main card. Those without a value aren't shown. */
export function selRincian({ laporan, gardu, ambangBuktiMeter }: DetailLaporanGardu) {
  const { tier, alat, kondisi, tingkatTerburuk, buktiHadir, jarakGarduM, createdAt, diambilAt } = laporan;
  const jauh = buktiHadir === 'JAUH' && ` · ambang ${ambangBuktiMeter} m`;
  return [
    // The names of two instruments don't fit into half the width.
    { label: 'Jenis', nilai: judulModul(tier) + (tier === 2 ? ` · ${labelTier(2, alat)}` : ''), penuh: tier === 2 },
    {
      label: 'Kondisi',
      nilai: gabungTeks(' · ', [
        kondisi === 'TEMUAN' ? 'Ada temuan' : 'Baik',
        tingkatTerburuk && LABEL_TINGKAT[tingkatTerburuk],
      ]),
    },
    { label: 'Tanggal inspeksi', nilai: formatTanggalLengkap(laporan.tanggalInspeksi) },
    { label: 'Petugas', nilai: laporan.petugas ?? '—' },
    { label: 'Bukti hadir', nilai: gabungTeks('', [teksBuktiHadir(buktiHadir, jarakGarduM), jauh]), penuh: true },
    { label: 'Alamat', nilai: gardu?.alamat, penuh: true },
    { label: 'Dicatat', nilai: formatWita(createdAt, { withTime: true }) },
    { label: 'Foto diambil', nilai: diambilAt && formatWita(diambilAt, { withTime: true }) },
    { label: 'Sumber', nilai: laporan.sumber === 'WEB' ? 'Web' : 'HP' },
    { label: 'Digabung dari', nilai: laporan.digabungDari.join(', '), penuh: true },
  ];
}

/** "Bocor 2× P1": what was found, how often, and how urgent it is. */
export const teksItem = ({ jenis, kategori, jumlah, prioritas }: ItemInspeksi, denganPrioritas = true): string =>
  gabungTeks(' ', [jenis ?? kategori, jumlah !== null && `${jumlah}×`, denganPrioritas && prioritas]);

const tersimpan = (url: string, label: string): FotoRincian => ({ url, label, antre: false });

/** All photos of one component, each once: those of the record, and those that only this phone can show. */
export function fotoKomponen({ komponen, fotoUrl, pengukuran }: KomponenHasil, antre: FotoAntrePilah): FotoRincian[] {
  const label = LABEL_KOMPONEN[komponen];
  const diHp = antre.komponen[komponen] ?? [];
  const milikSendiri =
    fotoUrl && !diHp.some(({ localPath }) => localPath === fotoUrl) ? [tersimpan(fotoUrl, label)] : [];
  const alat = (pengukuran ?? []).flatMap((entri) => {
    const labelAlat = `${label} · ${LABEL_ALAT[entri.alat]}`;
    const alatDiHp = antre.alat[komponen]?.[entri.alat] ?? [];
    return [
      ...entri.fotoUrls.map((url) => {
        const foto = alatDiHp.find(({ localPath }) => localPath === url);
        return foto ? ubinDariHp(foto, labelAlat) : tersimpan(url, labelAlat);
      }),
      ...alatDiHp
        .filter(({ localPath }) => !entri.fotoUrls.includes(localPath))
        .map((foto) => ubinDariHp(foto, labelAlat)),
    ];
  });
  return [...milikSendiri, ...diHp.map((foto) => ubinDariHp(foto, label)), ...alat];
}

/** The photos that belong to no component: those of older and of merged records. */
export function fotoLain({ fotoUrl, fotoGabungan, komponen, pengukuran }: LaporanLengkap): FotoRincian[] {
  const ukur = komponen ? [] : (pengukuran ?? []);
  return [
    ...(fotoUrl ? [tersimpan(fotoUrl, 'Foto umum')] : []),
    ...fotoGabungan.filter((url) => url !== fotoUrl).map((url) => tersimpan(url, 'Dari laporan yang digabung')),
    ...ukur.flatMap(({ alat, fotoUrls }) => fotoUrls.map((url) => tersimpan(url, LABEL_ALAT[alat]))),
  ];
}

/** What the cancel sheet says about the findings. */
export const temuanUntukBatal = ({ temuan }: DetailLaporanGardu) => ({
  terbuka: temuan.filter(({ status }) => status.toUpperCase() === 'OPEN').length,
  adaTindakLanjut: temuan.some(sudahDitindaklanjuti),
});
