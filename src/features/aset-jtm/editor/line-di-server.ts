import { asetTiangApi } from '@/features/aset-tiang/api';
import { useAuth } from '@/shared/auth/store';
import { toInstant } from '@/shared/util/wita';
import { same } from '@/shared/versi/bentrok';
import { denganKirimanSendiri } from '@/shared/versi/bentrok-langsung';

import { asetJtmApi, asetJtmTulisApi } from '../api';
import { idDariKunci, kunciSegmenDariLine } from '../format';
import type { KunciSegmen } from '../rekaman';
import type { JtmSegmenDetail } from '../rekaman-segmen';
import type { TiangJalur } from './isian';
import { jalurSampai } from './jalur-bersama';
import { badanEditor, type BadanEditor, type KeadaanEditor } from './keadaan';

/** Whether this line has ever had that name, and has lost it only `sejak` (epoch milliseconds). */
export async function pernahBernama(id: string, lama: KunciSegmen, sejak = 0): Promise<boolean> {
  const riwayat = await asetJtmApi.riwayat(id);
  return riwayat.some(
    ({ meta, timestamp }) => meta.changes.nama?.before === idDariKunci(lama) && toInstant(timestamp).getTime() >= sejak,
  );
}

/** Whether a line is the one of an unanswered save, and not one that somebody else has made under this name meanwhile. */
async function kirimanSendiri(keadaan: KeadaanEditor, rekaman: JtmSegmenDetail): Promise<boolean> {
  const { tersimpan, takTerjawab } = keadaan;
  if (same(badanEditor(keadaan, rekaman).tiang, takTerjawab?.badan.tiang)) return true;
  if (tersimpan.kunci) return pernahBernama(rekaman.id, tersimpan.kunci);
  const pembuat = (await asetJtmApi.riwayat(rekaman.id)).find(({ meta }) => meta.kind === 'create')?.userName;
  return pembuat === useAuth.getState().user?.name;
}

/** Finds a line that somebody has renamed. It is known by a pole that no other line uses. */
async function cariNamaBaru(keadaan: KeadaanEditor, lama: KunciSegmen): Promise<KunciSegmen | null> {
  const dilihat = new Set(yangDilihat(keadaan, null)?.tiang.map(({ tiangId }) => tiangId));
  const milikLine = keadaan.jalur.filter(
    ({ tiangId, saluranLain }) => dilihat.has(tiangId) && saluranLain.length === 0,
  );
  // Lines are mostly changed at their ends.
  const tiang = milikLine[milikLine.length >> 1];
  const saluran = tiang ? (await asetTiangApi.detail(tiang.tiangId)).saluranJtm : [];
  for (const satu of saluran) if (await pernahBernama(satu.id, lama)) return kunciSegmenDariLine(satu);
  return null;
}

interface LineDiServer {
  /** The key under which the server has the line; null for a new one. */
  asal: KunciSegmen | null;
  rekaman: JtmSegmenDetail | null;
}

/** The line that stands under this key, or that did until somebody renamed it. */
async function bacaLine(keadaan: KeadaanEditor, kunci: KunciSegmen): Promise<LineDiServer> {
  const rekaman = await asetJtmApi.segmen(kunci);
  const berganti = rekaman ? null : await cariNamaBaru(keadaan, kunci);
  return berganti ? { asal: berganti, rekaman: await asetJtmApi.segmen(berganti) } : { asal: kunci, rekaman };
}

/** Finds the line as the server has it now. Saved with an old key, it would be refused or become a second line. */
export async function cariLine(keadaan: KeadaanEditor): Promise<LineDiServer> {
  const { tersimpan, takTerjawab } = keadaan;
  if (takTerjawab?.kunciBaru) {
    const terkirim = await bacaLine(keadaan, takTerjawab.kunciBaru);
    if (terkirim.rekaman && (await kirimanSendiri(keadaan, terkirim.rekaman))) return terkirim;
  }
  return tersimpan.kunci ? bacaLine(keadaan, tersimpan.kunci) : { asal: null, rekaman: null };
}

/** The line's key if this save is the first to use it. Another line under that key makes the server refuse the save. */
export async function kunciBelumDipakai(kunci: KunciSegmen, asal: KunciSegmen | null): Promise<KunciSegmen | null> {
  const tetap = asal && idDariKunci(asal) === idDariKunci(kunci);
  return tetap || (await asetJtmApi.segmen(kunci)) ? null : kunci;
}

interface Kiriman {
  kunci: KunciSegmen;
  dikirim: BadanEditor;
  /** The line before the save; null for a new one. */
  kini: BadanEditor | null;
}

/** Whether the server has stored the line that was just sent. */
export async function tersimpanDiServer(keadaan: KeadaanEditor, { kunci, dikirim, kini }: Kiriman): Promise<boolean> {
  const rekaman = await asetJtmApi.segmen(kunci);
  if (!rekaman) return false;
  const sesudah = badanEditor(keadaan, rekaman);
  return same(sesudah, dikirim) || !same(sesudah, kini);
}

/** What the user has seen of the line, of which the server has `kini` now. */
export function yangDilihat(keadaan: KeadaanEditor, kini: BadanEditor | null): BadanEditor | null {
  const { awal, takTerjawab } = keadaan;
  const dilihat = keadaan.dilihat ?? (awal ? badanEditor(keadaan, awal) : (takTerjawab?.badan ?? null));
  if (!dilihat || !kini || !takTerjawab) return dilihat;
  const versi = { seen: dilihat, sent: takTerjawab.badan, theirs: kini };
  const jalur = { seen: dilihat.tiang, sent: takTerjawab.badan.tiang, theirs: kini.tiang };
  return { ...denganKirimanSendiri(versi), tiang: jalurSampai(jalur) };
}

/** The edges of the frame around a line, in degrees. Somebody may have moved one of its poles a little. */
const TEPI = 0.001;

/**
 * The numbers of the poles that somebody has deleted since they were picked. Nobody can delete one that a line uses already.
 */
export async function nomorTiangHilang(jalur: readonly TiangJalur[], kini: BadanEditor | null): Promise<string[]> {
  const diLine = new Set(kini?.tiang.map(({ tiangId }) => tiangId));
  const lepas = jalur.filter(({ tiangId, saluranLain }) => saluranLain.length === 0 && !diLine.has(tiangId));
  const letak = lepas.flatMap((tiang) => tiang.letak ?? []);
  if (letak.length === 0) return [];
  const lintang = letak.map(({ lat }) => lat);
  const bujur = letak.map(({ lng }) => lng);
  const { total, count, tiang } = await asetJtmTulisApi.tiangBingkai({
    selatan: Math.min(...lintang) - TEPI,
    barat: Math.min(...bujur) - TEPI,
    utara: Math.max(...lintang) + TEPI,
    timur: Math.max(...bujur) + TEPI,
  });
  if (count < total) return [];
  const ada = new Set(tiang.map(({ id }) => id));
  return lepas.filter((satu) => satu.letak && !ada.has(satu.tiangId)).map(({ nomorTiang }) => nomorTiang);
}
