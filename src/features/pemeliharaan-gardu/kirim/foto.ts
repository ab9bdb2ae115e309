import { isNewPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { fotoUntukKirim } from '@/shared/laporan/foto-form';
import type { FotoKirim, FotoRef } from '@/shared/laporan/foto-kirim';
import { belumSampai, editGrup } from '@/shared/laporan/foto-tersimpan';
import { fotoSnapshotField } from '@/shared/laporan/snapshot';

import { tempatEviden, type DenganEviden, type EvidenIsian } from '../form/eviden';
import type { Grup } from '../foto';

interface RencanaGrup {
  /** The photos that the server has and keeps. It is given this list in place of its own. */
  urls: string[];
  /** The queued photos that stay as they are. */
  tetap: FotoAntrean[];
  /** The queued photos that are queued anew, behind the edit. */
  diulang: FotoRef[];
  baru: FotoKirim[];
}

/** A photo of the queue that was delivered while the form was open counts as one of the server's. */
function pilah(daftar: readonly FormPhoto[], antrean: readonly FotoAntrean[], label: string) {
  const urls: string[] = [];
  const menunggu: FotoAntrean[] = [];
  for (const foto of daftar) {
    if (isNewPhoto(foto)) continue;
    const antre = antrean.find(({ id }) => id === foto.key);
    const url = foto.url ?? antre?.serverUrl;
    if (url) urls.push(url);
    else if (antre && belumSampai(antre)) menunggu.push(antre);
    else throw new Error(`${label}: foto tidak lagi ada di HP. Tutup form ini, lalu buka lagi.`);
  }
  return { urls, menunggu };
}

function rencanaGrup(
  isian: DenganEviden,
  { key, jenis }: EvidenIsian,
  group: Grup,
  antrean: readonly FotoAntrean[],
): RencanaGrup {
  const daftar = photosAt(isian, tempatEviden(key, group));
  const tujuan = { group, label: `Foto ${group} ${jenis.trim()}`, parentChildTempId: key };
  const { urls, menunggu } = pilah(daftar, antrean, tujuan.label);
  // The kept photos close up, and one may move into a queued one's place. And an upload that is running would arrive
  // before the edit, whose list lacks it.
  const harusDiulang = ({ index, status }: FotoAntrean) => index < urls.length || status === 'in_progress';
  let bebas = Math.max(urls.length, ...menunggu.map(({ index }) => index + 1));
  return {
    urls,
    tetap: menunggu.filter((foto) => !harusDiulang(foto)),
    diulang: menunggu
      .filter(harusDiulang)
      .map(({ localPath, hash }) => ({ ...tujuan, uri: localPath, hash, index: bebas++ })),
    baru: fotoUntukKirim(daftar.filter(isNewPhoto), tujuan).map((foto) => ({ ...foto, index: bebas + foto.index })),
  };
}

function rencanaEviden(isian: DenganEviden, baris: EvidenIsian, urutan: number, antrean: readonly FotoAntrean[]) {
  const grup = EVIDEN_GARDU_GROUPS.map((group) => ({ group, ...rencanaGrup(isian, baris, group, antrean) }));
  const perKolom = (isi: (satu: RencanaGrup) => string[]) =>
    Object.fromEntries(grup.map((satu) => [fotoSnapshotField(satu.group).key, isi(satu)]));
  const inti = {
    tempClientId: baris.key,
    urutan,
    jenis: baris.jenis.trim(),
    keterangan: baris.keterangan.trim() || null,
  };
  return {
    grup,
    payload: { ...inti, ...perKolom(({ urls }) => urls) },
    tampilan: {
      ...inti,
      id: baris.id,
      ...perKolom(({ urls, tetap }) => [...urls, ...tetap.map(({ localPath }) => localPath)]),
    },
  };
}

/** What a save does with the form's photos, given those of the report that the queue holds. A new report has none there. */
export function rencanaFoto(isian: DenganEviden, antrean: readonly FotoAntrean[] = []) {
  const gardu = (['sebelum', 'sesudah', 'sementara'] as const).map((group) =>
    editGrup(photosAt(isian, group), { group, label: `Foto ${group}` }, antrean),
  );
  const eviden = isian.eviden
    .filter(({ jenis }) => jenis.trim() !== '')
    .map((baris, ke) => rencanaEviden(isian, baris, ke + 1, antrean));
  const grup = eviden.flatMap((baris) => baris.grup);
  const tetap = grup.flatMap((satu) => satu.tetap);
  const evidenDibuang = antrean.filter((foto) => foto.parentChildTempId && belumSampai(foto) && !tetap.includes(foto));
  return {
    /** Always in the same order, whatever the queue holds. */
    baru: [...gardu, ...grup].flatMap(({ baru }) => baru),
    diulang: grup.flatMap(({ diulang }) => diulang),
    buang: [...gardu.flatMap(({ buang }) => buang), ...evidenDibuang.map(({ id }) => id)],
    eviden: eviden.map(({ payload }) => payload),
    /** The same rows with their queued photos, for screens. */
    evidenTampil: eviden.map(({ tampilan }) => tampilan),
  };
}
