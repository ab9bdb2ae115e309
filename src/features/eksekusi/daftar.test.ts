import { versiFoto } from '@/shared/foto/alamat';

import { pickThumbnail, ringkasPekerjaan } from './daftar';
import { VARIAN_P0 } from './varian';

test.each([
  [{ eksekusi: 'PANGKAS', jenisPohon: 'Mangga', jumlah: 3 }, 'Pangkas Mangga × 3'],
  [{ eksekusi: 'tebang', jumlah: 0 }, 'Tebang'],
  [{ jumlah: 2 }, '× 2'],
  [{ jenisPohon: '' }, '—'],
])('the work %j reads "%s"', (row, teks) => {
  expect(ringkasPekerjaan({ id: 'r1', ...row })).toBe(teks);
});

const diServer = (tempat: string, url: string) => `/laporan-eksekusi-p0/r1/foto/${tempat}?w=200&v=${versiFoto(url)}`;

test.each([
  [{ collageUrl: 'k', thumbnailUrl: 't' }, {}, diServer('collage', 'k')],
  [{ fotoSebelumUrls: ['a'], fotoSesudahUrls: ['b'] }, {}, diServer('sesudah/0', 'b')],
  [{ collageUrl: 'k' }, { sebelum: 'file:///a.jpg', sesudah: 'file:///b.jpg' }, 'file:///b.jpg'],
  [{ fotoSebelumUrls: ['file:///a.jpg'] }, {}, 'file:///a.jpg'],
  [{ fotoSebelumUrls: [] }, {}, undefined],
])('%j with the queued photos %j is shown by %s', (row, antre, alamat) => {
  expect(
    pickThumbnail(VARIAN_P0, { id: 'r1', ...row }, { width: 200, antre })
      ?.split('/api')
      .at(-1),
  ).toBe(alamat);
});
