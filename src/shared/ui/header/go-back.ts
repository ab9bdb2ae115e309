import { router, type Href } from 'expo-router';

/** To the screen before this one; without one, such as after a reload, to `kembaliKe` instead of this screen. */
export function goBack(kembaliKe: Href = '/'): void {
  if (router.canGoBack()) router.back();
  else router.replace(kembaliKe);
}
