import { semantic } from '@/shared/ui/token';

/** A reading that has fallen or risen. The two are the same in both themes. */
export const WARNA_PERUBAHAN = { turun: semantic.success, naik: semantic.danger } as const;
