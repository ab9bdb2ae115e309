import { checkRole, found } from '../../core/checks';
import { Refusal } from '../../core/reply';
import { bukaUntukDibaca, type Pemanggil, periksaLingkup, periksaPengelola } from '../laporan/hak';
import { type BarisLaporan, type Laporan } from '../laporan/laporan';
import { daftarFoto, GRUP_FASA, isiMedan, type Letak, medanFoto } from './alamat';
import { cariJenis } from './jenis';

/** A record, by the photo server's name for its kind, or one of that record's rows. */
export interface Pemilik {
  resourceType: string;
  resourceId: string;
  parentChildId?: string;
}

/** The groups whose first photo can stand for a whole record, the best first. */
const SAMPUL = ['sesudah', 'sebelum', 'collage'];
/** These groups of reports only grow: the phone counts the new photos of each save from 0. */
const GRUP_BERTAMBAH = ['eviden_gardu', 'eviden_pekerjaan'];

function bukaJikaLaporan(call: Pemanggil, { resourceType, resourceId }: Pemilik) {
  const keluarga = /^laporan_(.+)$/.exec(resourceType)?.[1];
  return keluarga === undefined ? undefined : bukaUntukDibaca(call, { keluarga, id: resourceId });
}

export function bukaRekaman(call: Pemanggil, pemilik: Pemilik): BarisLaporan {
  const terbuka = bukaJikaLaporan(call, pemilik);
  if (terbuka) return terbuka.laporan;
  const jenis = cariJenis(call, pemilik.resourceType)?.jenis;
  const rekaman = found(jenis && call.state.berfoto[jenis].get(pemilik.resourceId), 'Data');
  if (rekaman.createdBy !== call.user.id) periksaLingkup(call.user, rekaman as Laporan);
  return rekaman;
}

/** A direction or an evidence row. The mandatory evidence row has the record's own id and photos. */
export function cariBagian(rekaman: BarisLaporan, id: string): BarisLaporan | undefined {
  const { jurusan = [], eviden = [] } = rekaman as Laporan;
  return [rekaman, ...eviden, ...jurusan].find((bagian) => bagian.id === id);
}

/** The record, or the row of it, that holds the photos. */
function bukaPemilik(call: Pemanggil, pemilik: Pemilik): BarisLaporan {
  const rekaman = bukaRekaman(call, pemilik);
  return pemilik.parentChildId ? found(cariBagian(rekaman, pemilik.parentChildId), 'Baris laporan') : rekaman;
}

/** Refuses a photo that may not go there. The status doesn't matter: photos arrive after their report was sent. */
export function periksaTujuan(call: Pemanggil, pemilik: Pemilik, group: string) {
  const rekaman = bukaRekaman(call, pemilik);
  cariJenis(call, pemilik.resourceType)?.periksa?.(call, rekaman);
  if (rekaman.mode === 'JURUSAN' && !pemilik.parentChildId && GRUP_FASA.test(group)) {
    throw new Refusal(409, 'Laporan ini diukur per jurusan');
  }
  // Its author's phone may have photos left from before he got another role.
  const milikRekan = rekaman.createdBy !== call.user.id && bukaJikaLaporan(call, pemilik);
  if (milikRekan) periksaPengelola(call.user, milikRekan);
}

/** Where a group's photos are, in the record or in the row of it that is meant. */
function bukaLetak(call: Pemanggil, pemilik: Pemilik, group: string): Letak {
  const baris = bukaPemilik(call, pemilik);
  return cariJenis(call, pemilik.resourceType)?.letak?.(baris, group) ?? { baris, medan: medanFoto(group) };
}

export function alamatFoto(call: Pemanggil, pemilik: Pemilik, { group, index }: { group: string; index: number }) {
  checkRole(call.user, cariJenis(call, pemilik.resourceType)?.pembaca);
  const daftar =
    group === 'thumbnail' ? daftarSampul(bukaPemilik(call, pemilik)) : isiMedan(bukaLetak(call, pemilik, group));
  return found(daftar[index], 'Foto');
}

const daftarSampul = (baris: BarisLaporan) => SAMPUL.flatMap((grup) => daftarFoto(baris, grup));

interface FotoMasuk {
  hash: string;
  group: string;
  index?: number;
  /** The phone that sends it. */
  hp?: string;
}

/** Puts a photo into its record, and tells the kind's own feature of a new one. */
export function tambahFoto(call: Pemanggil, pemilik: Pemilik, foto: FotoMasuk) {
  const jenis = cariJenis(call, pemilik.resourceType);
  const hanyaBertambah = jenis ? jenis.hanyaBertambah : GRUP_BERTAMBAH;
  const index = hanyaBertambah?.includes(foto.group) ? undefined : foto.index;
  const terpasang = pasangFoto(bukaLetak(call, pemilik, foto.group), { ...foto, index });
  if (terpasang.isNew) jenis?.terpasang?.(call.state, bukaRekaman(call, pemilik), call.now());
  return terpasang;
}

type Tempat = Pick<FotoMasuk, 'index' | 'hp'> & { url: string };

/** The places of a list's photos, with gaps for those still on their way: phones upload several at once. */
const tempatDalam = new WeakMap<string[], (Tempat | undefined)[]>();

/**
 * Where a photo goes that names its index: to what the same phone has sent there, or into a gap. Otherwise the index is that of
 * the list that phones see, without the gaps. Behind that list, they only add.
 */
function cariTempat(
  tempat: readonly (Tempat | undefined)[],
  { ke, hp, lama }: { ke: number; hp: string | undefined; lama: readonly string[] },
): number {
  const sendiri = tempat.findIndex((satu) => satu?.index === ke && satu.hp === hp);
  if (sendiri >= 0) return sendiri;
  if (!tempat[ke]) return ke;
  return ke < lama.length ? tempat.findIndex((satu) => satu?.url === lama[ke]) : tempat.length;
}

/**
 * Puts a photo at its index, where it replaces another one; without an index, behind those of its group. Nothing
 * changes when it is there already.
 */
export function pasangFoto(letak: Letak, { hash, group, index, hp }: FotoMasuk) {
  const { medan } = letak;
  const baris = letak.baris as BarisLaporan;
  const isDaftar = medan.endsWith('Urls');
  const ke = isDaftar ? index : 0;
  const url = `/foto/${hash}/${group.replace(/\W/g, '_')}.jpg`;
  const lama = isiMedan(letak);
  const tempat = tempatDalam.get(lama) ?? lama.map((satu, nomor): Tempat => ({ url: satu, index: nomor }));
  if (ke === undefined ? lama.includes(url) : tempat.some((satu) => satu?.url === url && satu.index === ke)) {
    return { url, isNew: false };
  }

  const di = ke === undefined ? tempat.length : cariTempat(tempat, { ke, hp, lama });
  tempat[di] = { url, index: ke, hp };
  const semua = tempat.flatMap((satu) => (satu ? [satu.url] : []));
  tempatDalam.set(semua, tempat);
  baris[medan] = isDaftar ? semua : url;
  if ('thumbnailUrl' in baris) baris.thumbnailUrl = daftarSampul(baris)[0];
  return { url, isNew: true };
}
