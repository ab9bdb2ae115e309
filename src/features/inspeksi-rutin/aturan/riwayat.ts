import { naik } from '@/shared/util/urutan';

import type { SesiInspeksi, Tier } from '../rekaman';
import { kepalaDariHp, type RingkasanSesi } from '../rekaman-server';
import { ringkasSesi } from './cakupan';
import { kepalaKini, type BelumDiketahui } from './patroli';

interface Periode {
  dari?: string;
  sampai?: string;
}

export const dalamPeriode = ({ tanggalInspeksi: hari }: RingkasanSesi, { dari, sampai }: Periode): boolean =>
  (!dari || hari >= dari) && (!sampai || hari <= sampai);

interface SumberRiwayat extends Periode {
  server: readonly RingkasanSesi[];
  /** What the server's list doesn't know yet. */
  tahu: Pick<BelumDiketahui, 'perubahan'>;
  /** The outbox still remembers all that was accepted since. An earlier list may not know that a patrol has ended here. */
  segar: boolean;
  /** The sessions that ended on this phone. */
  lokal: readonly SesiInspeksi[];
  /** Ids of sessions that were deleted here, which the server may still list. */
  dihapus: readonly string[];
  tier?: Tier;
}

/** Sorts sessions, the newest first. */
export const sesiTerbaruDulu = (a: RingkasanSesi, b: RingkasanSesi): number =>
  naik(b.tanggalInspeksi, a.tanggalInspeksi) || naik(b.mulaiAt ?? '', a.mulaiAt ?? '');

/** A session of this phone as a row of the lists. */
export function ringkasLokal(sesi: SesiInspeksi): RingkasanSesi {
  const { segmen, hasil, temuan } = ringkasSesi(sesi.hasil);
  return {
    ...kepalaDariHp(sesi),
    createdBy: null,
    jumlahHasil: hasil,
    jumlahTemuan: temuan,
    jumlahSegmen: segmen,
    lokal: true,
  };
}

/** A row as its patrol is now. The phone's figures hold as soon as it has more results than the row. */
function barisKini(baris: RingkasanSesi, hp: SesiInspeksi | undefined, { tahu, segar }: SumberRiwayat): RingkasanSesi {
  const kini = kepalaKini(baris, tahu.perubahan);
  if (!hp) return kini;
  const { status, selesaiAt, jumlahHasil, jumlahTemuan, jumlahSegmen } = ringkasLokal(hp);
  const berakhir = !segar && kini.status === 'AKTIF' && status !== 'AKTIF';
  const bertambah = jumlahHasil > baris.jumlahHasil;
  if (kini === baris && !berakhir && !bertambah) return baris;
  return {
    ...kini,
    ...(berakhir && { status, selesaiAt }),
    ...(bertambah && { jumlahHasil, jumlahTemuan, jumlahSegmen }),
    lokal: true,
  };
}

/** The sessions of a period as they are now, the newest first. */
export function gabungRiwayatSesi(sumber: SumberRiwayat): RingkasanSesi[] {
  const { server, lokal, dihapus, tier } = sumber;
  const diminta = (baris: RingkasanSesi) => dalamPeriode(baris, sumber) && (!tier || baris.tier === tier);
  const diHp = new Map(lokal.map((sesi) => [sesi.id, sesi]));
  const dariServer = server
    .filter((baris) => diminta(baris) && !dihapus.includes(baris.id))
    .map((baris) => barisKini(baris, diHp.get(baris.id), sumber));
  const ada = new Set(dariServer.map(({ id }) => id));
  const dariHp = lokal.filter(({ id }) => !ada.has(id)).map(ringkasLokal);
  return [...dariHp.filter(diminta), ...dariServer].sort(sesiTerbaruDulu);
}
