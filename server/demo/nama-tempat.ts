/** Names of invented villages and streets. Each stands for one place in a unit, and there are more than a unit has segments. */
const KAMPUNG = `
  Merdeka, Kenari, Muara, Beringin, Mutiara, Bahari, Cemara, Nusa Indah, Ampera, Pahlawan, Teluk Indah, Bukit Indah,
  Sawah Besar, Gunung Sari, Mekar Jaya, Suka Maju, Sumber Rejo, Tirta Sari, Batu Putih, Pasir Panjang, Air Terang,
  Lembah Hijau, Ketapang, Mangga Dua, Kelapa Dua, Pantai Timur, Harapan, Sejahtera, Veteran, Padat Karya, Tunas Muda,
  Karang Baru, Sinar Laut, Lestari, Persatuan, Pemuda, Kemuning, Flamboyan, Asoka, Dahlia, Kamboja, Delima, Manggis,
  Durian, Rambutan, Salak, Nangka, Langsat, Belimbing, Cengkeh, Kemiri, Rotan, Sagu, Vanili, Tanjung Sari, Wijaya Kusuma
`
  .trim()
  .split(/,\s+/);

/** What crews call a stretch of line by. */
const PENANDA: ((kampung: string, berikutnya: string) => string)[] = [
  (kampung) => `Jl. ${kampung}`,
  (kampung) => `Sekolah ${kampung}`,
  (kampung) => `Jembatan ${kampung}`,
  (kampung) => `Pasar ${kampung}`,
  (kampung, berikutnya) => `Kantor Lurah ${kampung} sampai Masjid Raya ${berikutnya}`,
  (kampung) => `Kampung ${kampung}`,
  (kampung) => `Simpang Tiga ${kampung}`,
];

/** The name of the region's n-th segment, which no other has, and of the street that it follows. */
export function namaTempat(nomor: number): { segmen: string; jalan: string } {
  const [kampung, berikutnya] = [nomor, nomor + 1].map((ke) => KAMPUNG[ke % KAMPUNG.length]!) as [string, string];
  // A village that comes again, in another unit, is known by another landmark there.
  const penanda = PENANDA[(nomor + Math.floor(nomor / KAMPUNG.length)) % PENANDA.length]!;
  return { segmen: penanda(kampung, berikutnya), jalan: `Jl. ${kampung}` };
}
