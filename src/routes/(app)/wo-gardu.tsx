import { HalamanModulWo } from '@/features/work-order/layar/HalamanModulWo';

export default function WorkOrderGarduScreen() {
  return <HalamanModulWo kelompok="GARDU" />;
}
