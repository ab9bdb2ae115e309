import { pikselDunia } from '../tile';
import { jangkauanTile } from './jangkauan';

/** Side by side at zoom 5, with the coarser ones above them. */
const BERTETANGGA = ['5/16/15.png', '5/16/16.png', '5/17/16.png', '4/8/7.png', '4/8/8.png', '3/4/3.png', '3/4/4.png'];

/** The renderer takes a border between two tiles for a part of the next one. */
const tileDi = (lintang: number, bujur: number) => Object.values(pikselDunia(lintang, bujur, 5, 1)).map(Math.floor);

test.each([
  ['ends where its finest tiles do, not its coarse ones', BERTETANGGA, 5],
  ['also reaches where only some have finer ones', [...BERTETANGGA, '6/34/32.png', '6/35/33.png', 'meta.json'], 6],
])('a bundle %s', (_, nama, zoom) => {
  const { batas, ...jangkauan } = jangkauanTile(nama);
  const [barat, selatan, timur, utara] = batas;
  expect(jangkauan).toEqual({ zoom });
  expect([tileDi(utara, barat), tileDi(selatan, timur)]).toEqual([
    [16, 15],
    [17, 16],
  ]);
});
