import { isNewPhoto, mapPhotos, photosAt, type FormPhoto } from '@/shared/form/photos';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { antreanUntukSimpan } from '@/shared/laporan/antrean-edit';
import { bacaDariHp } from '@/shared/laporan/baca-rekaman';
import { belumSampai, fotoDariAntrean, type FotoSebelumEdit } from '@/shared/laporan/foto-tersimpan';
import { photoHash, photosOfRecord } from '@/shared/offline/record-photos';
import { toInstant } from '@/shared/util/wita';

import { JENIS_FOTO, MODUL, type DetailPemeliharaan } from '../data';
import { tempatEviden, type DenganEviden } from '../form/eviden';
import { dariSimpanan, fotoGardu, milikEviden } from '../foto';

// While a form is open, another one of the same report may be opened and saved. An edit replaces all evidence at the server, so the
// first form has to take over what the other one has added.

/** A report as the save of its edit finds it on the phone. */
export interface SaatSimpan extends FotoSebelumEdit {
  /** The record that the form was filled from. */
  asli: DetailPemeliharaan;
  /** As the phone has it now, with all edits that have been saved since. */
  kini: Partial<DetailPemeliharaan>;
}

const versi = ({ laporan }: Partial<DetailPemeliharaan>) => toInstant(laporan?.updatedAt ?? '').getTime();

export async function bacaSaatSimpan(asli: DetailPemeliharaan): Promise<SaatSimpan> {
  const { id } = asli.laporan;
  const salinan = (await bacaDariHp<Partial<DetailPemeliharaan>>(MODUL, id)) ?? {};
  return {
    asli,
    // A full phone may have kept the copy of an earlier version, with rows that somebody has removed since.
    kini: versi(salinan) < versi(asli) ? {} : salinan,
    tersimpan: fotoGardu(asli),
    ...(await antreanUntukSimpan({ asli, jenis: JENIS_FOTO, id })),
  };
}

/** The form with the addresses of photos that have been delivered since, and that another form has taken off the queue. */
export function denganAlamatKini<Isian extends DenganEviden>(isian: Isian, { kini, antrean }: SaatSimpan): Isian {
  const photos = mapPhotos(isian.photos, (foto) => {
    if (isNewPhoto(foto) || foto.url || !foto.hash || antrean.some(({ id }) => id === foto.key)) return foto;
    return { ...foto, url: photosOfRecord(kini).find(({ url }) => photoHash(url) === foto.hash)?.url };
  });
  return { ...isian, photos };
}

/** All names of a row. The server may have given it an id since, by which the other form knows it. No form has two rows of one kind. */
function namaBaris(key: string, { asli, kini }: SaatSimpan): unknown[] {
  const semula = asli.eviden?.find(({ id }) => id === key);
  const sama = kini.eviden?.filter(({ jenis }) => jenis === semula?.jenis) ?? [];
  return [key, ...sama.flatMap(({ id, tempClientId }) => [id, tempClientId])];
}

/**
 * The rows of evidence that the form lacks, and the other one has saved. One that the user has removed here is among them when the
 * other form has put photos there.
 */
function barisSusulan({ eviden }: DenganEviden, saat: SaatSimpan) {
  const { asli, kini, susulan } = saat;
  const semula = asli.eviden ?? [];
  const baru = (kini.eviden ?? []).filter(
    (baris) => dariSimpanan(baris) && !semula.some(({ id, jenis }) => id === baris.id || jenis === baris.jenis),
  );
  const dihapus = semula.filter(({ id }) => !eviden.some(({ key }) => key === id));
  const berfoto = dihapus.filter(({ id }) => susulan.some((foto) => milikEviden(foto, namaBaris(id, saat))));
  return [...baru, ...berfoto].map(({ id, jenis, keterangan }) => ({ key: id, jenis, keterangan: keterangan ?? '' }));
}

/** The form with the evidence that another one has added: its photos, and its rows behind the form's own. */
export function denganEvidenSusulan<Isian extends DenganEviden>(isian: Isian, saat: SaatSimpan): Isian {
  const photos: Record<string, readonly FormPhoto[]> = { ...isian.photos };
  const eviden = [...isian.eviden, ...barisSusulan(isian, saat)].map((baris) => {
    const lain = saat.susulan.filter((foto) => milikEviden(foto, namaBaris(baris.key, saat)));
    // Its waiting photos look for their row by the name that they were queued with.
    const key = lain.find(belumSampai)?.parentChildTempId ?? baris.key;
    for (const group of EVIDEN_GARDU_GROUPS) {
      const tambahan = lain.filter((foto) => foto.group === group).map(fotoDariAntrean);
      photos[tempatEviden(key, group)] = [...photosAt(isian, tempatEviden(baris.key, group)), ...tambahan];
    }
    return { ...baris, key };
  });
  return { ...isian, eviden, photos };
}
