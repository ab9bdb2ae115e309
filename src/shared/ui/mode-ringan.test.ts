import type * as Device from '@/platform/device/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import type * as Log from '@/shared/monitoring/log';

import type * as ModeRingan from './mode-ringan';

const KUNCI = 'dorirur.perangkat.modeRingan';

/** A freshly started app on a phone with this much memory. */
function mulai(totalMemory: number | null, tersimpan?: string) {
  secrets.clear();
  if (tersimpan) secrets.set(KUNCI, tersimpan);
  jest.resetModules();
  jest.requireActual<typeof Device>('@/platform/device/index.node').facts.totalMemory = totalMemory;
  const { setLogSink } = jest.requireActual<typeof Log>('@/shared/monitoring/log');
  const catatan: Log.LogEntry[] = [];
  setLogSink((entri) => catatan.push(entri));
  return { ...jest.requireActual<typeof ModeRingan>('./mode-ringan'), catatan };
}

test.each([
  { ram: 4_500_000_000, tersimpan: undefined, aktif: true, pilihan: 'otomatis', ramGb: 4.5 },
  { ram: 6_000_000_000, tersimpan: undefined, aktif: false, pilihan: 'otomatis', ramGb: 6 },
  { ram: null, tersimpan: 'ya', aktif: false, pilihan: 'otomatis', ramGb: null },
  { ram: 3_740_000_000, tersimpan: 'mati', aktif: false, pilihan: 'mati', ramGb: 3.7 },
  { ram: 6_000_000_000, tersimpan: 'nyala', aktif: true, pilihan: 'nyala', ramGb: 6 },
])('$ram bytes, stored $tersimpan', async ({ ram, tersimpan, aktif, pilihan, ramGb }) => {
  const { muatModeRingan, modeRinganAktif, catatan } = mulai(ram, tersimpan);
  await muatModeRingan();
  expect(modeRinganAktif()).toBe(aktif);
  expect(catatan).toEqual([
    {
      level: 'info',
      message: '[perangkat] mode ringan',
      context: { ramGb, pilihan, aktif, sejakBoot: expect.any(Number) },
    },
  ]);
});

test('only a choice against the automatic value is stored', async () => {
  const { setModeRingan, modeRinganAktif } = mulai(4_000_000_000);
  const perubahan = setModeRingan(false);
  expect(modeRinganAktif()).toBe(false);
  await perubahan;
  expect(secrets.get(KUNCI)).toBe('mati');
  await setModeRingan(true);
  expect(secrets.has(KUNCI)).toBe(false);
});
