import { draw } from '@/platform/drawing';
import type { Studio } from '@/platform/drawing/types';
import { simpanHasilKamera } from '@/shared/foto/album/hasil-kamera';
import { KUALITAS_JPEG, simpanGambar } from '@/shared/foto/melukis';
import { batasUkuran } from '@/shared/media/rencana-foto';
import { failureText, log } from '@/shared/monitoring/log';
import { dalamBatasDiDepan } from '@/shared/util/batas-di-depan';
import { dalamBatas } from '@/shared/util/batas-waktu';

import { barisStempel, type StempelFoto } from './isi';
import { lukisStempel, SISI_PETA, type Minimap } from './lukis';
import { ubinPeta, type UbinPeta } from './peta';

const TUNGGU_PETA_MS = 5000;
const JEDA_ULANG_MS = 250;

export interface PermintaanStempel extends StempelFoto {
  /** The file as the camera made it. It stays as it is. */
  photoUri: string;
}

export interface HasilStempel {
  status: 'distempel' | 'gagal';
  /** The photo to go on with: a new file, or after a failure the one that was given. */
  uri: string;
}

type Ubin = UbinPeta[] | 'kosong' | 'tanpa-posisi';

async function cariUbin({ latitude, longitude }: StempelFoto): Promise<Ubin> {
  if (typeof latitude !== 'number' || typeof longitude !== 'number') return 'tanpa-posisi';
  if (!(Math.abs(latitude) <= 90 && Number.isFinite(longitude))) return 'tanpa-posisi';
  return (await dalamBatas(ubinPeta(latitude, longitude, SISI_PETA), TUNGGU_PETA_MS)) ?? 'kosong';
}

async function bukaPeta(studio: Studio, dicari: Ubin): Promise<Minimap> {
  if (typeof dicari === 'string') return { status: dicari };
  try {
    const ubin = [];
    for (const { uri, ...letak } of dicari) ubin.push({ gambar: await studio.open(uri), ...letak });
    return { status: 'ada', ubin };
  } catch {
    // When a tile is broken, the stamp is still made, with an empty map.
    return { status: 'kosong' };
  }
}

/**
 * Burns time, place and a small map into a copy of a camera photo, and passes the result on to the phone's album if the
 * user wants that. Never rejects: a photo without its stamp is still evidence.
 */
export async function stempelFoto({ photoUri, ...stempel }: PermintaanStempel): Promise<HasilStempel> {
  const isi = barisStempel(stempel);
  const ubin = await cariUbin(stempel);

  async function coba(): Promise<HasilStempel> {
    const jpeg = await draw(async (studio) => {
      const foto = await studio.open(photoUri);
      const peta = await bukaPeta(studio, ubin);
      const ukuran = batasUkuran(foto.width, foto.height) ?? foto;
      return studio.render(ukuran, (kanvas) => lukisStempel(kanvas, { ukuran, foto, isi, peta }), KUALITAS_JPEG);
    });
    return { status: 'distempel', uri: await simpanGambar('stempel', jpeg) };
  }

  const hasil = await coba()
    .catch(async (failure: unknown) => {
      log.warn('watermark capture gagal — coba ulang', { error: failureText(failure) });
      await dalamBatasDiDepan(new Promise(() => {}), JEDA_ULANG_MS);
      return coba();
    })
    .catch((failure: unknown): HasilStempel => {
      log.error('watermark capture gagal permanen — foto dipakai tanpa stempel', failure, {
        error: failureText(failure),
      });
      return { status: 'gagal', uri: photoUri };
    });
  void simpanHasilKamera(photoUri, hasil.uri);
  return hasil;
}
