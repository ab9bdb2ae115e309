import type { KataUbin } from '@/components/form/foto/UbinFoto';

export const KATA_UBIN: KataUbin = { baru: 'Baru', lihat: 'Perbesar foto', hapus: 'Hapus foto' };
