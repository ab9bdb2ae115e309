import { useInfiniteQuery } from '@tanstack/react-query';
import * as v from 'valibot';

import { offsetBerikutnya } from '@/components/daftar/katalog';
import { env } from '@/config/env';
import { apiClient } from '@/shared/api/client';
import type { PeriodRange } from '@/shared/dashboard/periode';

import { QK_GALERI } from './kunci';
import type { ModeCollage } from './saringan';

const UKURAN_HALAMAN = 60;
const SEGAR_MS = 120_000;

const teks = v.nullish(v.string(), '');

const fotoSchema = v.object({
  id: v.string(),
  /** "YYYY-MM-DD"; empty for a photo without a date. */
  tanggal: teks,
  grup: teks,
  modul: teks,
  modulLabel: teks,
  kodeLaporan: teks,
  recordId: teks,
  lokasi: teks,
  penyulang: teks,
  /** On the photo host. When it is empty, `url` is the whole address. */
  fotoPath: teks,
  url: teks,
});

const halamanSchema = v.object({
  foto: v.array(fotoSchema),
  total: v.number(),
  offset: v.number(),
  count: v.number(),
  /** Over all pages. */
  jumlahPerTanggal: v.nullish(v.record(v.string(), v.number()), {}),
  /** The server has left out older photos. */
  terpotong: v.nullish(v.boolean(), false),
});

export type GaleriFotoItem = v.InferOutput<typeof fotoSchema>;
export type GaleriFotoPage = v.InferOutput<typeof halamanSchema>;

interface PermintaanGaleri extends PeriodRange {
  modul?: readonly string[];
  collage?: ModeCollage;
  limit?: number;
  offset?: number;
}

const PARAMETER_COLLAGE = { tanpa: undefined, ikut: '1', hanya: 'only' };

export const galeriApi = {
  async list({ modul = [], collage = 'tanpa', ...lainnya }: PermintaanGaleri = {}): Promise<GaleriFotoPage> {
    const params = { ...lainnya, modul: modul.join(',') || undefined, collage: PARAMETER_COLLAGE[collage] };
    const { data } = await apiClient.get('/api/galeri-foto', { params });
    return v.parse(halamanSchema, data);
  },
};

/** Without a width, the photo in its full size. */
export function galeriFotoUrl({ fotoPath, url }: Pick<GaleriFotoItem, 'fotoPath' | 'url'>, lebar = 0): string {
  if (!fotoPath) return url;
  const alamat = env.cdnUrl + fotoPath;
  return lebar > 0 ? `${alamat}${fotoPath.includes('?') ? '&' : '?'}w=${Math.round(lebar)}` : alamat;
}

interface Pencarian extends PeriodRange {
  modul: readonly string[];
  collage: ModeCollage;
  enabled: boolean;
}

export function useHalamanGaleri({ from, to, modul, collage, enabled }: Pencarian) {
  return useInfiniteQuery({
    queryKey: [QK_GALERI, from ?? null, to ?? null, modul.join(','), `collage:${collage}`],
    queryFn: ({ pageParam }) => galeriApi.list({ from, to, modul, collage, limit: UKURAN_HALAMAN, offset: pageParam }),
    initialPageParam: 0,
    getNextPageParam: offsetBerikutnya,
    staleTime: SEGAR_MS,
    enabled,
  });
}
