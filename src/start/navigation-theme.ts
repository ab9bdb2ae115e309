import { DarkTheme, DefaultTheme } from 'expo-router/react-navigation';

import { buatGaya } from '@/shared/ui/gaya';

/** Gives one object per palette, because the navigation tree redraws whenever its theme's identity changes. */
export const navigationTheme = buatGaya((palet) => {
  const stock = palet.gelap ? DarkTheme : DefaultTheme;
  return {
    ...stock,
    colors: {
      primary: palet.aksen,
      background: palet.kanvas,
      card: palet.permukaan,
      text: palet.teks,
      border: palet.garis,
      notification: palet.bahaya,
    },
  };
});
