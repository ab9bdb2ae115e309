import type { DownloadOptions } from './types';

/** The same answer, which tells on its way how much of it has come. */
export function countBytes(answer: Response, onProgress: DownloadOptions['onProgress']): Response {
  if (!onProgress || !answer.body) return answer;
  const total = Number(answer.headers.get('Content-Length'));
  let written = 0;
  const count = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, onward) {
      written += chunk.length;
      onProgress(written, total);
      onward.enqueue(chunk);
    },
  });
  return new Response(answer.body.pipeThrough(count));
}
