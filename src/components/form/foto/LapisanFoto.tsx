import { useCallback, useEffect, useRef, useState } from 'react';

import { titikDiBumi } from '@/components/lokasi/isian-koordinat';
import { useAppWindow } from '@/platform/app-window';
import type { Form } from '@/shared/form/form';
import { allPhotos, isNewPhoto, mapPhotos, photosAt, type NewPhoto, type WithPhotos } from '@/shared/form/photos';
import { useValue } from '@/shared/form/use-form';
import { simpanHasilKamera } from '@/shared/foto/album/hasil-kamera';
import { berkasFoto, tertidurSejak } from '@/shared/foto/picked-photo';
import { notifyWatermarkError } from '@/shared/foto/stempel/peringatan';
import { stempelFoto } from '@/shared/foto/stempel/stempel';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { alamatTitik } from '@/shared/lokasi/reverse-geocode';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { milikForm } from '@/shared/media/folder-foto';

import { SumberLokasi } from '../SumberLokasi';

interface LapisanFotoProps<Isian> {
  form: Form<Isian>;
  lokasi: PenampungLokasi;
  /**
   * Where a photo without a position of its own was taken, as far as the form knows: the point that the user has set, or
   * the substation's. Without it, or where it is null, the phone's position stands in.
   */
  titik?: (isian: Isian) => Koordinat | null;
  /** What a warning calls the photo in a place. Without it, the place's own name. */
  namaFoto?: (tempat: string, isian: Isian) => string;
}

/**
 * The invisible part of a form with photos: it follows the position, stamps the camera photos and deletes the files that
 * the form no longer needs. A save waits for the stamps, so every such form must have it.
 */
export function LapisanFoto<Isian extends WithPhotos>(props: LapisanFotoProps<Isian>) {
  const { form, lokasi, titik, namaFoto = (tempat) => tempat } = props;
  const menunggu = useValue(form, (isian) => fotoBaru(isian).filter(({ stage }) => stage === 'waiting'));
  const [distempel] = useState(() => new Set<string>());
  const berkas = useBerkasFoto(form, distempel);
  const dimulai = useRef(new Set<string>());

  /** Returns undefined when the photo was retaken or removed while it was stamped. */
  function cari({ key }: NewPhoto): NewPhoto | undefined {
    // A save goes on without its screen, which a sign-out has taken away.
    if (!berkas.terbuka() && form.getState().status !== 'saving') return undefined;
    return fotoBaru(form.read()).find((foto) => foto.key === key);
  }

  function ubah({ key }: NewPhoto, perubahan: Partial<NewPhoto>): void {
    const photos = mapPhotos(form.read().photos, (foto) =>
      foto.key === key && isNewPhoto(foto) ? { ...foto, ...perubahan } : foto,
    );
    form.fill({ photos } as Partial<Isian>);
  }

  function gagal(foto: NewPhoto): void {
    const kini = cari(foto);
    if (!kini) return berkas.buang(foto.uri);
    notifyWatermarkError(kini.label ?? '', form.getState().recordId);
    ubah(foto, { stage: 'unstamped' });
  }

  async function stempel(foto: NewPhoto): Promise<void> {
    const isian = form.read();
    const tempat = Object.keys(isian.photos).find((nama) => photosAt(isian, nama).some(({ key }) => key === foto.key));
    if (tempat === undefined) return;
    // The phone may go off before the stamp is there.
    ubah(foto, { label: namaFoto(tempat, isian) });
    const letakHp = tertidurSejak(foto.stampedAt) ? null : lokasi.get().location;
    const letak = titikDiBumi(foto.latitude, foto.longitude) ?? titik?.(form.read()) ?? letakHp;
    const address = letak && (await alamatTitik(letak));
    if (!cari(foto)) return;

    distempel.add(foto.uri);
    const { accuracy, stampedAt: timestamp } = foto;
    const isi = { latitude: letak?.latitude, longitude: letak?.longitude, accuracy, timestamp, address };
    const { status, uri } = await stempelFoto({ photoUri: foto.uri, ...isi });
    if (status === 'gagal') return gagal(foto);
    if (cari(foto)) ubah(foto, { stage: 'ready', uri });
    else void buangSementara(uri);
    berkas.buang(foto.uri);
  }

  useEffect(() => {
    for (const foto of menunggu) {
      if (dimulai.current.has(foto.key)) continue;
      dimulai.current.add(foto.key);
      void stempel(foto);
    }
  });
  return <SumberLokasi penampung={lokasi} />;
}

const fotoBaru = (isian: WithPhotos) => allPhotos(isian).filter(isNewPhoto);

/** Lists the files that the form may delete: not a draft's copies, nor a photo that a running stamp still reads. */
const berkasMilikForm = (isian: WithPhotos, distempel: ReadonlySet<string>) =>
  fotoBaru(isian)
    .filter(({ stage, uri }) => !(stage === 'waiting' && distempel.has(uri)))
    .flatMap(berkasFoto)
    .filter(milikForm);

const TANPA_STEMPEL: ReadonlySet<string> = new Set();

/** A photo that gets no stamp is final at once. Only what the camera has just taken is copied, and only once. */
function salinKeAlbum(isian: WithPhotos): void {
  for (const { stage, uri } of fotoBaru(isian)) if (stage === 'ready') void simpanHasilKamera(uri, uri);
}

/**
 * Copies camera photos to the phone's album, if the user wants that, and deletes the photos' files with the form: drafts and the
 * queue have their own copies. A file that the form has given up goes no earlier, because the copy that is kept of the form may still
 * name it when the phone goes off. A form whose screen was taken away leaves its files to that copy. `LapisanFoto` does it too; a form
 * whose photos get no stamp calls it alone.
 */
export function useBerkasFoto<Isian extends WithPhotos>(form: Form<Isian>, distempel = TANPA_STEMPEL) {
  const layar = useRef<'terbuka' | 'ditinggalkan' | 'diambil'>('ditinggalkan');
  const appWindow = useAppWindow();
  const [usang] = useState(() => new Set<string>());
  const buang = useCallback(
    (uri: string) => {
      if (layar.current === 'ditinggalkan') void buangSementara(uri);
      else usang.add(uri);
    },
    [usang],
  );
  useEffect(() => {
    layar.current = 'terbuka';
    const berhenti = form.subscribe(({ values }, sebelum) => {
      if (values.photos === sebelum.values.photos) return;
      salinKeAlbum(values);
      berkasMilikForm(sebelum.values, distempel).forEach(buang);
    });
    return () => {
      layar.current = appWindow.isOpen ? 'ditinggalkan' : 'diambil';
      berhenti();
      const { status, draft } = form.getState();
      if (status === 'saving' || layar.current === 'diambil') return;
      // On a full phone, a draft that was opened again may have got no photos of its own.
      const milikDraf = JSON.stringify(draft?.saved?.data ?? '');
      const berkas = [...usang, ...berkasMilikForm(form.read(), distempel)];
      void buangSementara(...berkas.filter((uri) => !milikDraf.includes(uri)));
    };
  }, [form, distempel, appWindow, usang, buang]);
  return { terbuka: () => layar.current === 'terbuka', buang };
}
