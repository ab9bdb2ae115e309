import type { ComponentProps } from 'react';
import { View, type DimensionValue } from 'react-native';
import { Circle, G, Path, Rect, Svg } from 'react-native-svg';

import { brand } from './token';
import { PUTIH, WARNA_LOGO } from './warna';

const TANAH = 'M29.1 304.2C149.1 280.2 362.9 280.2 482.9 304.2A232 232 0 0 1 29.1 304.2z';
/** A pole with its crossarm whose foot becomes the road that leads there. */
const TIANG =
  'M122 204a10 10 0 0 1-10-10V112a10 10 0 0 1 10-10h28a10 10 0 0 1 10 10v44h192v-44a10 10 0 0 1 10-10h28a10 10 0 0 1 10 10v82a10 10 0 0 1-10 10H280V280C280 340 376 330 376 396C376 432 356 444 331.5 475.4A232 232 0 0 1 147.1 460.8C196 428 284 432 284 392C284 344 232 344 232 280V204z';
const ISOLATOR_TENGAH = 'M232 160V82a10 10 0 0 1 10-10h28a10 10 0 0 1 10 10v78z';

/** Outlines of Inter Bold. */
const HURUF = [
  'M31.7 90H8.3V74.1H30.8Q39.5 74.1 45.3 71Q51.2 67.9 54.2 61.5Q57.2 55 57.2 44.9Q57.2 34.9 54.2 28.5Q51.2 22 45.3 18.9Q39.5 15.9 30.9 15.9H7.9V0H32Q45.5 0 55.3 5.4Q65 10.8 70.3 20.8Q75.5 30.9 75.5 44.9Q75.5 59 70.3 69.1Q65 79.2 55.2 84.6Q45.4 90 31.7 90zM0 0H18.4V90H0V0z',
  'M118 91.3Q107.8 91.3 100.4 86.9Q92.9 82.6 88.9 74.7Q84.9 66.9 84.9 56.5Q84.9 46 88.9 38.2Q92.9 30.4 100.4 26Q107.8 21.6 118 21.6Q128.2 21.6 135.6 26Q143 30.4 147 38.2Q151 46 151 56.5Q151 66.9 147 74.7Q143 82.6 135.6 86.9Q128.2 91.3 118 91.3zM118 77.1Q122.8 77.1 126 74.4Q129.3 71.7 130.9 67Q132.6 62.3 132.6 56.5Q132.6 50.5 130.9 45.8Q129.3 41.2 126 38.5Q122.8 35.9 118 35.9Q113.1 35.9 109.9 38.5Q106.7 41.2 105 45.8Q103.4 50.5 103.4 56.5Q103.4 62.3 105 67Q106.7 71.7 109.9 74.4Q113.1 77.1 118 77.1z',
  'M180.6 90H162.4V22.4H180V34.2H180.7Q182.6 27.9 186.9 24.7Q191.3 21.5 197 21.5Q198.4 21.5 200 21.7Q201.6 21.8 202.9 22.1V38.3Q201.6 37.9 199.4 37.7Q197.1 37.4 195 37.4Q190.9 37.4 187.6 39.2Q184.2 41 182.4 44.2Q180.6 47.3 180.6 51.6V90z',
  'M229.8 90H211.6V22.4H229.8V90z',
  'M262.1 90H244V22.4H261.5V34.2H262.2Q264.1 27.9 268.5 24.7Q272.8 21.5 278.5 21.5Q279.9 21.5 281.5 21.7Q283.2 21.8 284.4 22.1V38.3Q283.2 37.9 280.9 37.7Q278.6 37.4 276.5 37.4Q272.4 37.4 269.1 39.2Q265.8 41 263.9 44.2Q262.1 47.3 262.1 51.6V90z',
  'M316.4 90.8Q309.4 90.8 304.1 87.8Q298.9 84.7 296 79Q293.2 73.3 293.2 65.4V22.4H311.3V62.3Q311.3 68.5 314.5 72.1Q317.8 75.7 323.5 75.7Q327.4 75.7 330.3 74Q333.3 72.4 334.9 69.2Q336.6 66 336.6 61.5V22.4H354.8V90H337.6L337.4 73.1H338.4Q335.7 81.7 330.3 86.3Q324.8 90.8 316.4 90.8z',
  'M387.1 90H369V22.4H386.5V34.2H387.2Q389.1 27.9 393.5 24.7Q397.9 21.5 403.6 21.5Q404.9 21.5 406.6 21.7Q408.2 21.8 409.4 22.1V38.3Q408.2 37.9 405.9 37.7Q403.6 37.4 401.6 37.4Q397.4 37.4 394.1 39.2Q390.8 41 389 44.2Q387.1 47.3 387.1 51.6V90z',
].join('');

/** 512 units wide and high. */
function Emblem() {
  return (
    <>
      <Circle cx={256} cy={256} r={256} fill={brand.primary} />
      <Path fill={WARNA_LOGO.tanah} d={TANAH} />
      <Path fill={WARNA_LOGO.menyala} d={ISOLATOR_TENGAH} />
      <Path fill={PUTIH} d={TIANG} />
    </>
  );
}

/** 410 units wide, with capitals 90 units high. */
function Tulisan() {
  return (
    <>
      <Path fill="currentColor" d={HURUF} />
      <Rect fill={WARNA_LOGO.menyala} x={211.6} y={-6} width={18.2} height={20} rx={4} />
    </>
  );
}

type SvgProps = ComponentProps<typeof Svg>;

/**
 * Fills its parent unless it's given a size. It's positioned like every other view: a browser would draw what stands
 * behind it, such as a glow, over it.
 */
function Gambar({ style, ...lainnya }: SvgProps) {
  return <Svg width="100%" height="100%" style={[{ position: 'relative' }, style]} {...lainnya} />;
}

type TulisanProps = Omit<SvgProps, 'width' | 'height'> & { width?: DimensionValue; height?: DimensionValue };

/** Lettering is read out too. White, for the dark pictures it stands on, unless it's given a `color`. */
function GambarTulisan({ width = '100%', height = '100%', ...lainnya }: TulisanProps) {
  return (
    <View accessible role="img" aria-label="Dorirur" style={{ width, height }}>
      <Gambar color={PUTIH} {...lainnya} />
    </View>
  );
}

function Mark(props: SvgProps) {
  return (
    <Gambar viewBox="0 0 512 512" {...props}>
      <Emblem />
    </Gambar>
  );
}

function Wordmark(props: TulisanProps) {
  return (
    <GambarTulisan viewBox="0 -8 410 106" {...props}>
      <Tulisan />
    </GambarTulisan>
  );
}

function Full(props: TulisanProps) {
  return (
    <GambarTulisan viewBox="0 0 556 158" {...props}>
      <G scale={158 / 512}>
        <Emblem />
      </G>
      <G transform="translate(187 39) scale(0.9)">
        <Tulisan />
      </G>
    </GambarTulisan>
  );
}

export const Logo = { Mark, Wordmark, Full };
