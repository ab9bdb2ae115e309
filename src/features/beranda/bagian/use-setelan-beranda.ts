import { useMemo } from 'react';

import { usePeriode } from '@/components/daftar/use-periode';
import type { Role } from '@/shared/auth/roles';
import {
  formatRangeLabel,
  PERIOD_CUSTOM_STORE,
  PERIOD_KEY_STORE,
  PERIOD_OPTIONS,
  type PeriodKey,
  type RentangHari,
} from '@/shared/dashboard/periode';
import { secureStore } from '@/shared/secure/storage';
import { useSetelan } from '@/shared/secure/use-setelan';

import { parseLayerSet } from '../lapisan/aset/opsi';
import {
  bolehLayerPekerjaan,
  defaultPekerjaan,
  LAYER_WORK_ORDER,
  layerPekerjaanPeran,
} from '../lapisan/pekerjaan/opsi';
import { bacaPreset, PRESET_KEY_STORE } from '../lapisan/pekerjaan/preset';

const LAYER_PEKERJAAN_KEY = 'dorirur.home.layer.pekerjaan';
const LAYER_WO_DIKENALKAN_KEY = 'dorirur.home.layer.wo.dikenalkan';
const KUNCI_PERIODE = { period: PERIOD_KEY_STORE, kustom: PERIOD_CUSTOM_STORE };

/** The period's name without the month, for which the panel has no room. */
const namaPeriode = (key: PeriodKey, kustom: RentangHari): string =>
  PERIOD_OPTIONS.find((opsi) => opsi.key === key)?.label ?? formatRangeLabel(kustom);

const apaAdanya = (tersimpan: string | null) => tersimpan;

/**
 * Reads which layers of work are on. A choice from before there was one for work orders gets it, once: whoever switches it
 * off afterwards won't find it on again.
 */
async function bacaLayerPekerjaan(role: Role | null): Promise<string | null> {
  const [tersimpan, dikenalkan] = await Promise.all([
    secureStore.get(LAYER_PEKERJAAN_KEY),
    secureStore.get(LAYER_WO_DIKENALKAN_KEY),
  ]);
  if (dikenalkan) return tersimpan;
  const perlu = tersimpan !== null && bolehLayerPekerjaan(role, LAYER_WORK_ORDER);
  const layer = perlu
    ? JSON.stringify([...parseLayerSet(tersimpan, defaultPekerjaan(role)).add(LAYER_WORK_ORDER)])
    : tersimpan;
  try {
    if (perlu && layer) await secureStore.set(LAYER_PEKERJAAN_KEY, layer);
    await secureStore.set(LAYER_WO_DIKENALKAN_KEY, '1');
  } catch {
    // The next start introduces the layer again.
  }
  return layer;
}

/** What the full home remembers beside the settings that both homes share. */
export function useSetelanBeranda(role: Role | null) {
  const periode = usePeriode('BULAN_INI', { kunci: KUNCI_PERIODE, label: namaPeriode });
  const preset = useSetelan(PRESET_KEY_STORE, bacaPreset);
  const layer = useSetelan(LAYER_PEKERJAAN_KEY, apaAdanya, { baca: () => bacaLayerPekerjaan(role) });

  const layerPekerjaan = useMemo(() => parseLayerSet(layer.nilai, defaultPekerjaan(role)), [layer.nilai, role]);
  const accessiblePekerjaan = useMemo(() => layerPekerjaanPeran(role), [role]);
  return {
    siap: periode.siap && preset.nilai !== undefined && layer.nilai !== undefined,
    periode,
    preset: preset.nilai ?? 'semua',
    ubahPreset: preset.simpan,
    accessiblePekerjaan,
    layerPekerjaan,
    ubahLayerPekerjaan: (baru: ReadonlySet<string>) => layer.simpan(JSON.stringify([...baru])),
  };
}
