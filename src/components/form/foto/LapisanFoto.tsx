import { useEffect, useRef, useState } from 'react';

import { files } from '@/platform/files';
import type { Form } from '@/shared/form/form';
import { allPhotos, isNewPhoto, mapPhotos, type NewPhoto, type WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import { notifyWatermarkError } from '@/shared/foto/stempel/peringatan';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { buangSementara } from '@/shared/media/berkas-sementara';

import { SumberLokasi } from '../SumberLokasi';
import { LapisanStempelGps, type CalonStempel } from './LapisanStempelGps';

interface LapisanFotoProps<Isian> {
  form: Form<Isian>;
  lokasi: PenampungLokasi;
  /** For a form whose stamps fall back on its own point instead of the phone's. */
  titik?: (isian: Isian) => Koordinat | null;
  alamatHanyaBilaDekat?: boolean;
  /** What a warning calls the photo in a place. Without it, the place's own name. */
  namaFoto?: (tempat: string, isian: Isian) => string;
}

/**
 * The invisible part of a form with photos: it follows the position, stamps the camera photos and deletes the files that
 * the form no longer needs. A save waits for the stamps, so every such form must have it.
 */
export function LapisanFoto<Isian extends WithPhotos>(props: LapisanFotoProps<Isian>) {
  const { form, lokasi, titik, alamatHanyaBilaDekat, namaFoto = (tempat) => tempat } = props;
  const menunggu = useValue(form, (isian) => fotoBaru(isian).filter(({ stage }) => stage === 'waiting'));
  const cadangan = useValue(form, (isian) => (menunggu.length > 0 ? titik?.(isian) : undefined));
  const [distempel] = useState(() => new Set<string>());
  const terbuka = useBerkasSementara(form, distempel);

  /** Finds the photo's place. Returns undefined when it was retaken or removed while it was stamped. */
  function tempatDari({ kunci }: CalonStempel): string | undefined {
    if (!terbuka.current) return undefined;
    const { photos } = form.read();
    return Object.keys(photos).find((tempat) => photos[tempat]!.some(({ key }) => key === kunci));
  }

  function ubah({ kunci }: CalonStempel, perubahan: Partial<NewPhoto>): void {
    const photos = mapPhotos(form.read().photos, (foto) =>
      foto.key === kunci && isNewPhoto(foto) ? { ...foto, ...perubahan } : foto,
    );
    form.fill({ photos } as Partial<Isian>);
  }

  function onStamped(calon: CalonStempel, uri: string): void {
    if (tempatDari(calon) === undefined) void buangSementara(uri);
    else ubah(calon, { stage: 'ready', uri });
    void buangSementara(calon.photoUri);
  }

  function onError(calon: CalonStempel): void {
    const tempat = tempatDari(calon);
    if (tempat === undefined) return void buangSementara(calon.photoUri);
    const label = namaFoto(tempat, form.read());
    notifyWatermarkError(label, form.getState().recordId);
    ubah(calon, { stage: 'unstamped', label });
  }

  return (
    <>
      <SumberLokasi penampung={lokasi} />
      <LapisanStempelGps
        penampung={lokasi}
        calon={menunggu.map(sebagaiCalon)}
        titik={cadangan}
        onMulai={({ photoUri }) => distempel.add(photoUri)}
        alamatHanyaBilaDekat={alamatHanyaBilaDekat}
        onStamped={onStamped}
        onError={onError}
      />
    </>
  );
}

const fotoBaru = (isian: WithPhotos) => allPhotos(isian).filter(isNewPhoto);

function sebagaiCalon({ key, uri, stampedAt, latitude, longitude, accuracy }: NewPhoto): CalonStempel {
  return { kunci: key, photoUri: uri, timestamp: stampedAt, latitude, longitude, accuracy };
}

/** Lists the files that the form may delete: not a draft's copies, nor a photo that a running stamp still reads. */
const berkasMilikForm = (isian: WithPhotos, distempel: ReadonlySet<string>) =>
  fotoBaru(isian)
    .filter(({ stage, uri }) => !(stage === 'waiting' && distempel.has(uri)) && uri.startsWith(files.cache))
    .map(({ uri }) => uri);

const TANPA_STEMPEL: ReadonlySet<string> = new Set();

/**
 * Deletes a photo's file when it leaves the form, and the rest with the form: drafts and the queue have their own copies.
 * `LapisanFoto` does it too; a form whose photos get no stamp calls it alone.
 */
export function useBerkasSementara<Isian extends WithPhotos>(form: Form<Isian>, distempel = TANPA_STEMPEL) {
  const terbuka = useRef(false);
  useEffect(() => {
    terbuka.current = true;
    const berhenti = form.subscribe(({ values }, sebelum) => {
      if (values.photos === sebelum.values.photos) return;
      const dipakai = allPhotos(values).map(({ uri }) => uri);
      void buangSementara(...berkasMilikForm(sebelum.values, distempel).filter((uri) => !dipakai.includes(uri)));
    });
    return () => {
      terbuka.current = false;
      berhenti();
      if (form.getState().status !== 'saving') void buangSementara(...berkasMilikForm(form.read(), distempel));
    };
  }, [form, distempel]);
  return terbuka;
}
