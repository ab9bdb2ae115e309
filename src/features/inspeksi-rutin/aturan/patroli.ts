import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { ACCEPTED, GIVEN_UP } from '@/shared/mutation-queue/row';
import { ingatDengan } from '@/shared/util/ingat';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import type { HasilInspeksi, SesiInspeksi } from '../rekaman';
import { detailDariHp, type DetailSesiServer, type KepalaSesiServer } from '../rekaman-server';
import type { TipeMutasi } from './mutasi';

/** What the queues hold of an officer's patrols at one moment. */
export interface IsiAntrean {
  /** The changes in the outbox, in their order. */
  baris: readonly PatrolRow[];
  /** The results whose main photo hasn't arrived. */
  fotoUtama: readonly string[];
}

export const ANTREAN_KOSONG: IsiAntrean = { baris: [], fotoUtama: [] };

/** The server's answer, with the queues as they were before it was asked for. */
export interface JawabanServer<Isi> {
  isi: Isi;
  sebelum: IsiAntrean;
}

/** What an answer doesn't know yet of what this phone has done. */
export interface BelumDiketahui {
  /** Changes of sessions and deletions of results, in their order. One that was refused doesn't count. */
  perubahan: readonly PatrolRow[];
  /** Whether a result or its correction was recorded here. That counts also after a refusal: it may be the only copy. */
  dicatat: (tipe: 'inspeksi_rutin.hasil' | 'inspeksi_rutin.hasil_koreksi', hasilId: string) => boolean;
  fotoUtama: ReadonlySet<string>;
}

/**
 * Compares the queues of before the request with those of now, and no times: the phone's clock may be wrong. An answer knows
 * the changes that the server had accepted before it was asked. Other records are also read from copies, which have no queue beside
 * them: `sudahTermuat` compares their times.
 */
export function belumDiketahui(sebelum: IsiAntrean, kini: IsiAntrean): BelumDiketahui {
  const diketahui = new Set(sebelum.baris.flatMap(({ id, status }) => (status === ACCEPTED ? id : [])));
  const belum = ({ id }: PatrolRow) => !diketahui.has(id);
  const dicatat = new Set(
    [...sebelum.baris, ...kini.baris].filter(belum).map(({ type, resource_id }) => `${type} ${resource_id}`),
  );
  return {
    perubahan: kini.baris.filter((baris) => belum(baris) && !GIVEN_UP.includes(baris.status)),
    dicatat: (tipe, hasilId) => dicatat.has(`${tipe} ${hasilId}`),
    fotoUtama: new Set([...sebelum.fotoUtama, ...kini.fotoUtama]),
  };
}

type Kepala = Pick<KepalaSesiServer, 'id' | 'status' | 'selesaiAt'>;

/** What each change makes of a session's header. A restored one counts as ended until the server says more. */
const MENJADI: Partial<Record<TipeMutasi, (isi: PlainObject, lama: Kepala) => Partial<KepalaSesiServer>>> = {
  'inspeksi_rutin.mulai': () => ({ status: 'AKTIF', selesaiAt: null }),
  'inspeksi_rutin.lanjut': ({ lanjutAt }) => ({
    status: 'AKTIF',
    selesaiAt: null,
    dilanjutkanAt: teksAtauNull(lanjutAt),
  }),
  'inspeksi_rutin.selesai': ({ selesaiAt, catatan }) => ({
    status: 'SELESAI',
    selesaiAt: teksAtauNull(selesaiAt),
    // Whoever ends another officer's session leaves its note alone.
    ...(catatan !== undefined && { catatan: teksAtauNull(catatan) }),
  }),
  'inspeksi_rutin.batal': ({ alasan, batalAt }, { selesaiAt }) => ({
    status: 'DIBATALKAN',
    selesaiAt: selesaiAt ?? teksAtauNull(batalAt),
    alasanBatal: teksAtauNull(alasan),
  }),
  'inspeksi_rutin.pulihkan': () => ({ status: 'SELESAI', alasanBatal: null }),
  'inspeksi_rutin.ubah': (isi) =>
    Object.fromEntries(
      ['penyulangTujuan', 'zonaTujuan', 'segmenTujuan', 'catatan'].flatMap((kolom) =>
        kolom in isi ? [[kolom, teksAtauNull(isi[kolom])]] : [],
      ),
    ),
};

/** The header of a session, or its row in a list, with what this phone has changed since. */
export function kepalaKini<Isi extends Kepala>(kepala: Isi, perubahan: readonly PatrolRow[]): Isi {
  return perubahan
    .filter(({ resource_id }) => resource_id === kepala.id)
    .reduce((lama, { type, isi }) => {
      const menjadi = MENJADI[type as TipeMutasi];
      return menjadi ? { ...lama, ...menjadi(objekAtauKosong(parseJson(isi ?? '')), lama) } : lama;
    }, kepala);
}

const adaPerubahan = ({ perubahan }: BelumDiketahui, tipe: TipeMutasi, id: string) =>
  perubahan.some(({ type, resource_id }) => type === tipe && resource_id === id);

interface Gabungan {
  hp: HasilInspeksi;
  dikoreksi: boolean;
  menungguFoto: boolean;
  hasil: HasilInspeksi;
}

/** By the server's result, what was made of it last: a long list redraws only what has become another record. */
const terakhir = new WeakMap<HasilInspeksi, Gabungan>();

/**
 * The server's result with what only this phone has: its files, a main photo that is being sent, and a whole correction that
 * the answer doesn't know.
 */
function hasilKini(server: HasilInspeksi, hp: HasilInspeksi | undefined, tahu: BelumDiketahui): HasilInspeksi {
  if (!hp) return server;
  const dikoreksi = tahu.dicatat('inspeksi_rutin.hasil_koreksi', server.id);
  const menungguFoto = tahu.fotoUtama.has(server.id);
  const lama = terakhir.get(server);
  if (lama?.hp === hp && lama.dikoreksi === dikoreksi && lama.menungguFoto === menungguFoto) return lama.hasil;

  const { fotoUri, evidenUris, fotoUkurUris } = hp;
  const samaTiang = server.tiangId === hp.tiangId;
  const hasil: HasilInspeksi = dikoreksi
    ? { ...hp, temuan: server.temuan, temuanDihapus: server.temuanDihapus }
    : {
        ...hp,
        ...server,
        penyulang: server.penyulang ?? hp.penyulang,
        jarakTiangM: server.jarakTiangM ?? (samaTiang ? hp.jarakTiangM : null),
        fotoUrl: menungguFoto ? hp.fotoUrl : (server.fotoUrl ?? hp.fotoUrl),
        fotoUri,
        evidenUris,
        fotoUkurUris,
      };
  terakhir.set(server, { hp, dikoreksi, menungguFoto, hasil });
  return hasil;
}

const denganTemuan = ingatDengan((hp: HasilInspeksi, { temuan, temuanDihapus }: HasilInspeksi): HasilInspeksi => ({
  ...hp,
  temuan,
  temuanDihapus,
}));

/** Whether a patrol still runs here, or has gone on here since the server told this of it. */
const diteruskan = (lokal: SesiInspeksi, { dilanjutkanAt }: KepalaSesiServer) =>
  lokal.status === 'AKTIF' || (lokal.dilanjutkanAt ?? null) !== dilanjutkanAt;

/** A leader's cancellation of a patrol that ended here, unless it has gone on or was restored here since. */
function pembatalan(lokal: SesiInspeksi, kepala: KepalaSesiServer): Partial<KepalaSesiServer> {
  const { status, selesaiAt, alasanBatal } = kepala;
  return status === 'DIBATALKAN' && !diteruskan(lokal, kepala) ? { status, selesaiAt, alasanBatal } : {};
}

/**
 * The phone's copy with what only the server tells. The phone follows the findings of a patrol while that runs. What has become of
 * them since, such as a deletion, stands in an answer from after its end.
 */
function lengkapiHp(
  lokal: SesiInspeksi,
  { inspeksi: dibaca, hasil, temuan: temuanServer }: DetailSesiServer,
  perubahan: readonly PatrolRow[],
): DetailSesiServer {
  const sesudahAkhir = dibaca.status !== 'AKTIF' && !diteruskan(lokal, dibaca);
  const diServer = new Map(hasil.map((satu) => [satu.id, satu]));
  const hp = detailDariHp({
    ...lokal,
    hasil: lokal.hasil.map((satu) => {
      const server = diServer.get(satu.id);
      const menurutServer = satu.temuan.length > 0 ? sesudahAkhir : satu.kondisi === 'TEMUAN';
      return server && menurutServer ? denganTemuan(satu, server) : satu;
    }),
  });
  const inspeksi = kepalaKini(dibaca, perubahan);
  const { idLaporan, createdByName, objek } = inspeksi;
  return {
    ...hp,
    inspeksi: {
      ...hp.inspeksi,
      idLaporan: lokal.idLaporan ?? idLaporan,
      createdByName,
      objek,
      ...pembatalan(lokal, inspeksi),
    },
    temuan: hp.temuan.map((satu) => temuanServer.find(({ id }) => id === satu.id) ?? satu),
  };
}

interface SumberPatroli {
  jawaban: JawabanServer<DetailSesiServer> | null;
  /** The outbox still remembers everything that the server has accepted since this answer. */
  segar: boolean;
  /** The phone's own copy. */
  lokal: SesiInspeksi | null;
  antrean: IsiAntrean;
}

/**
 * What a patrol is now: the server's copy, and over it what this phone has done and the server doesn't know. Without an
 * answer that counts, it is the phone's copy. Null when nobody has it, or when this phone is deleting it.
 */
export function patroliKini({ jawaban, segar, lokal, antrean }: SumberPatroli): DetailSesiServer | null {
  if (!jawaban) return lokal && detailDariHp(lokal);
  const { isi, sebelum } = jawaban;
  const tahu = belumDiketahui(sebelum, antrean);
  if (lokal && !segar) return lengkapiHp(lokal, isi, tahu.perubahan);
  if (adaPerubahan(tahu, 'inspeksi_rutin.hapus', isi.inspeksi.id)) return null;

  const diHp = new Map(lokal?.hasil.map((satu) => [satu.id, satu]));
  const diServer = new Set(isi.hasil.map(({ id }) => id));
  const hasil = [
    ...isi.hasil
      .filter(({ id }) => !adaPerubahan(tahu, 'inspeksi_rutin.hasil_hapus', id))
      .map((satu) => hasilKini(satu, diHp.get(satu.id), tahu)),
    ...(lokal?.hasil ?? []).filter(({ id }) => !diServer.has(id) && tahu.dicatat('inspeksi_rutin.hasil', id)),
  ];
  const inspeksi = kepalaKini(isi.inspeksi, tahu.perubahan);
  const { jumlahHasil } = inspeksi;
  return {
    ...isi,
    inspeksi: { ...inspeksi, jumlahHasil: jumlahHasil && jumlahHasil + hasil.length - isi.hasil.length },
    hasil,
  };
}

const samaJson = (a: unknown, b: unknown) => a === b || JSON.stringify(a) === JSON.stringify(b);

/** The results that this phone has deleted although the server keeps them. */
export const hapusDitolak = ({ baris }: IsiAntrean): string[] =>
  baris.flatMap(({ type, status, resource_id }) =>
    type === 'inspeksi_rutin.hasil_hapus' && GIVEN_UP.includes(status) ? resource_id : [],
  );

/**
 * The phone's running session as its patrol is now. It is the very same record when nothing is new. Results that others have
 * added don't enter it, but those of `kembali` do, and what the officer took along stays.
 */
export function segarkanSesi(
  hp: SesiInspeksi,
  { inspeksi, hasil }: DetailSesiServer,
  kembali: readonly string[] = [],
): SesiInspeksi {
  const kini = new Map(hasil.map((satu) => [satu.id, satu]));
  const diHp = new Set(hp.hasil.map(({ id }) => id));
  const tambahan = hasil.filter(({ id }) => kembali.includes(id) && !diHp.has(id));
  const milikHp = hp.hasil.map((satu) => {
    const lain = kini.get(satu.id);
    return !lain || samaJson(lain, satu) ? satu : lain;
  });
  const { idLaporan, penyulangTujuan, zonaTujuan, segmenTujuan, catatan } = inspeksi;
  const tier = hp.tier ?? inspeksi.tier;
  const baru: SesiInspeksi = {
    ...hp,
    hasil: tambahan.length > 0 ? [...milikHp, ...tambahan].sort((a, b) => a.urutan - b.urutan) : milikHp,
    idLaporan: idLaporan ?? hp.idLaporan,
    penyulangTujuan,
    zonaTujuan,
    segmenTujuan,
    catatan,
    tier,
    // Another phone may have continued it, which gives it new days.
    dilanjutkanAt: inspeksi.dilanjutkanAt ?? hp.dilanjutkanAt,
    ...(tier === 2 && !hp.alat?.length && inspeksi.alat.length > 0 && { alat: inspeksi.alat }),
  };
  return samaJson(baru, hp) ? hp : baru;
}
