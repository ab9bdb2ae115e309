import { files } from '@/platform/files';
import { buatPembangunKolase } from '@/shared/foto/kolase/kolase';
import { stempelFoto } from '@/shared/foto/stempel/stempel';

/** Coloured noise, which costs an encoder about as much as foliage does. */
async function buatFoto(width: number, height: number): Promise<string> {
  const derau = new ImageData(width / 4, height / 4);
  derau.data.forEach((_, at) => (derau.data[at] = at % 4 === 3 ? 255 : Math.random() * 255));
  const kanvas = new OffscreenCanvas(width, height);
  kanvas.getContext('2d')!.drawImage(await createImageBitmap(derau), 0, 0, width, height);
  const jpeg = await kanvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 });
  const uri = `${files.cache}foto-${width}.jpg`;
  await files.writeBytes(uri, new Uint8Array(await jpeg.arrayBuffer()));
  return uri;
}

/** Milliseconds until the work has made its picture. */
async function waktu(kerja: () => Promise<boolean>): Promise<number> {
  const mulai = performance.now();
  if (!(await kerja())) throw new Error('No picture was made.');
  return performance.now() - mulai;
}

const tempat = { latitude: -3.3167, longitude: 114.5901, accuracy: 4.5, address: 'Jl. Melati No. 5, Lawaro Kota' };

const uji = {
  buatFoto,
  waktuStempel: (photoUri: string) =>
    waktu(async () => (await stempelFoto({ photoUri, ...tempat })).status === 'distempel'),
  waktuKolase: (uri: string) =>
    waktu(async () => (await buatPembangunKolase().build({ sebelumUri: uri, sesudahUri: uri })) !== null),
};

declare global {
  var ujiFoto: typeof uji;
}

globalThis.ujiFoto = uji;
