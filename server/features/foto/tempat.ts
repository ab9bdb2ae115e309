import { checkRole, found } from '../../core/checks';
import { Refusal } from '../../core/reply';
import { bukaLaporan, type Pemanggil, periksaBukanManajer, periksaLingkup } from '../laporan/hak';
import { type BarisLaporan, type Laporan } from '../laporan/laporan';
import { daftarFoto, GRUP_FASA, medanFoto } from './alamat';

/** A record, by the photo server's name for its kind, or one of that record's rows. */
export interface Pemilik {
  resourceType: string;
  resourceId: string;
  parentChildId?: string;
}

/** The groups whose first photo can stand for a whole record, the best first. */
const SAMPUL = ['sesudah', 'sebelum', 'collage'];
/** These groups only grow: the phone counts the new photos of each save from 0. */
const GRUP_BERTAMBAH = ['eviden_gardu', 'eviden_pekerjaan'];

function bukaJikaLaporan(call: Pemanggil, { resourceType, resourceId }: Pemilik) {
  const keluarga = /^laporan_(.+)$/.exec(resourceType)?.[1];
  return keluarga === undefined ? undefined : bukaLaporan(call, { keluarga, id: resourceId });
}

export function bukaRekaman(call: Pemanggil, pemilik: Pemilik): BarisLaporan {
  const terbuka = bukaJikaLaporan(call, pemilik);
  if (terbuka) return terbuka.laporan;
  const semua = Object.entries(call.state.berfoto).find(([jenis]) => jenis === pemilik.resourceType)?.[1];
  const rekaman = found(semua?.get(pemilik.resourceId), 'Data');
  if (rekaman.createdBy !== call.user.id) periksaLingkup(call.user, rekaman as Laporan);
  return rekaman;
}

/** A direction or an evidence row. The mandatory evidence row has the record's own id and photos. */
export function cariBagian(rekaman: BarisLaporan, id: string): BarisLaporan | undefined {
  const { jurusan = [], eviden = [] } = rekaman as Laporan;
  return [rekaman, ...eviden, ...jurusan].find((bagian) => bagian.id === id);
}

/** The record, or the row of it, that holds the photos. */
export function bukaPemilik(call: Pemanggil, pemilik: Pemilik): BarisLaporan {
  const rekaman = bukaRekaman(call, pemilik);
  return pemilik.parentChildId ? found(cariBagian(rekaman, pemilik.parentChildId), 'Baris laporan') : rekaman;
}

/** Refuses a photo that may not go there. The status does not matter: photos arrive after their report was sent. */
export function periksaTujuan(call: Pemanggil, pemilik: Pemilik, group: string) {
  const { user } = call;
  const { createdBy, mode } = bukaRekaman(call, pemilik);
  // Only its author adds photos to an inspection. Others are not even told that it exists.
  if (pemilik.resourceType === 'inspeksi_gardu' && createdBy !== user.id && user.role !== 'ADMIN') {
    throw new Refusal(404, 'Data tidak ditemukan', { category: 'rbac' });
  }
  if (mode === 'JURUSAN' && !pemilik.parentChildId && GRUP_FASA.test(group)) {
    throw new Refusal(409, 'Laporan ini diukur per jurusan');
  }
  const keluarga = bukaJikaLaporan(call, pemilik)?.keluarga;
  if (!keluarga) return;
  periksaBukanManajer(user);
  checkRole(user, keluarga.pembuat);
}

export function alamatFoto(baris: BarisLaporan, group: string, index: number): string {
  const daftar = group === 'thumbnail' ? SAMPUL.flatMap((satu) => daftarFoto(baris, satu)) : daftarFoto(baris, group);
  return found(daftar[index], 'Foto');
}

/** The places of a list's photos, with gaps for those still on their way: phones upload several at once. */
const tempatDalam = new WeakMap<string[], (string | undefined)[]>();

/**
 * Puts a photo at its index, where it replaces another one; without an index, behind those of its group. Nothing
 * changes when it is there already.
 */
export function pasangFoto(baris: BarisLaporan, foto: { hash: string; group: string; index?: number }) {
  const { hash, group } = foto;
  const medan = medanFoto(group);
  const isDaftar = medan.endsWith('Urls');
  const index = !isDaftar ? 0 : GRUP_BERTAMBAH.includes(group) ? undefined : foto.index;
  const url = `/foto/${hash}/${group.replace(/\W/g, '_')}.jpg`;
  const lama = daftarFoto(baris, group);
  const tempat = tempatDalam.get(lama) ?? [...lama];
  if (index === undefined ? lama.includes(url) : tempat[index] === url) return { url, isNew: false };

  tempat[index ?? tempat.length] = url;
  const semua = tempat.filter((alamat) => alamat !== undefined);
  tempatDalam.set(semua, tempat);
  baris[medan] = isDaftar ? semua : url;
  if ('thumbnailUrl' in baris) baris.thumbnailUrl = alamatFoto(baris, 'thumbnail', 0);
  return { url, isNew: true };
}
