import { SKALA_GELAP, SKALA_TERANG, type SkalaWarna } from './skala-warna';

/** The effective scheme, as opposed to the choice, which may be to follow the phone. */
export type Skema = 'terang' | 'gelap';

export interface Palet extends SkalaWarna {
  skema: Skema;
  /** For colours outside the palette. */
  gelap: boolean;

  /** Screens. */
  kanvas: string;
  /** Cards, sheets, inputs, opaque headers. */
  permukaan: string;
  /** Inset panels and disabled inputs. */
  permukaanMuda: string;
  /** Header strips of compact tables and panels. */
  kepala: string;
  latarHero: string;
  latarProfil: string;
  /** Picker sheets. */
  latarLembar: string;

  garis: string;
  /** Hairline dividers. */
  garisHalus: string;
  garisKartu: string;
  garisProfil: string;
  /** Inactive controls, sheet grabbers, placeholder icons. */
  kontrol: string;

  teks: string;
  sekunder: string;
  sekunderLembut: string;
  /** Captions. */
  redup: string;
  /** Small text and placeholders, which must be readable on every surface. `redup` is a little too pale on the canvas. */
  petunjuk: string;
  /** Empty values. */
  pudar: string;

  /** Links, selected states. Like every colour without a suffix, for text and icons; "Isi" fills a shape under white text. */
  aksen: string;
  aksenTint: string;
  /** A selected row or option. */
  aksenTintPilih: string;
  aksenGaris: string;
  aksenIsi: string;
  teksDiAksen: string;

  /** "Tint" is the background of a chip, "Teks" the text on it. */
  ok: string;
  okTint: string;
  okTeks: string;
  okIsi: string;
  /** Waiting, or a warning. */
  pending: string;
  pendingTint: string;
  pendingTeks: string;
  pendingIsi: string;
  bahaya: string;
  bahayaTint: string;
  /** Error notices. */
  bahayaTintMuda: string;
  bahayaGaris: string;
  bahayaTeks: string;
  bahayaIsi: string;
  info: string;
  infoTint: string;
  infoTeks: string;
  infoIsi: string;
  /** A status without a colour of its own. */
  netral: string;
  sorot: string;
  sorotIsi: string;

  /** Glass without a blur behind it. */
  kaca: string;
  /** Glass laid over a blur. */
  kacaIos: string;
  kacaTepi: string;
  blur: 'light' | 'dark';
  /** The colour of the status bar's icons. */
  statusBar: 'light' | 'dark';
}

export const PALET_TERANG: Palet = {
  skema: 'terang',
  gelap: false,
  kanvas: '#F3F4F6',
  permukaan: '#FFFFFF',
  permukaanMuda: '#F9FAFB',
  kepala: '#F3F4F6',
  latarHero: '#F7F8FA',
  latarProfil: '#FAFAFB',
  latarLembar: '#F4F5F7',
  garis: '#E5E7EB',
  garisHalus: '#F1F5F9',
  garisKartu: '#EEF0F3',
  garisProfil: '#EBEDF1',
  kontrol: '#D1D5DB',
  teks: '#111827',
  sekunder: '#374151',
  sekunderLembut: '#4B5563',
  redup: '#6B7280',
  petunjuk: '#666D7A',
  pudar: '#9CA3AF',
  aksen: '#0066CC',
  aksenTint: '#EFF6FF',
  aksenTintPilih: '#F0F7FF',
  aksenGaris: '#BFDBFE',
  aksenIsi: '#0066CC',
  teksDiAksen: '#FFFFFF',
  ok: '#16A34A',
  okTint: '#DCFCE7',
  okTeks: '#166534',
  pending: '#F59E0B',
  pendingTint: '#FEF3C7',
  pendingTeks: '#92400E',
  bahaya: '#DC2626',
  bahayaTint: '#FEE2E2',
  bahayaTintMuda: '#FEF2F2',
  bahayaGaris: '#FECACA',
  bahayaTeks: '#991B1B',
  info: '#2563EB',
  infoTint: '#DBEAFE',
  infoTeks: '#1E40AF',
  netral: '#9CA3AF',
  sorot: '#4338CA',
  okIsi: '#16A34A',
  pendingIsi: '#F59E0B',
  bahayaIsi: '#DC2626',
  infoIsi: '#2563EB',
  sorotIsi: '#4338CA',
  kaca: 'rgba(255, 255, 255, 0.92)',
  kacaIos: 'rgba(255, 255, 255, 0.35)',
  kacaTepi: 'rgba(255, 255, 255, 0.6)',
  blur: 'light',
  statusBar: 'dark',
  ...SKALA_TERANG,
};
export const PALET_GELAP: Palet = {
  skema: 'gelap',
  gelap: true,
  kanvas: '#0e1217',
  permukaan: '#151a21',
  permukaanMuda: '#1b2129',
  kepala: '#1b2129',
  latarHero: '#0e1217',
  latarProfil: '#0e1217',
  latarLembar: '#0e1217',
  garis: '#2a313b',
  garisHalus: '#20262e',
  garisKartu: '#242b34',
  garisProfil: '#242b34',
  kontrol: '#3a434e',
  teks: '#e6e9ed',
  sekunder: '#c3cad2',
  sekunderLembut: '#a3adb8',
  redup: '#8b95a1',
  petunjuk: '#8b95a1',
  pudar: '#6f7b88',
  aksen: '#5aa2ef',
  aksenTint: '#17294a',
  aksenTintPilih: '#17294a',
  aksenGaris: '#2f4f80',
  aksenIsi: '#2f6fd6',
  teksDiAksen: '#FFFFFF',
  ok: '#3fbf7f',
  okTint: '#143d36',
  okTeks: '#6ee7b7',
  pending: '#f08a2c',
  pendingTint: '#46371c',
  pendingTeks: '#fcd34d',
  bahaya: '#f0726a',
  bahayaTint: '#452329',
  bahayaTintMuda: '#342026',
  bahayaGaris: '#63292e',
  bahayaTeks: '#fca5a5',
  info: '#5b9cf5',
  infoTint: '#1d3150',
  infoTeks: '#93c5fd',
  netral: '#7f8a96',
  sorot: '#a5b4fc',
  okIsi: '#1b7f4e',
  pendingIsi: '#a8600f',
  bahayaIsi: '#c9382e',
  infoIsi: '#2f6fd6',
  sorotIsi: '#5b5bd6',
  kaca: 'rgba(21, 26, 33, 0.94)',
  kacaIos: 'rgba(21, 26, 33, 0.55)',
  kacaTepi: 'rgba(255, 255, 255, 0.08)',
  blur: 'dark',
  statusBar: 'light',
  ...SKALA_GELAP,
};

export function paletUntuk(skema: string): Palet {
  return skema === 'gelap' ? PALET_GELAP : PALET_TERANG;
}
