import { failureText, log } from '@/shared/monitoring/log';
import { SudahTerkirimError } from '@/shared/sync/tanda-terima';

import type { HasilSusulan } from '../aturan/susulan';
import { useSusulanDraft, type DrafSusulan } from '../data/draf-susulan';
import { catatSusulan, type HasilSusulanBaru } from './susulan';

function hasilDariDraf(hasil: HasilSusulan): HasilSusulanBaru {
  const { objek, asetGarduId, kodeGardu } = hasil;
  return {
    id: hasil.id,
    kondisi: hasil.kondisi,
    penyulang: hasil.penyulang,
    zona: hasil.zona,
    segmen: hasil.segmen,
    segmenTerdaftar: hasil.segmenTerdaftar,
    tiangId: hasil.tiangId,
    kodeTiang: hasil.kodeTiang,
    latitude: hasil.latitude,
    longitude: hasil.longitude,
    catatan: hasil.catatan,
    items: hasil.items,
    fotoUri: hasil.fotoUri,
    evidenUris: hasil.evidenUris ?? [],
    ulp: hasil.ulpSegmen,
    gardu: objek === 'GARDU' && asetGarduId ? { id: asetGarduId, kodeGardu: kodeGardu ?? '' } : null,
  };
}

/**
 * Records a draft as a past patrol, and empties it. Once the patrol is stored, or was stored by an earlier try, it counts
 * as saved: a draft that can't be deleted now goes when it is next loaded.
 */
export async function simpanDrafSusulan(
  draft: DrafSusulan,
  { up3, ulp }: { up3: string; ulp: string },
  catatan: string,
): Promise<void> {
  const { id, userId, tanggalInspeksi } = draft;
  try {
    await catatSusulan({
      userId,
      sesiId: id,
      up3,
      ulp,
      tanggalInspeksi,
      hasil: draft.hasil.map(hasilDariDraf),
      penyulangTujuan: draft.penyulangTujuan ?? null,
      zonaTujuan: draft.zonaTujuan ?? null,
      segmenTujuan: draft.segmenTujuan ?? null,
      catatan: catatan || null,
    });
  } catch (failure) {
    if (!(failure instanceof SudahTerkirimError)) throw failure;
  }
  await useSusulanDraft
    .getState()
    .buang()
    .catch((failure: unknown) => {
      log.warn('[inspeksi-rutin] draf susulan gagal dibuang', { id, err: failureText(failure) });
      // What is added to a draft that was sent already would never be sent.
      useSusulanDraft.setState({ siap: false, draft: null });
    });
}
