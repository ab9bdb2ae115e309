import * as fs from 'node:fs';
import { pipeline } from 'node:stream/promises';
import { fileURLToPath as pathOf, pathToFileURL } from 'node:url';

import { SharedObject } from './expo-core';
import { inBackground, type Fakes, type Native } from './fake';
import { send } from './network';

const statOf = (uri: string) => fs.statSync(pathOf(uri), { throwIfNoEntry: false });

interface FromTo {
  from: string;
  to: string;
}

interface TextOptions {
  encoding?: 'utf8' | 'base64';
}

/** Both interfaces of expo-file-system, on a real folder. */
export function fileModules(native: Native): Fakes {
  const { engine, device } = native;

  function folder(name: string): string {
    fs.mkdirSync(`${device.home}/${name}`, { recursive: true });
    return pathToFileURL(`${device.home}/${name}/`).href;
  }
  const folders = { documentDirectory: folder('files'), cacheDirectory: folder('cache'), bundleDirectory: 'asset:///' };

  class Entry extends SharedObject {
    constructor(readonly uri: string) {
      super();
    }
    validatePath(): void {}
  }

  class FileSystemDirectory extends Entry {
    constructor(uri: string) {
      super(uri.replace(/\/?$/, '/'));
    }
    get exists() {
      return statOf(this.uri.slice(0, -1))?.isDirectory() ?? false;
    }
  }

  class FileSystemFile extends Entry {
    get exists() {
      return statOf(this.uri)?.isFile() ?? false;
    }
    get size() {
      return statOf(this.uri)?.size ?? 0;
    }
    get lastModified() {
      return statOf(this.uri)?.mtimeMs;
    }
    write(bytes: Uint8Array): void {
      fs.writeFileSync(pathOf(this.uri), bytes);
    }
    bytes() {
      return engine.adopt(fs.promises.readFile(pathOf(this.uri)));
    }
    open() {
      const bytes = fs.readFileSync(pathOf(this.uri));
      return {
        offset: 0,
        size: bytes.length,
        readBytes(length: number) {
          return engine.adopt(bytes.subarray(this.offset, (this.offset += length)));
        },
        close() {},
      };
    }
  }

  class FileSystemDownloadTask extends SharedObject {
    readonly #call = new AbortController();

    start(address: string, to: Entry, { headers = {} }: { headers?: Record<string, string> }) {
      const download = async () => {
        const outgoing = { method: 'GET', headers: Object.entries(headers), signal: this.#call.signal };
        const answer = await send(native, address, outgoing);
        if (answer.statusCode !== 200) throw new Error(`Unable to download a file: HTTP ${answer.statusCode}`);
        await pipeline(answer, fs.createWriteStream(pathOf(to.uri)));
        return to.uri;
      };
      // As the library may, a cancelled download never settles.
      const unlessCancelled = (failure: Error) =>
        new Promise((_, reject) => this.#call.signal.aborted || reject(failure));
      return engine.adopt(download().catch(unlessCancelled));
    }
    cancel(): void {
      this.#call.abort();
    }
  }

  return {
    FileSystem: {
      ...folders,
      FileSystemDirectory,
      FileSystemFile,
      FileSystemDownloadTask,
      FileSystemUploadTask: SharedObject,
    },
    ExponentFileSystem: {
      ...folders,
      getFreeDiskStorageAsync: inBackground(() => 8e9),
      copyAsync: inBackground(({ from, to }: FromTo) => fs.copyFileSync(pathOf(from), pathOf(to))),
      moveAsync: inBackground(({ from, to }: FromTo) => fs.renameSync(pathOf(from), pathOf(to))),
      deleteAsync: inBackground((uri: string) => fs.rmSync(pathOf(uri), { recursive: true, force: true })),
      makeDirectoryAsync: inBackground((uri: string) => void fs.mkdirSync(pathOf(uri), { recursive: true })),
      readDirectoryAsync: inBackground((uri: string) => fs.readdirSync(pathOf(uri))),
      readAsStringAsync: inBackground((uri: string, { encoding = 'utf8' }: TextOptions) =>
        fs.readFileSync(pathOf(uri), encoding),
      ),
      writeAsStringAsync: inBackground((uri: string, text: string, { encoding = 'utf8' }: TextOptions) =>
        fs.writeFileSync(pathOf(uri), text, encoding),
      ),
    },
  };
}
