import { LayarPesan } from './LayarPesan';

/** In a browser, while another tab has the app: two would send the same reports, and each for whoever signed in there. */
export function LayarTabLain() {
  return (
    <LayarPesan
      judul="Aplikasi sudah terbuka di tab lain"
      pesan="Lanjutkan di tab itu, atau tutup. Setelah ditutup, halaman ini terbuka sendiri."
    />
  );
}
