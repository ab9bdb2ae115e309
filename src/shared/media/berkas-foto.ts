/** The address without its width: the photo in full size. */
export function urlFotoAsli(url: string): string {
  const tanya = url.indexOf('?');
  if (tanya < 0) return url;
  const dasar = url.slice(0, tanya);
  const sisa = url
    .slice(tanya + 1)
    .split('&')
    .filter((bagian) => bagian && !bagian.startsWith('w='));
  return sisa.length > 0 ? `${dasar}?${sisa.join('&')}` : dasar;
}

const EKSTENSI_JENIS = new Map([
  ['image/jpeg', 'jpg'],
  ['image/jpg', 'jpg'],
  ['image/png', 'png'],
  ['image/webp', 'webp'],
  ['image/heic', 'heic'],
  ['image/gif', 'gif'],
]);

const jenisPolos = (jenisMedia?: string | null) => (jenisMedia ?? '').replace(/;.*/s, '').trim().toLowerCase();

/** The extension for a photo's file: by the media type that the server named, else by the address, else "jpg". */
export function ekstensiFoto(url: string, jenisMedia?: string | null): string {
  const dariAlamat = /\.(jpe?g|png|webp|heic|gif)$/i.exec(url.replace(/[?#].*/s, ''))?.[1];
  return EKSTENSI_JENIS.get(jenisPolos(jenisMedia)) ?? dariAlamat?.toLowerCase().replace('jpeg', 'jpg') ?? 'jpg';
}

/** The extension as the address spells it, in lower case; "jpg" when it has none. */
export function ekstensiDari(url: string): string {
  return /\.(jpe?g|png|webp|heic)(?:\?|$)/i.exec(url)?.[1]?.toLowerCase() ?? 'jpg';
}

/** True when the media type says that an answer is no picture, such as a login page. A missing type is accepted. */
export function bukanGambar(jenisMedia?: string | null): boolean {
  const jenis = jenisPolos(jenisMedia);
  return jenis !== '' && !jenis.startsWith('image/') && jenis !== 'application/octet-stream';
}

export const PANJANG_AWAL_GAMBAR = 12;

/** Whether a file that begins with these bytes is a picture: a JPEG, PNG, GIF, WebP, HEIC or AVIF. */
export function awalGambar(awal: Uint8Array): boolean {
  return /^(\xff\xd8\xff|\x89PNG|GIF8|RIFF....WEBP|....ftyp)/s.test(String.fromCharCode(...awal));
}

/** A header's value, whatever the case of its name. */
export function bacaHeader(
  headers: Readonly<Record<string, string>> | null | undefined,
  nama: string,
): string | undefined {
  return Object.entries(headers ?? {}).find(([satu]) => satu.toLowerCase() === nama.toLowerCase())?.[1];
}

/** False for a file on the phone. */
export const alamatWeb = (url: string): boolean => /^https?:/i.test(url);
