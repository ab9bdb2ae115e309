import Sqlite from 'better-sqlite3';

import { asJsonLines } from './live-query';

test('each row is a line, whole numbers keep all their digits, and everything else stays as it is', () => {
  const values = { ssot: 1234567890123456, minus: -7, latitude: -0.87554321, text: '12.0\nbaru', none: null };
  const columns = Object.keys(values);
  const db = new Sqlite(':memory:');
  db.exec('CREATE TABLE gardu (ssot REAL, minus REAL, latitude REAL, text TEXT, none REAL)');
  const insert = db.prepare('INSERT INTO gardu VALUES (?, ?, ?, ?, ?)');
  for (let row = 0; row < 2; row++) insert.run(...Object.values(values));
  const { lines } = db.prepare<[], { lines: string }>(asJsonLines('SELECT * FROM gardu', columns)).get()!;
  db.close();
  // The text counts, not the number: the phone's older SQLite would write this one as 1.23456789012346e+15.
  expect(lines).toBe(`${JSON.stringify(values)}\n${JSON.stringify(values)}`);
});
