import { readFile } from '../files/index.web';
import type { ShareOutcome, Sharing } from './types';

/** Long enough for the browser to have started the download. */
const DOWNLOAD_STARTS_MS = 60_000;

async function namedFile(uri: string): Promise<File> {
  const name = uri.slice(uri.lastIndexOf('/') + 1);
  const extension = name.slice(name.lastIndexOf('.') + 1).replace('jpg', 'jpeg');
  return new File([await readFile(uri)], name, { type: `image/${extension}` });
}

function download(file: File): void {
  const href = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href, download: file.name }).click();
  setTimeout(() => URL.revokeObjectURL(href), DOWNLOAD_STARTS_MS);
}

/** Null when the browser refuses its sheet, which it opens only within seconds of a tap. Photos may have taken longer. */
async function openSheet(data: ShareData): Promise<ShareOutcome | null> {
  try {
    await navigator.share(data);
    return 'shared';
  } catch (failure) {
    const name = failure instanceof DOMException ? failure.name : '';
    if (name === 'AbortError') return 'cancelled';
    if (name === 'NotAllowedError') return null;
    throw failure;
  }
}

/**
 * A browser that forbids the page its clipboard may still let it answer a copy command. That needs no selected text: an open sheet would
 * take the focus from it, and nothing would be copied.
 */
async function copy(text: string): Promise<void> {
  try {
    return await navigator.clipboard.writeText(text);
  } catch {
    let isCopied = false;
    const answer = (event: ClipboardEvent) => {
      event.preventDefault();
      event.clipboardData?.setData('text/plain', text);
      isCopied = true;
    };
    document.addEventListener('copy', answer);
    document.execCommand('copy');
    document.removeEventListener('copy', answer);
    if (!isCopied) throw new Error('Browser ini tidak mengizinkan teks disalin.');
  }
}

export const sharing: Sharing = {
  isAvailable: () => true,
  isInstalled: () => Promise.resolve(false),
  async share({ title, text, files: uris = [] }) {
    const files = await Promise.all(uris.map(namedFile));
    const data = { title, text, ...(files.length > 0 && { files }) };
    const outcome = 'canShare' in navigator && navigator.canShare(data) ? await openSheet(data) : null;
    if (outcome) return outcome;
    if (text) await copy(text);
    files.forEach(download);
    return 'copied';
  },
  shareWith: () => Promise.reject(new Error("A browser can't open another app.")),
};
