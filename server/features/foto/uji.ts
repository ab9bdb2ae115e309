import { type Feature } from '../../core/feature';
import { Reply } from '../../core/reply';
import { route } from '../../core/router';
import { lukis } from '../../gambar/lukis';

/** Photos that make trouble, for tests. No demo record has them. */
export const FOTO_UJI = {
  /** Answers 404, like any address that names nothing. */
  hilang: '/foto/uji/hilang.jpg',
  /** Answers 200 with a web page, as a login page in the way does. */
  halaman: '/foto/uji/halaman.jpg',
  webp: '/foto/uji/gambar.webp',
};

export const fotoUji: Feature = [
  route(
    `GET ${FOTO_UJI.halaman}`,
    { headers: [] },
    () => new Reply(200, { 'content-type': 'text/html; charset=utf-8' }, '<!doctype html><title>Masuk</title>'),
  ),
  route(`GET ${FOTO_UJI.webp}`, { headers: [] }, async () => {
    const bytes = await lukis({ lebar: 60, tinggi: 80 }, 'WEBP', (kuas) => kuas.kotak([0, 0, 60, 80], '#3f7040'));
    return new Reply(200, { 'content-type': 'image/webp' }, bytes);
  }),
];
