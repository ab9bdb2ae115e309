import { sharing } from './index.web';

/** A browser whose share sheet ends so. Answers with what it puts on the clipboard. */
function browser(share: () => Promise<void>): string[] {
  const copied: string[] = [];
  const clipboard = { writeText: (text: string) => Promise.resolve(void copied.push(text)) };
  Object.assign(globalThis, { navigator: { canShare: () => true, share, clipboard } });
  return copied;
}

const refusal = (name: string) => () => Promise.reject(new DOMException('', name));

test.each([
  ['opens its sheet', () => Promise.resolve(), 'shared', []],
  ['is told to close it', refusal('AbortError'), 'cancelled', []],
  ['refuses it, since the tap was too long ago', refusal('NotAllowedError'), 'copied', ['Halo']],
])('a browser that %s', async (_, share, outcome, onClipboard) => {
  const copied = browser(share);
  expect(await sharing.share({ text: 'Halo' })).toBe(outcome);
  expect(copied).toEqual(onClipboard);
});

test.each([
  ['answers its copy command', true],
  ['says so in the user’s language when that is forbidden too', false],
])('in a browser that forbids its clipboard, the app %s', async (_, isAllowed) => {
  const setData = jest.fn();
  const page = new EventTarget();
  const copying = Object.assign(new Event('copy'), { clipboardData: { setData } });
  const execCommand = () => isAllowed && page.dispatchEvent(copying);
  Object.assign(globalThis, {
    navigator: { clipboard: { writeText: refusal('NotAllowedError') } },
    document: Object.assign(page, { execCommand }),
  });
  const sharingText = sharing.share({ text: 'Halo' });
  if (!isAllowed) return expect(sharingText).rejects.toThrow('Browser ini');
  expect(await sharingText).toBe('copied');
  expect(setData).toHaveBeenCalledWith('text/plain', 'Halo');
});
