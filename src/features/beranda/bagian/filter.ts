import type { PresetBeranda } from '../lapisan/pekerjaan/preset';
import type { LayerOption } from '../lapisan/aset/opsi';

export interface PilihanFilter {
  preset: PresetBeranda;
  ubahPreset: (preset: PresetBeranda) => void;
  /** The layers of work that this user may see, and the keys of those that are on. */
  opsiPekerjaan: readonly LayerOption[];
  layerPekerjaan: ReadonlySet<string>;
  ubahLayerPekerjaan: (layer: ReadonlySet<string>) => void;
}

/** Something is hidden that the home would show by itself. */
export const adaFilter = ({ preset, opsiPekerjaan, layerPekerjaan }: PilihanFilter): boolean =>
  preset !== 'semua' || layerPekerjaan.size !== opsiPekerjaan.length;
