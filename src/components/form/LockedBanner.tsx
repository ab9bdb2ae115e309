import Lock from 'lucide-react-native/icons/lock';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';

/** Says why the fields under it can't be changed. */
export function LockedBanner({ label }: { label: string }) {
  const borderColor = useWarna().kuning[200];
  return <KotakPesan nada="pending" Icon={Lock} pesan={label} style={{ borderWidth: 1, borderColor }} />;
}
