import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { UNSETTLED } from '@/shared/mutation-queue/row';

import type { HasilInspeksi, SesiInspeksi } from '../rekaman';
import { sesiDariServer, type DetailSesiServer } from '../rekaman-server';
import type { TipeMutasi } from './mutasi';

/** What of an officer's patrols was on its way at one moment. */
export interface IsiAntrean {
  baris: readonly PatrolRow[];
  /** The results whose main photo hasn't arrived. */
  fotoUtama: readonly string[];
}

/** The server's answer, with the queues as they were before it was asked for. */
export interface JawabanServer<Isi> {
  isi: Isi;
  sebelum: IsiAntrean;
}

/** What the server's answer may not know of yet. */
export interface BelumDiketahui {
  /** Whether such a change of this record waits. */
  menunggu: (id: string, ...tipe: TipeMutasi[]) => boolean;
  fotoUtama: ReadonlySet<string>;
  /** Results that the server hadn't accepted when it was asked. */
  belumDiterima: ReadonlySet<string>;
}

/**
 * Compares the queues of before the request with those of now, and no times: the phone's clock may be wrong. A change is
 * unknown to the answer unless it was settled before.
 */
export function belumDiketahui(sebelum: IsiAntrean, kini: IsiAntrean): BelumDiketahui {
  const semua = [...new Map([...sebelum.baris, ...kini.baris].map((baris) => [baris.id, baris])).values()];
  const saatBertanya = new Map(sebelum.baris.map(({ id, status }) => [id, status]));
  const tertunda = semua.filter(({ id }) => UNSETTLED.includes(saatBertanya.get(id) ?? 'pending'));
  const kunci = new Set(tertunda.map(({ type, resource_id }) => `${type} ${resource_id}`));
  const hasil = semua.filter(
    ({ id, type }) => type === 'inspeksi_rutin.hasil' && saatBertanya.get(id) !== 'sync_scheduled',
  );
  return {
    menunggu: (id, ...tipe) => tipe.some((satu) => kunci.has(`${satu} ${id}`)),
    fotoUtama: new Set([...sebelum.fotoUtama, ...kini.fotoUtama]),
    belumDiterima: new Set(hasil.map(({ resource_id }) => resource_id)),
  };
}

const samaJson = (a: unknown, b: unknown) => a === b || JSON.stringify(a) === JSON.stringify(b);

/** Whether phone and server agree on what was measured and found. */
export function ukurServerSama(hp: HasilInspeksi, server: HasilInspeksi): boolean {
  return (
    hp.kondisi === server.kondisi &&
    Boolean(hp.temuanDihapus) === Boolean(server.temuanDihapus) &&
    samaJson(hp.items, server.items) &&
    samaJson(hp.pengukuran ?? null, server.pengukuran ?? null)
  );
}

type BagianUkur = Partial<Pick<HasilInspeksi, 'kondisi' | 'items' | 'pengukuran' | 'temuanDihapus'>>;

/** The server grades measurements, so its condition holds, unless it has none or the phone's correction is on its way. */
export function gabungUkurServer(hp: HasilInspeksi, server: HasilInspeksi, hpMenang: boolean): BagianUkur {
  if (hpMenang || !server.pengukuran?.length) return { pengukuran: hp.pengukuran ?? null };
  const { kondisi, items, pengukuran, temuanDihapus } = server;
  return { kondisi, items, pengukuran, temuanDihapus: Boolean(temuanDihapus) };
}

/** The phone's result with what only the server knows. It is the very same record when that brings nothing new. */
function gabungHasil(hp: HasilInspeksi, server: HasilInspeksi, tahu: BelumDiketahui): HasilInspeksi {
  const dikoreksi = tahu.menunggu(hp.id, 'inspeksi_rutin.hasil_koreksi');
  const hpMenang = dikoreksi && !!server.pengukuran?.length && !ukurServerSama(hp, server);
  const fotoTetap = dikoreksi || tahu.fotoUtama.has(hp.id);
  const baru: HasilInspeksi = {
    ...hp,
    ...(!dikoreksi && {
      penyulang: server.penyulang ?? hp.penyulang,
      jarakTiangM: server.jarakTiangM ?? hp.jarakTiangM,
    }),
    fotoUrl: fotoTetap ? hp.fotoUrl : (server.fotoUrl ?? hp.fotoUrl),
    temuan: server.temuan,
    ...gabungUkurServer(hp, server, hpMenang),
  };
  const sama =
    baru.penyulang === hp.penyulang &&
    baru.jarakTiangM === hp.jarakTiangM &&
    baru.fotoUrl === hp.fotoUrl &&
    samaJson(baru.temuan, hp.temuan) &&
    ukurServerSama(hp, baru);
  return sama ? hp : baru;
}

/** The phone's running session with what only the server knows. Results that only the server has aren't added. */
export function gabungSesi(hp: SesiInspeksi, detail: DetailSesiServer, tahu: BelumDiketahui): SesiInspeksi {
  const { inspeksi } = detail;
  const server = new Map(detail.hasil.map((satu) => [satu.id, satu]));
  const hasil = hp.hasil.map((satu) => {
    const pasangan = server.get(satu.id);
    return pasangan ? gabungHasil(satu, pasangan, tahu) : satu;
  });
  const tier = hp.tier ?? inspeksi.tier;
  const alatServer = tier === 2 && !hp.alat?.length ? inspeksi.alat : [];
  const idLaporan = inspeksi.idLaporan ?? hp.idLaporan;
  const berubah =
    hasil.some((satu, nomor) => satu !== hp.hasil[nomor]) ||
    idLaporan !== hp.idLaporan ||
    tier !== hp.tier ||
    alatServer.length > 0;
  if (!berubah) return hp;
  return { ...hp, hasil, idLaporan, tier, ...(alatServer.length > 0 && { alat: alatServer }) };
}

/** Whether the server has ended a session that still runs here. */
export const ditutupServer = ({ inspeksi }: DetailSesiServer, { menunggu }: BelumDiketahui): boolean =>
  inspeksi.status !== 'AKTIF' && !menunggu(inspeksi.id, 'inspeksi_rutin.lanjut');

/**
 * The server's copy of a session, to run on this phone again. From the phone's own copy it keeps the results and main
 * photos that the server lacks, and what was corrected or removed since.
 */
export function ambilAlih(
  detail: DetailSesiServer,
  userId: string,
  lama: SesiInspeksi | null,
  tahu: BelumDiketahui,
): SesiInspeksi {
  const sesi = sesiDariServer(detail, userId);
  const diHp = new Map(lama?.hasil.map((satu) => [satu.id, satu]));
  const dariServer = sesi.hasil
    .filter(({ id }) => !tahu.menunggu(id, 'inspeksi_rutin.hasil_hapus'))
    .map((server) => {
      const hp = diHp.get(server.id);
      if (!hp) return server;
      if (tahu.menunggu(server.id, 'inspeksi_rutin.hasil_koreksi')) return gabungHasil(hp, server, tahu);
      const { fotoUri, fotoUrl } = hp;
      return tahu.fotoUtama.has(server.id) ? { ...server, fotoUri, fotoUrl } : server;
    });
  const diServer = new Set(sesi.hasil.map(({ id }) => id));
  const hanyaDiHp = (lama?.hasil ?? []).filter(({ id }) => !diServer.has(id) && tahu.belumDiterima.has(id));
  return { ...sesi, hasil: [...dariServer, ...hanyaDiHp] };
}
