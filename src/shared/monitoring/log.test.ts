import { log, setLogSink, type LogEntry } from './log';

function record(): LogEntry[] {
  const entries: LogEntry[] = [];
  setLogSink((entry) => entries.push(entry));
  return entries;
}

test('a failed request is logged without what it carried', () => {
  const entries = record();
  const failure = Object.assign(new Error('Request failed'), {
    request: { headers: { Authorization: 'Bearer rahasia' }, body: { password: 'rahasia' } },
  });
  log.error('gagal masuk', failure, { userId: 'u1', failure });
  const text = 'Error: Request failed';
  expect(entries).toEqual([
    { level: 'error', message: 'gagal masuk', failure: text, context: { userId: 'u1', failure: text } },
  ]);
});

test('logging never throws, whatever was caught and wherever it goes', () => {
  record();
  const hostile = {
    get message(): string {
      throw new Error('tidak bisa dibaca');
    },
  };
  for (const failure of [undefined, null, 'teks', 7, Symbol('s'), Object.create(null), hostile]) {
    expect(() => log.error('gagal', failure)).not.toThrow();
  }
  setLogSink(() => {
    throw new Error('penuh');
  });
  expect(() => log.info('[boot] mulai')).not.toThrow();
});
