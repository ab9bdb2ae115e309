import { useEffect, useState } from 'react';
import { createStore, type StoreApi } from 'zustand/vanilla';

import type { Form } from '@/shared/form/form';
import { newPhotoAt, type WithPhotos } from '@/shared/form/photos';
import { fotoUntukUnggah } from '@/shared/foto-queue/hash';
import { buatPembangunKolase, type CollageInput } from '@/shared/foto/kolase/kolase';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

type Panel = 'sebelum' | 'sesudah' | 'batang';

/** The addresses of the photos that an edited report has, at full width. */
type Tersimpan = Partial<Record<Panel, string | null>>;

export interface Kolase {
  keadaan: StoreApi<{ uri: string | null; isBuilding: boolean }>;
  /**
   * Gives the collage of the present photos, or null when there is none. Calls `saatDibangun` when it must be built
   * first.
   */
  untukKirim(this: void, saatDibangun: () => void): Promise<string | null>;
}

/**
 * Returns the collage's photos, or null while one is missing or has no stamp yet, or none is new. An edit takes what there
 * is: half a collage says less, but the old one would go on showing the photo that was replaced.
 */
function bahanKolase(isian: WithPhotos, panel: readonly Panel[], tersimpan?: Tersimpan): CollageInput | null {
  const baru = panel.map((tempat) => newPhotoAt(isian, tempat));
  if (!baru.some(Boolean) || baru.some((foto) => foto?.stage === 'waiting')) return null;
  const [sebelumUri, sesudahUri, batangUri] = panel.map((tempat, ke) => baru[ke]?.uri ?? tersimpan?.[tempat]);
  if (tersimpan) return { sebelumUri, sesudahUri, batangUri, sebagian: true };
  return baru.every((foto) => foto?.stage === 'ready') ? { sebelumUri, sesudahUri, batangUri } : null;
}

/** A large collage is made smaller before it is sent. That is the slowest step of a save, so it is done ahead too. */
async function siapUnggah(uri: string | null): Promise<string | null> {
  if (!uri) return null;
  const kecil = await fotoUntukUnggah(uri).catch(() => uri);
  if (kecil !== uri) void buangSementara(uri);
  return kecil;
}

function buatKolase(bahanKini: () => CollageInput | null) {
  const keadaan: Kolase['keadaan'] = createStore(() => ({ uri: null as string | null, isBuilding: false }));
  const pembangun = buatPembangunKolase();
  let bahan: CollageInput | null = null;
  let berjalan: Promise<string | null> | null = null;

  function bangun(input: CollageInput): Promise<string | null> {
    const ini = pembangun
      .build(input)
      .then(siapUnggah)
      .then((uri) => {
        if (berjalan !== ini) {
          if (uri) void buangSementara(uri);
          return null;
        }
        berjalan = null;
        keadaan.setState({ uri, isBuilding: false });
        return uri;
      });
    berjalan = ini;
    keadaan.setState({ isBuilding: true });
    return ini;
  }

  function buang(): void {
    const { uri } = keadaan.getState();
    if (uri) void buangSementara(uri);
    pembangun.batal();
    bahan = berjalan = null;
    keadaan.setState({ uri: null, isBuilding: false });
  }

  /** A collage belongs to the photos that it was made of, and goes when one of them changes. */
  function ikutiFoto(): void {
    const baru = bahanKini();
    if (JSON.stringify(baru) === JSON.stringify(bahan)) return;
    buang();
    bahan = baru;
    if (bahan) void bangun(bahan);
  }

  function untukKirim(saatDibangun: () => void): Promise<string | null> {
    ikutiFoto();
    const { uri } = keadaan.getState();
    if (uri || !bahan) return Promise.resolve(uri);
    saatDibangun();
    return berjalan ?? bangun(bahan);
  }

  return { keadaan, untukKirim, ikutiFoto, buang };
}

/** Builds the collage of these places as soon as their photos are final, so that a save seldom waits for it. */
export function useCollageBuilder(form: Form<WithPhotos>, panel: readonly Panel[], tersimpan?: Tersimpan): Kolase {
  const bahanKini = useFungsiStabil(() => bahanKolase(form.read(), panel, tersimpan));
  const [kolase] = useState(() => buatKolase(bahanKini));
  useEffect(() => {
    // A running save reads the collage's file, which must stay until it is done.
    const berhenti = form.subscribe(({ status }) => status === 'filling' && kolase.ikutiFoto());
    return () => {
      berhenti();
      if (form.getState().status !== 'saving') kolase.buang();
    };
  }, [form, kolase]);
  return kolase;
}
