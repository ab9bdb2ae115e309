import TreeDeciduous from 'lucide-react-native/icons/tree-deciduous';
import Wrench from 'lucide-react-native/icons/wrench';
import Zap from 'lucide-react-native/icons/zap';

import { env } from '@/config/env';
import type { Ikon } from '@/shared/ui/ikon';
import { fmtDesimal } from '@/shared/util/angka';
import { bagiPer } from '@/shared/util/bagi';
import { gabungTeks } from '@/shared/util/teks';

import type { BarisPapan, LaporanBerpoin, PapanPoin, RincianPoin } from './rekaman';

export type ModulPapan = 'eksekusi_row' | 'eksekusi_p0' | 'pemeliharaan_jtmr';

export interface OpsiModul {
  key: ModulPapan;
  label: string;
  Icon: Ikon;
}

export const MODUL_PAPAN: readonly OpsiModul[] = [
  { key: 'eksekusi_row', label: 'ROW', Icon: TreeDeciduous },
  { key: 'eksekusi_p0', label: 'P0', Icon: Zap },
  { key: 'pemeliharaan_jtmr', label: 'Pem. JTMR', Icon: Wrench },
];

/** Crews see only the board that they are on. All other roles see every board. */
const MODUL_PAPAN_PER_PERAN = new Map<string, ModulPapan>([
  ['YANTEK', 'eksekusi_p0'],
  ['HAR_ROW', 'eksekusi_row'],
  ['HAR_KONSTRUKSI', 'pemeliharaan_jtmr'],
]);

export function modulTerlihat(role: string | undefined): readonly OpsiModul[] {
  const milikPeran = MODUL_PAPAN_PER_PERAN.get(role?.toUpperCase() ?? '');
  return milikPeran ? MODUL_PAPAN.filter(({ key }) => key === milikPeran) : MODUL_PAPAN;
}

const RUTE_DETAIL_POIN = new Map<string, '/eksekusi-row/[id]' | '/eksekusi-p0/[id]' | '/pemeliharaan-jtmr/[id]'>([
  ['eksekusi_row', '/eksekusi-row/[id]'],
  ['eksekusi_p0', '/eksekusi-p0/[id]'],
  ['pemeliharaan_jtmr', '/pemeliharaan-jtmr/[id]'],
]);

/** Where an entry's report is shown. */
export function alamatLaporan(modul: string, id: string) {
  const pathname = RUTE_DETAIL_POIN.get(modul);
  return pathname && id ? { pathname, params: { id } } : null;
}

/** A figure of the rankings; "—" for one that the server left out. */
export const teksAngka = (nilai: number | null): string => (nilai === null ? '—' : fmtDesimal(nilai, 2));

/** The address of an entry's thumbnail, or null when it has no photo. */
export function fotoMiniPoin(slug: string, { id, foto, diperbarui }: LaporanBerpoin, lebar: number): string | null {
  const grup = foto?.kolase ? 'collage' : foto && foto.sesudah > 0 ? 'sesudah' : foto && foto.sebelum > 0 && 'sebelum';
  if (!slug || !id || !grup) return null;
  const versi = diperbarui && `&v=${encodeURIComponent(diperbarui)}`;
  return `${env.cdnUrl}/api/laporan-${encodeURIComponent(slug)}/${encodeURIComponent(id)}/foto/${grup}/0?w=${lebar}${versi}`;
}

/** "2 × 1.5 × 3 = 9". A coefficient of 1 changes nothing and is left out. */
export function rumusTeks({ hitungan, poin }: LaporanBerpoin): string {
  const berarti = (koefisien: number | null) => koefisien !== null && koefisien !== 1;
  const faktor = hitungan
    ? [
        hitungan.dasar,
        ...hitungan.koefisien.filter(berarti),
        hitungan.unit,
        ...[hitungan.koefisienWilayah].filter(berarti),
      ]
    : [];
  return `${faktor.join(' × ')} = ${poin}`;
}

export interface IsiPapan {
  podium: readonly BarisPapan[];
  daftar: readonly BarisPapan[];
  /** The user's own row. A board of ULPs has none. */
  milikSaya: BarisPapan | null;
  satuan: 'item' | 'batang';
  /** The points that fill a row's bar. */
  skala: number;
}

export function susunPapan({ peringkat, perUlp, perItem }: PapanPoin, userId: string | undefined): IsiPapan {
  const berpodium = peringkat.length > 3;
  return {
    podium: berpodium ? peringkat.slice(0, 3) : [],
    daftar: berpodium ? peringkat.slice(3) : peringkat,
    milikSaya: (!perUlp && userId && peringkat.find((baris) => baris.userId === userId)) || null,
    satuan: perItem ? 'item' : 'batang',
    skala: peringkat[0]?.poin || 1,
  };
}

/** Why an answer can't be shown as the board that was asked for, or null when it can. */
export function halanganPapan(papan: PapanPoin, diminta: ModulPapan): 'modul-lain' | 'tanpa-tarif' | 'kosong' | null {
  // An older server answers for its only module, whichever it is asked for.
  if (papan.modul && papan.modul !== diminta) return 'modul-lain';
  if (!papan.tarifAktif) return 'tanpa-tarif';
  return papan.peringkat.length === 0 ? 'kosong' : null;
}

/** What a row of the board says under its name. */
export function teksBaris(baris: BarisPapan, { perUlp, perItem }: PapanPoin): string {
  const { petugas, laporan, pohon, pangkas, tebang, berwilayahKhusus } = baris;
  const teks = gabungTeks(' · ', [
    perUlp && petugas !== null && `${teksAngka(petugas)} petugas`,
    `${teksAngka(laporan)} laporan`,
    `${teksAngka(pohon)} ${perItem ? 'item' : 'batang'}`,
    !perItem && `${teksAngka(pangkas)} pangkas / ${teksAngka(tebang)} tebang`,
    berwilayahKhusus > 0 && `${teksAngka(berwilayahKhusus)} wil. khusus`,
  ]);
  // A line never ends between a figure and its unit.
  return teks.replace(/(\d) /g, '$1\u00A0');
}

/** What counts on this board, as notes below it. */
export function catatanPapan(papan: PapanPoin): { jenis: 'terpotong' | 'isi' | 'wilayah' | 'piala'; teks: string }[] {
  const { peringkat, perUlp, total, statusDihitung, peranDihitung, punyaWilayah, wilayahKhusus } = papan;
  // A board of ULPs has more officers than rows, and is whole all the same.
  const petugas = perUlp ? 0 : (total?.petugas ?? 0);
  const peran = peranDihitung.length > 0 ? `, dan hanya dari peran ${peranDihitung.join(', ')}` : '';
  const wilayah = wilayahKhusus.map(([nama, koefisien]) => `${nama} ×${koefisien}`).join(', ');
  return [
    ...(petugas > peringkat.length
      ? [
          {
            jenis: 'terpotong' as const,
            teks: `Menampilkan ${teksAngka(peringkat.length)} dari ${teksAngka(petugas)} petugas — daftarnya terpotong batas. Persempit periodenya untuk melihat sisanya.`,
          },
        ]
      : []),
    ...(statusDihitung.length > 0
      ? [
          {
            jenis: 'isi' as const,
            teks: `Yang dihitung: laporan berstatus ${statusDihitung.join(', ')}${peran}. Laporan di luar itu tidak membawa poin sama sekali.`,
          },
        ]
      : []),
    ...(punyaWilayah && wilayah
      ? [
          {
            jenis: 'wilayah' as const,
            teks: `Wilayah khusus yang berlaku: ${wilayah}. Sub-ULP lain dinilai normal.`,
          },
        ]
      : []),
    {
      jenis: 'isi',
      teks: 'Angka ikut tarif yang berlaku sekarang. Peringkat dihitung langsung dari laporan setiap kali layar ini dibuka, jadi mengubah tarif poin akan menggeser angka di atas — termasuk untuk periode yang sudah lewat.',
    },
    {
      jenis: 'piala',
      teks: 'Poin antar modul tidak dijumlahkan. Satu laporan ROW dan satu laporan P0 bukan pekerjaan yang sebanding, jadi tiap modul punya papannya sendiri.',
    },
  ];
}

export type JenisEksekusi = '' | 'PANGKAS' | 'TEBANG';

export interface SeksiPoin {
  /** The day as "YYYY-MM-DD", or empty. */
  title: string;
  data: LaporanBerpoin[];
  laporan: number;
  poin: number;
}

export interface Penyumbang {
  nama: string;
  laporan: number;
  poin: number;
}

/** Where points are given for items, a report has an entry for each of them. */
const banyakLaporan = (entri: readonly LaporanBerpoin[]) => new Set(entri.map((satu) => satu.id || satu)).size;

const jumlahPoin = (laporan: readonly LaporanBerpoin[]) => laporan.reduce((jumlah, { poin }) => jumlah + poin, 0);

/** The figures above the tiles. They always count all entries, whichever kind is shown. */
export function ringkasRincian({ laporan }: RincianPoin) {
  const sejenis = (jenis: JenisEksekusi) => laporan.filter(({ eksekusi }) => eksekusi === jenis).length;
  return {
    laporan: banyakLaporan(laporan),
    jumlah: laporan.reduce((jumlah, { hitungan }) => jumlah + (hitungan?.jumlah ?? 0), 0),
    poin: jumlahPoin(laporan),
    pangkas: sejenis('PANGKAS'),
    tebang: sejenis('TEBANG'),
  };
}

/** The entries of one kind by day, in the order in which the server names the days. */
export function kelompokPoin(laporan: readonly LaporanBerpoin[], jenis: JenisEksekusi): SeksiPoin[] {
  const sejenis = laporan.filter(({ eksekusi }) => !jenis || eksekusi === jenis);
  return [...bagiPer(sejenis, ({ tanggal }) => tanggal.slice(0, 10))].map(([title, data]) => ({
    title,
    data,
    laporan: banyakLaporan(data),
    poin: jumlahPoin(data),
  }));
}

/** Who earned a ULP's points, the most first. */
export function penyumbang(laporan: readonly LaporanBerpoin[]): Penyumbang[] {
  return [...bagiPer(laporan, ({ nama }) => nama)]
    .map(([nama, entri]) => ({ nama, laporan: banyakLaporan(entri), poin: jumlahPoin(entri) }))
    .sort((a, b) => b.poin - a.poin);
}
