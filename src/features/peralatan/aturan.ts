import { labelUlp, rangkai } from '@/features/aset-jtm/format';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { fmtAngka } from '@/shared/util/angka';
import { bagiPer } from '@/shared/util/bagi';

import type { DetailPeralatan, Peralatan } from './rekaman';

interface Isian {
  kunci: string;
  label: string;
  satuan?: string;
}

interface JenisPeralatan {
  label: string;
  /** Equipment of this kind is normally open or closed, and may be switched from afar. */
  saklar?: true;
  isian: readonly Isian[];
}

const isian = (kunci: string, label: string, satuan?: string): Isian => ({ kunci, label, satuan });
const ARUS = isian('rating_arus_a', 'Rating arus', 'A');
const MEDIA = isian('media', 'Media');

/** The kinds in their order, with what is recorded of each. */
export const KATALOG = new Map<string, JenisPeralatan>([
  [
    'GI',
    {
      label: 'Gardu Induk',
      isian: [
        isian('kapasitas_mva', 'Kapasitas', 'MVA'),
        isian('jumlah_trafo', 'Jumlah trafo'),
        isian('pengelola', 'Pengelola'),
      ],
    },
  ],
  [
    'GH',
    { label: 'Gardu Hubung', isian: [isian('jumlah_sel', 'Jumlah sel'), isian('tipe_bangunan', 'Tipe bangunan')] },
  ],
  [
    'KUBIKEL',
    {
      label: 'Kubikel',
      saklar: true,
      isian: [isian('fungsi_sel', 'Fungsi sel'), isian('nomor_sel', 'Nomor sel'), ARUS, MEDIA, isian('relay', 'Relay')],
    },
  ],
  ['LBS', { label: 'LBS', saklar: true, isian: [isian('penggerak', 'Penggerak'), MEDIA, ARUS] }],
  [
    'RECLOSER',
    {
      label: 'Recloser',
      saklar: true,
      isian: [
        isian('kontrol', 'Kontrol'),
        MEDIA,
        isian('setting_ocr_a', 'Setting OCR', 'A'),
        isian('setting_gfr_a', 'Setting GFR', 'A'),
        isian('jumlah_reclose', 'Jumlah reclose'),
      ],
    },
  ],
  [
    'FCO',
    {
      label: 'FCO',
      isian: [
        isian('rating_fuse_a', 'Rating fuse', 'A'),
        isian('tipe_fuse', 'Tipe fuse'),
        isian('jumlah_unit', 'Jumlah unit'),
      ],
    },
  ],
  ['FPI', { label: 'Fault Indicator', isian: [isian('tipe_fpi', 'Tipe FPI'), isian('komunikasi', 'Komunikasi')] }],
]);

const JENIS_PERALATAN = [...KATALOG.keys()];

const LABEL_STATUS_OPERASI = new Map([
  ['OPERASI', 'Operasi'],
  ['RUSAK', 'Rusak'],
  ['TIDAK_OPERASI', 'Tidak operasi'],
  ['DIBONGKAR', 'Dibongkar'],
]);

export const labelJenis = (jenis: string): string => KATALOG.get(jenis)?.label ?? (jenis || '—');
export const labelStatus = (status: string): string => LABEL_STATUS_OPERASI.get(status) ?? (status || '—');

export const jalurSegmen = ({ penyulang, zona, segmen }: Peralatan): string =>
  rangkai([penyulang, zona, segmen], ' / ');

function labelInduk({ indukNama, indukJenis, kodeGardu }: Peralatan): string | null {
  if (indukNama) return rangkai(['di', indukJenis, indukNama], ' ');
  return kodeGardu && `di gardu ${kodeGardu}`;
}

/** The value of an attribute; null when it isn't filled in. 0 is a value. */
export function nilaiAtribut({ atribut }: Peralatan, { kunci, satuan }: Isian): string | null {
  const nilai = Object.hasOwn(atribut, kunci) ? atribut[kunci] : null;
  const teks = typeof nilai === 'number' ? fmtAngka(nilai) : typeof nilai === 'string' ? nilai : '';
  return teks === '' ? null : rangkai([teks, satuan], ' ');
}

export const atributTeks = (peralatan: Peralatan, kunci: string): string =>
  nilaiAtribut(peralatan, { kunci, label: kunci }) ?? '';

/** The second line of a row: where the piece stands. */
export const teksLetak = (peralatan: Peralatan): string =>
  rangkai([
    peralatan.jenis === 'KUBIKEL' && labelInduk(peralatan),
    jalurSegmen(peralatan),
    `ULP ${labelUlp(peralatan)}`,
  ]);

export const berposisi = ({ latEfektif, lngEfektif }: Peralatan): boolean => koordinatTerpakai(latEfektif, lngEfektif);

const urutTeks = new Intl.Collator('id', { numeric: true });

/** By the number of the cell, and by name where that is equal. */
export const bandingKubikel = (a: Peralatan, b: Peralatan): number =>
  urutTeks.compare(atributTeks(a, 'nomor_sel'), atributTeks(b, 'nomor_sel')) || urutTeks.compare(a.nama, b.nama);

/** Why the piece shows where it does. The server takes the first of these positions that is known. */
export function asalPosisi({ tiang, induk, gardu, latitude, longitude }: DetailPeralatan): string | null {
  if (tiang && koordinatTerpakai(tiang.latitude, tiang.longitude)) {
    return `Koordinat tiang ${tiang.nomorTiang} tempatnya terpasang.`;
  }
  if (koordinatTerpakai(latitude, longitude)) {
    return tiang
      ? `Koordinat milik peralatan ini — tiang ${tiang.nomorTiang} belum berkoordinat.`
      : 'Koordinat milik peralatan ini — belum terhubung ke tiang.';
  }
  if (induk) return `Koordinat ${labelJenis(induk.jenis)} ${induk.nama} — kubikel mengikuti induknya.`;
  return gardu && `Koordinat gardu ${gardu.kodeGardu} — kubikel mengikuti gardunya.`;
}

export interface SeksiJenis {
  /** A kind's code. */
  title: string;
  data: Peralatan[];
  /** How many the register has, of which only some may be loaded. */
  jumlah: number;
}

/** The loaded rows by kind, in the kinds' order. */
export function seksiPerJenis(
  rows: readonly Peralatan[],
  perJenis: readonly { jenis: string; jumlah: number }[] = [],
): SeksiJenis[] {
  const tempat = (jenis: string) =>
    JENIS_PERALATAN.includes(jenis) ? JENIS_PERALATAN.indexOf(jenis) : JENIS_PERALATAN.length;
  return [...bagiPer(rows, ({ jenis }) => jenis)]
    .sort(([a], [b]) => tempat(a) - tempat(b))
    .map(([title, data]) => ({
      title,
      data,
      jumlah: perJenis.find(({ jenis }) => jenis === title)?.jumlah ?? data.length,
    }));
}
