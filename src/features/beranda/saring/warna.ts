/** The dots of filter values that have no colour of their own elsewhere. */
export const WARNA_OPSI = { lengkap: '#16A34A', kurang: '#D97706', draf: '#9CA3AF' } as const;
