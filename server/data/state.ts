import { createAccounts } from './accounts';
import { buatGardu } from './gardu';
import { buatSegmen } from './jaringan';
import { buatMaster, MASTER_KOSONG } from './master';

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

/** Everything a server knows. A feature adds a line for its own records. */
export function createState(data: 'kosong' | 'demo') {
  const demo = data === 'demo';
  const segmen = demo ? buatSegmen() : [];
  return {
    accounts: new Map(createAccounts().map((account) => [account.id, account])),
    /** From token to account id. */
    sessions: new Map<string, string>(),
    /** By user name. */
    otp: new Map<string, Otp>(),
    pushTokens: [] as PushToken[],
    /** When something that is limited was done, by what and by whom. */
    attempts: new Map<string, number[]>(),
    /** The answers to applied changes, by the change's id. */
    appliedMutations: new Map<string, object>(),

    segmen,
    gardu: new Map((demo ? buatGardu(segmen) : []).map((gardu) => [gardu.id, gardu])),
    master: demo ? buatMaster() : structuredClone(MASTER_KOSONG),
  };
}

export type State = ReturnType<typeof createState>;
