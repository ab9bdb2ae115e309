import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';

/** Shows a spinner while the map renderer is loaded, which happens once. */
export function PetaDimuat() {
  return <KeadaanMemuat />;
}

/** Shown when a browser couldn't load the map renderer. On the phone it is part of the app. */
export function PetaTakTermuat() {
  return <KeadaanKosong pesan="Peta gagal dimuat. Muat ulang halaman ini saat ada sinyal." />;
}
