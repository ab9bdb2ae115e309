import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';

/** While the map renderer is fetched, which happens once. */
export function PetaDimuat() {
  return <KeadaanMemuat />;
}

/** In a browser that couldn't fetch the renderer. The phone has it. */
export function PetaTakTermuat() {
  return <KeadaanKosong pesan="Peta gagal dimuat. Muat ulang halaman ini saat ada sinyal." />;
}
