import { useLocalSearchParams } from 'expo-router';

import { EditorLineJtmScreen } from '@/features/aset-jtm/layar/EditorLineJtmScreen';

export default function EditorLineJtmRoute() {
  const params = useLocalSearchParams();
  const id = typeof params.id === 'string' ? params.id : '';
  return <EditorLineJtmScreen key={id || 'baru'} id={id} />;
}
