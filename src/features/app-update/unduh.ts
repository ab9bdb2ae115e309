import { files } from '@/platform/files';
import { installer } from '@/platform/installer';
import { failureMessage } from '@/shared/monitoring/log';
import { galatRuang } from '@/shared/util/penuh';
import { tunggu } from '@/shared/util/tunggu';

export type AlasanGagal = 'server' | 'ruang' | 'tidak-utuh' | 'jaringan' | 'pemasang';

export class GagalPasangApk extends Error {
  override readonly name = 'GagalPasangApk';

  constructor(
    readonly alasan: AlasanGagal,
    message: string,
  ) {
    super(message);
  }
}

const MAKS_COBA = 5;
const JEDA_MS = 1500;

export interface Unduhan {
  url: string;
  berkas: string;
  /** The size of the whole package in bytes, or 0 while it isn't known. The download keeps it up to date. */
  ukuran: number;
  /** Hears of each change of `ukuran`, so that a later run can resume. */
  onUkuran: (ukuran: number) => void;
  onPersen?: (persen: number) => void;
}

/** A try after which there is another one. Without a reason it says nothing about why the download fails. */
interface Gagal {
  catatan: string;
  alasan?: 'jaringan' | 'tidak-utuh';
}

/** 0 for a file that is missing or can't be read. */
export async function ukuranBerkas(berkas: string): Promise<number> {
  return (await files.info(berkas).catch(() => null))?.size ?? 0;
}

/**
 * Whether the file is the whole package. A public Wi-Fi answers every request with its login page and status 200, which has the
 * announced size too. A package is a ZIP archive.
 */
async function paketUtuh({ berkas, ukuran }: Unduhan, ada: number): Promise<boolean> {
  return ukuran > 0 && ada === ukuran && String.fromCharCode(...(await files.readPart(berkas, 0, 2))) === 'PK';
}

const sementara = (status: number) => status === 408 || status === 429 || status >= 500;

function ingatUkuran(unduhan: Unduhan, ukuran: number): void {
  unduhan.ukuran = ukuran;
  unduhan.onUkuran(ukuran);
}

/** Runs one transfer. Gives its status, or says that the server began the file again instead of sending its rest. */
async function ambil(unduhan: Unduhan, offset: number): Promise<number | 'range-diabaikan'> {
  const batal = new AbortController();
  function onProgress(ditulis: number, total: number): void {
    if (total <= offset) return;
    if (total !== unduhan.ukuran) {
      if (offset > 0) return batal.abort();
      ingatUkuran(unduhan, total);
    }
    unduhan.onPersen?.(Math.min(100, Math.floor((ditulis * 100) / total)));
  }

  try {
    const status = await installer.transfer(unduhan.url, unduhan.berkas, { offset, onProgress, signal: batal.signal });
    if (batal.signal.aborted || (offset > 0 && status === 200)) return 'range-diabaikan';
    if (status === null) throw new Error('unduhan dibatalkan');
    return status;
  } catch (failure) {
    if (batal.signal.aborted && !galatRuang(failureMessage(failure))) return 'range-diabaikan';
    throw failure;
  }
}

/** Judges a transfer that has ended, and removes what can't be resumed. Null when the package is whole. */
async function nilai(unduhan: Unduhan, offset: number, status: number | 'range-diabaikan'): Promise<Gagal | null> {
  const { berkas, ukuran } = unduhan;
  if (status === 200 || status === 206) {
    const ada = await ukuranBerkas(berkas);
    if (await paketUtuh(unduhan, ada)) return null;
    if (ada >= ukuran) await files.remove(berkas);
    return { catatan: `berkas ${ada} dari ${ukuran || '?'} byte`, alasan: 'tidak-utuh' };
  }

  await files.remove(berkas);
  if (status === 'range-diabaikan') return { catatan: 'server mengabaikan Range — unduh ulang bersih' };
  // What was taken for the size of the package was that of an error page.
  if (offset === 0) ingatUkuran(unduhan, 0);
  if (status === 416 || sementara(status)) return { catatan: `HTTP ${status}` };
  throw new GagalPasangApk('server', `unduhan APK ditolak server (HTTP ${status})`);
}

/** One try, from where the file ends. Null when the package is whole. It throws where another try would be in vain. */
async function coba(unduhan: Unduhan): Promise<Gagal | null> {
  const { berkas, ukuran } = unduhan;
  const ada = await ukuranBerkas(berkas);
  if (await paketUtuh(unduhan, ada)) return null;
  if (ada >= ukuran) await files.remove(berkas);
  const offset = ada < ukuran ? ada : 0;

  try {
    return await nilai(unduhan, offset, await ambil(unduhan, offset));
  } catch (failure) {
    if (failure instanceof GagalPasangApk) throw failure;
    const catatan = failureMessage(failure);
    if (!galatRuang(catatan)) return { catatan, alasan: 'jaringan' };
    await files.remove(berkas);
    throw new GagalPasangApk('ruang', catatan);
  }
}

/** Downloads a package until its size is right, and returns that size. What has arrived is never fetched again. */
export async function unduhUtuh(unduhan: Unduhan): Promise<number> {
  let terakhir: Required<Gagal> = { catatan: '', alasan: 'jaringan' };
  for (let ke = 0; ke < MAKS_COBA; ke++) {
    if (ke > 0) await tunggu(JEDA_MS * ke);
    const gagal = await coba(unduhan);
    if (!gagal) return unduhan.ukuran;
    terakhir = { ...terakhir, ...gagal };
  }
  throw new GagalPasangApk(terakhir.alasan, terakhir.catatan);
}
