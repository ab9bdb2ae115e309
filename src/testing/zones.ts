import { runInThisContext } from 'node:vm';

const MINUTES_BEHIND_UTC = { UTC: 0, 'Asia/Jakarta': -420, 'Asia/Makassar': -480, 'Asia/Jayapura': -540 };
type Zone = keyof typeof MINUTES_BEHIND_UTC;

// Jest gives tests a copy of the environment; the clock follows that of the process.
const environment = runInThisContext('process.env') as Record<string, string | undefined>;

/**
 * Runs the tests once on a phone in each zone: by default the company's own and its western neighbour. Make dates inside
 * the tests, not in their tables, which are read before the zone is set.
 */
export function describeInZones(tests: () => void, zones: readonly Zone[] = ['Asia/Makassar', 'Asia/Jakarta']): void {
  describe.each(zones)('on a phone set to %s', (zone) => {
    const { TZ } = environment;
    beforeAll(() => {
      environment.TZ = zone;
      expect(new Date().getTimezoneOffset()).toBe(MINUTES_BEHIND_UTC[zone]);
    });
    afterAll(() => void (environment.TZ = TZ));
    tests();
  });
}
