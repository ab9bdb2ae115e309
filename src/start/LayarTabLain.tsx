import { LayarPesan } from './LayarPesan';

/** Shown in a browser while the app is open in another tab. Two tabs would both send the same queue. */
export function LayarTabLain() {
  return (
    <LayarPesan
      judul="Aplikasi sudah terbuka di tab lain"
      pesan="Lanjutkan di tab itu, atau tutup. Setelah ditutup, halaman ini terbuka sendiri."
    />
  );
}
