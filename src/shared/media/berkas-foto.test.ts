/*
 * Checks how a photo's address and media type are read: removing the width, choosing a file
 * extension and recognising an answer that is no picture.
 */
import { bacaHeader, bukanGambar, ekstensiDari, ekstensiFoto, urlFotoAsli } from './berkas-foto';

test.each([
  ['/foto/12?w=800&v=3', '/foto/12?v=3'],
  ['/foto/12?&w=400&', '/foto/12'],
  ['/foto/12', '/foto/12'],
])('the full size of %s is at %s', (url, asli) => {
  expect(urlFotoAsli(url)).toBe(asli);
});

// A type that isn't in the table leaves the choice to the address, and "jpg" is the last resort.
// Only `ekstensiFoto` shortens "jpeg" to "jpg".
test.each([
  ['/b.JPEG?w=400', undefined, 'jpg', 'jpeg'],
  ['/b.png', 'IMAGE/WEBP; q=1', 'webp', 'png'],
  ['/b.png', 'application/octet-stream', 'png', 'png'],
  ['/b.png/1', 'text/plain', 'jpg', 'jpg'],
])('%s of the type %s is saved as %s, and by its address alone as %s', (url, jenis, denganJenis, dariAlamat) => {
  expect([ekstensiFoto(url, jenis), ekstensiDari(url)]).toEqual([denganJenis, dariAlamat]);
});

// A missing header and the generic binary type both pass as a possible picture.
test.each([
  [{ 'Content-Type': 'text/html; charset=utf-8' }, true],
  [{ 'content-type': 'IMAGE/PNG' }, false],
  [{ 'content-type': 'application/octet-stream' }, false],
  [undefined, false],
])('an answer with %j is known to be no picture: %s', (headers, hasil) => {
  expect(bukanGambar(bacaHeader(headers, 'content-type'))).toBe(hasil);
});
