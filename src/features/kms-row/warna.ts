/** The badge of a pruning. It is the same in both themes. */
export const LENCANA_PANGKAS = { teks: '#0369A1', latar: '#E0F2FE' };
