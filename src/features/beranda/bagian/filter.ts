import type { LayerOption } from '../lapisan/aset/opsi';
import type { PresetBeranda } from '../lapisan/pekerjaan/preset';

export interface PilihanFilter {
  preset: PresetBeranda;
  ubahPreset: (preset: PresetBeranda) => void;
  /** The layers of work that this user may see, and the keys of those that are on. */
  accessiblePekerjaan: readonly LayerOption[];
  layerPekerjaan: ReadonlySet<string>;
  ubahLayerPekerjaan: (layer: ReadonlySet<string>) => void;
}

/** The stored choice may be that of another role, and name layers that this user isn't offered. */
export const semuaLayerNyala = ({ accessiblePekerjaan, layerPekerjaan }: PilihanFilter): boolean =>
  accessiblePekerjaan.every(({ key }) => layerPekerjaan.has(key));

/** Something is hidden that the home would show by itself. */
export const adaFilter = (pilihan: PilihanFilter): boolean => pilihan.preset !== 'semua' || !semuaLayerNyala(pilihan);
