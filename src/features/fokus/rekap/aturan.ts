import type { MapMarker } from '@/components/map/jenis';
import { env } from '@/config/env';
import { labelStatusTemuan } from '@/features/temuan/status';
import { tanpaSegmen } from '@/features/work-order/tugas/teks';
import { labelStatusLaporan, warnaStatusLaporan } from '@/shared/dashboard/status-laporan';
import { buildFotoTemuanUrl } from '@/shared/foto/alamat';
import { gabungTeks, hurufJudul } from '@/shared/util/teks';

import { waktuBaris } from '../antrean/teks';
import { LEBAR_FOTO_BARIS, titikDari } from '../aturan';
import type { ItemRekap } from '../data/rekaman';
import { WARNA_FOKUS } from '../warna';

export interface StatusRekap {
  label: string;
  /** The state's colour in the light theme. */
  warna: string;
}

const TANPA_STATUS = 'Tanpa status';

const LABEL_SESI_PATROLI = new Map<string, StatusRekap>([
  ['AKTIF', { label: 'Berjalan', warna: WARNA_FOKUS.biru }],
  ['SELESAI', { label: 'Selesai', warna: WARNA_FOKUS.hijau }],
  ['DITUTUP_OTOMATIS', { label: 'Ditutup otomatis', warna: WARNA_FOKUS.abu }],
]);

export function statusRekap({ modul, status }: ItemRekap): StatusRekap {
  switch (modul) {
    // An inspection of a substation is approved by nobody.
    case 'inspeksi-gardu-laporan':
      return { label: 'Tercatat', warna: WARNA_FOKUS.hijau };
    case 'inspeksi-rutin':
      return (
        LABEL_SESI_PATROLI.get((status ?? '').toUpperCase()) ?? {
          label: status || TANPA_STATUS,
          warna: WARNA_FOKUS.abu,
        }
      );
    case 'temuan':
      return { label: labelStatusTemuan(status) || TANPA_STATUS, warna: warnaStatusLaporan(status) };
    default:
      return { label: labelStatusLaporan(status) || TANPA_STATUS, warna: warnaStatusLaporan(status) };
  }
}

/** Null for a record without a photo of its own. */
export function urlFotoRekap({ modul, id, foto }: ItemRekap, width = LEBAR_FOTO_BARIS): string | null {
  if (!foto) return null;
  if (modul === 'temuan') return buildFotoTemuanUrl(id, 0, { grup: 'kondisi', width });
  const { grup, diperbarui } = foto;
  const kueri = gabungTeks('&', [`w=${width}`, diperbarui && `v=${encodeURIComponent(diperbarui)}`]);
  return `${env.cdnUrl}/api/laporan-${encodeURIComponent(modul)}/${encodeURIComponent(id)}/foto/${grup}/0?${kueri}`;
}

/** "2,5 Bambu · Tebang Habis". */
function judulPekerjaanRekap({ jumlah, jenisPohon, eksekusi }: ItemRekap): string {
  const banyak = jumlah !== null && jumlah > 0 && String(jumlah).replace('.', ',');
  return gabungTeks(' · ', [gabungTeks(' ', [banyak, jenisPohon]), eksekusi && hurufJudul(eksekusi)]);
}

/** What was done, or where. Empty when the record doesn't tell. */
function judulBarisRekap(item: ItemRekap): string {
  const { modul, penyulang, kodeGardu, waktu } = item;
  if (modul === 'inspeksi-rutin') return penyulang ? `Patroli ${penyulang}` : 'Patroli tanpa tujuan';
  const gardu = kodeGardu && gabungTeks(' · ', [`Gardu ${kodeGardu}`, waktu && hurufJudul(waktu)]);
  return judulPekerjaanRekap(item) || gardu || '';
}

export interface Pembaca {
  userId: string;
  /** The day in WITA. */
  hariIni: string;
}

/** What rows and markers say of a record. */
export function teksRekap(item: ItemRekap, { userId, hariIni }: Pembaca) {
  const { label, zona, createdAt, createdBy, createdByName } = item;
  const segmen = tanpaSegmen(item.segmen ?? '');
  const judul = judulBarisRekap(item) || segmen || label;
  return {
    judul,
    lokasi: gabungTeks(' · ', [zona, segmen !== judul && segmen]),
    penulis: createdBy && createdBy === userId ? 'Saya' : hurufJudul(createdByName ?? ''),
    jam: waktuBaris(createdAt, hariIni),
  };
}

interface JenisRekap {
  label: string;
  modul: string;
  jumlah: number;
}

/** What the records are, how far they got, and how many officers they come from. */
export function ringkasRekap(items: readonly ItemRekap[]) {
  const jenis = new Map<string, JenisRekap>();
  const status = new Map<string, number>();
  for (const item of items) {
    const { label, modul } = item;
    jenis.set(label, { label, modul, jumlah: (jenis.get(label)?.jumlah ?? 0) + 1 });
    const { label: keadaan } = statusRekap(item);
    status.set(keadaan, (status.get(keadaan) ?? 0) + 1);
  }
  return {
    jenis: [...jenis.values()],
    /** "3 Pending · 1 Selesai". */
    status: [...status].map(([label, jumlah]) => `${jumlah} ${label}`).join(' · '),
    petugas: new Set(items.map(({ createdBy, createdByName }) => createdBy ?? createdByName ?? '')).size,
  };
}

/** The list of a kind of records. Only its label tells findings on substations, and patrols of tier 2, from the others. */
export function ruteModulRekap({ modul, label }: Pick<JenisRekap, 'modul' | 'label'>): string {
  if (modul === 'temuan' && /gardu/i.test(label)) return '/temuan?objek=GARDU';
  return modul === 'inspeksi-rutin' && /tier 2/i.test(label) ? '/inspeksi-tier-2' : `/${modul}`;
}

export const ruteDetailRekap = ({ modul, id }: Pick<ItemRekap, 'modul' | 'id'>): string => `/${modul}/${id}`;

const AWALAN_PENANDA_REKAP = 'rekap:';

/** "rekap:<module>:<report id>". A record's marker has it as its id. */
export const kunciRekap = ({ modul, id }: ItemRekap): string => `${AWALAN_PENANDA_REKAP}${modul}:${id}`;

/** The detail that a marker of today's recap stands for. Null for any other marker. */
export function ruteDetailPenandaRekap(id: string): string | null {
  if (!id.startsWith(AWALAN_PENANDA_REKAP)) return null;
  const [modul, ...laporan] = id.slice(AWALAN_PENANDA_REKAP.length).split(':');
  const laporanId = laporan.join(':');
  return modul && laporanId ? ruteDetailRekap({ modul, id: laporanId }) : null;
}

/** Null for a record without a point. */
export function penandaRekap(item: ItemRekap, pembaca: Pembaca, photoUrl: string | null): MapMarker | null {
  const titik = titikDari(item.latitude, item.longitude);
  if (!titik) return null;
  const { judul, lokasi, penulis, jam } = teksRekap(item, pembaca);
  const status = statusRekap(item);
  const subtitle = gabungTeks(' · ', [item.label, penulis]);
  const info = [
    ...(jam ? [{ label: 'Jam', value: jam }] : []),
    ...(lokasi ? [{ label: 'Lokasi', value: lokasi }] : []),
  ];
  return {
    id: kunciRekap(item),
    latitude: titik.lat,
    longitude: titik.lng,
    color: status.warna,
    statusLabel: status.label,
    ...(photoUrl && { photoUrl }),
    title: judul,
    ...(subtitle && { subtitle }),
    ...(info.length > 0 && { info }),
  };
}
