import { WorkOrderScreen } from '@/features/work-order/layar/WorkOrderScreen';

export default function WorkOrderRoute() {
  return <WorkOrderScreen />;
}
