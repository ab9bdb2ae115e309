/** Colours that are the same in every theme: on photos, maps and solid fills. */
export const PUTIH = '#FFFFFF';
export const HITAM = '#000000';

/** Over the screen behind a dialog. */
export const TIRAI_DIALOG = 'rgba(0, 0, 0, 0.6)';

/** Under what floats over a map or a list. */
export const BAYANGAN_MENGAMBANG = '0 3px 12px rgba(0, 0, 0, 0.25)';
