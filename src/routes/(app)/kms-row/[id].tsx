import { useLocalSearchParams } from 'expo-router';

import { KmsRowDetailScreen } from '@/features/kms-row/layar/KmsRowDetailScreen';
import { paramText } from '@/shared/form/opening';

export default function KmsRowDetail() {
  return <KmsRowDetailScreen id={paramText(useLocalSearchParams().id)} />;
}
