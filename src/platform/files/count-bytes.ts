import type { DownloadOptions } from './types';

/** Wraps a response so that reading it reports the progress. */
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
