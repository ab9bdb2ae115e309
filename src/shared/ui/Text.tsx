import { createContext, use, useState, type ComponentProps } from 'react';
import { PixelRatio, StyleSheet, Text as TeksPlatform } from 'react-native';

import { SHRINKS_WITHOUT_END } from '@/platform/fonts';
import { ingat } from '@/shared/util/ingat';

import { gayaHuruf, MAKS_PEMBESARAN_HURUF, perkiraanLebar, UKURAN_BAWAAN, ukuranTerbatas } from './huruf';
import type { Palet } from './palet';
import { useWarna } from './tema';
import { fontSize } from './token';

const VARIAN = StyleSheet.create({
  /** A figure or a name that a whole screen is about. */
  besar: { fontSize: fontSize['2xl'], lineHeight: 30, fontWeight: '800' },
  /** The title of a screen, a sheet or a dialog. */
  judul: { fontSize: fontSize.lg, lineHeight: 24, fontWeight: '700' },
  /** The title of a card or a row, and the label of a button. */
  subjudul: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  isi: { fontSize: fontSize.sm, lineHeight: 20 },
  /** The name of a field or a chip. */
  label: { fontSize: fontSize.base, lineHeight: 18, fontWeight: '600' },
  keterangan: { fontSize: fontSize.xs, lineHeight: 17 },
  /** The small heading above a group, usually written in capitals. */
  rubrik: { fontSize: 11, lineHeight: 15, fontWeight: '700', letterSpacing: 0.6 },
});

export type VarianTeks = keyof typeof VARIAN;

/** The name of a colour of the palette. */
export type NamaWarna = Exclude<
  { [Nama in keyof Palet]: Palet[Nama] extends string ? Nama : never }[keyof Palet],
  'skema' | 'blur' | 'statusBar'
>;

const WARNA_VARIAN: Partial<Record<VarianTeks, NamaWarna>> = { keterangan: 'petunjuk', rubrik: 'petunjuk' };

export interface TextProps extends ComponentProps<typeof TeksPlatform> {
  /** Size, weight and colour. A `style` holds over it. */
  variant?: VarianTeks;
  warna?: NamaWarna;
  /** Rather becomes smaller than it is cut short. At worst an enlarged text ends at about its usual size. */
  mengecil?: boolean;
}

const SKALA_TERKECIL = 0.75;
const MENGECIL = { adjustsFontSizeToFit: true, minimumFontScale: SKALA_TERKECIL };

const TANPA_PEMBESARAN = { allowFontScaling: false };

const gayaWarna = ingat((color: string) => StyleSheet.create({ warna: { color } }).warna);

const DalamTeks = createContext(false);

/** Text in the app's typeface. Without a variant or a colour it takes all from its style, or from the text around it. */
export function Text(props: TextProps) {
  return props.variant || props.warna ? <TeksBertema {...props} /> : <TeksPolos {...props} />;
}

function TeksBertema({ variant, warna, style, ...lainnya }: TextProps) {
  const color = useWarna()[warna ?? (variant && WARNA_VARIAN[variant]) ?? 'teks'];
  return <TeksPolos {...lainnya} style={[variant && VARIAN[variant], gayaWarna(color), style]} />;
}

/** The style's weight picks the face. */
function TeksPolos(props: TextProps) {
  const berbatas = props.mengecil || (props.adjustsFontSizeToFit && props.minimumFontScale);
  return SHRINKS_WITHOUT_END && berbatas ? <TeksTerkecil {...props} /> : <TeksWajah {...props} />;
}

const adalahTeks = (bagian: unknown) => typeof bagian === 'string' || typeof bagian === 'number';

/** Shrinks to its smallest size and no further: what doesn't fit then is cut short. */
function TeksTerkecil({ mengecil: _, minimumFontScale = SKALA_TERKECIL, style, onLayout, ...lainnya }: TextProps) {
  const { children, numberOfLines = 1, maxFontSizeMultiplier } = lainnya;
  const teks = [children].flat().filter(adalahTeks).join('');
  const [terpotong, setTerpotong] = useState<string | null>(null);
  const terkecil = (StyleSheet.flatten(style)?.fontSize ?? UKURAN_BAWAAN) * minimumFontScale;
  const pembesaran = Math.min(PixelRatio.getFontScale(), maxFontSizeMultiplier ?? MAKS_PEMBESARAN_HURUF);
  const dipotong = terpotong === teks;
  return (
    <TeksWajah
      {...lainnya}
      adjustsFontSizeToFit={!dipotong}
      style={dipotong ? [style, { fontSize: terkecil }] : style}
      onLayout={(acara) => {
        onLayout?.(acara);
        const { width } = acara.nativeEvent.layout;
        if (width > 0 && perkiraanLebar(teks, terkecil * pembesaran) > width * numberOfLines) setTerpotong(teks);
      }}
    />
  );
}

function TeksWajah(props: TextProps) {
  const { style, mengecil, maxFontSizeMultiplier = MAKS_PEMBESARAN_HURUF, role, ...sisa } = props;
  const { 'aria-live': kabar = role === 'alert' ? 'assertive' : undefined, ...lainnya } = sisa;
  const bersarang = use(DalamTeks);
  const huruf = gayaHuruf(style, bersarang);
  const ukuran = ukuranTerbatas(style, maxFontSizeMultiplier, bersarang);
  return (
    <DalamTeks value={true}>
      <TeksPlatform
        {...lainnya}
        {...(mengecil && MENGECIL)}
        {...(ukuran && TANPA_PEMBESARAN)}
        role={role}
        // The toolkit's text drops `aria-live` on a phone, where an alert alone isn't read out.
        accessibilityLiveRegion={kabar === 'off' ? 'none' : kabar}
        maxFontSizeMultiplier={maxFontSizeMultiplier}
        style={huruf || ukuran ? [style, huruf, ukuran] : style}
      />
    </DalamTeks>
  );
}
