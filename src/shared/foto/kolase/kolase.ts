import { draw } from '@/platform/drawing';
import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { KUALITAS_JPEG, simpanGambar } from '@/shared/foto/melukis';
import { salinFoto } from '@/shared/foto/salin-foto';
import { alamatWeb } from '@/shared/media/berkas-foto';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';
import { failureText, log } from '@/shared/monitoring/log';

import { lukisKolase, ukuranTangkap, type JenisPanel, type Panel } from './lukis';

const URUTAN: readonly JenisPanel[] = ['sebelum', 'sesudah', 'batang'];

const BATAS_MUAT_MS = 12_000;
const BATAS_BANGUN_MS = 20_000;

/** Each photo is a file on the phone or an address on the server. Without headers of its own it gets the session's. */
export interface CollageInput {
  sebelumUri?: string | null;
  sesudahUri?: string | null;
  batangUri?: string | null;
  /** Leaves out the photos that can't be read. Otherwise there is no collage without them. */
  sebagian?: boolean;
  sebelumHeaders?: HeaderHttp;
  sesudahHeaders?: HeaderHttp;
  batangHeaders?: HeaderHttp;
}

interface Bahan {
  jenis: JenisPanel;
  uri: string;
}

/** What a photo that can't be read means for the collage: a failure, or null for a photo that is left out. */
type Lewati = (failure: unknown) => null;

async function lukis(bahan: readonly Bahan[], lewati: Lewati, signal: AbortSignal): Promise<Uint8Array> {
  return draw(async (studio) => {
    const panel: Panel[] = [];
    for (const { jenis, uri } of bahan) {
      if (signal.aborted) throw new Error('collage dibatalkan');
      const foto = await studio.open(uri).catch(lewati);
      if (foto) panel.push({ jenis, foto });
    }
    if (panel.length === 0) throw new Error('tidak ada foto yang terbaca');
    const ukuran = ukuranTangkap(panel.map(({ foto }) => foto));
    try {
      return await studio.render(ukuran, (kanvas) => lukisKolase(kanvas, panel, ukuran), KUALITAS_JPEG);
    } catch (failure) {
      log.error('collage: captureRef gagal', failure, { canvasWidth: ukuran.width });
      throw failure;
    }
  });
}

/** Rejects when a photo that must be in it can't be read: a collage with a black panel would pass for evidence. */
async function buatKolase(input: CollageInput, signal: AbortSignal): Promise<string> {
  const unduhan = new AbortController();
  const hentikanUnduhan = () => unduhan.abort();
  const batas = setTimeout(hentikanUnduhan, BATAS_MUAT_MS);
  signal.addEventListener('abort', hentikanUnduhan);
  const sementara: string[] = [];

  async function siapkan(jenis: JenisPanel, url: string): Promise<Bahan> {
    if (!alamatWeb(url)) return { jenis, uri: url };
    const uri = alamatSementara('collage-bahan-', 'jpg');
    sementara.push(uri);
    await salinFoto(url, () => uri, { headers: input[`${jenis}Headers`], signal: unduhan.signal });
    return { jenis, uri };
  }

  const lewati: Lewati = (failure) => {
    if (!input.sebagian) throw failure;
    return null;
  };
  const bahan = URUTAN.flatMap((jenis) => {
    const url = input[`${jenis}Uri`];
    return url ? [siapkan(jenis, url).catch(lewati)] : [];
  });
  try {
    const siap = (await Promise.all(bahan)).filter((satu) => satu !== null);
    return await simpanGambar('collage', await lukis(siap, lewati, signal));
  } finally {
    clearTimeout(batas);
    hentikanUnduhan();
    await Promise.allSettled(bahan);
    await buangSementara(...sementara);
  }
}

export interface PembangunKolase {
  /**
   * The collage's file. Null when it failed, took too long, or was replaced by a newer call: a report goes on without
   * one. Never rejects.
   */
  build: (input: CollageInput) => Promise<string | null>;
  /** Ends a running build with null. */
  batal: () => void;
}

/** Builds the before and after collages of one form, one at a time. */
export function buatPembangunKolase(): PembangunKolase {
  let berjalan: AbortController | undefined;
  const batal = () => berjalan?.abort();

  function build(input: CollageInput): Promise<string | null> {
    batal();
    const kendali = new AbortController();
    const { signal } = kendali;
    berjalan = kendali;
    const batas = setTimeout(() => {
      log.warn('collage melewati batas waktu — submit lanjut tanpa collage');
      kendali.abort();
    }, BATAS_BANGUN_MS);

    return new Promise<string | null>((selesai) => {
      signal.addEventListener('abort', () => selesai(null));
      buatKolase(input, signal).then(
        (uri) => (signal.aborted ? buangSementara(uri) : selesai(uri)),
        (failure: unknown) => {
          if (!signal.aborted) log.warn('collage gagal dibangun', { error: failureText(failure) });
          selesai(null);
        },
      );
    }).finally(() => clearTimeout(batas));
  }

  return { build, batal };
}
