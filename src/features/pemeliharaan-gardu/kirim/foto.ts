import { allPhotos, isNewPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { fotoUntukKirim, indeksBebas } from '@/shared/laporan/foto-form';
import type { FotoKirim, FotoRef } from '@/shared/laporan/foto-kirim';
import { belumSampai, editGrup, TANPA_FOTO, type FotoSebelumEdit } from '@/shared/laporan/foto-tersimpan';
import { fotoSnapshotField } from '@/shared/laporan/snapshot';

import { tempatEviden, type DenganEviden, type EvidenIsian } from '../form/eviden';
import { milikEviden, type Grup } from '../foto';

/** A photo that waits in the queue, as it is queued once more. `id` is its row there. */
type FotoMenunggu = FotoRef & Pick<FotoAntrean, 'id'>;

/** What a save does with one photo group of an evidence row. */
interface RencanaGrup extends Pick<EvidenIsian, 'key'> {
  /** The addresses of the delivered photos that are kept. The server replaces its own list with this one. */
  urls: string[];
  /** The waiting photos that are kept. */
  menunggu: FotoMenunggu[];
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

function rencanaGrup(
  isian: DenganEviden,
  { key, jenis }: EvidenIsian,
  group: Grup,
  antrean: readonly FotoAntrean[],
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
    key,
    urls,
    menunggu: menunggu.map(({ id, localPath: uri, hash, index }) => ({
      ...tujuan,
      id,
      uri,
      hash,
      index,
      barisSendiri: true,
    })),
    baru: fotoUntukKirim(daftar, tujuan, indeks),
  };
}

function rencanaEviden(isian: DenganEviden, baris: EvidenIsian, urutan: number, antrean: readonly FotoAntrean[]) {
  const grup = EVIDEN_GARDU_GROUPS.map((group) => ({ group, ...rencanaGrup(isian, baris, group, antrean) }));
  const payload = {
    tempClientId: baris.key,
    urutan,
    jenis: baris.jenis.trim(),
    keterangan: baris.keterangan.trim() || null,
    ...Object.fromEntries(grup.map(({ group, urls }) => [fotoSnapshotField(group).key, urls])),
  };
  return { grup, payload };
}

/**
 * The evidence photos that leave the queue with this save. A delivered one leaves too when it is removed or gets another
 * index: screens and later forms would go on showing the queue's copy at its old index.
 */
function evidenDibuang(grup: readonly RencanaGrup[], antrean: readonly FotoAntrean[]): string[] {
  const tinggal = (foto: FotoAntrean) =>
    grup.some(({ key, menunggu, urls }) =>
      belumSampai(foto)
        ? menunggu.some(({ id }) => id === foto.id)
        : // The same picture may stand in several rows, and has one address.
          milikEviden(foto, [key]) && urls[foto.index] === foto.serverUrl,
    );
  return antrean.filter((foto) => foto.parentChildTempId && !foto.tersembunyi && !tinggal(foto)).map(({ id }) => id);
}

/** Works out what a save does with the form's photos. */
export function rencanaFoto(isian: DenganEviden, sebelum: FotoSebelumEdit = TANPA_FOTO) {
  // The form may have taken over some of another one's.
  const diForm = allPhotos(isian).map(({ key }) => key);
  const antrean = [...sebelum.antrean, ...sebelum.susulan.filter(({ id }) => diForm.includes(id))];
  const gardu = (['sebelum', 'sesudah', 'sementara'] as const).map((group) =>
    editGrup(photosAt(isian, group), { group, label: `Foto ${group}` }, sebelum),
  );
  const eviden = isian.eviden
    .filter(({ jenis }) => jenis.trim() !== '')
    .map((baris, ke) => rencanaEviden(isian, baris, ke + 1, antrean));
  const grup = eviden.flatMap((baris) => baris.grup);
  return {
    /** The new photos. Their order doesn't depend on what the queue holds. */
    baru: [...gardu, ...grup].flatMap(({ baru }) => baru),
    /** The evidence that still waits. Sent before the edit, it would be wiped by it. */
    menunggu: grup.flatMap(({ menunggu }) => menunggu),
    buang: [...gardu.flatMap(({ buang }) => buang), ...evidenDibuang(grup, antrean)],
    /** The evidence rows as the payload has them. */
    eviden: eviden.map(({ payload }) => payload),
  };
}
