import { useLocalSearchParams } from 'expo-router';

import { CreateKmsRowScreen } from '@/features/kms-row/layar/CreateKmsRowScreen';
import { readOpening } from '@/shared/form/opening';

export default function KmsRowCreate() {
  const { draftId } = useLocalSearchParams();
  return <CreateKmsRowScreen opening={readOpening({ draftId })} />;
}
