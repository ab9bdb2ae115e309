/** In decimal degrees; the edges belong to it. */
export interface KotakWilayah {
  minLng: number;
  minLat: number;
  maxLng: number;
  maxLat: number;
}

/**
 * Where the company works, by ULP. A coordinate that is read from a photo counts only inside one of these boxes, so
 * whoever installs the app for another area enters that area's. Where boxes overlap, the first one holds. These cover
 * the demo data.
 */
export const ULP_BOUNDS: Readonly<Record<string, KotakWilayah>> = {
  'LAWARO KOTA': { minLng: 122.55, minLat: -1.1, maxLng: 122.85, maxLat: -0.6 },
  TOMPEHA: { minLng: 122.83, minLat: -1.1, maxLng: 123.03, maxLat: -0.6 },
  BATULENGI: { minLng: 123.01, minLat: -1.1, maxLng: 123.45, maxLat: -0.55 },
  MANDIGA: { minLng: 122.1, minLat: -1.12, maxLng: 122.6, maxLat: -0.75 },
  SALUPANDE: { minLng: 121.95, minLat: -1.6, maxLng: 122.65, maxLat: -1.1 },
};

/** Places whose name in a stamp says that the photo was taken south of the equator. */
export const TEMPAT_DI_SELATAN = [
  'sulawesi',
  'lawaro',
  'mandiga',
  'makassar',
  'kendari',
  'palu',
  'jawa',
  'bali',
  'lombok',
] as const;
