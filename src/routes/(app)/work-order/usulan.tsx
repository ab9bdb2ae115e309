import { UsulanWoScreen } from '@/features/work-order/layar/UsulanWoScreen';

export default function UsulanWoRoute() {
  return <UsulanWoScreen />;
}
