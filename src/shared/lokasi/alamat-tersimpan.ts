import { keyValueStore } from '@/platform/key-value';
import { jarakKeJalurMeter } from '@/shared/geo/jarak';

interface AlamatCacheEntry {
  lat: number;
  lng: number;
  alamat: string;
}

const KUNCI = 'alamat-cache-v1';
const MAKS_ALAMAT = 500;
const JARAK_ANTAR_ALAMAT_METER = 50;
/** Within this radius a stored address may be used for another point. */
export const RADIUS_PENGGANTI_METER = 500;

/** Newest first. What is read once is kept up to date here. */
let simpanan: Promise<readonly AlamatCacheEntry[]> | null = null;

async function muat(): Promise<AlamatCacheEntry[]> {
  try {
    const isi: unknown = JSON.parse((await keyValueStore.get(KUNCI)) ?? '[]');
    return Array.isArray(isi) ? (isi as AlamatCacheEntry[]) : [];
  } catch {
    return [];
  }
}

const bacaSimpanan = () => (simpanan ??= muat());

const jarak = (dari: { lat: number; lng: number }, ke: AlamatCacheEntry) =>
  jarakKeJalurMeter(dari.lat, dari.lng, [[ke.lat, ke.lng]]);

/** Never fails: an address that isn't kept is looked up again. */
export async function simpanAlamat(lat: number, lng: number, alamat: string): Promise<void> {
  const baru = { lat, lng, alamat };
  simpanan = bacaSimpanan().then((lama) =>
    [baru, ...lama.filter((satu) => jarak(baru, satu) >= JARAK_ANTAR_ALAMAT_METER)].slice(0, MAKS_ALAMAT),
  );
  await keyValueStore.set(KUNCI, JSON.stringify(await simpanan)).catch(() => {});
}

/** Returns the nearest stored address, for use without a signal. */
export async function alamatTerdekat(lat: number, lng: number): Promise<string | null> {
  let terdekat = RADIUS_PENGGANTI_METER;
  let alamat: string | null = null;
  for (const satu of await bacaSimpanan()) {
    const meter = jarak({ lat, lng }, satu);
    if (meter > terdekat) continue;
    terdekat = meter;
    alamat = satu.alamat;
  }
  return alamat;
}
