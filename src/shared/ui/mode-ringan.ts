import { create } from 'zustand';

import { deviceFacts } from '@/platform/device';
import { msSejakBoot } from '@/shared/monitoring/boot-clock';
import { log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';

export type PilihanModeRingan = 'otomatis' | 'nyala' | 'mati';

const KUNCI_MODE_RINGAN = 'dorirur.perangkat.modeRingan';
const RAM_KECIL = 4_500_000_000;

/** Bytes, or null when the phone doesn't say. */
export const RAM_PERANGKAT = deviceFacts().totalMemory;
export const RINGAN_OTOMATIS = RAM_PERANGKAT !== null && RAM_PERANGKAT <= RAM_KECIL;

const useStore = create<{ pilihan: PilihanModeRingan; aktif: boolean }>(() => ({
  pilihan: 'otomatis',
  aktif: RINGAN_OTOMATIS,
}));

async function muat(): Promise<void> {
  const tersimpan = await secureStore.get(KUNCI_MODE_RINGAN);
  const pilihan = tersimpan === 'nyala' || tersimpan === 'mati' ? tersimpan : 'otomatis';
  const aktif = pilihan === 'otomatis' ? RINGAN_OTOMATIS : pilihan === 'nyala';
  useStore.setState({ pilihan, aktif });
  const ramGb = RAM_PERANGKAT === null ? null : Math.round(RAM_PERANGKAT / 1e8) / 10;
  log.info('[perangkat] mode ringan', { ramGb, pilihan, aktif, sejakBoot: msSejakBoot() });
}

let pemuatan: Promise<void> | undefined;

export function muatModeRingan(): Promise<void> {
  pemuatan ??= muat();
  return pemuatan;
}

/** Asked for what the phone gets anyway, it's automatic again. Rejects when the choice couldn't be stored. */
export async function setModeRingan(aktif: boolean): Promise<void> {
  const pilihan = aktif === RINGAN_OTOMATIS ? 'otomatis' : aktif ? 'nyala' : 'mati';
  useStore.setState({ pilihan, aktif });
  if (pilihan === 'otomatis') await secureStore.remove(KUNCI_MODE_RINGAN);
  else await secureStore.set(KUNCI_MODE_RINGAN, pilihan);
}

export function useModeRingan(): boolean {
  return useStore((mode) => mode.aktif);
}

/** For code outside components, and for what is fixed when a component mounts. */
export function modeRinganAktif(): boolean {
  return useStore.getState().aktif;
}

export function usePilihanModeRingan(): PilihanModeRingan {
  return useStore((mode) => mode.pilihan);
}
