/** Begins every query of the photo gallery. */
export const QK_GALERI = 'galeri';
