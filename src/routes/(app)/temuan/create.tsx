import { useLocalSearchParams } from 'expo-router';

import { TemuanForm } from '@/features/temuan/layar/TemuanForm';
import { paramText, readOpening } from '@/shared/form/opening';

export default function TemuanCreateRoute() {
  const params = useLocalSearchParams();
  // Whether everything can be changed is asked of the outbox, and not of the link's "pending".
  const id = paramText(params.editId);
  return (
    <TemuanForm
      opening={id ? { kind: 'edit', id, mode: 'edit' } : readOpening(params)}
      objek={paramText(params.objek) === 'GARDU' ? 'GARDU' : 'JARINGAN'}
    />
  );
}
