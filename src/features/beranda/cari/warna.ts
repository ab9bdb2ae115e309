import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaTema } from '@/shared/ui/kontras';

/** Shades of a hit's own colour. The last two digits are the opacity. */
export const corakHasil = buatGaya(({ gelap }) => ({
  ubin: (warna: string) => `${warna}1A`,
  lencana: (warna: string) => ({ backgroundColor: `${warna}${gelap ? '26' : '18'}` }),
  teks: (warna: string) => teksBerwarnaTema(warna, gelap),
}));
