import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { originOf } from '../../core/incoming';
import { type Lines, Refusal, Reply } from '../../core/reply';
import { openRoute } from '../../core/router';
import { records } from '../../core/state';

/** What the newest version of the app is. A test publishes one by setting `state.rilis`. */
export interface Rilis {
  latestVersion: string;
  minVersion: string;
  changelog?: string;
  /** This server's own path when left out. The app takes only https addresses, which this server doesn't speak. */
  downloadUrl?: string;
}

/** What goes wrong with one download. A refusal with a status is made by `server.fail`. */
export interface UlahUnduhan {
  abaikanRange?: boolean;
  tanpaPanjang?: boolean;
  /** The answer ends at this byte of the package. With its length announced, that is a broken connection. */
  putusDi?: number;
}

declare module '../../core/state' {
  interface State {
    /** While it is null, every installed version counts as the newest. */
    rilis: Rilis | null;
    /** Each download takes the first one. */
    ulahUnduhan: UlahUnduhan[];
    /** The byte from which each download was asked for. */
    awalUnduhan: number[];
  }
}

/**
 * Stands in for the package: a text of 100,000 bytes in which no line repeats, so that a wrong join shows. It begins as packages
 * do.
 */
export const PAKET_UJI = `PK${Array.from({ length: 10_000 }, (_, ke) => `${String(ke).padStart(9, '0')}\n`)
  .join('')
  .slice(2)}`;

const lebihLama = (a: string, b: string) => a.localeCompare(b, 'en', { numeric: true }) < 0;

const pertanyaan = v.object({
  channel: v.picklist(['production', 'staging']),
  platform: v.literal('android'),
  installed: v.string(),
});

export const pembaruan: Feature = [
  records('rilis', () => null),
  records('ulahUnduhan', () => []),
  records('awalUnduhan', () => []),

  // It needs no token, because somebody who signed in without a signal has none.
  openRoute('GET /api/app/version-check', { query: pertanyaan }, ({ state, incoming, query: { installed } }) => {
    const rilis = state.rilis ?? { latestVersion: installed, minVersion: installed };
    return {
      updateRequired: lebihLama(installed, rilis.minVersion),
      updateAvailable: lebihLama(installed, rilis.latestVersion),
      changelog: '',
      downloadUrl: `${originOf(incoming)}/unduh/dorirur.apk`,
      ...rilis,
    };
  }),

  openRoute('GET /unduh/dorirur.apk', { headers: [] }, ({ state, incoming }) => {
    const { abaikanRange, tanpaPanjang, putusDi } = state.ulahUnduhan.shift() ?? {};
    const diminta = Number(/^bytes=(\d+)-$/.exec(incoming.headers.range ?? '')?.[1] ?? 0);
    state.awalUnduhan.push(diminta);
    const [awal, semua] = [abaikanRange ? 0 : diminta, PAKET_UJI.length];
    if (awal >= semua) throw new Refusal(416, 'Rentang di luar berkas');

    const headers = {
      'content-type': 'application/vnd.android.package-archive',
      ...(awal > 0 && { 'content-range': `bytes ${awal}-${semua - 1}/${semua}` }),
      ...(!tanpaPanjang && { 'content-length': String(semua - awal) }),
    };
    // A stream, because the length of any other answer is always the true one.
    const isi: Lines = async function* () {
      yield await Promise.resolve(PAKET_UJI.slice(awal, putusDi));
    };
    return new Reply(awal > 0 ? 206 : 200, headers, isi);
  }),
];
