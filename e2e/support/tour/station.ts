import { startServer, type StandIn } from '../../../server';
import { WEB_APP } from '../paths';
import { ALL_PERMISSIONS, openPhone, ORIGIN, POSITION, type Phone } from '../phone';

/** A phone on which nobody has signed in, and a server that nobody has used. */
export interface Station {
  server: StandIn;
  phone: Phone;
}

const newServer = (port = 0) => startServer({ data: 'demo', webRoot: WEB_APP, port });

export async function openStation(scale: number): Promise<Station> {
  const server = await newServer();
  return { server, phone: await openPhone(server.url, { permissions: ALL_PERMISSIONS, scale }) };
}

export async function closeStation({ server, phone }: Station): Promise<void> {
  await phone.close();
  await server.close();
}

/** Runs in the page. A file can't be removed until the closed page's worker has let go of it, which takes a moment. */
async function removeDatabases(): Promise<void> {
  const folder = (await navigator.storage.getDirectory()) as FileSystemDirectoryHandle & {
    keys(): AsyncIterable<string>;
  };
  for (let tries = 1; ; tries++) {
    try {
      for await (const name of folder.keys()) await folder.removeEntry(name, { recursive: true });
      return;
    } catch (failure) {
      if (tries === 50) throw failure;
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  }
}

/**
 * Makes a used station as good as new. The browser keeps running and keeps the app's own files, because starting it and
 * storing those takes as long as five stops.
 */
export async function renewStation({ server, phone }: Station): Promise<Station> {
  const { context } = phone;
  const used = context.pages();
  const page = await context.newPage();
  await Promise.all(used.map((old) => old.close()));
  await context.setOffline(false);
  await context.setGeolocation(POSITION);

  // Any file of the server gives a page of the app's origin, in which the app doesn't run.
  await page.goto('/register.js');
  await page.evaluate(removeDatabases);
  const session = await context.newCDPSession(page);
  const storageTypes = 'indexeddb,local_storage';
  await session.send('Storage.clearDataForOrigin', { origin: ORIGIN, storageTypes });
  await session.detach();
  phone.errors.length = 0;

  await server.close();
  return { server: await newServer(Number(new URL(server.url).port)), phone: { ...phone, page } };
}
