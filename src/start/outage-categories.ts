import { siapkanKategori } from '@/features/gangguan/data/kategori';

/** The queues load this file on demand, for the same reason as `late-photos.ts`. */
export const fetchOutageCategories = () => siapkanKategori();
