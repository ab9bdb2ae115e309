import { markerIdToKind, markerIdToRoute } from './id-marker';

test.each([
  ['gardu:abc', 'gardu', '/gardu/abc'],
  ['wo:1', 'wo', '/work-order/1'],
  ['temuan:x:1', 'temuan', '/temuan/x:1'],
  ['gardu:', 'gardu', null],
  ['gardu:a/b?c', 'gardu', '/gardu/a%2Fb%3Fc'],
  ['gardu:..', 'gardu', null],
  ['GARDU:abc', null, null],
  ['aset:gardu:abc', null, null],
  ['constructor:1', null, null],
  ['abc', null, null],
])('the marker %j', (id, jenis, path) => {
  expect([markerIdToKind(id), markerIdToRoute(id)?.path ?? null]).toEqual([jenis, path]);
});
