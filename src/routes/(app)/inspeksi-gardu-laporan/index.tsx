import { useLocalSearchParams } from 'expo-router';

import { InspeksiGarduLaporanScreen } from '@/features/inspeksi-gardu/layar/InspeksiGarduLaporanScreen';
import { tierDari } from '@/features/inspeksi-rutin/aturan/ukur';
import { paramText } from '@/shared/form/opening';

export default function InspeksiGarduLaporanRoute() {
  const tier = tierDari(paramText(useLocalSearchParams().tier));
  // Each tier has its own tab, period and filters.
  return <InspeksiGarduLaporanScreen key={tier} tier={tier} />;
}
