import { createAccounts } from './accounts';
import { buatGardu } from './gardu';
import { buatSegmen } from './jaringan';
import { buatLaporan } from './laporan/buat';
import { type BarisLaporan, type Laporan } from './laporan/laporan';
import { NAMA_KELUARGA, type NamaKeluarga } from './laporan/keluarga';
import { buatMaster, MASTER_KOSONG } from './master';
import { buatRiwayatGardu } from './riwayat-gardu';

export interface Otp {
  code: string;
  expiresAt: number;
  wrongTries: number;
}

export interface PushToken {
  userId: string;
  deviceId: string;
  token: string;
  platform: string;
  appVersion: string;
}

export interface SyncToken {
  userId: string;
  expiresAt: number;
}

/** Everything a server knows. A feature adds a line for its own records. */
export function createState(data: 'kosong' | 'demo', sekarang: number, jumlahGardu?: number) {
  const demo = data === 'demo';
  const accounts = createAccounts();
  const segmen = demo ? buatSegmen() : [];
  const gardu = demo ? buatGardu(segmen, jumlahGardu) : [];
  const master = demo ? buatMaster() : structuredClone(MASTER_KOSONG);
  const laporan = NAMA_KELUARGA.map((nama) => {
    const rows = demo ? buatLaporan(nama, { gardu, master, accounts, sekarang }) : [];
    return [nama, byId(rows)];
  });
  return {
    accounts: byId(accounts),
    /** From token to account id. */
    sessions: new Map<string, string>(),
    /** By user name. */
    otp: new Map<string, Otp>(),
    pushTokens: [] as PushToken[],
    /** By token: those for the sync service, which aren't sessions. */
    syncTokens: new Map<string, SyncToken>(),
    /** When something that is limited was done, by what and by whom. */
    attempts: new Map<string, number[]>(),
    /** The answers to applied changes, by the change's id. */
    appliedMutations: new Map<string, object>(),

    segmen,
    gardu: byId(gardu),
    riwayatGardu: byId(buatRiwayatGardu(gardu, accounts)),
    master,
    /** By family, then by id. */
    laporan: Object.fromEntries(laporan) as Record<NamaKeluarga, Map<string, Laporan>>,

    /** The map that an administrator has prepared for each ULP to take along. A new version has new content. */
    petaOffline: demo ? { versi: 1 } : null,

    /** Photos from phones, by their hash. */
    foto: new Map<string, { type: string; bytes: Buffer }>(),
    /** By the photo server's name, then by id: what has photos besides reports, as long as its feature has no rows here. */
    berfoto: {
      temuan: new Map<string, BarisLaporan>(),
      inspeksi_rutin_hasil: new Map<string, BarisLaporan>(),
      gangguan_penyulang: new Map<string, BarisLaporan>(),
      inspeksi_gardu: new Map<string, BarisLaporan>(),
    },
  };
}

function byId<Row extends { id: string }>(rows: readonly Row[]): Map<string, Row> {
  return new Map(rows.map((row) => [row.id, row]));
}

export type State = ReturnType<typeof createState>;
