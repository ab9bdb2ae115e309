import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { startServer, type StandIn } from '../../../server';
import { CACHE } from '../../support/paths';
import type { Device } from '../native/fake';
import { startApp, type App, type Transcript } from './app';

const RECORDS = path.join(CACHE, 'journeys');

export interface Journey {
  server: StandIn;
  device: Device;
  /** Kills the app if it runs, and starts it again without screens. */
  start: () => App;
  /** The same, and shows its screens. */
  open: () => App;
}

/**
 * A test in which the Android bundle runs on a new phone, with a server of its own. It also fails when the app crashes,
 * logs an error, or uses something native that has no fake. A failed one leaves the console's text in .cache/journeys.
 */
export function journey(title: string, walk: (journey: Journey) => Promise<void>): void {
  test(title, async () => {
    const server = await startServer({ data: 'demo', jumlahGardu: 200, jumlahLaporan: 20 });
    const device: Device = {
      home: mkdtempSync(path.join(tmpdir(), 'android-')),
      serverUrl: server.url,
      hasSignal: true,
      secrets: new Map(),
      lostKeys: new Set(),
      backgroundTasks: new Set(),
      notices: [],
      scheduled: new Map(),
      tapped: null,
      link: null,
      timesLeft: 0,
      positionWatches: new Set(),
    };
    const transcript: Transcript = { log: [], problems: [] };
    let app: App | undefined;

    function start(): App {
      app?.kill();
      return (app = startApp(device, transcript));
    }
    function open(): App {
      const started = start();
      started.open();
      return started;
    }

    try {
      await walk({ server, device, start, open });
      if (transcript.problems.length > 0) throw new Error(transcript.problems.join('\n\n'));
    } catch (failure) {
      mkdirSync(RECORDS, { recursive: true });
      writeFileSync(path.join(RECORDS, `android-${title.replace(/\W+/g, '-')}.log`), transcript.log.join('\n'));
      throw failure;
    } finally {
      app?.kill();
      await server.close();
      rmSync(device.home, { recursive: true, force: true });
    }
  });
}
