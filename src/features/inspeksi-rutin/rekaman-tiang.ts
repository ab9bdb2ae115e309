import { objectAnswer } from '@/shared/api/http';
import { langkahDemiLangkah, petakanBertahap } from '@/shared/util/bertahap';
import { isPlainObject } from '@/shared/util/json';
import { angkaAtauNull, teksAtauNull } from '@/shared/util/nilai';

/** A pole as the phone keeps it for work without a signal. */
export interface TiangRingkas {
  tiangId: string;
  kodeTiang: string;
  nomorTiang: string;
  latitude: number | null;
  longitude: number | null;
}

export const labelTiang = ({ nomorTiang, kodeTiang }: Pick<TiangRingkas, 'nomorTiang' | 'kodeTiang'>): string =>
  nomorTiang ? `Tiang ${nomorTiang}` : kodeTiang;

export type TiangSumber = Pick<TiangRingkas, 'tiangId' | 'nomorTiang' | 'latitude' | 'longitude'> & {
  kodeTiang?: string | null;
};

export const ringkasTiang = (tiang: readonly TiangSumber[]): TiangRingkas[] =>
  tiang.map(({ tiangId, kodeTiang, nomorTiang, latitude, longitude }) => ({
    tiangId,
    kodeTiang: kodeTiang ?? '',
    nomorTiang,
    latitude,
    longitude,
  }));

function bacaTiang(entri: unknown): TiangRingkas[] {
  const [tiangId, kode, nomor, latitude, longitude] = Array.isArray(entri) ? (entri as unknown[]) : [];
  if (typeof tiangId !== 'string') return [];
  return [
    {
      tiangId,
      kodeTiang: teksAtauNull(kode) ?? '',
      nomorTiang: teksAtauNull(nomor) ?? '',
      latitude: angkaAtauNull(latitude),
      longitude: angkaAtauNull(longitude),
    },
  ];
}

/**
 * The poles of a whole ULP, by the ids of their lines. They are read in many small tasks: there are tens of thousands. An answer
 * without them fails: the ULP would pass for one without poles.
 */
export async function bacaTiangUlp(jawaban: unknown): Promise<Map<string, TiangRingkas[]>> {
  const { segmen } = objectAnswer(jawaban);
  if (!isPlainObject(segmen)) throw new Error('Jawaban server tidak berisi daftar tiang. Coba lagi.');
  const terbaca = petakanBertahap(Object.entries(segmen), ([lineId, tiang]) =>
    Array.isArray(tiang) ? [[lineId, tiang.flatMap(bacaTiang)] as const] : [],
  );
  return new Map((await langkahDemiLangkah(terbaca)).flat());
}
