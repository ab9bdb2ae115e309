import type { QueryClient } from '@tanstack/react-query';

import { asetJtmCache } from '@/features/aset-jtm/data/berkas';
import { hasilTakPasti } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { harusOnline, OnlineRequiredError } from '@/shared/laporan/online';
import { adaJaringan } from '@/shared/network/net';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { SECOND_MS } from '@/shared/util/durasi';
import { same } from '@/shared/versi/bentrok';
import { pesanBentrokLangsung } from '@/shared/versi/bentrok-langsung';

import { asetTiangApi, asetTiangTulisApi } from './api';
import { idTiangDi } from './cari-buatan';
import { KUNCI_TIANG } from './data';
import {
  badanTambah,
  titikIsian,
  ubahanTiang,
  type IsianTambah,
  type IsianTiang,
  type UbahanTiang,
} from './form/isian';
import type { AsetTiang, DetailTiang } from './rekaman';

/** A pole that has moved also changes the lines that use it. */
export function segarkanTiang(client: QueryClient): void {
  asetJtmCache.tulisSegera(useAuth.getState().user?.id ?? '');
  for (const kunci of [KUNCI_TIANG, 'aset-jtm']) void client.invalidateQueries({ queryKey: [kunci] });
}

/** The poles that this phone has made. One that is recorded right after another may have got the same position. */
const buatanHpIni = new Set<string>();

interface VersiTiang extends AsetTiang {
  /** As a colleague has just made it. Only what the user has changed himself is saved over that. */
  dariRekan?: true;
}

/**
 * The pole as the server may have it: after a try without an answer, or a clash with a colleague's change, that is in one of
 * several ways.
 */
export type DiServer = readonly [AsetTiang, ...VersiTiang[]];

/** Whether a change may have been saved although no answer came. */
export const adaTakTerjawab = ([, ...lain]: DiServer): boolean => lain.some(({ dariRekan }) => !dariRekan);

/**
 * Keeps a new pole from being sent where it can't arrive, so that nobody need wonder later whether it has. A network without
 * internet may still lead to the server, so a small read decides.
 */
async function pastikanTersambung(): Promise<void> {
  if (adaJaringan()) return;
  const bacaan = asetTiangApi.daftar({}, { limit: 1, offset: 0 });
  await harusOnline(bacaan, 'Tidak bisa terhubung ke server. Cek koneksi Anda.');
}

/** A new pole that was sent without an answer, and that has turned out to be stored. */
interface TiangBuatan {
  /** As the register has it, and as the user has sent it last. */
  tiang: DetailTiang;
  terkirim: IsianTiang;
  diServer: DiServer;
}

/**
 * The pole of an earlier try is stored, and the form stands at another place by now. Only its user knows whether that is the next pole
 * or the right place of the same one, so nothing is sent before he has read this.
 */
export class TiangSebelumnyaTersimpan extends Error {
  override readonly name = 'TiangSebelumnyaTersimpan';

  constructor(
    readonly tiang: DetailTiang,
    readonly terkirim: IsianTiang,
  ) {
    const { kodeTiang } = tiang;
    super(
      `Tiang sebelumnya sudah tersimpan sebagai ${kodeTiang}. Kalau ini tiang lain, simpan sekali lagi. Kalau hanya titiknya yang salah, jangan simpan lagi: ubah ${kodeTiang} di Aset Tiang.`,
    );
  }
}

/** The pole of the register that stands where this one was sent to. */
async function cariTiang(terkirim: IsianTiang): Promise<DetailTiang | null> {
  const { latitude, longitude } = titikIsian(terkirim);
  if (latitude === null || longitude === null) return null;
  const ids = await idTiangDi({ lat: latitude, lng: longitude }, terkirim.kategori, terkirim.ulpKey);
  const id = ids.find((satu) => !buatanHpIni.has(satu));
  return id === undefined ? null : asetTiangApi.detail(id);
}

/** So long a new pole is looked for whose answer was lost. */
const SABAR_MS = 10 * SECOND_MS;

/** The same, if it is just as it was sent. Never fails. */
async function cariPersis(terkirim: IsianTiang): Promise<DetailTiang | null> {
  const kini = await cariTiang(terkirim).catch(() => null);
  return kini && Object.keys(ubahanTiang(kini, terkirim)).length === 0 ? kini : null;
}

async function cariBuatan(terkirim: IsianTiang): Promise<TiangBuatan | null> {
  const kini = await cariTiang(terkirim);
  // As the user has sent it: others may have changed the pole since.
  return kini && { tiang: kini, terkirim, diServer: [{ ...kini, ...ubahanTiang(kini, terkirim) }] };
}

/** Tells where the register has a new pole just as its form holds it, when the app ended before the answer. */
export async function sudahTersimpan({ takTerjawab, buatanLain, ...isian }: IsianTambah): Promise<string | false> {
  for (const id of buatanLain) buatanHpIni.add(id);
  const tiang = takTerjawab.length > 0 && (await cariPersis(isian));
  return tiang ? `Tiang terakhir Anda sudah tersimpan sebagai ${tiang.kodeTiang}.` : false;
}

type SimpanTiangBaru = (isian: IsianTiang, unit: { up3Key: string; ulpKey: string }) => Promise<string | null>;

const tambahTiang: SimpanTiangBaru = (isian, unit) => asetTiangTulisApi.tambah(badanTambah(isian, unit));

/** Where the saves without an answer are noted. A form that outlives the app keeps them itself. */
interface CatatanTakTerjawab {
  baca(this: void): readonly IsianTiang[];
  /** Is awaited before a save is sent. */
  tulis(this: void, takTerjawab: readonly IsianTiang[], buatanLain: readonly string[]): unknown;
}

function catatanSendiri(): CatatanTakTerjawab {
  let isi: readonly IsianTiang[] = [];
  return { baca: () => isi, tulis: (baru) => void (isi = baru) };
}

function setitik(satu: IsianTiang, lain: IsianTiang): boolean {
  const [{ latitude, longitude }, titik] = [titikIsian(satu), titikIsian(lain)];
  return latitude === titik.latitude && longitude === titik.longitude;
}

/**
 * Makes the save of one new pole, which answers its id. The server can't recognise a repeated request, so after one without
 * an answer the next save looks for the pole first, and sends only what the user has changed since. At another place it throws a
 * `TiangSebelumnyaTersimpan`, and the save after that makes the next pole.
 */
export function buatSimpanTiangBaru(
  client: QueryClient,
  { tambah = tambahTiang, takTerjawab = catatanSendiri() } = {},
): SimpanTiangBaru {
  let buatan: TiangBuatan | null = null;

  async function lanjutkan({ tiang, terkirim, diServer }: TiangBuatan, isian: IsianTiang): Promise<string> {
    const { id, kodeTiang } = tiang;
    if (terkirim.kategori !== isian.kategori || terkirim.ulpKey !== isian.ulpKey) {
      buatan = null;
      throw new Error(
        `Percobaan sebelumnya sudah tersimpan sebagai ${kodeTiang}, Tiang ${terkirim.kategori} di ULP ${terkirim.ulpKey}. Hapus dulu tiang itu, lalu simpan lagi.`,
      );
    }
    await simpanPerubahan(client, diServer, isian, (mungkin) => {
      buatan = { tiang, terkirim: isian, diServer: [...diServer, mungkin] };
    });
    return id;
  }

  /** Leaves the pole that was found as it was sent. From now on it counts as made, or the next save would find it again. */
  async function tinggalkan(ditemukan: TiangBuatan): Promise<never> {
    const { tiang, terkirim, diServer } = ditemukan;
    // The answer to what the user has corrected there may have been lost too.
    if (adaTakTerjawab(diServer)) await lanjutkan(ditemukan, terkirim);
    buatan = null;
    buatanHpIni.add(tiang.id);
    const sisa = takTerjawab.baca().filter((lain) => !setitik(lain, terkirim));
    await takTerjawab.tulis(sisa, [...buatanHpIni]);
    segarkanTiang(client);
    throw new TiangSebelumnyaTersimpan(tiang, terkirim);
  }

  return async (isian, unit) => {
    const sebelumnya = takTerjawab.baca();
    for (const terkirim of sebelumnya) buatan ??= await cariBuatan(terkirim);
    const ditambah = !buatan;
    // Before the answer: the app may end while it is waited for.
    if (ditambah) await takTerjawab.tulis([...sebelumnya, isian], [...buatanHpIni]);
    try {
      if (buatan && !setitik(buatan.terkirim, isian)) return await tinggalkan(buatan);
      if (!buatan) await pastikanTersambung();
      const id = buatan ? await lanjutkan(buatan, isian) : await tambah(isian, unit);
      if (id !== null) buatanHpIni.add(id);
      return id;
    } catch (failure) {
      // Somebody has deleted the pole meanwhile, so the next save makes it anew.
      if (isServersVerdict(failure, 404)) buatan = null;
      if (ditambah && hasilTakPasti(failure)) {
        segarkanTiang(client);
        const sampai = await dalamBatas(cariPersis(isian), SABAR_MS);
        if (sampai) {
          buatanHpIni.add(sampai.id);
          return sampai.id;
        }
      } else if (ditambah) takTerjawab.tulis(sebelumnya, [...buatanHpIni]);
      throw failure;
    }
  };
}

/** The pole with what others have changed of these fields since the user has seen it, or null. */
async function bacaBentrok(diServer: DiServer, ubahan: UbahanTiang): Promise<VersiTiang | null> {
  const [asli] = diServer;
  const kini = await asetTiangApi.detail(asli.id);
  const bentrok = (Object.keys(ubahan) as (keyof AsetTiang)[]).filter((nama) =>
    [ubahan, ...diServer].every((dikenal) => !same(dikenal[nama], kini[nama])),
  );
  if (bentrok.length === 0) return null;
  return { ...asli, ...Object.fromEntries(bentrok.map((nama) => [nama, kini[nama]])), dariRekan: true };
}

/**
 * Sends what differs from the pole as the server may have it, which `catat` is told after some failures. Returns false when
 * nothing differed, and nothing was sent. Rejects when somebody else has just changed the same.
 */
export async function simpanPerubahan(
  client: QueryClient,
  diServer: DiServer,
  isian: IsianTiang,
  catat: (mungkin: AsetTiang) => void,
): Promise<boolean> {
  const [asli] = diServer;
  const milikSendiri = diServer.filter(({ dariRekan }: VersiTiang) => !dariRekan);
  const ubahan = Object.assign({}, ...milikSendiri.map((tiang) => ubahanTiang(tiang, isian))) as UbahanTiang;
  if (Object.keys(ubahan).length === 0) return false;
  // Others may have changed further fields meanwhile.
  const isDone = async () =>
    !Object.keys(ubahanTiang(await asetTiangApi.detail(asli.id), isian)).some((nama) => nama in ubahan);
  let dikirim = false;
  try {
    const bentrok = await bacaBentrok(diServer, ubahan);
    if (bentrok) {
      catat(bentrok);
      throw new Error(pesanBentrokLangsung());
    }
    dikirim = true;
    await asetTiangTulisApi.ubah(asli.id, ubahan, { isDone });
  } catch (failure) {
    if (dikirim && hasilTakPasti(failure)) catat({ ...asli, ...ubahan });
    // Also after a refusal: somebody may have deleted the pole meanwhile.
    segarkanTiang(client);
    throw failure;
  }
  // Until it has been read again, the old record would look as if nothing had been saved.
  client.setQueryData<DetailTiang>([KUNCI_TIANG, 'detail', asli.id], (lama) => lama && { ...lama, ...ubahan });
  return true;
}

/** Puts a failed save into words. `mungkinSampai`: this try or an earlier one may have reached the server. */
export function jelaskanGagal(failure: unknown, mungkinSampai: boolean): string {
  const message = pesanTindakan(failure);
  if (!hasilTakPasti(failure) && !(failure instanceof OnlineRequiredError)) return message;
  return mungkinSampai
    ? `${message} Data ini mungkin sudah tersimpan. Simpan sekali lagi untuk memastikannya.`
    : `${message} Data ini belum tersimpan.`;
}
