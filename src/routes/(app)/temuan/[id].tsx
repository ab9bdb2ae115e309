import { useLocalSearchParams } from 'expo-router';

import { TemuanDetail } from '@/features/temuan/layar/TemuanDetail';
import { paramText } from '@/shared/form/opening';

export default function TemuanDetailRoute() {
  const { id, action } = useLocalSearchParams();
  return <TemuanDetail id={paramText(id)} mulai={paramText(action) === 'start'} />;
}
