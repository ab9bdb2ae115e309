import { found } from '../../core/checks';
import { Refusal } from '../../core/reply';
import { bukaLaporan, type Pemanggil } from '../laporan/feature';
import { type BarisLaporan, type Laporan } from '../laporan/laporan';

/** A record by the photo server's name for its kind, or one of its parts. */
export interface Pemilik {
  resourceType: string;
  resourceId: string;
  parentChildId?: string;
}

const TITIK_UKUR = /^(r|s|t|n|ff|fn)(_sebelum|_sesudah)?$/;
/** What stands for a record as a whole, the best first. */
const SAMPUL = ['collage', 'sesudah', 'sebelum'];

export function bukaRekaman(call: Pemanggil, { resourceType, resourceId }: Pemilik): BarisLaporan {
  const keluarga = /^laporan_(.+)$/.exec(resourceType)?.[1];
  if (keluarga) return bukaLaporan(call, { keluarga: keluarga.replaceAll('_', '-'), id: resourceId }).laporan;
  const semua = Object.entries(call.state.berfoto).find(([jenis]) => jenis === resourceType)?.[1];
  return found(semua?.get(resourceId), 'Data');
}

export function cariBagian(rekaman: BarisLaporan, id: string): BarisLaporan | undefined {
  const { jurusan = [], eviden = [], wajibEviden } = rekaman as Laporan;
  return [wajibEviden, ...eviden, ...jurusan].find((bagian) => bagian?.id === id) ?? undefined;
}

/** The record or the part of it that has the photos. */
export function bukaPemilik(call: Pemanggil, pemilik: Pemilik): BarisLaporan {
  const rekaman = bukaRekaman(call, pemilik);
  return pemilik.parentChildId ? found(cariBagian(rekaman, pemilik.parentChildId), 'Baris laporan') : rekaman;
}

export function periksaTujuan(call: Pemanggil, pemilik: Pemilik, group: string) {
  const { createdBy, mode } = bukaRekaman(call, pemilik);
  // Only its author adds photos to an inspection. Others aren't even told that it exists.
  if (pemilik.resourceType === 'inspeksi_gardu' && createdBy !== call.user.id && call.user.role !== 'ADMIN') {
    throw new Refusal(404, 'Data tidak ditemukan', { category: 'rbac' });
  }
  if (mode === 'JURUSAN' && !pemilik.parentChildId && TITIK_UKUR.test(group)) {
    throw new Refusal(409, 'Laporan ini diukur per jurusan');
  }
}

/** Where a record holds the photos of a group: "r_sebelum" in `fotoRSebelumUrl`, most others in a list of addresses. */
function medan(group: string): string {
  if (group === 'collage') return 'collageUrl';
  const nama = group.replace(/(?:^|[_:])(\w)/g, (_, huruf: string) => huruf.toUpperCase());
  return `foto${nama}Url${TITIK_UKUR.test(group) ? '' : 's'}`;
}

const daftarFoto = (baris: BarisLaporan, group: string) =>
  [baris[medan(group)]].flat().filter((alamat): alamat is string => typeof alamat === 'string');

/** Addresses end in the number of their place, which begins with 1: "/foto/ROW-LWK-0042/sebelum-1.png". */
const nomor = (alamat: string) => Number(/-(\d+)\.\w+$/.exec(alamat)?.[1]);

export function alamatFoto(baris: BarisLaporan, group: string, index: number): string {
  const sampul = group === 'thumbnail' && SAMPUL.flatMap((satu) => daftarFoto(baris, satu))[0];
  return found(sampul || daftarFoto(baris, group).find((alamat) => nomor(alamat) === index + 1), 'Foto');
}

/**
 * Puts a photo in its place, where it takes that of another one; without an index, behind those of its group. Nothing
 * changes when it stands there already.
 */
export function pasangFoto(baris: BarisLaporan, foto: { hash: string; group: string; index?: number }) {
  const { hash, group, index } = foto;
  const lama = daftarFoto(baris, group);
  const sama = lama.find((alamat) => alamat.includes(hash) && (index === undefined || nomor(alamat) === index + 1));
  if (sama) return { url: sama, isNew: false };

  const ke = index === undefined ? Math.max(0, ...lama.map(nomor)) + 1 : index + 1;
  const url = `/foto/${hash}/${group}-${ke}.jpg`;
  const semua = [...lama.filter((alamat) => nomor(alamat) !== ke), url].sort((a, b) => nomor(a) - nomor(b));
  baris[medan(group)] = medan(group).endsWith('s') ? semua : url;
  return { url, isNew: true };
}
