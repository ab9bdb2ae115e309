import { KeadaanKosong, type KeadaanProps } from '@/shared/ui/Keadaan';
import { useWarna } from '@/shared/ui/tema';

/** Says why the app isn't there. */
export function LayarPesan(props: KeadaanProps) {
  return <KeadaanKosong {...props} style={{ backgroundColor: useWarna().kanvas }} />;
}
