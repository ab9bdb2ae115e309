import { renderHook } from '@testing-library/react-native';

import { useIsiDariGps } from '@/components/form/titik/use-isi-dari-gps';
import { useTitikDariFoto } from '@/components/form/titik/use-titik-dari-foto';
import { createForm } from '@/shared/form/form';
import { changePhotos, newPhoto, newPhotoAt, type WithPhotos } from '@/shared/form/photos';
import { buatPenampung } from '@/shared/lokasi/penampung';

import { rowToAsetGardu } from '../rekaman';
import { isianGarduBaru, pilihAset, titikGardu, type IsianGardu } from './isian';

const BARU = { kind: 'new' } as const;
const MULAI = { asetGarduId: '', workOrderId: '' };
const SALAH = rowToAsetGardu({ id: 'g1', latitude: -3.9, longitude: 114.9 });
const TANPA_TITIK = rowToAsetGardu({ id: 'g2' });

test('a wrong substation that is put right in the office leaves the report where its photo was taken', () => {
  const form = createForm<IsianGardu & WithPhotos>(
    BARU,
    { ...isianGarduBaru(null, BARU, MULAI), photos: {} },
    'filling',
  );
  const lokasi = buatPenampung();
  const berada = (latitude: number) =>
    lokasi.set({
      location: { latitude, longitude: 114.5, accuracy: 5, timestamp: 0 },
      isLoading: false,
      isRequested: false,
      error: null,
    });
  renderHook(() => {
    useIsiDariGps(form, lokasi);
    useTitikDariFoto(form, {
      lokasi,
      fotoUtama: (isian) => newPhotoAt(isian, 'sebelum'),
      aturan: titikGardu,
      terikat: ({ asetGarduId }) => asetGarduId,
    });
  });

  berada(-3.3);
  form.change((isian) => pilihAset(SALAH, isian));
  const foto = { uri: 'a.jpg', width: 3, height: 4, source: 'camera', latitude: -3.3, longitude: 114.5 } as const;
  form.change(changePhotos('sebelum', () => [newPhoto(foto)]));
  expect(form.read().latitude).toBe('-3.9');

  berada(-3.7);
  form.change((isian) => pilihAset(TANPA_TITIK, isian));
  expect(form.read().latitude).toBe('-3.3');
});
