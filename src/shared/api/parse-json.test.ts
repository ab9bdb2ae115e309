import { parseJsonText } from './parse-json';

const note = 'Pohon },{"id": roboh \\ "besar" ] } '.repeat(20);
const reports = (count: number) =>
  Array.from({ length: count }, (_, at) => ({
    id: String(at),
    note,
    items: [
      { id: 'a', n: at },
      { id: 'b', note: 'x', photos: ['x'] },
    ],
    empty: [],
  }));

const lists = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, at) => [`line-${at}`, at % 9 ? [[note.slice(0, 80), at]] : []]));

const parsed = jest.spyOn(JSON, 'parse');
afterAll(() => parsed.mockRestore());

test.each<[string, unknown, boolean]>([
  ['a list within an answer', { success: true, laporan: reports(2000), total: 2000 }, true],
  ['one that other lists follow', { data: { rows: reports(2000) }, units: [{ id: 1 }, { id: 2 }] }, true],
  ['a list alone', reports(2000), true],
  ['an object of lists', { segmen: lists(20_000), total: [20_000] }, true],
  ['a list of numbers', { titik: Array.from({ length: 300_000 }, (_, at) => at) }, false],
  ['a short answer', { laporan: reports(3) }, false],
])('%s is the same as if it was parsed whole', async (_, answer, inPieces) => {
  const text = JSON.stringify(answer);
  parsed.mockClear();
  expect(await parseJsonText(text)).toEqual(answer);
  const longest = Math.max(...parsed.mock.calls.map(([piece]) => piece.length));
  expect(longest < text.length / 1.5).toBe(inPieces);
});

test('a long answer that was cut off is refused', async () => {
  await expect(parseJsonText(JSON.stringify(reports(2000)).slice(0, -40))).rejects.toThrow();
});
