import type { Terbaca } from '@/components/form/layar/use-muat-edit';
import { materialDari, pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { garduDariLaporan, type GarduKurang } from '@/features/gardu/form/isian';
import type { StoredPhoto } from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { tanyakanFoto } from '@/shared/foto-queue/worker/tanya';
import { buildFotoGarduUrl, EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { antreanUntukForm } from '@/shared/laporan/antrean-edit';
import { grupFotoLaporan } from '@/shared/laporan/foto-grup';
import {
  belumSampai,
  fotoDariAntrean,
  fotoDariRekaman,
  fotoTersimpan,
  mungkinSampai,
  tercantumDi,
} from '@/shared/laporan/foto-tersimpan';
import { VERSION_MARK } from '@/shared/offline/merge-pending';
import type { GarduPemeliharaanEviden } from '@/shared/schemas/pemeliharaan-gardu';

import { JENIS_FOTO, type DetailPemeliharaan } from '../data';
import { alamatEviden, dariSimpanan, fotoGardu, milikEviden, urlsGrup, type Grup } from '../foto';
import { tempatEviden, type EvidenIsian } from './eviden';
import type { IsianPemeliharaan } from './isian';

type Kurang = GarduKurang | 'tanggal' | 'eksekutor' | 'pelaksana';

/** The queue's photos of one evidence row. */
const antreanEviden = (antrean: readonly FotoAntrean[], { id, tempClientId }: GarduPemeliharaanEviden) =>
  antrean.filter((foto) => milikEviden(foto, [id, tempClientId]));

interface SumberEviden {
  laporan: DetailPemeliharaan['laporan'];
  baris: GarduPemeliharaanEviden;
  /** The queue's photos of this row. */
  antrean: readonly FotoAntrean[];
}

/**
 * The photos of one group of an evidence row. An edit replaces the server's list with this one, so no photo may be
 * missing. Returns null when the record names a local file that has left the queue: that photo was delivered, and only
 * the server knows its address.
 */
function fotoGrupEviden(group: Grup, { laporan, baris, antrean }: SumberEviden): StoredPhoto[] | null {
  const diAntrean = antrean.filter((foto) => foto.group === group);
  const urls = urlsGrup(grupFotoLaporan(baris), group);
  const daftar: StoredPhoto[] = [];
  for (const [index, url] of urls.entries()) {
    const antre = diAntrean.find(({ localPath }) => localPath === url);
    if (antre) daftar.push(fotoDariAntrean(antre));
    else if (isLocalUri(url)) return null;
    else if (url) daftar.push(fotoDariRekaman(url, index, { id: laporan.id, group, alamat: alamatEviden(baris.id) }));
  }

  // A copy that was read while photos were on their way lacks those that have arrived since.
  const mungkinBasi = !dariSimpanan(baris) && !laporan[VERSION_MARK];
  const belumTercantum = diAntrean.filter((foto) => (belumSampai(foto) || mungkinBasi) && !tercantumDi(foto, urls));
  return [...daftar, ...belumTercantum.map(fotoDariAntrean)];
}

/** The form of an edit, from the record and from what the upload queue holds of it. */
function isianDariRekaman(
  rekaman: DetailPemeliharaan,
  antrean: readonly FotoAntrean[],
): Terbaca<IsianPemeliharaan, Kurang> {
  const { laporan, items, materials, eviden: tersimpan = [] } = rekaman;
  const photos: Record<string, StoredPhoto[]> = {};
  for (const group of EVIDEN_GARDU_GROUPS) {
    const urls = urlsGrup(fotoGardu(rekaman), group);
    photos[group] = fotoTersimpan({ id: laporan.id, group, urls, alamat: buildFotoGarduUrl, antrean });
  }

  const eviden: EvidenIsian[] = [];
  for (const baris of tersimpan) {
    const miliknya = antreanEviden(antrean, baris);
    // Photos that an earlier version of the app has queued may know only the first name of their row, which it keeps for them.
    const key = miliknya.find((foto) => belumSampai(foto) && !foto.parentChildId)?.parentChildTempId ?? baris.id;
    eviden.push({ key, jenis: baris.jenis, keterangan: baris.keterangan ?? '' });
    for (const group of EVIDEN_GARDU_GROUPS) {
      const foto = fotoGrupEviden(group, { laporan, baris, antrean: miliknya });
      if (!foto) return 'tidak-lengkap';
      photos[tempatEviden(key, group)] = foto;
    }
  }

  return {
    ...garduDariLaporan(laporan),
    ...(laporan.tanggal && { tanggal: laporan.tanggal }),
    catatan: laporan.keterangan ?? '',
    items: pekerjaanDari(items),
    materials: materialDari(materials),
    eviden,
    photos,
  };
}

/** The waiting evidence photos that the record may have already. */
const evidenDiragukan = ({ eviden = [] }: DetailPemeliharaan, antrean: readonly FotoAntrean[]) =>
  eviden.flatMap((baris) =>
    EVIDEN_GARDU_GROUPS.flatMap((group) =>
      mungkinSampai(
        urlsGrup(grupFotoLaporan(baris), group),
        antreanEviden(antrean, baris).filter((foto) => foto.group === group),
      ),
    ),
  );

/** Refuses an offline copy that is only the report's header: saved from that, the edit would wipe the rows. */
export async function muatIsian(rekaman: DetailPemeliharaan): Promise<Terbaca<IsianPemeliharaan, Kurang>> {
  if (!rekaman.items || !rekaman.materials || !rekaman.laporan) return 'offline';
  const bacaAntrean = () => antreanUntukForm({ asli: rekaman, jenis: JENIS_FOTO, id: rekaman.laporan.id });
  await tanyakanFoto(evidenDiragukan(rekaman, await bacaAntrean()));
  return isianDariRekaman(rekaman, await bacaAntrean());
}
