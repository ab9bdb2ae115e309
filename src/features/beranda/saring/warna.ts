/** The dots of filter values that have no colour of their own elsewhere. */
export const WARNA_OPSI = { lengkap: '#16A34A', kurang: '#D97706', draf: '#9CA3AF' } as const;

/** Behind the filter dialog. It lets more of the map through than other dialogs. */
export const TIRAI_FILTER = 'rgba(15, 23, 42, 0.45)';
