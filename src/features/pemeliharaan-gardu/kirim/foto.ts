import { isNewPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { fotoUntukKirim, indeksBebas } from '@/shared/laporan/foto-form';
import type { FotoKirim, FotoRef } from '@/shared/laporan/foto-kirim';
import { belumSampai, editGrup, type FotoSebelumEdit } from '@/shared/laporan/foto-tersimpan';
import { fotoSnapshotField } from '@/shared/laporan/snapshot';

import { tempatEviden, type DenganEviden, type EvidenIsian } from '../form/eviden';
import { milikEviden, type Grup } from '../foto';

/** What a save does with one photo group of an evidence row. */
interface RencanaGrup {
  /** The addresses of the delivered photos that are kept. The server replaces its own list with this one. */
  urls: string[];
  /** The waiting photos that stay in the queue as they are. */
  tetap: FotoAntrean[];
  /** The waiting photos that are queued again. */
  diulang: FotoRef[];
  baru: FotoKirim[];
}

/**
 * Sorts the photos that the form was opened with into delivered and waiting ones. It asks the queue as it is now, since
 * a photo may have been delivered while the form was open.
 */
function pilah(daftar: readonly FormPhoto[], antrean: readonly FotoAntrean[], label: string) {
  const urls: string[] = [];
  const menunggu: FotoAntrean[] = [];
  for (const foto of daftar) {
    if (isNewPhoto(foto)) continue;
    const antre = antrean.find(({ id }) => id === foto.key);
    const url = foto.url ?? antre?.serverUrl;
    if (url) {
      // A form that was opened without a signal may have a photo twice, whose delivery the phone hadn't heard of.
      if (!urls.includes(url)) urls.push(url);
    } else if (antre && belumSampai(antre)) menunggu.push(antre);
    else throw new Error(`${label}: foto tidak lagi ada di HP. Tutup form ini, lalu buka lagi.`);
  }
  return { urls, menunggu };
}

interface DiHp extends FotoSebelumEdit {
  /** Queues every waiting photo again, so that it doesn't matter which of them are sent before the save. */
  ulangSemua?: boolean;
}

function rencanaGrup(
  isian: DenganEviden,
  { key, jenis }: EvidenIsian,
  group: Grup,
  { antrean, ulangSemua }: DiHp,
): RencanaGrup {
  const daftar = photosAt(isian, tempatEviden(key, group));
  const label = `Foto ${group} ${jenis.trim()}`;
  const { urls, menunggu } = pilah(daftar, antrean, label);
  const tujuan = { group, label, parentChildTempId: key, knownUrls: urls };

  const terisi = antrean
    .filter((foto) => foto.group === group && milikEviden(foto, [key]) && belumSampai(foto))
    .map(({ index }) => index);
  const indeks = indeksBebas([...urls.keys()], {
    mulai: Math.max(urls.length, ...terisi.map((index) => index + 1)),
    terisi,
  });
  return {
    urls,
    tetap: ulangSemua ? [] : menunggu,
    diulang: ulangSemua
      ? menunggu.map(({ localPath: uri, hash, index }) => ({ ...tujuan, uri, hash, index, barisSendiri: true }))
      : [],
    baru: fotoUntukKirim(daftar, tujuan, indeks),
  };
}

function rencanaEviden(isian: DenganEviden, baris: EvidenIsian, urutan: number, diHp: DiHp) {
  const grup = EVIDEN_GARDU_GROUPS.map((group) => ({ group, ...rencanaGrup(isian, baris, group, diHp) }));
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
      ...perKolom(({ urls, tetap }) => [...urls, ...tetap.map(({ localPath }) => localPath)]),
    },
  };
}

/**
 * The evidence photos that leave the queue with this save. A delivered one leaves too when it is removed or gets another
 * index: screens and later forms would go on showing the queue's copy at its old index.
 */
function evidenDibuang(grup: readonly RencanaGrup[], antrean: readonly FotoAntrean[]): string[] {
  const tinggal = (foto: FotoAntrean) =>
    grup.some(({ tetap, urls }) => (belumSampai(foto) ? tetap.includes(foto) : urls[foto.index] === foto.serverUrl));
  return antrean.filter((foto) => foto.parentChildTempId && !foto.tersembunyi && !tinggal(foto)).map(({ id }) => id);
}

/** Works out what a save does with the form's photos. */
export function rencanaFoto(isian: DenganEviden, diHp: DiHp = { tersimpan: [], antrean: [] }) {
  const { antrean } = diHp;
  const gardu = (['sebelum', 'sesudah', 'sementara'] as const).map((group) =>
    editGrup(photosAt(isian, group), { group, label: `Foto ${group}` }, diHp),
  );
  const eviden = isian.eviden
    .filter(({ jenis }) => jenis.trim() !== '')
    .map((baris, ke) => rencanaEviden(isian, baris, ke + 1, diHp));
  const grup = eviden.flatMap((baris) => baris.grup);
  return {
    /** The new photos. Their order doesn't depend on what the queue holds. */
    baru: [...gardu, ...grup].flatMap(({ baru }) => baru),
    diulang: grup.flatMap(({ diulang }) => diulang),
    /** The rows of the waiting photos that have to follow the edit. */
    menyusul: grup.flatMap(({ tetap }) => tetap.map(({ id }) => id)),
    buang: [...gardu.flatMap(({ buang }) => buang), ...evidenDibuang(grup, antrean)],
    /** The evidence rows as the payload has them. */
    eviden: eviden.map(({ payload }) => payload),
    /** The same rows with their queued photos, for screens. */
    evidenTampil: eviden.map(({ tampilan }) => tampilan),
  };
}
