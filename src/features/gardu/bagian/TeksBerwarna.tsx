import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text, type TextProps } from '@/shared/ui/Text';

/** Text in a colour from outside the palette, made readable on the theme's surface. */
export function TeksBerwarna({ color, style, ...teks }: TextProps & { color: string }) {
  return <Text {...teks} style={[style, { color: teksBerwarnaTema(color, useWarna().gelap) }]} />;
}
