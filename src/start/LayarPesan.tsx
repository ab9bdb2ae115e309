import { KeadaanKosong, type KeadaanProps } from '@/shared/ui/Keadaan';
import { useWarna } from '@/shared/ui/tema';

/** Fills the screen with the reason why the app can't be shown. */
export function LayarPesan(props: KeadaanProps) {
  return <KeadaanKosong {...props} style={{ backgroundColor: useWarna().kanvas }} />;
}
