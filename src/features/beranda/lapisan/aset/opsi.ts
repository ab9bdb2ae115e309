import { parseJson } from '@/shared/util/json';

import { WARNA_LAPISAN } from '../../warna';

/** A layer that the map's sheets switch on and off. */
export interface LayerOption {
  key: string;
  label: string;
  desc?: string;
  /** The colour by which the layer is known. */
  color?: string;
  /** Announced, but not there yet. */
  disabled?: boolean;
}

/** The layers that are on, of those that can be. */
export const layerAktif = (options: readonly LayerOption[], selected: ReadonlySet<string>): LayerOption[] =>
  options.filter(({ key, disabled }) => !disabled && selected.has(key));

/** Both homes keep these on the phone, under the same keys. */
export const MAP_TYPE_KEY = 'dorirur.home.mapType';
export const LAYER_ASET_KEY = 'dorirur.home.layer.aset';

export const DEFAULT_ASET: ReadonlySet<string> = new Set();

/** The width in pixels of the photos in popups. */
export const LEBAR_FOTO_POPUP = 600;

/** What a substation's popup reports when its button is pressed. */
export const AKSI_GARDU = 'gardu_kerja';

/** The kinds of report that a substation's popup offers to start. */
export const PEKERJAAN_GARDU = ['pemeliharaan-gardu', 'penyeimbangan-gardu'] as const;

const ASET_OPTIONS: readonly LayerOption[] = [
  { key: 'gardu', label: 'Aset Gardu Distribusi', desc: 'GD/GT di wilayah kerja', color: WARNA_LAPISAN.gardu },
  { key: 'jtm', label: 'Aset JTM', desc: 'Jaringan Tegangan Menengah', color: WARNA_LAPISAN.jtm },
  { key: 'tiang', label: 'Aset Tiang', desc: 'Tiang JTM dan JTR', color: WARNA_LAPISAN.tiang },
  { key: 'jtr', label: 'Aset JTR', desc: 'Jaringan Tegangan Rendah', color: WARNA_LAPISAN.jtr, disabled: true },
];

const TANPA_GARDU = ASET_OPTIONS.filter(({ key }) => key !== 'gardu');

/** The asset layers that a role is offered. The list keeps its identity. */
export function opsiAsetPeran(role: string | null | undefined): readonly LayerOption[] {
  return role === 'HAR_ROW' ? TANPA_GARDU : ASET_OPTIONS;
}

/** The layers that were on when they were last stored. What isn't a list of keys gives the fallback. */
export function parseLayerSet(tersimpan: string | null | undefined, bawaan: ReadonlySet<string>): Set<string> {
  const isi = parseJson(tersimpan ?? '');
  return new Set(Array.isArray(isi) ? isi.filter((key) => typeof key === 'string') : bawaan);
}
