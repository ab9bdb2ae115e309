import { HalamanModulWo } from '@/features/work-order/layar/HalamanModulWo';

export default function WorkOrderJtmrScreen() {
  return <HalamanModulWo kelompok="JARINGAN" />;
}
