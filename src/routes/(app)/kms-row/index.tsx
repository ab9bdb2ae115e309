import { KmsRowScreen } from '@/features/kms-row/layar/KmsRowScreen';

export default function KmsRowDaftar() {
  return <KmsRowScreen />;
}
