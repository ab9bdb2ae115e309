import { createContext, use, useSyncExternalStore } from 'react';
import { create } from 'zustand';

import { appearance } from '@/platform/appearance';
import type { ColorScheme } from '@/platform/appearance/types';
import { createQueue } from '@/platform/queue';
import { secureStore } from '@/shared/secure/storage';
import { tunggu } from '@/shared/util/tunggu';

import { paletUntuk, type Palet, type Skema } from './palet';

export type PilihanTema = 'gelap' | 'terang' | 'sistem';

const KUNCI_TEMA = 'dorirur.tampilan.tema';

export const DURASI_TIRAI_NAIK = 140;
const TAHAN_TIRAI = 160;
export const DURASI_TIRAI_TURUN = 260;

/** A phone answers late after the app stops forcing its scheme; one that is dark itself never announces a change. */
const TUNGGU_SKEMA_HP = 200;

const useTemaStore = create<{ pilihan: PilihanTema; dimuat: boolean }>(() => ({ pilihan: 'gelap', dimuat: false }));

interface Tirai {
  warna: string | null;
  fase: 'naik' | 'turun' | null;
}

const TANPA_TIRAI: Tirai = { warna: null, fase: null };

/** The state of the theme curtain, which only `TiraiTema` reads. */
export const useTirai = create<Tirai>(() => TANPA_TIRAI);

let tiraiAktif = false;

/** Without a curtain on the screen that can cover it, a change shows at once. */
export function setTiraiAktif(aktif: boolean): void {
  tiraiAktif = aktif;
}

function skemaEfektif(pilihan: PilihanTema, skemaHp: ColorScheme | null): Skema {
  if (pilihan !== 'sistem') return pilihan;
  return skemaHp === 'dark' ? 'gelap' : 'terang';
}

/** Tells the system the chosen scheme. A failure is ignored, so that the theme still changes. */
function terapkanKeOs(pilihan: PilihanTema): void {
  try {
    appearance.setOverride(pilihan === 'gelap' ? 'dark' : 'unspecified');
  } catch {
    // The palette follows the choice all the same.
  }
}

async function tungguSkemaHp(): Promise<void> {
  let lepas = () => {};
  const berubah = new Promise<void>((selesai) => {
    lepas = appearance.subscribe(selesai);
  });
  await Promise.race([berubah, tunggu(TUNGGU_SKEMA_HP)]);
  lepas();
}

async function muat(): Promise<void> {
  const tersimpan = await secureStore.get(KUNCI_TEMA);
  const pilihan = tersimpan === 'terang' || tersimpan === 'sistem' ? tersimpan : 'gelap';
  if (pilihan !== 'terang') terapkanKeOs(pilihan);
  useTemaStore.setState({ pilihan, dimuat: true });
}

let pemuatan: Promise<void> | undefined;

export function muatTema(): Promise<void> {
  pemuatan ??= muat();
  return pemuatan;
}

async function gantiTema(pilihan: PilihanTema): Promise<void> {
  const lama = useTemaStore.getState().pilihan;
  const skemaLama = skemaEfektif(lama, appearance.scheme());
  if (pilihan === 'sistem') {
    terapkanKeOs(pilihan);
    if (lama === 'gelap' && appearance.scheme() === 'dark') await tungguSkemaHp();
  }
  const skemaBaru = skemaEfektif(pilihan, appearance.scheme());
  const terapkan = () => {
    if (pilihan !== 'sistem') terapkanKeOs(pilihan);
    useTemaStore.setState({ pilihan });
  };

  if (tiraiAktif && skemaBaru !== skemaLama) await diBalikTirai(paletUntuk(skemaBaru).kanvas, terapkan);
  else terapkan();
  await secureStore.set(KUNCI_TEMA, pilihan);
}

async function diBalikTirai(warna: string, terapkan: () => void): Promise<void> {
  useTirai.setState({ warna, fase: 'naik' });
  await tunggu(DURASI_TIRAI_NAIK);
  terapkan();
  await tunggu(TAHAN_TIRAI);
  useTirai.setState({ fase: 'turun' });
  await tunggu(DURASI_TIRAI_TURUN);
  useTirai.setState(TANPA_TIRAI);
}

const bergiliran = createQueue();

/** Changes run one after the other. Rejects when the choice couldn't be stored; the theme has changed even so. */
export function setTema(pilihan: PilihanTema): Promise<void> {
  return bergiliran(() => gantiTema(pilihan));
}

function useSkema(): Skema {
  const pilihan = useTemaStore((tema) => tema.pilihan);
  const skemaHp = useSyncExternalStore(appearance.subscribe, appearance.scheme);
  return skemaEfektif(pilihan, skemaHp);
}

export function useTema(): { pilihan: PilihanTema; skema: Skema; setTema: typeof setTema } {
  const pilihan = useTemaStore((tema) => tema.pilihan);
  return { pilihan, skema: useSkema(), setTema };
}

/** Fixes the scheme of everything inside it: the login is always light, the camera always dark. */
export const SkemaTetap = createContext<Skema | null>(null);

/** The palette in force. Its identity changes only with the scheme. */
export function useWarna(): Palet {
  const skema = useSkema();
  return paletUntuk(use(SkemaTetap) ?? skema);
}

export function useTemaDimuat(): boolean {
  return useTemaStore((tema) => tema.dimuat);
}
