import WifiOff from 'lucide-react-native/icons/wifi-off';
import { View } from 'react-native';

import { useTerhubung } from '@/shared/network/net';
import { useWarna } from '@/shared/ui/tema';

/** Stands in a header while the phone has no network. */
export function TandaOffline() {
  const { redup } = useWarna();
  if (useTerhubung()) return null;
  return (
    <View accessible role="img" aria-label="Tidak ada jaringan">
      <WifiOff size={18} color={redup} />
    </View>
  );
}
