import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect, useState } from 'react';

const PALING_LAMA_MS = 450;

/** Whether the screen has slid in. Heavy content waits for that, or the sliding stutters. */
export function useSesudahTransisi(): boolean {
  const [sudah, setSudah] = useState(false);
  const navigation = use(NavigationContext);
  useEffect(() => {
    if (sudah) return;
    const timer = setTimeout(() => setSudah(true), PALING_LAMA_MS);
    // Only the native stack knows this event, which also comes when the screen closes.
    const berhenti = navigation?.addListener('transitionEnd' as never, (event: { data?: { closing?: boolean } }) => {
      if (!event.data?.closing) setSudah(true);
    });
    return () => {
      clearTimeout(timer);
      berhenti?.();
    };
  }, [sudah, navigation]);
  return sudah;
}
