import { useLocalSearchParams } from 'expo-router';

import { PilihGarduScreen } from '@/features/aset-gardu-request/layar/PilihGarduScreen';
import { UpdateFormFromPicker } from '@/features/aset-gardu-request/layar/UpdateGarduBaruScreen';
import { paramText } from '@/shared/form/opening';

export default function PilihGarduRoute() {
  const garduId = paramText(useLocalSearchParams().gardu);
  return garduId ? <UpdateFormFromPicker garduId={garduId} /> : <PilihGarduScreen />;
}
