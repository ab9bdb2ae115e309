/*
 * Feeds `bacaGpsExif` flat tags and the nested `{GPS}` form, and expects either a whole position
 * or an empty object, never half of one.
 */
import { bacaGpsExif } from './exif';

const flat = (latitude: unknown, latitudeRef: unknown, longitude: unknown, longitudeRef: unknown) => ({
  GPSLatitude: latitude,
  GPSLatitudeRef: latitudeRef,
  GPSLongitude: longitude,
  GPSLongitudeRef: longitudeRef,
});

test.each([
  [flat([1, 30, 0], 'S', 100.25, 'E'), { latitude: -1.5, longitude: 100.25 }],
  [flat(1.5, 'N', [100, 15, 36], 'W'), { latitude: 1.5, longitude: -100.26 }],
  [flat(-1.5, undefined, 100.25, 'E'), { latitude: 1.5, longitude: 100.25 }],
  [
    { '{GPS}': { Latitude: 1.5, LatitudeRef: 'N', Longitude: 100.25, LongitudeRef: 'W' } },
    { latitude: 1.5, longitude: -100.25 },
  ],
  [flat(0.00005, 'N', 0.00002, 'E'), {}],
  [flat(91, 'N', 100, 'E'), {}],
  [flat(1.5, 'N', 181, 'E'), {}],
  [flat(1.5, 'N', undefined, 'E'), {}],
  [flat('1.5', 'N', 100, 'E'), {}],
  [flat(['1/1', '30/1', '0/1'], 'N', 100, 'E'), {}],
  [flat([1, 30], 'N', 100, 'E'), {}],
  [{ '{GPS}': null }, {}],
  [null, {}],
])('of %j the place is %j', (exif, expected) => {
  expect(bacaGpsExif(exif)).toEqual(expected);
});
