import { offsetBerikutnya } from '@/components/daftar/katalog';
import { asetJtmTulisApi } from '@/features/aset-jtm/api';
import type { TiangBingkai } from '@/features/aset-jtm/rekaman-segmen';
import type { Letak } from '@/shared/geo/koordinat';

import { asetTiangApi } from './api';
import type { KategoriTiang } from './rekaman';

/** Half a metre, in degrees. The server may round a position, but two poles hardly ever stand so close to each other. */
const SETEMPAT = 0.000005;
/** The edges of the frame in which a pole is looked for, in degrees from it. A request rounds them. */
const TEPI = 2 * SETEMPAT;

const setempat = ({ lat, lng }: Letak, latitude: number | null, longitude: number | null): boolean =>
  latitude !== null &&
  longitude !== null &&
  Math.abs(latitude - lat) <= SETEMPAT &&
  Math.abs(longitude - lng) <= SETEMPAT;

/** The medium-voltage poles of the register that stand exactly here. */
export async function tiangJtmDi(letak: Letak): Promise<TiangBingkai[]> {
  const { lat, lng } = letak;
  const bingkai = { selatan: lat - TEPI, barat: lng - TEPI, utara: lat + TEPI, timur: lng + TEPI };
  const { tiang } = await asetJtmTulisApi.tiangBingkai(bingkai);
  return tiang.filter(({ latitude, longitude }) => setempat(letak, latitude, longitude));
}

const PER_HALAMAN = 200;

/** The low-voltage poles of a unit that stand exactly here. No request asks for them by place. */
async function idTiangJtrDi(letak: Letak, ulp: string): Promise<string[]> {
  const saringan = { kategori: 'JTR', ulp } as const;
  const { total, count, titik } = await asetTiangApi.titik(saringan);
  const ids = titik.filter(([, latitude, longitude]) => setempat(letak, latitude, longitude)).map(([id]) => id);
  if (count >= total) return ids;

  // The points of a large unit come only in part.
  for (let offset: number | undefined = 0; offset !== undefined;) {
    const halaman = await asetTiangApi.daftar(saringan, { limit: PER_HALAMAN, offset });
    const disini = halaman.rows.filter(({ latitude, longitude }) => setempat(letak, latitude, longitude));
    ids.push(...disini.map(({ id }) => id));
    offset = offsetBerikutnya(halaman);
  }
  return ids;
}

/** The ids of all poles of this kind that stand exactly here. */
export async function idTiangDi(letak: Letak, kategori: KategoriTiang, ulpKey: string): Promise<string[]> {
  if (kategori === 'JTR') return idTiangJtrDi(letak, ulpKey);
  return (await tiangJtmDi(letak)).map(({ id }) => id);
}
